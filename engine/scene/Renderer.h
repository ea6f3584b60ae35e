#pragma once

#include <cstdint>

#include "engine/core/Vec2.h"
#include "engine/graphics/Texture.h"

// Draws everything that is shown: first the views, then the screen's canvases in their order. A frame in which nothing
// has changed costs nothing and needs no presenting.
class Renderer {
  public:
    // Wants a current OpenGL ES 3 context; false, with one error line, when it can't be used.
    static bool Start();
    // Lets go of everything in graphics memory and prints its total. Before the context goes.
    static void Stop();
    static bool IsStarted();

    // Draws the screen's present picture. False when it is still that of the last frame, so that nothing need be
    // presented.
    static bool DrawFrame();
    static void DrawAllNextFrame();
    // What the screen shows now, also when no frame has been drawn; pictures that still wait for their upload are
    // finished first.
    static Bitmap Capture();

    // What the last drawn frame took, for benchmarks and the developer's eye.
    struct Statistics {
        int drawCalls = 0;
        int triangles = 0;
        size_t pageBytes = 0;
    };
    static Statistics LastFrame();
};
