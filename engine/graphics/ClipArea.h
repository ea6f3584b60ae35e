#pragma once

#include <vector>

#include "engine/graphics/Mesh.h"
#include "engine/graphics/Transform.h"

// The area that masks leave of what is drawn below them: a convex shape, upright or turned.
class ClipArea {
  public:
    // From everything to a rectangle somewhere in the plane, within another area.
    void Set(const Transform& toWorld, const Bounds& rectangle, const ClipArea& within);

    bool IsEverything() const { return edges_.empty() && !isNothing_; }
    bool operator==(const ClipArea&) const = default;

    // Whether all corners lie inside.
    bool Holds(std::span<const Corner> corners) const;
    // Leaves of the triangles what lies inside.
    void Cut(const Mesh& mesh, Mesh& into) const;

  private:
    // The area's side of a straight line: a·x + b·y >= c.
    struct Edge {
        float a = 0, b = 0, c = 0;
        float Depth(const Vertex& point) const { return a * point.x + b * point.y - c; }
        bool operator==(const Edge&) const = default;
    };
    std::vector<Edge> edges_;
    bool isNothing_ = false;
};
