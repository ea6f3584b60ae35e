#pragma once

#include <cstdint>
#include <span>

#include "Color.h"
#include "Rectangle.h"
#include "Texture.h"

class Look;

// A corner of what is drawn. Colours are multiplied by alpha, 0xAABBGGRR.
struct Vertex {
    float x = 0, y = 0;
    float u = 0, v = 0;
    uint32_t color = 0xffffffff;
};

// Takes what one graphic shows, in the graphic's own units, and gathers it into few draw calls without changing the
// order. Graphics are asked again only when they or their place have changed.
class Painter {
  public:
    // A part of a texture (pixels, y down) drawn into a box; large textures are cut into their pieces.
    void Box(const Texture& texture, const Bounds& pixels, const Bounds& box, const Color& color);
    // A plain colour.
    void Box(const Bounds& box, const Color& color);
    // Any triangles on one page, three indices each; page 0 for plain colours (u and v don't count then). Their colours
    // are the caller's business: take Tint() into account.
    void Triangles(uint32_t page, std::span<const Vertex> vertices, std::span<const uint16_t> indices);

    // What the graphic's own colour and all groups above it come to; already applied to what Box draws.
    const Color& Tint() const { return tint_; }
    static uint32_t Pack(const Color& color);  // multiplied by alpha, clamped
    // Screen pixels that one of the graphic's own units takes, for letters drawn in exactly the size they appear in.
    float PixelsPerUnit() const { return pixelsPerUnit_; }

  private:
    friend class Canvas;
    friend class Renderer;
    Transform toCanvas_;
    Color tint_;
    float pixelsPerUnit_ = 1;
    struct Output;
    Output* output_ = nullptr;
};
