#include "Studio.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <numeric>

namespace {

constexpr int Fineness = 2;  // everything is worked out at this many times the size, then made smaller
constexpr float FarAway = -1e9f;
constexpr float LineWidth = 1.0f;   // in units
constexpr float JointDepth = 5.0f;  // a step of this depth begins to show a line
constexpr float ShadowDrop = 3.2f;  // how far what stands in front throws its shadow
constexpr Vec3 Light{-0.42f, 0.70f, 0.58f};

struct Point {
    float z = FarAway;
    Vec3 normal;
    int piece = -1;
};

// How the viewer's rays run through one piece: they all have the same direction in its own terms.
struct Rays {
    Frame inverse;
    Vec3 direction;
    float stretch = 1;

    Rays() = default;
    explicit Rays(const Frame& frame) : inverse(frame.Inverse()) {
        const Vec3 sight = inverse.Direction({0, 0, -1});
        stretch = sight.Length();
        direction = sight * (1 / stretch);
    }
    // The ray starts beside the body's origin: far away, single precision loses the surface.
    Vec3 Start(int x, int y, float& skipped) const {
        const Vec3 from = inverse.Point({static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f, 0});
        skipped = -Dot(from, direction);
        return from + direction * skipped;
    }
};

// One clay as the viewer sees it, on its own stretch of the fine grid.
struct Sheet {
    int left = 0, bottom = 0, width = 0, height = 0;
    std::vector<Point> points;
    std::vector<Rays> rays;  // of each piece
    float meanDepth = 0;

