#pragma once

#include <vector>

#include "engine/core/Vec2.h"
#include "tools/art/Sculpture.h"

// One clay as a viewer sees it: for each pixel of its own stretch of the picture, how near its surface is and which way
// it faces. x to the right, y up, z toward the viewer, all in pixels.
class ClaySight {
  public:
    struct Point {
        float z = -1e9f;
        Vec3 normal;
        int piece = -1;  // none
    };

    // `camera` leads from the sculpture to the picture; `unit` is the size of one of its units there.
    ClaySight(const Sculpture::Clay& clay, const Frame& camera, float unit, int margin);

    int left = 0, bottom = 0, width = 0, height = 0;
    std::vector<Point> points;

    const Point& At(int x, int y) const { return points[static_cast<size_t>(y) * width + x]; }  // from its own corner
    const Point* Find(int x, int y) const {  // in the picture; none where nothing is seen
        x -= left;
        y -= bottom;
        if (x < 0 || y < 0 || x >= width || y >= height) return nullptr;
        const Point& point = At(x, y);
        return point.piece >= 0 ? &point : nullptr;
    }
    // How near the surface is on average.
    float MeanDepth() const;

    // Takes away what lies inside the clay that this one sits on or grows out of.
    void HideInside(const ClaySight& root, const Sculpture::Clay& own, float unit);
    // A flat point that is thinner than a pixel is met here and there only, and each dot would get a line around it: it
    // ends where it no longer hangs together.
    void DropCrumbs();

    // Where on the clay a seen point lies, for its markings.
    Sculpture::Place PlaceAt(const Sculpture::Clay& clay, int x, int y) const;

  private:
    // How the viewer's rays run through one piece: they all have the same direction in its own terms.
    struct Rays {
        Frame inverse;
        Vec3 direction;
        float stretch = 1;

        explicit Rays(const Frame& frame);
        Vec3 Start(int x, int y, float& skipped) const;
    };
    void Trim(int margin);
    void Cast(const Sculpture::Piece& piece, int index, const Frame& frame, float melt);

    std::vector<Rays> rays_;
};
