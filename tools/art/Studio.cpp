/*
 * Turns a sculpture into layers of pixels, one picture for each dye. Take builds a Scene, which
 * holds what the dyes don't change: the sight of each clay, the painting order and what is hidden
 * or cropped. Its Paint then lays neighbouring clays of one joint into a Pile at the finer size,
 * shrinks the pile and trims it into a layer, parting open eyes from shut ones on demand. Around,
 * Fit and Flatten measure, scale and merge such pictures. Colours are multiplied by alpha
 * throughout.
 */
#include "tools/art/Studio.h"

#include <algorithm>
#include <cmath>

#include "tools/art/ClayBrush.h"
#include "tools/art/ClaySight.h"
#include "tools/art/PaintingOrder.h"
#include "tools/art/Shadows.h"

namespace {

constexpr int Fineness = 2;              // everything is worked out at this many times the size, then made smaller
constexpr float MostReach = 5;           // how far away lines and shadows can fall, in units
constexpr float LeastUnitForPoints = 3;  // in smaller pictures thin parts are nothing but crumbs

using Pixel = ClayBrush::Pixel;

int FloorToFineness(int value) {
    // Rounds down for negative values too, where % alone would round toward zero: -3 becomes -4,
    // not -2.
    return value - ((value % Fineness) + Fineness) % Fineness;
}

// Neighbouring clays of one joint, laid over each other.
struct Pile {
    int joint = 0;
    // Starts inside out, so the first MakeRoomFor sets all four sides and an untouched pile counts
    // as empty.
    int left = 100000, bottom = 100000, right = -100000, top = -100000;
    std::vector<Pixel> pixels;