    bool Holds(int x, int y) const { return x >= left && y >= bottom && x < left + width && y < bottom + height; }
    const Point* Find(int x, int y) const {
        if (!Holds(x, y)) return nullptr;
        const Point& point = points[static_cast<size_t>(y - bottom) * width + (x - left)];
        return point.piece >= 0 ? &point : nullptr;
    }
};

struct Pixel {
    float r = 0, g = 0, b = 0, a = 0;  // multiplied by alpha
};

float Step(float from, float to, float value) {
    const float t = std::clamp((value - from) / (to - from), 0.0f, 1.0f);
    return t * t * (3 - 2 * t);
}

// The box of a piece on the grid.
void Cover(const Frame& frame, const Solid::Box& box, Vec2& min, Vec2& max) {
    for (int corner = 0; corner < 8; corner++) {
        const Vec3 place = frame.Point({corner & 1 ? box.min.x : box.max.x, corner & 2 ? box.min.y : box.max.y,
                                        corner & 4 ? box.min.z : box.max.z});
        min = {std::min(min.x, place.x), std::min(min.y, place.y)};
        max = {std::max(max.x, place.x), std::max(max.y, place.y)};
    }
}

// Two surfaces near each other run into one. `other` is whole but for its normal's length.
void Offer(Point& point, const Point& other, float melt) {
    if (point.piece < 0) {
        point = other;
        return;
    }
    const float lead = std::clamp(0.5f + 0.5f * (other.z - point.z) / melt, 0.0f, 1.0f);
    const float z = point.z * (1 - lead) + other.z * lead + melt * lead * (1 - lead);
    const Vec3 normal = lead >= 1 ? other.normal : Normalized(Lerp(point.normal, other.normal, lead));
    if (lead > 0.5f) point = other;
    point.z = z;
    point.normal = normal;
}

void Cast(Sheet& sheet, const Sculpture::Piece& piece, int index, const Frame& frame, float melt) {
    Vec2 min{1e9f, 1e9f};
    Vec2 max{-1e9f, -1e9f};
    Cover(frame, piece.solid->Around(), min, max);
    const Rays rays = sheet.rays[index];
    const int fromX = std::max(sheet.left, static_cast<int>(std::floor(min.x)));
    const int toX = std::min(sheet.left + sheet.width - 1, static_cast<int>(std::ceil(max.x)));
    const int fromY = std::max(sheet.bottom, static_cast<int>(std::floor(min.y)));
    const int toY = std::min(sheet.bottom + sheet.height - 1, static_cast<int>(std::ceil(max.y)));
    for (int y = fromY; y <= toY; y++) {
        Point* row = &sheet.points[static_cast<size_t>(y - sheet.bottom) * sheet.width] - sheet.left;
        for (int x = fromX; x <= toX; x++) {
            float skipped;
            const Vec3 from = rays.Start(x, y, skipped);
            const auto hit = piece.solid->Meet(from, rays.direction);
            if (!hit) continue;
            const float z = -(hit->distance + skipped) / rays.stretch;
            if (row[x].piece >= 0 && z < row[x].z - melt) continue;
            const Vec3 normal = Normalized(
                {Dot(rays.inverse.x, hit->normal), Dot(rays.inverse.y, hit->normal), Dot(rays.inverse.z, hit->normal)});
            Offer(row[x], {z, normal, index}, melt);
        }
    }
}

// Turns a flat piece about its long axis when the viewer would see little more than its edge.
Frame Face(const Frame& frame, float facing) {
    if (facing <= 0) return frame;
    const auto shown = [](const Frame& turned) { return std::abs(Normalized(Cross(turned.x, turned.y)).z); };
    for (int degrees = 0; degrees <= 85; degrees += 5) {
        for (const int side : {1, -1}) {
            const Frame turned = frame * Frame::Yaw(static_cast<float>(side * degrees));
            if (shown(turned) >= facing) return turned;
        }
    }
    return frame;
}

Sheet Look(const Sculpture::Clay& clay, const Frame& camera, float unit) {
    std::vector<Frame> frames;
    for (const auto& piece : clay.pieces) frames.push_back(Face(camera * clay.frame * piece.frame, piece.facing));
    Vec2 min{1e9f, 1e9f};
    Vec2 max{-1e9f, -1e9f};
    for (size_t i = 0; i < frames.size(); i++) Cover(frames[i], clay.pieces[i].solid->Around(), min, max);
    Sheet sheet;
    if (min.x > max.x) return sheet;
    const int margin = static_cast<int>(LineWidth * unit * clay.line * 1.5f) + 3;
    sheet.left = static_cast<int>(std::floor(min.x)) - margin;
    sheet.bottom = static_cast<int>(std::floor(min.y)) - margin;
    sheet.width = static_cast<int>(std::ceil(max.x)) + margin - sheet.left;
    sheet.height = static_cast<int>(std::ceil(max.y)) + margin - sheet.bottom;
    sheet.points.resize(static_cast<size_t>(sheet.width) * sheet.height);
    for (const Frame& frame : frames) sheet.rays.emplace_back(frame);
    for (size_t i = 0; i < clay.pieces.size(); i++) {
        Cast(sheet, clay.pieces[i], static_cast<int>(i), frames[i], std::max(clay.melt * unit, 0.01f));
    }
    int count = 0;
    for (const Point& point : sheet.points) {
        if (point.piece < 0) continue;
        sheet.meanDepth += point.z;
        count++;
    }
    if (count) sheet.meanDepth /= count;
    return sheet;
}

// Whether `a` is to be drawn over `b`: above 0 yes, below 0 no, 0 when they don't touch.
float Compare(const Sheet& a, const Sheet& b, bool aGrowsFromB, float unit) {
    const int left = std::max(a.left, b.left);
    const int right = std::min(a.left + a.width, b.left + b.width);
    const int bottom = std::max(a.bottom, b.bottom);
    const int top = std::min(a.bottom + a.height, b.bottom + b.height);
    double sum = 0;
    int count = 0;
    int before = 0;
    for (int y = bottom; y < top; y += 3) {
        for (int x = left; x < right; x += 3) {
            const Point* pa = a.Find(x, y);
            const Point* pb = b.Find(x, y);
            if (!pa || !pb) continue;
            sum += pa->z - pb->z;
            before += pa->z > pb->z + unit;
            count++;
        }
    }
    if (count == 0) return 0;
    // What grows out of a body hides its root inside: it counts as in front as soon as a good part of it is.
    if (aGrowsFromB) return before > count * 0.12f ? 1.0f : -1.0f;
    return static_cast<float>(sum / count) / unit;
}

// The order of drawing: nobody before those that lie behind it.
std::vector<int> Arrange(const Sculpture& sculpture, const std::vector<Sheet>& sheets, float unit) {
    const int count = static_cast<int>(sheets.size());
    std::vector<std::vector<float>> over(count, std::vector<float>(count));
    for (int a = 0; a < count; a++) {
        for (int b = 0; b < a; b++) {
            const auto& clayA = sculpture.clays[a];
            const auto& clayB = sculpture.clays[b];
            float lead = clayA.root == b   ? Compare(sheets[a], sheets[b], true, unit)
                         : clayB.root == a ? -Compare(sheets[b], sheets[a], true, unit)
                                           : Compare(sheets[a], sheets[b], false, unit);
            if (lead != 0) lead += clayA.forward - clayB.forward;
            over[a][b] = lead;
            over[b][a] = -lead;
        }
    }
    std::vector<int> order;
    std::vector<bool> isPlaced(count);
    while (static_cast<int>(order.size()) < count) {
        int best = -1;
        float bestScore = std::numeric_limits<float>::max();
        for (int a = 0; a < count; a++) {
            if (isPlaced[a]) continue;
            float blocked = 0;
            for (int b = 0; b < count; b++) {
                if (!isPlaced[b] && over[a][b] > 0) blocked += over[a][b];
            }
            const float score = blocked * 1e4f + sheets[a].meanDepth / unit;
            if (score < bestScore) {
                bestScore = score;
                best = a;
            }
        }
        isPlaced[best] = true;
        order.push_back(best);
    }
    return order;
}

// The nearest surface over all clays, for the shadows they throw on each other.
struct Front {
    int left = 0, bottom = 0, width = 0, height = 0;
    std::vector<float> depth;
    std::vector<int16_t> owner;

