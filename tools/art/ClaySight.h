#pragma once

#include <memory>
#include <vector>

#include "engine/core/Vec2.h"
#include "tools/art/Sculpture.h"

// One clay as a viewer sees it: for each pixel of its own stretch of the picture, how near its surface is and which way
// it faces. x to the right, y up, z toward the viewer, all in pixels.
class ClaySight {
  public:
    static constexpr float Nowhere = -1e9f;  // the depth where nothing is seen

    // `camera` leads from the sculpture to the picture; `unit` is the size of one of its units there.
    ClaySight(const Sculpture::Clay& clay, const Frame& camera, float unit, int margin);

    int left = 0, bottom = 0, width = 0, height = 0;
    bool IsEmpty() const { return width == 0; }

    // Pixels are counted from the sight's own corner. Where nothing is seen, only the depth tells it.
    float DepthAt(int x, int y) const { return depths_[IndexOf(x, y)]; }
    Vec3 NormalAt(int x, int y) const { return normals_.At(IndexOf(x, y)); }
    int PieceAt(int x, int y) const { return pieces_[IndexOf(x, y)]; }
    bool IsSeen(int x, int y) const { return DepthAt(x, y) > Nowhere; }
    // Those of a pixel and of the three to its right.
    Four DepthsAt(int x, int y) const { return LoadFour<Four>(&depths_[IndexOf(x, y)]); }
    FourVec3 NormalsAt(int x, int y) const { return normals_.FourAt(IndexOf(x, y)); }
    FourInts AreSeen(int x, int y) const {
        return (DepthsAt(x, y) > Nowhere) & (Ahead < static_cast<float>(width - x));
    }
    const float* DepthsOf(int y) const { return &depths_[IndexOf(0, y)]; }  // of a row, with three more behind it
    // The depth at a place of the picture.
    float Find(int x, int y) const {
        x -= left;
        y -= bottom;
        return x < 0 || y < 0 || x >= width || y >= height ? Nowhere : DepthAt(x, y);
    }
    // How near the surface is on average.
    float MeanDepth() const;

    // Takes away what lies inside the clay that this one sits on or grows out of.
    void HideInside(const ClaySight& root, const Sculpture::Clay& own, float unit);
    // A flat point that is thinner than a pixel is met here and there only, and each dot would get a line around it: it
    // ends where it no longer hangs together.
    void DropCrumbs();

    // Leaves only what lies in a box of the picture.
    void Crop(const Bounds& box);

    // Where on the clay a pixel and the three to its right lie, for the markings, if there are any.
    void FindPlaces(const Sculpture::Clay& clay, int x, int y, FourInts isSeen, Sculpture::Place* places) const;

  private:
    // How the viewer's rays run through one piece: they all have the same direction in its own terms.
    struct Sight {
        Frame inverse;
        Vec3 direction;
        float stretch = 1;

        explicit Sight(const Frame& frame);
        FourVec3 Start(int x, int y, Four& skipped) const;
        // Leaves out the pixels of a row that a body can't cover.
        void Narrow(const Solid::Globe& globe, int y, int& fromX, int& toX) const;
    };
    struct Normals {
        std::unique_ptr<float[]> x, y, z;
        Vec3 At(size_t index) const { return {x[index], y[index], z[index]}; }
        FourVec3 FourAt(size_t index) const {
            return {LoadFour<Four>(&x[index]), LoadFour<Four>(&y[index]), LoadFour<Four>(&z[index])};
        }
        void Set(size_t index, Vec3 normal) { x[index] = normal.x, y[index] = normal.y, z[index] = normal.z; }
    };
    size_t IndexOf(int x, int y) const { return corner_ + static_cast<size_t>(y) * stride_ + x; }
    void Trim(int margin);
    void Cast(const Sculpture::Piece& piece, int index, const Frame& frame, float melt);
    void Offer(size_t index, const Solid::Hits& hits, int piece, float melt);

    std::vector<Sight> sights_;  // by piece
    // Of each pixel, row by row, and of some around the sight. Where nothing is seen, only the depths are ever written.
    std::vector<float> depths_;
    Normals normals_;
    std::unique_ptr<int32_t[]> pieces_;
    size_t corner_ = 0, stride_ = 0;
};
