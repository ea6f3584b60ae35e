#pragma once

#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "tools/art/Rgb.h"
#include "tools/art/Solid.h"
#include "tools/art/Vec3.h"

// A creature modelled from simple bodies, ready to be pictured from any side. Units: a grown creature stands about 100
// high on the ground y = 0 and looks along z.
class Sculpture {
  public:
    // What one place of the surface shows. Markings change it in turn.
    struct Ink {
        Rgb color;
        bool isFlat = false;  // eyes and lights show their colour as it is, without shading
        // What is there while the eyes are shut.
        bool isEye = false;
        Rgb lid;
        bool isLidFlat = false;
    };
    struct Place {
        Vec3 own;     // see Solid::Hit
        Vec3 at;      // in the terms of the clay's frame
        Vec3 normal;  // likewise, roughly
    };
    using Marking = std::function<void(const Place& place, Ink& ink)>;

    struct Piece {
        std::shared_ptr<const Solid> solid;
        Frame frame;  // within the clay's
        Rgb color;
        std::vector<Marking> markings;
        int group = 0;     // pieces of one group never have a line between them
        float facing = 0;  // turned about its y axis until it shows the viewer at least this much of its flat side
    };

    // Pieces that melt into one surface with one contour.
    struct Clay {
        int joint = 0;
        Frame frame;
        std::vector<Piece> pieces;
        std::vector<Marking> markings;  // over all pieces
        float melt = 3;                 // how softly the pieces run into each other; 0: a line parts their groups
        int root = -1;                  // the clay it sits on or grows out of: what lies inside of it is not drawn
        bool isFused = false;           // grows out of its root: no line and no step of light where the two meet
        bool hasHem = false;            // ends in a line of its own on what it sits on, as hair does on a forehead
        float forward = 0;              // drawn as if it were nearer by so much
        float opacity = 1;
        float line = 1;  // width of the contour, 0 for none
        bool glows = false;
    };

    // How a joint moves; the moves themselves are worked out where the skeleton is written.
    enum class Role { Ground, Body, Head, Ear, Tail, Wing, Arm, Leg, Floating, Jaw };
    struct Joint {
        std::string name;
        int parent = -1;
        Vec3 pivot;
        Role role = Role::Body;
        float phase = 0;  // 0..1, so that two of a kind don't move as one
        float side = 1;   // -1 on the creature's right
    };

    int AddJoint(Joint joint) {
        joints.push_back(std::move(joint));
        return static_cast<int>(joints.size()) - 1;
    }
    int AddClay(Clay clay) {
        clays.push_back(std::move(clay));
        return static_cast<int>(clays.size()) - 1;
    }

    float turn = 0;  // degrees on top of the view's: each body has a side that shows it best
    std::vector<Joint> joints;
    std::vector<Clay> clays;
};