    explicit Front(const std::vector<Sheet>& sheets) {
        int right = -100000;
        int top = -100000;
        left = bottom = 100000;
        for (const Sheet& sheet : sheets) {
            if (sheet.points.empty()) continue;
            left = std::min(left, sheet.left);
            bottom = std::min(bottom, sheet.bottom);
            right = std::max(right, sheet.left + sheet.width);
            top = std::max(top, sheet.bottom + sheet.height);
        }
        width = std::max(right - left, 0);
        height = std::max(top - bottom, 0);
        depth.assign(static_cast<size_t>(width) * height, FarAway);
        owner.assign(depth.size(), -1);
    }
    void Add(const Sheet& sheet, int index) {
        for (int y = 0; y < sheet.height; y++) {
            for (int x = 0; x < sheet.width; x++) {
                const Point& point = sheet.points[static_cast<size_t>(y) * sheet.width + x];
                if (point.piece < 0) continue;
                const size_t at = static_cast<size_t>(y + sheet.bottom - bottom) * width + (x + sheet.left - left);
                if (point.z <= depth[at]) continue;
                depth[at] = point.z;
                owner[at] = static_cast<int16_t>(index);
            }
        }
    }
    bool Shades(int x, int y, int index, float z) const {
        x -= left;
        y -= bottom;
        if (x < 0 || y < 0 || x >= width || y >= height) return false;
        const size_t at = static_cast<size_t>(y) * width + x;
        return owner[at] >= 0 && owner[at] != index && depth[at] > z;
    }
};

// Takes away what lies inside the clay that this one sits on or grows out of.
void HideInside(const Sculpture::Clay& clay, Sheet& sheet, const Sheet& root, float unit) {
    for (int y = 0; y < sheet.height; y++) {
        for (int x = 0; x < sheet.width; x++) {
            Point& point = sheet.points[static_cast<size_t>(y) * sheet.width + x];
            if (point.piece < 0) continue;
            const Point* behind = root.Find(x + sheet.left, y + sheet.bottom);
            if (!behind) continue;
            const float gap = point.z - behind->z;
            if (gap < -unit) {
                point.piece = -1;
            } else if (clay.isFused && gap < 4 * unit) {  // the light runs on from one to the other
                point.normal = Normalized(Lerp(behind->normal, point.normal, 0.5f + gap / (8 * unit)));
            }
        }
    }
}

// Distances between near pixels, worked out once.
struct Distances {
    static constexpr int Reach = 24;
    float values[Reach + 1][Reach + 1];

    Distances() {
        for (int y = 0; y <= Reach; y++) {
            for (int x = 0; x <= Reach; x++) values[y][x] = std::sqrt(static_cast<float>(x * x + y * y));
        }
    }
    float At(int dx, int dy) const { return values[std::abs(dy)][std::abs(dx)]; }
};
const Distances distances;

// Draws one clay on its own sheet of pixels.
class Brush {
  public:
    Brush(const Sculpture::Clay& clay, const Sheet& sheet, const Sheet* root, const Front& front, int index, float unit,
          const Studio::Dye& dye)
        : clay_(clay),
          sheet_(sheet),
          root_(root),
          front_(front),
          index_(index),
          unit_(unit),
          dye_(dye),
          pixels_(sheet.points.size()) {}

