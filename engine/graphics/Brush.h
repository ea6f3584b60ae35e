#pragma once

#include "engine/core/Color.h"
#include "engine/graphics/Program.h"
#include "engine/scene/DisplayList.h"
#include "engine/scene/Rectangle.h"

// Does the draw calls of display lists: each with the program, the page and the blending that it wants.
class Brush {
  public:
    // Before a series of batches: `light` multiplies all their colours.
    static void Begin(const Color& light = {});
    // `place` leads from the units of the corners to the target's, which go from -1 to 1.
    static void Draw(const DisplayList::Batch& batch, const Transform& place);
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
