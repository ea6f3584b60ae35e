#pragma once

#include <string_view>
#include <utility>
#include <vector>

#include "tools/art/Sculpture.h"

// Builds one clay piece by piece: `ClayMaker(frame).Egg(...).Limb(...).Mark(...)`.
class ClayMaker {
  public:
    explicit ClayMaker(const Frame& frame, Rgb color) : color_(color) { clay_.frame = frame; }

    struct Knot {
        Vec3 place;
        float radius;
    };

    // The pieces that follow stand in this frame.
    ClayMaker& Place(const Frame& place) {
        place_ = place;
        return *this;
    }

    ClayMaker& Egg(Vec3 center, Vec3 radii, const Frame& turn = {});
    // A limb through the knots, softly curved.
    ClayMaker& Limb(const std::vector<Knot>& knots);
    // A plate cut along a named outline, its root at the frame's origin, its y leading to the tip.
    ClayMaker& Cut(std::string_view outline, const Frame& frame, float size, float thickness = 0.12f, float bend = 0,
                   float facing = 0.5f);
    ClayMaker& Crystal(const Frame& frame, float height, float radius, int sides = 6, float shoulder = 0.65f);
    ClayMaker& Turned(const std::vector<Lathe::Turn>& profile);
    // A ring about the y axis.
    ClayMaker& Ring(float radius, float thickness);
    ClayMaker& Block(Vec3 half, float bevel);
    ClayMaker& Stone(Vec3 center, Vec3 radii, int seed, int faces = 18);

    ClayMaker& Color(Rgb color) {  // of the pieces that follow
        color_ = color;
        return *this;
    }
    ClayMaker& Paint(Sculpture::Marking marking);  // on the pieces of the last call
    ClayMaker& Mark(Sculpture::Marking marking) {  // on the whole clay
        clay_.markings.push_back(std::move(marking));
        return *this;
    }
    ClayMaker& Melt(float melt) {
        clay_.melt = melt;
        return *this;
    }
    ClayMaker& Forward(float forward) {
        clay_.forward = forward;
        return *this;
    }
    ClayMaker& Line(float line) {
        clay_.line = line;
        return *this;
    }
    ClayMaker& Opacity(float opacity) {
        clay_.opacity = opacity;
        return *this;
    }
    ClayMaker& Glow() {
        clay_.glows = true;
        return *this;
    }

    // Runs on into its root without a line.
    ClayMaker& Fuse() {
        clay_.isFused = true;
        return *this;
    }

    Sculpture::Clay Take(int joint, int root = -1) {
        clay_.joint = joint;
        clay_.root = root;
        return std::move(clay_);
    }

  private:
    void Put(std::shared_ptr<const Solid> solid, const Frame& frame);

    Sculpture::Clay clay_;
    Rgb color_;
    Frame place_;
    size_t lastCall_ = 0;  // first piece of the last call
};

// The named outlines of content/art/creatures/outlines.json.
class Outlines {
  public:
    static void Load(std::string_view json, std::string_view source);
    // An unknown name gives one error line and an empty outline.
    static std::shared_ptr<const Outline> Get(std::string_view name);
};