    int Width() const { return right - left; }
    int Height() const { return top - bottom; }
    bool IsEmpty() const { return right <= left; }
    Pixel* Row(int y) { return &pixels[static_cast<size_t>(y - bottom) * Width()] - left; }  // by the picture's x
    void MakeRoomFor(int fromX, int fromY, int toX, int toY) {
        // Sides are kept at multiples of Fineness, so piles share one grid and MakeSmall finds
        // whole blocks. This moves the sides alone; Clear must follow before Row is used.
        left = std::min(left, FloorToFineness(fromX));
        bottom = std::min(bottom, FloorToFineness(fromY));
        right = std::max(right, FloorToFineness(toX + Fineness - 1));
        top = std::max(top, FloorToFineness(toY + Fineness - 1));
    }
    void Clear() { pixels.assign(static_cast<size_t>(Width()) * Height(), Pixel{}); }
};

void Lay(Pile& pile, const ClaySight& sight, const std::vector<Pixel>& pixels, float opacity) {
    const int fromX = std::max(pile.left, sight.left), toX = std::min(pile.right, sight.left + sight.width);
    const int toY = std::min(pile.top, sight.bottom + sight.height);
    for (int y = std::max(pile.bottom, sight.bottom); y < toY; y++) {
        const Pixel* over = &pixels[static_cast<size_t>(y - sight.bottom) * sight.width] - sight.left;
        Pixel* under = pile.Row(y);
        for (int x = fromX; x < toX; x++) {
            const float alpha = over[x][3];
            // The colours already contain their alpha, so they are scaled by opacity alone, while
            // what lies beneath is dimmed by both. A solid pixel at opacity 0.5 leaves half of
            // each.
            if (alpha > 0) under[x] = under[x] * (1 - alpha * opacity) + over[x] * opacity;
        }
    }
}

// Makes room for eyes in a pile of those that are shut. Around them it is like the one with open eyes.
void Widen(Pile& asleep, const ClayBrush::Area& eyes, Pile& open) {
    // The new pile starts as a copy of the open one, and the earlier shut pile then goes over it,
    // so eyes found before stay shut. It must be called before the clay with the eyes is laid on
    // `open`, or the open eyes would be copied as well. The area of the eyes must lie within
    // `open`.
    Pile wider;
    wider.joint = open.joint;
    wider.MakeRoomFor(eyes.left, eyes.bottom, eyes.right, eyes.top);
    if (!asleep.IsEmpty()) wider.MakeRoomFor(asleep.left, asleep.bottom, asleep.right, asleep.top);
    wider.Clear();
    for (int y = wider.bottom; y < wider.top; y++)
        std::copy(open.Row(y) + wider.left, open.Row(y) + wider.right, wider.Row(y) + wider.left);
    for (int y = asleep.bottom; y < asleep.top; y++)
        std::copy(asleep.Row(y) + asleep.left, asleep.Row(y) + asleep.right, wider.Row(y) + asleep.left);
    asleep = std::move(wider);
}

uint32_t Pack(Pixel sum) {
    // Averages the block and scales it to bytes in one go. With four pixels, an alpha sum of 2
    // gives 127.5, and the added half makes the cut-off decimals round to 128. The alpha is made
    // unsigned before its shift, as it reaches the topmost bit.
    constexpr float Share = 255.0f / (Fineness * Fineness);
    const FourInts bytes = __builtin_convertvector(Clamp(sum * Share + 0.5f, 0.0f, 255.0f), FourInts);
    return static_cast<uint32_t>(bytes[0] | bytes[1] << 8 | bytes[2] << 16) | static_cast<uint32_t>(bytes[3]) << 24;
}

// Makes the pile smaller.
std::vector<uint32_t> MakeSmall(Pile& pile) {
    std::vector<uint32_t> small;
    small.reserve(static_cast<size_t>(pile.Width() / Fineness) * (pile.Height() / Fineness));
    for (int y = pile.bottom; y < pile.top; y += Fineness) {
        for (int x = pile.left; x < pile.right; x += Fineness) {
            Pixel sum{};
            for (int i = 0; i < Fineness * Fineness; i++) sum += pile.Row(y + i / Fineness)[x + i % Fineness];
            small.push_back(sum[3] > 0 ? Pack(sum) : 0);
        }
    }
    return small;
}

// Cuts away what is empty around a pile.
Studio::Layer Finish(Pile& pile) {
    const int width = pile.Width() / Fineness;
    const int height = pile.Height() / Fineness;
    const std::vector<uint32_t> small = MakeSmall(pile);
    int left = width, right = -1, low = height, high = -1;
    for (int y = 0; y < height; y++) {
        for (int x = 0; x < width; x++) {
            if (small[static_cast<size_t>(y) * width + x] == 0) continue;
            left = std::min(left, x);
            right = std::max(right, x);
            low = std::min(low, y);
            high = std::max(high, y);
        }
    }
    Studio::Layer layer;
    layer.joint = pile.joint;
    // Nothing was visible: the layer goes back without a size, by which PaintPile knows to drop
    // it.
    if (right < 0) return layer;
    layer.width = right - left + 1;
    layer.height = high - low + 1;
    layer.corner = {static_cast<float>(pile.left / Fineness + left), static_cast<float>(pile.bottom / Fineness + low)};
    layer.pixels.reserve(static_cast<size_t>(layer.width) * layer.height);
    // Piles count rows upwards, layers store the top row first, so the rows are turned over here.
    // The corner remains the lower left one.
    for (int y = high; y >= low; y--) {
        const auto row = small.begin() + static_cast<ptrdiff_t>(y) * width;
        layer.pixels.insert(layer.pixels.end(), row + left, row + right + 1);
    }
    return layer;
}

// The same layer with shut eyes.
Studio::Layer ShutEyes(Studio::Layer layer, Pile& asleep) {
    const std::vector<uint32_t> small = MakeSmall(asleep);
    // Finds the pile's lower left pixel within the layer, whose rows run down. With the corner at
    // 10, a height of 20 and the pile's bottom at 12, the row is 10 + 20 - 1 - 12 = 17. What falls
    // outside is dropped, so the layer keeps its size, and PartEyes can compare both pixel by
    // pixel.
    const int left = asleep.left / Fineness - static_cast<int>(layer.corner.x);
    const int top = static_cast<int>(layer.corner.y) + layer.height - 1 - asleep.bottom / Fineness;
    const int width = asleep.Width() / Fineness;
    for (size_t i = 0; i < small.size(); i++) {
        const int x = left + static_cast<int>(i) % width, y = top - static_cast<int>(i) / width;
        if (x < 0 || y < 0 || x >= layer.width || y >= layer.height) continue;
        layer.pixels[static_cast<size_t>(y) * layer.width + x] = small[i];
    }
    return layer;
}

// Of each picture, adds the layer with shut eyes, and leaves what is open in `layers`.
void PartEyes(std::vector<Studio::Layer>& layers, std::vector<Studio::Layer>& shut,
              std::vector<Studio::Picture>& pictures) {
    // A copy, because layers[0] is replaced in the first turn of the last loop while its size and
    // corner are still needed. The layers, open and shut, must all have this size.
    const Studio::Layer whole = layers[0];
    std::vector<bool> isEye(whole.pixels.size());
    int left = whole.width, right = -1, top = whole.height, bottom = -1;
    for (size_t at = 0; at < isEye.size(); at++) {
        // A pixel belongs to the eyes if opening them changes it in at least one dye, so the eyes
        // get the same shape in all the pictures.
        for (size_t k = 0; k < layers.size(); k++) isEye[at] = isEye[at] || layers[k].pixels[at] != shut[k].pixels[at];
        if (!isEye[at]) continue;
        const int x = static_cast<int>(at) % whole.width, y = static_cast<int>(at) / whole.width;
        left = std::min(left, x), right = std::max(right, x);
        top = std::min(top, y), bottom = std::max(bottom, y);
    }
    if (right < 0) return;
    for (size_t k = 0; k < layers.size(); k++) {
        // Rows run down but corners count from below: in a height of 20, a lowest row of 14 gives
        // 5.
        const Vec2 corner = {static_cast<float>(left), static_cast<float>(whole.height - 1 - bottom)};
        Studio::Layer eyes = {whole.joint, whole.corner + corner, right - left + 1, bottom - top + 1, {}, true};
        for (int y = top; y <= bottom; y++) {
            for (int x = left; x <= right; x++) {
                const size_t at = static_cast<size_t>(y) * whole.width + x;
                eyes.pixels.push_back(isEye[at] ? layers[k].pixels[at] : 0);
            }
        }
        // The shut layer goes in first. PaintPile adds the open eyes after it, so they lie on top
        // and leaving them out shows shut ones.
        pictures[k].layers.push_back(std::move(shut[k]));
        layers[k] = std::move(eyes);
    }
}

// Everything about a sculpture and a view that its colours don't change.
class Scene {
  public:
    Scene(const Sculpture& sculpture, const Studio::View& view, Studio::Eyes eyes)
        : sculpture_(sculpture),
          eyes_(eyes),
          unit_(view.scale * Fineness),
          camera_(Frame::Scaled({unit_, unit_, unit_}) * Frame::Pitch(-view.pitch) *
                  Frame::Yaw(view.yaw + sculpture.turn)) {
        sights_.reserve(sculpture.clays.size());
        for (const auto& clay : sculpture.clays) {
            const int margin = static_cast<int>(ClayBrush::LineWidth * unit_ * clay.line * 1.5f) + 3;
            sights_.emplace_back(clay, camera_, unit_, margin);
        }
        order_ = FindPaintingOrder(sculpture, sights_, unit_);
        place_.resize(order_.size());
        // The reverse of order_: an order of 2, 0, 1 gives the places 1, 2, 0. RootOf needs it, so
        // it is filled before the loop below.
        for (size_t i = 0; i < order_.size(); i++) place_[order_[i]] = static_cast<int>(i);
        // Goes in painting order, so a root that RootOf returns has already been through its own
        // hiding and dropping of crumbs when a clay is compared with it.
        for (const int index : order_) {
            if (const ClaySight* root = RootOf(index)) {
                sights_[index].HideInside(*root, sculpture.clays[index], unit_);
            }
            const auto isFlat = [](const Sculpture::Piece& piece) { return piece.facing > 0; };
            if (unit_ > LeastUnitForPoints && std::ranges::any_of(sculpture.clays[index].pieces, isFlat)) {
                sights_[index].DropCrumbs();
            }
        }
        if (view.frame == Bounds{}) return;
        // Cropping comes last, so that order and hiding are worked out from whole sights. An empty
        // frame means no cropping. At a scale of 10 a unit is 20 fine pixels, and the box grows by
        // 100 on all sides.
        const Vec2 around = Vec2{1, 1} * (MostReach * unit_);  // from where lines and shadows reach into the frame
        const Bounds box{view.frame.min * Fineness - around, view.frame.max * Fineness + around};
        for (ClaySight& sight : sights_) sight.Crop(box);
    }

