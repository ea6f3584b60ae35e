#include "tools/art/ClayBrush.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float JointDepth = 5.0f;  // a step of this depth begins to show a line
constexpr float HemStrength = 0.7f;
constexpr Vec3 Light{-0.42f, 0.70f, 0.58f};

float Step(float from, float to, float value) {
    const float t = std::clamp((value - from) / (to - from), 0.0f, 1.0f);
    return t * t * (3 - 2 * t);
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

}  // namespace

ClayBrush::ClayBrush(const Sculpture::Clay& clay, const ClaySight& sight, const ClaySight* root, const Shadows& shadows,
                     int index, float unit)
    : clay_(clay),
      sight_(sight),
      root_(root),
      shadows_(shadows),
      index_(index),
      unit_(unit),
      surfaces_(sight.points.size()) {
    for (int y = 0; y < sight_.height; y++) {
        for (int x = 0; x < sight_.width; x++) {
            const Point& point = sight_.At(x, y);
            if (point.piece < 0) continue;
            const Surface& surface = surfaces_[static_cast<size_t>(y) * sight_.width + x] = SurfaceAt(point, x, y);
            hasEyes_ = hasEyes_ || surface.isEye;
        }
    }
    if (clay_.line > 0) FindLines();
}

ClayBrush::Surface ClayBrush::SurfaceAt(const Point& point, int x, int y) const {
    const auto& piece = clay_.pieces[point.piece];
    Sculpture::Ink ink{piece.color};
    if (!piece.markings.empty() || !clay_.markings.empty()) {
        const Sculpture::Place place = sight_.PlaceAt(clay_, x, y);
        for (const auto& marking : piece.markings) marking(place, ink);
        for (const auto& marking : clay_.markings) marking(place, ink);
    }
    Surface surface{ink.color};
    surface.isFlat = ink.isFlat;
    surface.isEye = ink.isEye;
    surface.lid = ink.lid;
    surface.isLidFlat = ink.isLidFlat;
    if ((ink.isFlat && !ink.isEye) || clay_.glows) return surface;
    const float light = Dot(point.normal, Light);
    surface.lit = Step(0.02f, 0.14f, light);
    if (shadows_.FallOn(index_, x, y)) surface.lit = 0;
    surface.shine = surface.lit * Step(0.90f, 0.955f, light) * 0.85f;
    return surface;
}

void ClayBrush::FindLines() {
    strokes_.resize(surfaces_.size());
    for (int y = 1; y + 1 < sight_.height; y++) {
        for (int x = 1; x + 1 < sight_.width; x++) {
            const Point& point = sight_.At(x, y);
            if (point.piece < 0) continue;
            const Edge edge = EdgeAt(point, x, y);
            if (edge == Edge::None) continue;
            const float strength = edge == Edge::Seam ? 0.8f : EdgeStrength(point, x, y);
            if (strength > 0.02f) DrawAround(point, x, y, edge, strength);
        }
    }
}

void ClayBrush::DrawAround(const Point& point, int x, int y, Edge edge, float strength) {
    const float width = LineWidth * clay_.line * unit_;
    // Lines are heavier below and on the side away from the light.
    const float heavy = edge == Edge::Seam
                            ? width * 0.55f
                            : width * (1 + 0.28f * std::clamp(point.normal.x * 0.6f - point.normal.y, -1.0f, 1.0f));
    const int reach = std::min(static_cast<int>(heavy) + 1, Distances::Reach);
    const int source = y * sight_.width + x;
    for (int ty = std::max(y - reach, 0); ty <= std::min(y + reach, sight_.height - 1); ty++) {
        for (int tx = std::max(x - reach, 0); tx <= std::min(x + reach, sight_.width - 1); tx++) {
            Stroke& stroke = strokes_[static_cast<size_t>(ty) * sight_.width + tx];
            const float cover = std::clamp(heavy + 0.5f - distances.At(tx - x, ty - y), 0.0f, 1.0f) * strength;
            if (cover <= stroke.strength) continue;
            const Point& target = sight_.At(tx, ty);
            if (target.piece < 0 || TakesLine(target, point, edge)) stroke = {cover, source};
        }
    }
}

ClayBrush::Edge ClayBrush::EdgeAt(const Point& point, int x, int y) const {
    Edge edge = Edge::None;
    for (const auto& [dx, dy] : {std::pair{1, 0}, {-1, 0}, {0, 1}, {0, -1}}) {
        const Point& next = sight_.At(x + dx, y + dy);
        if (next.piece < 0 || next.z < point.z - JointDepth * unit_) return Edge::Full;
        if (clay_.melt == 0 && next.z < point.z && GroupOf(next) != GroupOf(point)) edge = Edge::Seam;
    }
    return edge;
}

// How strongly the edge of the shape at this point is drawn: not at all where it grows out of its root.
float ClayBrush::EdgeStrength(const Point& point, int x, int y) const {
    const Point* root = root_ ? root_->Find(x + sight_.left, y + sight_.bottom) : nullptr;
    if (!root) return 1;
    const float gap = (point.z - root->z) / unit_;
    if (clay_.hasHem) return std::max(HemStrength, Step(0.1f, 0.5f, gap));
    return clay_.isFused ? Step(JointDepth * 0.35f, JointDepth, gap) : Step(0.1f, 0.5f, gap);
}

// Lines lie on what is behind the edge, never on the shape that they belong to.
bool ClayBrush::TakesLine(const Point& target, const Point& edgePoint, Edge edge) const {
    if (edge == Edge::Seam) return target.z < edgePoint.z && GroupOf(target) != GroupOf(edgePoint);
    return target.z < edgePoint.z - JointDepth * unit_ * 0.5f;
}

std::vector<ClayBrush::Pixel> ClayBrush::Paint(const Studio::Dye& dye, Lids lids) const {
    std::vector<Pixel> pixels(surfaces_.size());
    for (int y = 0; y < sight_.height; y++) {
        for (int x = 0; x < sight_.width; x++) {
            const size_t at = static_cast<size_t>(y) * sight_.width + x;
            if (sight_.points[at].piece < 0) continue;
            const Surface& surface = surfaces_[at];
            const bool isLid = surface.isEye && lids == Lids::Shut;
            const bool isFlat = isLid ? surface.isLidFlat : surface.isFlat;
            Rgb color = isLid ? surface.lid : surface.color;
            if (dye && !isFlat) {
                color = dye(color,
                            Vec2{static_cast<float>(x + sight_.left), static_cast<float>(y + sight_.bottom)} / unit_);
            }
            if (!isFlat && surface.lit < 1) color = Mix(Shaded(color), color, surface.lit);
            if (!isFlat && surface.shine > 0) color = Mix(color, Lit(color), surface.shine);
            pixels[at] = {color.r, color.g, color.b, 1};
        }
    }
    std::vector<std::pair<size_t, Rgb>> lines;  // lines take the colours beside them, not those of other lines
    for (size_t i = 0; i < strokes_.size(); i++) {
        if (strokes_[i].strength <= 0) continue;
        const Pixel& source = pixels[static_cast<size_t>(strokes_[i].source)];
        lines.emplace_back(i, Contour({source.r, source.g, source.b}));
    }
    for (const auto& [at, color] : lines) {
        const float strength = strokes_[at].strength;
        const float rest = 1 - strength;
        Pixel& pixel = pixels[at];
        pixel = {pixel.r * rest + color.r * strength, pixel.g * rest + color.g * strength,
                 pixel.b * rest + color.b * strength, pixel.a * rest + strength};
    }
    return pixels;
}
