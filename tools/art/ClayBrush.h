#pragma once

#include <vector>

#include "tools/art/ClaySight.h"
#include "tools/art/Shadows.h"
#include "tools/art/Studio.h"

// Paints what is seen of one clay: two tones with a soft light, and the lines around its shapes. What the colours don't
// change is worked out once, so that several dyes cost little more than one.
class ClayBrush {
  public:
    static constexpr float LineWidth = 1.0f;  // in units

    struct Pixel {
        float r = 0, g = 0, b = 0, a = 0;  // multiplied by alpha
    };

    // `root`: what the clay sits on or grows out of, when that lies behind it.
    ClayBrush(const Sculpture::Clay& clay, const ClaySight& sight, const ClaySight* root, const Shadows& shadows,
              int index, float unit);

    bool HasEyes() const { return hasEyes_; }
    enum class Lids { Open, Shut };
    std::vector<Pixel> Paint(const Studio::Dye& dye, Lids lids = Lids::Open) const;

  private:
    using Point = ClaySight::Point;
    struct Surface {
        Rgb color;
        float lit = 1;    // 0 in the shade
        float shine = 0;  // where the light is reflected
        bool isFlat = false;
        bool isEye = false;
        bool isLidFlat = false;
        Rgb lid;  // of an eye that is shut
    };
    struct Stroke {
        float strength = 0;
        int source = -1;  // the pixel whose colour the line takes
    };
    enum class Edge { None, Seam, Full };

    Surface SurfaceAt(const Point& point, int x, int y) const;
    void FindLines();
    void DrawAround(const Point& point, int x, int y, Edge edge, float strength);
    Edge EdgeAt(const Point& point, int x, int y) const;
    float EdgeStrength(const Point& point, int x, int y) const;
    bool TakesLine(const Point& target, const Point& edgePoint, Edge edge) const;
    int GroupOf(const Point& point) const { return clay_.pieces[point.piece].group; }

    const Sculpture::Clay& clay_;
    const ClaySight& sight_;
    const ClaySight* root_;
    const Shadows& shadows_;
    int index_;
    float unit_;
    bool hasEyes_ = false;
    std::vector<Surface> surfaces_;
    std::vector<Stroke> strokes_;
};