    std::vector<Studio::Picture> Paint(const std::vector<Studio::Dye>& dyes) const {
        std::vector<Studio::Picture> pictures(dyes.size());
        for (const auto& joint : sculpture_.joints) {
            const Vec3 pivot = camera_.Point(joint.pivot);
            for (auto& picture : pictures) picture.pivots.push_back(Vec2{pivot.x, pivot.y} / Fineness);
        }
        const Shadows shadows(sculpture_, sights_, order_, unit_);
        // A joint can come up again later in the order, and then gets another layer: joints 1, 1,
        // 2, 1 make three piles. Merging them would break what covers what.
        for (size_t begin = 0; begin < order_.size();) {  // neighbours of one joint make one picture
            size_t end = begin;
            const int joint = sculpture_.clays[order_[begin]].joint;
            while (end < order_.size() && sculpture_.clays[order_[end]].joint == joint) end++;
            PaintPile(begin, end, joint, shadows, dyes, pictures);
            begin = end;
        }
        return pictures;
    }

  private:
    // None when the clay lies behind what it grows out of, and is covered by it.
    const ClaySight* RootOf(int index) const {
        const int root = sculpture_.clays[index].root;
        return root >= 0 && place_[root] < place_[index] ? &sights_[root] : nullptr;
    }

    void PaintPile(size_t begin, size_t end, int joint, const Shadows& shadows, const std::vector<Studio::Dye>& dyes,
                   std::vector<Studio::Picture>& pictures) const {
        Pile empty;
        empty.joint = joint;
        for (size_t i = begin; i < end; i++) {
            const ClaySight& sight = sights_[order_[i]];
            if (sight.IsEmpty()) continue;
            empty.MakeRoomFor(sight.left, sight.bottom, sight.left + sight.width, sight.bottom + sight.height);
        }
        if (empty.IsEmpty()) return;
        empty.Clear();
        // One brush serves all dyes of a clay, so its geometry is prepared once. The shut piles
        // stay empty until a clay with eyes turns up, and cost nothing where there are none.
        std::vector<Pile> piles(dyes.size(), empty);
        std::vector<Pile> asleep(dyes.size());  // what looks different with shut eyes
        for (size_t i = begin; i < end; i++) {
            const int index = order_[i];
            const ClaySight& sight = sights_[index];
            if (sight.IsEmpty()) continue;
            const auto& clay = sculpture_.clays[index];
            const ClayBrush brush(clay, sight, RootOf(index), shadows, index, unit_);
            for (size_t k = 0; k < dyes.size(); k++) {
                const ClayBrush::Painting painting = brush.Paint(dyes[k]);
                const bool hasEyes = eyes_ == Studio::Eyes::Apart && !painting.asleep.empty();
                // Widening comes before the clay is laid on the open pile, so the copy holds just
                // what lies beneath it.
                if (hasEyes) Widen(asleep[k], brush.Eyes(), piles[k]);
                // Once a shut pile exists, later clays of the run go onto it as well, or hair over
                // the eyes would be lacking there.
                if (!asleep[k].IsEmpty())
                    Lay(asleep[k], sight, hasEyes ? painting.asleep : painting.pixels, clay.opacity);
                Lay(piles[k], sight, painting.pixels, clay.opacity);
            }
        }
        std::vector<Studio::Layer> layers, shut;
        for (size_t k = 0; k < dyes.size(); k++) {
            layers.push_back(Finish(piles[k]));
            if (!asleep[k].IsEmpty()) shut.push_back(ShutEyes(layers[k], asleep[k]));
        }
        if (layers[0].width == 0) return;
        if (!shut.empty()) PartEyes(layers, shut, pictures);
        for (size_t k = 0; k < dyes.size(); k++) pictures[k].layers.push_back(std::move(layers[k]));
    }

