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

    using Pixel = Four;  // red, green, blue and alpha, multiplied by alpha

    // `root`: what the clay sits on or grows out of, when that lies behind it.
    ClayBrush(const Sculpture::Clay& clay, const ClaySight& sight, const ClaySight* root, const Shadows& shadows,
              int index, float unit);

    // One pixel for each of the sight.
    struct Painting {
        std::vector<Pixel> pixels;
        std::vector<Pixel> asleep;  // the same with shut eyes; none where there are no eyes
    };
    Painting Paint(const Studio::Dye& dye) const;

    // The stretch of the picture in which shut eyes can look different from open ones.
    struct Area {
        int left = 100000, bottom = 100000, right = -100000, top = -100000;
        bool IsEmpty() const { return right <= left; }
    };
    const Area& Eyes() const { return eyesArea_; }

  private:
    struct Surface {
        Rgb color;
        float lit = 1;        // 0 in the shade
        float shine = 0;      // where the light is reflected
        bool isFlat = false;  // keeps its colour, whatever the dye
    };
    struct Spot {
        uint32_t at;
        Surface surface;
    };
    struct Line {  // of one pixel
        uint32_t at;
        uint32_t source;  // the pixel whose colour it takes
        float strength;
    };
    struct Strokes;
    enum class Edge { None, Seam, Full };

    void FindSurfaces(int x, int y);
    void FindLines();
    void DrawAround(int x, int y, Edge edge, float strength, Strokes& strokes) const;
    Edge EdgeAt(int x, int y) const;
    float EdgeStrength(int x, int y) const;
    int GroupAt(int x, int y) const { return clay_.pieces[sight_.PieceAt(x, y)].group; }
    void Fill(const std::vector<Spot>& spots, const Studio::Dye& dye, std::vector<Pixel>& pixels) const;
    void DrawLines(std::vector<Pixel>& pixels) const;

    const Sculpture::Clay& clay_;
    const ClaySight& sight_;
    const ClaySight* root_;
    const Shadows& shadows_;
    int index_;
    float unit_;
    Area eyesArea_;
    std::vector<Spot> surface_;
    std::vector<Spot> lids_;  // of the eyes, when they are shut
    std::vector<Line> lines_;
};
