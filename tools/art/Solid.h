#pragma once

#include <memory>
#include <utility>
#include <vector>

#include "tools/art/Four.h"
#include "tools/art/Outline.h"

// One simple body from which creatures are modelled. Rays of sight answer where they first meet the body.
class Solid {
  public:
    // Four of them at a time. They run side by side, so whatever depends on their direction is worked out once.
    struct Rays {
        FourVec3 from;
        Vec3 direction;  // has the length 1
        Four most;       // what lies farther may be left out: something nearer hides it
        bool isOwnWanted = false;
    };
    struct Hits {
        FourInts isHit{};
        Four distance{};  // along the ray
        FourVec3 normal{};
        // The body's own coordinates, for markings: on a ball the direction from its centre; on a tube x from 0 at the
        // beginning to 1 at the end; on a plate its plane, with z from 0 at the edge to 1 at the deepest place.
        FourVec3 own{};
    };
    struct Box {
        Vec3 min;
        Vec3 max;
    };

    virtual ~Solid() = default;
    virtual Hits Meet(const Rays& rays) const = 0;
    virtual Box Around() const = 0;
    struct Globe {
        Vec3 center;
        float radius;
    };
    // A ball that holds it all.
    virtual Globe GlobeAround() const {
        const Box box = Around();
        return {(box.min + box.max) * 0.5f, (box.max - box.min).Length() * 0.5f};
    }
};

// A ball of radius 1 about the origin; its frame makes it an egg of any size.
class Ball : public Solid {
  public:
    Hits Meet(const Rays& rays) const override;
    Box Around() const override { return {{-1, -1, -1}, {1, 1, 1}}; }
    Globe GlobeAround() const override { return {{}, 1}; }
};

// A piece of a limb: two balls with a skin stretched between them.
class LimbPart : public Solid {
  public:
    struct End {
        Vec3 place;
        float radius = 1;
        float part = 0;    // how far along the whole limb, 0..1
        Vec3 along;        // the limb's direction here; none at an end that is round and free
        float growth = 0;  // of the radius, along that direction
    };
    LimbPart(const End& a, const End& b);
    Hits Meet(const Rays& rays) const override;
    Box Around() const override;
    Globe GlobeAround() const override { return {middle_, std::sqrt(reach2_)}; }

  private:
    FourInts Soften(const FourVec3& place, Four part, FourVec3& normal) const;

    End a_, b_;
    Vec3 axis_, middle_;
    Vec3 alongA_, alongB_;  // a free end goes on as the other one does
    bool isFreeA_, isFreeB_;
    float shrink_, length2_, slope2_, reach2_;  // the ball that holds it all has the radius `reach`
};

// A flat cushion in the plane of x and y, cut along an outline.
class Plate : public Solid {
  public:
    // `rim` is the width over which the edge is rounded, `bend` lifts the sides toward the viewer.
    Plate(std::shared_ptr<const Outline> outline, float thickness, float rim, float bend);
    Hits Meet(const Rays& rays) const override;
    Box Around() const override;

  private:
    std::shared_ptr<const Outline> outline_;
    float thickness_, rim_, bend_;
};

// A body turned on a lathe about the y axis: pots, hats, bells, wheels, towers. Its profile runs from the axis at the
// bottom outwards and up, and may come back down inside, like a cup's.
class Lathe : public Solid {
  public:
    struct Turn {
        float radius;
        float height;
        bool isSharp;
    };
    explicit Lathe(const std::vector<Turn>& profile);
    Hits Meet(const Rays& rays) const override;
    Box Around() const override { return box_; }

  private:
    struct Band {  // a piece of a cone, or a flat ring
        float lowRadius, low, highRadius, high;
        Vec2 lowNormal, highNormal;  // outwards, up
        float from, to;              // along the profile
    };
    bool FindHeights(const Rays& rays, float& lowest, float& highest) const;

    std::vector<Band> bands_;
    float reach_ = 0;
    Box box_;
};

// A body with flat faces, such as a crystal or a stone: all points that lie behind each of its planes.
class Gem : public Solid {
  public:
    struct Face {
        Vec3 normal;
        float distance;
    };
    explicit Gem(std::vector<Face> faces, Box box) : faces_(std::move(faces)), box_(box) {}
    // A column with a point, its foot at the origin, one unit high.
    static Gem Crystal(int sides, float radius, float shoulder);
    // From corner to corner, the edges cut off by `bevel`.
    static Gem Block(Vec3 half, float bevel);
    // A rough block of radius 1; each seed gives another.
    static Gem Stone(int seed, int faces);

    Hits Meet(const Rays& rays) const override;
    Box Around() const override { return box_; }

  private:
    std::vector<Face> faces_;
    Box box_;
};