    const Sculpture& sculpture_;
    Studio::Eyes eyes_;
    float unit_;
    Frame camera_;
    std::vector<ClaySight> sights_;
    std::vector<int> order_;
    std::vector<int> place_;  // in the order, by clay
};

}  // namespace

std::vector<Studio::Picture> Studio::Take(const Sculpture& sculpture, const View& view, const std::vector<Dye>& dyes,
                                          Eyes eyes) {
    return Scene(sculpture, view, eyes).Paint(dyes);
}

Bounds Studio::Around(const Picture& picture) {
    // Starts inside out so that the first layer sets it; without layers an empty box is returned
    // instead.
    Bounds box{{1e9f, 1e9f}, {-1e9f, -1e9f}};
    for (const Layer& layer : picture.layers) {
        box.min = {std::min(box.min.x, layer.corner.x), std::min(box.min.y, layer.corner.y)};
        box.max = {std::max(box.max.x, layer.corner.x + static_cast<float>(layer.width)),
                   std::max(box.max.y, layer.corner.y + static_cast<float>(layer.height))};
    }
    return picture.layers.empty() ? Bounds{} : box;
}

Studio::View Studio::Fit(const Sculpture& sculpture, View view, float width, float height) {
    constexpr float Rough = 0.8f;
    view.scale = Rough;
    // Size grows with scale, so one trial is enough to measure by. If it measures 40 by 80 and 100
    // by 100 is wanted, the tighter ratio is 1.25 and the scale 0.8 * 1.25 = 1. A blank trial
    // leaves the scale at 0.8 rather than dividing by zero.
    const Vec2 size = Around(Take(sculpture, view)).Size();
    if (size.x > 0) view.scale = Rough * std::min(width / size.x, height / size.y);
    return view;
}

