#pragma once

#include "engine/core/Color.h"
#include "engine/graphics/Look.h"
#include "engine/graphics/Program.h"
#include "engine/graphics/Transform.h"

// Does the draw calls: each with the program, the page and the blending that it wants.
class Brush {
  public:
    // Triangles that one draw call can do.
    struct Batch {
        const Look* look = nullptr;  // none for plain
        uint32_t page = 0;           // none for a plain colour
        uint32_t first = 0;          // of the indices
        uint32_t count = 0;
        bool isOpaque = false;  // hides all that lies below
        bool isWhite = true;    // shows the page as it is
        bool isLarge = false;   // a plain colour over much of the screen, which joins no page
        bool isText = false;    // on a view's canvas, where it can be drawn apart
    };

    // Before a series of batches: `light` multiplies all their colours.
    static void Begin(const Color& light = {});
    // `place` leads from the units of the corners to the target's, which go from -1 to 1.
    static void Draw(const Batch& batch, const Transform& place);
    // Shows the corners' colours and nothing else.
    static const Program& ColorProgram();
    static void Stop();  // before the context goes

    // What it did since the last time this was asked.
    struct Work {
        int calls = 0;
        int triangles = 0;
    };
    static Work TakeWork();
};
