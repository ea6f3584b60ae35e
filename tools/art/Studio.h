#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "engine/core/Vec2.h"
#include "tools/art/Sculpture.h"

// Pictures a sculpture in the game's style: clear colours in two tones, a soft light from the upper left, a dark line
// around every shape. What moves on its own becomes a picture of its own.
class Studio {
  public:
    struct View {
        float yaw;    // degrees the creature is turned, 0: straight at the viewer
        float pitch;  // how far the viewer looks down
        float scale;  // pixels a unit
        // The part of the picture that is wanted, in pixels from the ground point; all of it when this is empty.
        // Whoever is shown from his chest up needs no legs.
        Bounds frame;
    };

    static constexpr View FromFront{-44, 14, 4};
    static constexpr View FromBehind{146, 14, 4};

    // A part of the creature that moves with one joint. Positions are in pixels from the ground point, y up.
    struct Layer {
        int joint = 0;
        Vec2 corner;  // its lower left
        int width = 0;
        int height = 0;
        std::vector<uint32_t> pixels;  // rows from top to bottom, multiplied by alpha
        bool isOpenEye = false;        // lies over the shut one
    };
    struct Picture {
        std::vector<Layer> layers;  // the hindmost first
        std::vector<Vec2> pivots;   // of each joint
    };

    // Changes the colours of a whole creature. `place` is in units from the ground point, y up.
    using Dye = std::function<Rgb(Rgb color, Vec2 place)>;

    // Open eyes may lie as layers of their own over shut ones, so that they can blink.
    enum class Eyes { Painted, Apart };
    // One picture for each dye; an empty one leaves the colours as they are. Their layers have the same places.
    static std::vector<Picture> Take(const Sculpture& sculpture, const View& view, const std::vector<Dye>& dyes,
                                     Eyes eyes = Eyes::Painted);
    static Picture Take(const Sculpture& sculpture, const View& view) { return Take(sculpture, view, {Dye()})[0]; }

    // The view that fits into a box of that size.
    static View Fit(const Sculpture& sculpture, View view, float width, float height);

    // All layers on one sheet of that size, the ground point at `ground` (pixels from its lower left).
    static std::vector<uint32_t> Flatten(const Picture& picture, int width, int height, Vec2 ground);
    // The box around all layers.
    static Bounds Around(const Picture& picture);
};
