#include "tools/art/Studio.h"

#include <algorithm>
#include <cmath>

#include "tools/art/ClayBrush.h"
#include "tools/art/ClaySight.h"
#include "tools/art/PaintingOrder.h"
#include "tools/art/Shadows.h"

namespace {

constexpr int Fineness = 2;              // everything is worked out at this many times the size, then made smaller
constexpr float LeastUnitForPoints = 3;  // in smaller pictures thin parts are nothing but crumbs

using Pixel = ClayBrush::Pixel;

int FloorToFineness(int value) {
    return value - ((value % Fineness) + Fineness) % Fineness;
}

// Neighbouring clays of one joint, laid over each other.
struct Pile {
    int joint = 0;
    int left = 100000, bottom = 100000, right = -100000, top = -100000;
    std::vector<Pixel> pixels;

    int Width() const { return right - left; }
    int Height() const { return top - bottom; }
    void MakeRoomFor(const ClaySight& sight) {
        if (sight.points.empty()) return;
        left = std::min(left, FloorToFineness(sight.left));
        bottom = std::min(bottom, FloorToFineness(sight.bottom));
        right = std::max(right, FloorToFineness(sight.left + sight.width + Fineness - 1));
        top = std::max(top, FloorToFineness(sight.bottom + sight.height + Fineness - 1));
    }
};

void Lay(Pile& pile, const ClaySight& sight, const std::vector<Pixel>& pixels, float opacity) {
    for (int y = 0; y < sight.height; y++) {
        const Pixel* over = &pixels[static_cast<size_t>(y) * sight.width];
        Pixel* under =
            &pile.pixels[static_cast<size_t>(y + sight.bottom - pile.bottom) * pile.Width() + (sight.left - pile.left)];
        for (int x = 0; x < sight.width; x++) {
            if (over[x].a <= 0) continue;
            const float rest = 1 - over[x].a * opacity;
            under[x] = {under[x].r * rest + over[x].r * opacity, under[x].g * rest + over[x].g * opacity,
                        under[x].b * rest + over[x].b * opacity, under[x].a * rest + over[x].a * opacity};
        }
    }
}

uint32_t Pack(Pixel sum) {
    constexpr float Share = 255.0f / (Fineness * Fineness);
    const auto byte = [](float value) { return static_cast<uint32_t>(std::clamp(value + 0.5f, 0.0f, 255.0f)); };
    return byte(sum.r * Share) | byte(sum.g * Share) << 8 | byte(sum.b * Share) << 16 | byte(sum.a * Share) << 24;
}

// Makes the pile smaller and cuts away what is empty around it.
Studio::Layer Finish(const Pile& pile) {
    const int width = pile.Width() / Fineness;
    const int height = pile.Height() / Fineness;
    std::vector<uint32_t> small(static_cast<size_t>(width) * height);
    int left = width, right = -1, low = height, high = -1;
    for (int y = 0; y < height; y++) {
        for (int x = 0; x < width; x++) {
            Pixel sum;
            for (int i = 0; i < Fineness * Fineness; i++) {
                const Pixel& fine = pile.pixels[static_cast<size_t>(y * Fineness + i / Fineness) * pile.Width() +
                                                x * Fineness + i % Fineness];
                sum = {sum.r + fine.r, sum.g + fine.g, sum.b + fine.b, sum.a + fine.a};
            }
            if (sum.a <= 0) continue;
            const uint32_t color = Pack(sum);
            small[static_cast<size_t>(y) * width + x] = color;
            if (color == 0) continue;
            left = std::min(left, x);
            right = std::max(right, x);
            low = std::min(low, y);
            high = std::max(high, y);
        }
    }
    Studio::Layer layer;
    layer.joint = pile.joint;
    if (right < 0) return layer;
    layer.width = right - left + 1;
    layer.height = high - low + 1;
    layer.corner = {static_cast<float>(pile.left / Fineness + left), static_cast<float>(pile.bottom / Fineness + low)};
    layer.pixels.reserve(static_cast<size_t>(layer.width) * layer.height);
    for (int y = high; y >= low; y--) {
        const auto row = small.begin() + static_cast<ptrdiff_t>(y) * width;
        layer.pixels.insert(layer.pixels.end(), row + left, row + right + 1);
    }
    return layer;
}

// Of each picture, adds the layer with shut eyes, and leaves what is open in `layers`.
void PartEyes(std::vector<Studio::Layer>& layers, std::vector<Studio::Layer>& shut,
              std::vector<Studio::Picture>& pictures) {
    const Studio::Layer whole = layers[0];
    std::vector<bool> isEye(whole.pixels.size());
    int left = whole.width, right = -1, top = whole.height, bottom = -1;
    for (size_t at = 0; at < isEye.size(); at++) {
        for (size_t k = 0; k < layers.size(); k++) isEye[at] = isEye[at] || layers[k].pixels[at] != shut[k].pixels[at];
        if (!isEye[at]) continue;
        const int x = static_cast<int>(at) % whole.width, y = static_cast<int>(at) / whole.width;
        left = std::min(left, x), right = std::max(right, x);
        top = std::min(top, y), bottom = std::max(bottom, y);
    }
    if (right < 0) return;
    for (size_t k = 0; k < layers.size(); k++) {
        const Vec2 corner = {static_cast<float>(left), static_cast<float>(whole.height - 1 - bottom)};
        Studio::Layer eyes = {whole.joint, whole.corner + corner, right - left + 1, bottom - top + 1, {}, true};
        for (int y = top; y <= bottom; y++) {
            for (int x = left; x <= right; x++) {
                const size_t at = static_cast<size_t>(y) * whole.width + x;
                eyes.pixels.push_back(isEye[at] ? layers[k].pixels[at] : 0);
            }
        }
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
        for (const auto& clay : sculpture.clays) {
            const int margin = static_cast<int>(ClayBrush::LineWidth * unit_ * clay.line * 1.5f) + 3;
            sights_.emplace_back(clay, camera_, unit_, margin);
        }
        order_ = FindPaintingOrder(sculpture, sights_, unit_);
        place_.resize(order_.size());
        for (size_t i = 0; i < order_.size(); i++) place_[order_[i]] = static_cast<int>(i);
        for (const int index : order_) {
            if (const ClaySight* root = RootOf(index)) {
                sights_[index].HideInside(*root, sculpture.clays[index], unit_);
            }
            const auto isFlat = [](const Sculpture::Piece& piece) { return piece.facing > 0; };
            if (unit_ > LeastUnitForPoints && std::ranges::any_of(sculpture.clays[index].pieces, isFlat)) {
                sights_[index].DropCrumbs();
            }
        }
    }

    std::vector<Studio::Picture> Paint(const std::vector<Studio::Dye>& dyes) const {
        std::vector<Studio::Picture> pictures(dyes.size());
        for (const auto& joint : sculpture_.joints) {
            const Vec3 pivot = camera_.Point(joint.pivot);
            for (auto& picture : pictures) picture.pivots.push_back(Vec2{pivot.x, pivot.y} / Fineness);
        }
        const Shadows shadows(sculpture_, sights_, order_, unit_);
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
        using Lids = ClayBrush::Lids;
        Pile empty;
        empty.joint = joint;
        for (size_t i = begin; i < end; i++) empty.MakeRoomFor(sights_[order_[i]]);
        if (empty.right <= empty.left) return;
        empty.pixels.resize(static_cast<size_t>(empty.Width()) * empty.Height());
        std::vector<Pile> piles(dyes.size(), empty);
        std::vector<Pile> asleep;  // the same with shut eyes, from where there are some
        for (size_t i = begin; i < end; i++) {
            const int index = order_[i];
            const ClaySight& sight = sights_[index];
            if (sight.points.empty()) continue;
            const auto& clay = sculpture_.clays[index];
            const ClayBrush brush(clay, sight, RootOf(index), shadows, index, unit_);
            if (asleep.empty() && eyes_ == Studio::Eyes::Apart && brush.HasEyes()) asleep = piles;
            for (size_t k = 0; k < dyes.size(); k++) {
                const std::vector<Pixel> pixels = brush.Paint(dyes[k]);
                Lay(piles[k], sight, pixels, clay.opacity);
                if (asleep.empty()) continue;
                Lay(asleep[k], sight, brush.HasEyes() ? brush.Paint(dyes[k], Lids::Shut) : pixels, clay.opacity);
            }
        }
        std::vector<Studio::Layer> layers, shut;
        for (const Pile& pile : piles) layers.push_back(Finish(pile));
        if (layers[0].width == 0) return;
        for (const Pile& pile : asleep) shut.push_back(Finish(pile));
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
    const Vec2 size = Around(Take(sculpture, view)).Size();
    if (size.x > 0) view.scale = Rough * std::min(width / size.x, height / size.y);
    return view;
}

std::vector<uint32_t> Studio::Flatten(const Picture& picture, int width, int height, Vec2 ground) {
    std::vector<uint32_t> pixels(static_cast<size_t>(width) * height);
    for (const Layer& layer : picture.layers) {
        const int left = static_cast<int>(std::floor(layer.corner.x + ground.x));
        const int top = height - static_cast<int>(std::floor(layer.corner.y + ground.y)) - layer.height;
        for (int y = std::max(0, -top); y < std::min(layer.height, height - top); y++) {
            for (int x = std::max(0, -left); x < std::min(layer.width, width - left); x++) {
                const uint32_t over = layer.pixels[static_cast<size_t>(y) * layer.width + x];
                uint32_t& under = pixels[static_cast<size_t>(top + y) * width + left + x];
                const uint32_t rest = 255 - (over >> 24);
                uint32_t mixed = 0;
                for (int shift = 0; shift < 32; shift += 8) {
                    const uint32_t channel = (over >> shift & 255) + ((under >> shift & 255) * rest + 127) / 255;
                    mixed |= std::min(channel, 255u) << shift;
                }
                under = mixed;
            }
        }
    }
    return pixels;
}
