/*
 * Clips triangle meshes to a convex area, held as a list of straight lines whose inner side a
 * point must be on. Set starts from the enclosing area and adds the four sides of a rectangle, so
 * nested areas simply add up. Holds tells whether a shape can stay as it is. Cut trims triangle by
 * triangle and line by line, mixing new corners where a line crosses a side.
 */
#include "engine/graphics/ClipArea.h"

#include <array>
#include <cmath>

namespace {

// What is out by less than this is not worth cutting.
constexpr float Tolerance = 0.01f;

// Mixes the four bytes one by one, so that none carries over into the next; this needs a `t` from
// 0 to 1.
uint32_t MixColors(uint32_t a, uint32_t b, float t) {
    if (a == b) return a;
    uint32_t mixed = 0;
    for (int shift = 0; shift < 32; shift += 8) {
        const auto from = static_cast<float>(a >> shift & 0xff);
        const auto to = static_cast<float>(b >> shift & 0xff);
        mixed |= static_cast<uint32_t>(std::lround(from + (to - from) * t)) << shift;
    }
    return mixed;
}

Corner Mix(const Corner& a, const Corner& b, float t) {
    const auto mix = [t](float from, float to) { return from + (to - from) * t; };
    // What isn't mixed below stays as in `a`.
    Corner mixed = a;
    mixed.x = mix(a.x, b.x);
    mixed.y = mix(a.y, b.y);
    mixed.u = mix(a.u, b.u);
    mixed.v = mix(a.v, b.v);
    mixed.color = MixColors(a.color, b.color, t);
    mixed.s = static_cast<int16_t>(std::lround(mix(a.s, b.s)));
    mixed.t = static_cast<int16_t>(std::lround(mix(a.t, b.t)));
    return mixed;
}

}  // namespace

void ClipArea::Set(const Transform& toWorld, const Bounds& rectangle, const ClipArea& within) {
    *this = within;
    const float area = toWorld.a * toWorld.d - toWorld.b * toWorld.c;
    const Vec2 size = rectangle.Size();
    // A flattened or empty rectangle has no inside, and a side without length would divide by zero
    // below.
    if (area == 0 || size.x <= 0 || size.y <= 0) {
        edges_.clear();
        isNothing_ = true;
        return;
    }
    const std::array<Vec2, 4> corners = {
        toWorld.Apply(rectangle.min), toWorld.Apply({rectangle.max.x, rectangle.min.y}), toWorld.Apply(rectangle.max),
        toWorld.Apply({rectangle.min.x, rectangle.max.y})};
    const float side = area > 0 ? 1.0f : -1.0f;  // mirrored ones go round the other way
    for (size_t i = 0; i < corners.size(); i++) {
        const Vec2 from = corners[i];
        const Vec2 along = corners[(i + 1) % corners.size()] - from;
        const float length = along.Length() * side;
        // Of length one, so that Depth is a distance in world units, as Tolerance needs. From (0,
        // 0) along (10, 0) it is (0, 1): what has y >= 0 lies inside.
        const Vec2 inward{-along.y / length, along.x / length};
        edges_.push_back({inward.x, inward.y, inward.x * from.x + inward.y * from.y});
    }
}

bool ClipArea::Holds(std::span<const Corner> corners) const {
    if (isNothing_) return false;
    for (const Edge& edge : edges_)
        for (const Corner& corner : corners)
            if (edge.Depth(corner) < -Tolerance) return false;
    return true;
}

void ClipArea::Cut(const Mesh& mesh, Mesh& into) const {
    // `into` has to be another mesh than `mesh`, which would be emptied here before it is read.
    into.Clear();
    if (isNothing_) return;
    static std::vector<Corner> shape, rest;  // kept, so that cutting takes no memory
    size_t at = 0;
    for (const Mesh::Run& run : mesh.runs) {
        const size_t before = into.indices.size();
        for (; at + 2 < run.indexEnd; at += 3) {
            shape.clear();
            for (size_t i = at; i < at + 3; i++) shape.push_back(mesh.corners[mesh.indices[i]]);
            for (const Edge& edge : edges_) {
                rest.clear();
                for (size_t i = 0; i < shape.size(); i++) {
                    const Corner& one = shape[i];
                    const Corner& next = shape[(i + 1) % shape.size()];
                    const float depth = edge.Depth(one);
                    const float nextDepth = edge.Depth(next);
                    if (depth >= 0) rest.push_back(one);
                    // The signs differ, so the divisor is never zero: depths of 3 and -1 put the
                    // new corner at 3 / 4 of the way.
                    if ((depth >= 0) != (nextDepth >= 0)) rest.push_back(Mix(one, next, depth / (depth - nextDepth)));
                }
                shape.swap(rest);
            }
            const auto first = static_cast<uint32_t>(into.corners.size());
            // A fan around the first corner, which works because the shape is convex: four corners
            // give 0 1 2 and 0 2 3.
            for (uint32_t i = 2; i < shape.size(); i++)
                into.indices.insert(into.indices.end(), {first, first + i - 1, first + i});
            if (shape.size() > 2) into.corners.insert(into.corners.end(), shape.begin(), shape.end());
        }
        // A run that lost all of its triangles is left out.
        if (into.indices.size() > before) into.CloseRun(run);
    }
}
