#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/core/Vec2.h"

class PartAllocator;

// The pictures in graphics memory, as numbered pages: shared ones with many small pictures side by side, and single
// ones. Before the renderer has started, pages are only planned, and what is written on them waits.
class Pages {
  public:
    static constexpr int LargestPart = 508;
    // Four of the largest parts with their borders, and the white spot.
    static constexpr int SharedSize = 2 * (LargestPart + 2) + 4;

    // A part of a shared page, for letters and other small pictures. Graphics that use the same page are drawn
    // together.
    struct Part {
        uint32_t page = 0;  // 0 when there was no room
        int x = 0, y = 0, width = 0, height = 0;
        Bounds uv;  // y down, as Painter::Triangles wants it

        explicit operator bool() const { return page != 0; }
    };
    // Sides of at most `LargestPart` pixels. The part gets a border of one pixel.
    static Part AllocatePart(int width, int height);
    // What the border holds: nothing, or the outermost pixels once more, so that edges stay sharp when drawn larger.
    enum class Border { Clear, Repeat };
    // Rows from top to bottom, colours multiplied by alpha, 0xAABBGGRR.
    static void WritePart(const Part& part, const uint32_t* pixels, Border border = Border::Clear);
    static void FreePart(const Part& part);

    // A page of its own. It takes its graphics memory when it is first written or drawn.
    static uint32_t Create(int width, int height);
    static void Write(uint32_t page, int x, int y, int width, int height, const uint32_t* pixels);
    static void Free(uint32_t page);
    // One pixel, for the rare question what a finger has hit.
    static uint32_t Read(uint32_t page, Vec2 uv);
    // A page around a texture that somebody else draws into and owns. Until there is one, it shows nothing.
    static uint32_t Adopt(int width, int height);
    static void SetAdopted(uint32_t page, uint32_t texture) { pages_[page].texture = texture; }

    static bool IsShared(uint32_t page) { return pages_[page].parts != nullptr; }
    // Whether one draw call can do both pages, 0 standing for plain colours: these are drawn with the white spot that
    // every shared page has at the same place.
    static bool Join(uint32_t& page, uint32_t other);
    static uint32_t AnyShared();
    static constexpr Vec2 White{1.5f / SharedSize, 1.5f / SharedSize};

    static uint32_t Texture(uint32_t page);  // for OpenGL
    static size_t Bytes() { return bytes_; }
    static size_t MostBytes() { return mostBytes_; }

    // Once there is a graphics memory, and before it goes.
    static void Start();
    static void Stop();
    static bool IsStarted();

  private:
    struct Page {
        int width = 0, height = 0;
        uint32_t texture = 0;
        bool isAdopted = false;
        std::shared_ptr<PartAllocator> parts;  // of a shared one
    };
    static uint32_t Add(const Page& page);
    static uint32_t AddShared();
    static void Upload(const Page& page, int x, int y, int width, int height, const uint32_t* pixels);

    static std::vector<Page> pages_;  // number 0 is never used
    static size_t bytes_;
    static size_t mostBytes_;
};