    std::vector<Pixel> Paint() {
        Fill();
        if (clay_.line > 0) DrawLines();
        return std::move(pixels_);
    }

  private:
    Rgb ColorAt(const Point& point, int x, int y) const {
        const auto& piece = clay_.pieces[point.piece];
        Sculpture::Ink ink{piece.color};
        if (!piece.markings.empty() || !clay_.markings.empty()) {
            const Sculpture::Place place = PlaceAt(point, x, y);
            for (const auto& marking : piece.markings) marking(place, ink);
            for (const auto& marking : clay_.markings) marking(place, ink);
        }
        if (dye_ && !ink.isFlat) {
            ink.color = dye_(ink.color,
                             Vec2{static_cast<float>(x + sheet_.left), static_cast<float>(y + sheet_.bottom)} / unit_);
        }
        if (ink.isFlat || clay_.glows) return ink.color;
        const float light = Dot(point.normal, Light);
        float lit = Step(0.02f, 0.14f, light);
        const int drop = static_cast<int>(ShadowDrop * unit_);
        if (lit > 0 &&
            front_.Shades(x + sheet_.left - drop / 2, y + sheet_.bottom + drop, index_, point.z + 2.5f * unit_)) {
            lit = 0;
        }
        const Rgb shaded = Mix(Shaded(ink.color), ink.color, lit);
        return Mix(shaded, Lit(ink.color), lit * Step(0.90f, 0.955f, light) * 0.85f);
    }

    Sculpture::Place PlaceAt(const Point& point, int x, int y) const {
        const auto& piece = clay_.pieces[point.piece];
        const Rays& rays = sheet_.rays[point.piece];
        float skipped;
        const Vec3 from = rays.Start(x + sheet_.left, y + sheet_.bottom, skipped);
        const auto hit = piece.solid->Meet(from, rays.direction);
        if (!hit) return {};
        return {hit->own, piece.frame.Point(from + rays.direction * hit->distance),
                Normalized(piece.frame.Direction(hit->normal))};
    }

    void Fill() {
        for (int y = 0; y < sheet_.height; y++) {
            for (int x = 0; x < sheet_.width; x++) {
                const Point& point = At(x, y);
                if (point.piece < 0) continue;
                const Rgb color = ColorAt(point, x, y);
                pixels_[static_cast<size_t>(y) * sheet_.width + x] = {color.r, color.g, color.b, 1};
            }
        }
    }

    // How strongly the edge of the shape at this point is drawn: not at all where it grows out of its root.
    float EdgeStrength(const Point& point, int x, int y) const {
        const Point* root = root_ ? root_->Find(x + sheet_.left, y + sheet_.bottom) : nullptr;
        if (!root) return 1;
        const float gap = (point.z - root->z) / unit_;
        return clay_.isFused ? Step(JointDepth * 0.35f, JointDepth, gap) : Step(0.1f, 0.5f, gap);
    }

    void DrawLines() {
        struct Stroke {
            float strength = 0;
            Rgb color;
        };
        std::vector<Stroke> strokes(pixels_.size());
        const float width = LineWidth * clay_.line * unit_;
        for (int y = 1; y + 1 < sheet_.height; y++) {
            for (int x = 1; x + 1 < sheet_.width; x++) {
                const Point& point = At(x, y);
                if (point.piece < 0) continue;
                const Edge edge = EdgeAt(point, x, y);
                if (edge == Edge::None) continue;
                const float strength = edge == Edge::Seam ? 0.8f : EdgeStrength(point, x, y);
                if (strength <= 0.02f) continue;
                const Pixel& own = pixels_[static_cast<size_t>(y) * sheet_.width + x];
                const Rgb color = Contour({own.r, own.g, own.b});
                // Lines are heavier below and on the side away from the light.
                const float heavy =
                    edge == Edge::Seam
                        ? width * 0.55f
                        : width * (1 + 0.28f * std::clamp(point.normal.x * 0.6f - point.normal.y, -1.0f, 1.0f));
                const int reach = std::min(static_cast<int>(heavy) + 1, Distances::Reach);
                for (int dy = -reach; dy <= reach; dy++) {
                    for (int dx = -reach; dx <= reach; dx++) {
                        const int tx = x + dx;
                        const int ty = y + dy;
                        if (tx < 0 || ty < 0 || tx >= sheet_.width || ty >= sheet_.height) continue;
                        const Point& target = At(tx, ty);
                        if (target.piece >= 0 && !TakesLine(target, point, edge)) continue;
                        const float cover = std::clamp(heavy + 0.5f - distances.At(dx, dy), 0.0f, 1.0f) * strength;
                        Stroke& stroke = strokes[static_cast<size_t>(ty) * sheet_.width + tx];
                        if (cover > stroke.strength) stroke = {cover, color};
                    }
                }
            }
        }
        for (size_t i = 0; i < pixels_.size(); i++) {
            const auto& [strength, color] = strokes[i];
            if (strength <= 0) continue;
            Pixel& pixel = pixels_[i];
            pixel = {pixel.r * (1 - strength) + color.r * strength, pixel.g * (1 - strength) + color.g * strength,
                     pixel.b * (1 - strength) + color.b * strength, pixel.a * (1 - strength) + strength};
        }
    }

