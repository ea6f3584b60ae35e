#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "tools/art/Recipe.h"
#include "tools/art/Sculpture.h"

// A creature in the making: the sculpture so far, and the places where more can be fastened to it.
class Figure {
  public:
    // A place to fasten things: y leads outwards (for the whole head and body: up), z forward. Its frame is scaled so
    // that 1 is the radius of the part it belongs to.
    struct Anchor {
        Frame frame;
        int joint = 0;
        int clay = -1;       // what stands there already
        bool moves = false;  // whether what is fastened here moves by itself, and how
        Sculpture::Role role = Sculpture::Role::Body;
        float side = 1;  // -1 for the left one of a pair, whose pieces are mirrored
    };

    Figure(const Recipe& recipe, bool fromBehind) : recipe(recipe), fromBehind(fromBehind) {
        ground = sculpture.AddJoint({"ground", -1, {}, Sculpture::Role::Ground});
        Fasten("ground", {Frame::Scaled({10, 10, 10}), ground});
    }

    void Fasten(const std::string& name, const Anchor& anchor) { anchors[name].push_back(anchor); }
    // A pair, given by the one on the viewer's right of a creature that looks at him.
    void FastenPair(const std::string& name, const Frame& base, Anchor right);

    // Turns a face that is painted on a whole body: from behind, until one eye shows.
    Frame Glance(float degrees) const { return Frame::Yaw(fromBehind ? -recipe.Measure("glance", degrees) : 0); }

    // How a head is held, in degrees: how far it looks up, and leans aside. From behind it may have ways of its own.
    float Tilt(float usual) const;
    float Tip() const;

    const Recipe& recipe;
    const bool fromBehind;
    Sculpture sculpture;
    int ground = 0;
    std::map<std::string, std::vector<Anchor>, std::less<>> anchors;
    std::vector<Frame> spine;  // places along the back, from the neck to the tail, y outwards
};