std::vector<uint32_t> Studio::Flatten(const Picture& picture, int width, int height, Vec2 ground) {
    std::vector<uint32_t> pixels(static_cast<size_t>(width) * height);
    for (const Layer& layer : picture.layers) {
        const int left = static_cast<int>(std::floor(layer.corner.x + ground.x));
        // `ground` is where the origin lands, counted from the lower left, while the rows of the
        // result run down. In a height of 100, a layer 20 high whose corner lands at 10 starts at
        // row 70. The loops below skip what sticks out on any side.
        const int top = height - static_cast<int>(std::floor(layer.corner.y + ground.y)) - layer.height;
        for (int y = std::max(0, -top); y < std::min(layer.height, height - top); y++) {
            for (int x = std::max(0, -left); x < std::min(layer.width, width - left); x++) {
                const uint32_t over = layer.pixels[static_cast<size_t>(y) * layer.width + x];
                uint32_t& under = pixels[static_cast<size_t>(top + y) * width + left + x];
                const uint32_t rest = 255 - (over >> 24);
                uint32_t mixed = 0;
                for (int shift = 0; shift < 32; shift += 8) {
                    // Adding 127 rounds the division to the nearest: 200 beneath an alpha of 128
                    // leaves 25527 / 255 = 100. The limit keeps a sum above 255 from spilling into
                    // the next channel.
                    const uint32_t channel = (over >> shift & 255) + ((under >> shift & 255) * rest + 127) / 255;
                    mixed |= std::min(channel, 255u) << shift;
                }
                under = mixed;
            }
        }
    }
    return pixels;
}