    int GroupOf(const Point& point) const { return clay_.pieces[point.piece].group; }

    enum class Edge { None, Seam, Full };
    Edge EdgeAt(const Point& point, int x, int y) const {
        Edge edge = Edge::None;
        for (const auto& [dx, dy] : {std::pair{1, 0}, {-1, 0}, {0, 1}, {0, -1}}) {
            const Point& next = At(x + dx, y + dy);
            if (next.piece < 0 || next.z < point.z - JointDepth * unit_) return Edge::Full;
            if (clay_.melt == 0 && GroupOf(next) != GroupOf(point) && next.z < point.z) edge = Edge::Seam;
        }
        return edge;
    }

    // Lines lie on what is behind the edge, never on the shape that they belong to.
    bool TakesLine(const Point& target, const Point& edgePoint, Edge edge) const {
        if (edge == Edge::Seam) return GroupOf(target) != GroupOf(edgePoint) && target.z < edgePoint.z;
        return target.z < edgePoint.z - JointDepth * unit_ * 0.5f;
    }

    const Point& At(int x, int y) const { return sheet_.points[static_cast<size_t>(y) * sheet_.width + x]; }

    const Sculpture::Clay& clay_;
    const Sheet& sheet_;
    const Sheet* root_;
    const Front& front_;
    int index_;
    float unit_;
    const Studio::Dye& dye_;
    std::vector<Pixel> pixels_;
};

// Neighbouring clays of one joint, laid over each other.
struct Pile {
    int joint = 0;
    int left = 0, bottom = 0, width = 0, height = 0;
    std::vector<Pixel> pixels;
};

void Lay(Pile& pile, const Sheet& sheet, const std::vector<Pixel>& pixels, float opacity) {
    for (int y = 0; y < sheet.height; y++) {
        for (int x = 0; x < sheet.width; x++) {
            Pixel over = pixels[static_cast<size_t>(y) * sheet.width + x];
            if (over.a <= 0) continue;
            over = {over.r * opacity, over.g * opacity, over.b * opacity, over.a * opacity};
            Pixel& under = pile.pixels[static_cast<size_t>(y + sheet.bottom - pile.bottom) * pile.width +
                                       (x + sheet.left - pile.left)];
            const float rest = 1 - over.a;
            under = {under.r * rest + over.r, under.g * rest + over.g, under.b * rest + over.b,
                     under.a * rest + over.a};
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
    const int width = pile.width / Fineness;
    const int height = pile.height / Fineness;
    std::vector<uint32_t> small(static_cast<size_t>(width) * height);
    int left = width, right = -1, low = height, high = -1;
    for (int y = 0; y < height; y++) {
        for (int x = 0; x < width; x++) {
            Pixel sum;
            for (int i = 0; i < Fineness * Fineness; i++) {
                const Pixel& fine = pile.pixels[static_cast<size_t>(y * Fineness + i / Fineness) * pile.width +
                                                x * Fineness + i % Fineness];
                sum = {sum.r + fine.r, sum.g + fine.g, sum.b + fine.b, sum.a + fine.a};
            }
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

int FloorToFineness(int value) {
    return value - ((value % Fineness) + Fineness) % Fineness;
}

}  // namespace

namespace {

// Everything about a sculpture and a view that its colours don't change.
struct Scene {
    const Sculpture& sculpture;
    float unit;
    Frame camera;
    std::vector<Sheet> sheets;
    std::vector<int> order;
    std::vector<int> place;  // in the order, by clay

    Scene(const Sculpture& sculpture, const Studio::View& view)
        : sculpture(sculpture),
          unit(view.scale * Fineness),
          camera(Frame::Scaled({unit, unit, unit}) * Frame::Pitch(-view.pitch) * Frame::Yaw(view.yaw)) {
        for (const auto& clay : sculpture.clays) sheets.push_back(Look(clay, camera, unit));
        order = Arrange(sculpture, sheets, unit);
        place.resize(order.size());
        for (size_t i = 0; i < order.size(); i++) place[order[i]] = static_cast<int>(i);
        for (const int index : order) {
            if (const Sheet* root = RootOf(index)) HideInside(sculpture.clays[index], sheets[index], *root, unit);
        }
    }

    // None when the clay lies behind what it grows out of, and is covered by it.
    const Sheet* RootOf(int index) const {
        const int root = sculpture.clays[index].root;
        return root >= 0 && place[root] < place[index] ? &sheets[root] : nullptr;
    }
};

Studio::Picture Paint(const Scene& scene, const Front& front, const Studio::Dye& dye) {
    const auto& clays = scene.sculpture.clays;
    const auto& order = scene.order;
    Studio::Picture picture;
    for (const auto& joint : scene.sculpture.joints) {
        const Vec3 pivot = scene.camera.Point(joint.pivot);
        picture.pivots.push_back(Vec2{pivot.x, pivot.y} / Fineness);
    }
    for (size_t i = 0; i < order.size();) {
        size_t end = i;
        Pile pile{clays[order[i]].joint, 100000, 100000};
        int right = -100000;
        int top = -100000;
        for (; end < order.size() && clays[order[end]].joint == pile.joint; end++) {
            const Sheet& sheet = scene.sheets[order[end]];
            if (sheet.points.empty()) continue;
            pile.left = std::min(pile.left, FloorToFineness(sheet.left));
            pile.bottom = std::min(pile.bottom, FloorToFineness(sheet.bottom));
            right = std::max(right, sheet.left + sheet.width);
            top = std::max(top, sheet.bottom + sheet.height);
        }
        if (right > pile.left) {
            pile.width = FloorToFineness(right - pile.left + Fineness);
            pile.height = FloorToFineness(top - pile.bottom + Fineness);
            pile.pixels.resize(static_cast<size_t>(pile.width) * pile.height);
            for (size_t k = i; k < end; k++) {
                const int index = order[k];
                const Sheet& sheet = scene.sheets[index];
                if (sheet.points.empty()) continue;
                Brush brush(clays[index], sheet, scene.RootOf(index), front, index, scene.unit, dye);
                Lay(pile, sheet, brush.Paint(), clays[index].opacity);
            }
            Studio::Layer layer = Finish(pile);
            if (layer.width > 0) picture.layers.push_back(std::move(layer));
        }
        i = end;
    }
    return picture;
}

}  // namespace

std::vector<Studio::Picture> Studio::Take(const Sculpture& sculpture, const View& view, const std::vector<Dye>& dyes) {
    const Scene scene(sculpture, view);
    Front front(scene.sheets);
    for (size_t i = 0; i < scene.sheets.size(); i++) {
        const auto& clay = sculpture.clays[i];
        if (clay.opacity >= 1 && !clay.glows) front.Add(scene.sheets[i], static_cast<int>(i));
    }
    std::vector<Picture> pictures;
    for (const Dye& dye : dyes) pictures.push_back(Paint(scene, front, dye));
    return pictures;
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
        const int left = static_cast<int>(layer.corner.x + ground.x);
        const int top = height - static_cast<int>(layer.corner.y + ground.y) - layer.height;
        for (int y = 0; y < layer.height; y++) {
            for (int x = 0; x < layer.width; x++) {
                const int tx = left + x;
                const int ty = top + y;
                if (tx < 0 || ty < 0 || tx >= width || ty >= height) continue;
                const uint32_t over = layer.pixels[static_cast<size_t>(y) * layer.width + x];
                uint32_t& under = pixels[static_cast<size_t>(ty) * width + tx];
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
