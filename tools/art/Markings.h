#pragma once

#include "tools/art/Sculpture.h"

// The markings that coats, faces and shells are painted with. Directions are seen from the origin of a clay's frame:
// yaw to the viewer's right of a creature that looks at him, pitch up, in degrees.
namespace Markings {

using Marking = Sculpture::Marking;

// A rounded patch around a direction: a belly, a mask, a cheek. Sizes are the sines of half its width and height.
Marking Patch(float yaw, float pitch, float width, float height, Rgb color);
// The same about a point in the clay's frame, as an egg of the given half sizes, whatever surface lies there.
Marking Cloud(Vec3 center, Vec3 size, Rgb color);
// Everything beyond a plane: socks, dipped ears, a light underside. The edge runs in `waves` of a height.
Marking Beyond(Vec3 normal, float distance, Rgb color, int waves = 0, float height = 0);
// Along a tube or an own coordinate, from a part on (a tail's tip), its edge jagged.
Marking Tip(float from, Rgb color, float jag = 0.06f);
// Bands across a tube: `count` of them, each filling `share` of its length; `part` of the way around from the top.
Marking Rings(int count, float share, Rgb color, float upTo = 1);
// Stripes over the back of a body that lies along z.
Marking Stripes(float spacing, float share, float downTo, Rgb color);
// Dots spread over a body, smaller and larger; only above `downTo` (a height in the clay's frame).
Marking Dots(float spacing, float size, float downTo, Rgb color);
// A plate's inner field, deeper than `depth` (0..1) from its edge.
Marking Inner(float depth, Rgb color);
// Lines that fan out from a plate's root: fins and feathers.
Marking Rays(int count, float share, Rgb color);
// A line along the middle of a leaf, and its veins.
Marking Veins(float width, Rgb color);
// Small four-pointed stars and dots, for cosmic coats.
Marking Stars(int seed, Rgb color);
// Brightens toward a height, for flames and glowing things.
Marking Fade(float from, float to, Rgb color);

struct Eye {
    enum class Kind { Bright, Bean, Glow, Closed, Happy, Ring, Bead, Slit, Bar, Star, Pie, Swirl };
    Kind kind = Kind::Bright;
    float yaw = 25, pitch = 4;
    float width = 0.26f, height = 0.32f;  // sines of half its size
    float lid = 1;                        // how far it is open, 0..1
    float slant = 0;                      // lids fall toward the nose above 0, and outward below
    Rgb iris, dark, white{1, 1, 1};
};
// One eye; a pair is two of them with opposite yaw.
Marking Look(const Eye& eye);

struct Mouth {
    enum class Kind { None, Smile, Cat, Line, Open, Fangs, Grin, Frown, Dot };
    Kind kind = Kind::Smile;
    float pitch = -25;
    float width = 0.2f;
    Rgb line, inside{0.55f, 0.16f, 0.24f}, tongue{0.96f, 0.50f, 0.52f};
};
Marking Speak(const Mouth& mouth);

// Seen from another frame: `toOwn` leads from the clay's frame to the marking's.
Sculpture::Marking Moved(Sculpture::Marking marking, const Frame& toOwn);

}  // namespace Markings
