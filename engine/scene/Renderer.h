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
    // presented; after a resize or when the window lost its picture, ask for all of it.
    static bool DrawFrame();
    static void DrawAllNextFrame();
    // In scripted runs each frame waits for the pictures that it shows, however large they are. None is ever underway
    // then: what is drawn, and how fast, takes no game time.
    static void SetWaitsForPictures(bool waits);
    static bool WaitsForPictures();
    // What the screen shows now, also when no frame has been drawn; pictures that still wait for their upload are
    // finished first.
    static Bitmap Capture();

    // A part of a shared page, for letters and other small pictures that are made while the game runs. Graphics that
    // use the same page are drawn together. Works before Start as well: what was written then is uploaded later.
    struct PagePart {
        uint32_t page = 0;  // 0 when there was no room
        int x = 0, y = 0, width = 0, height = 0;
        Bounds uv;  // y down, as Painter::Triangles wants it

        explicit operator bool() const { return page != 0; }
    };
    // Sides of at most `LargestPagePart` pixels. The part is surrounded by a clear border of one pixel.
    static PagePart AllocatePagePart(int width, int height);
    // Rows from top to bottom, colours multiplied by alpha, 0xAABBGGRR.
    static void WritePagePart(const PagePart& part, const uint32_t* pixels);
    static void FreePagePart(const PagePart& part);
    static constexpr int LargestPagePart = 508;  // so that four fit on a page of 1024

    // What the last drawn frame took, for benchmarks and the developer's eye.
    struct Statistics {
        int drawCalls = 0;
        int triangles = 0;
        size_t pageBytes = 0;
    };
    static Statistics LastFrame();
};
