#pragma once

#include <cstdint>
#include <optional>
#include <span>

#include "engine/core/Color.h"
#include "engine/graphics/Mesh.h"
#include "engine/graphics/Texture.h"
#include "engine/graphics/Transform.h"

// Takes what one graphic shows, in the graphic's own units, and gathers it into few draw calls without changing the
// order. Graphics are asked again only when they or their place have changed.
class Painter {
  public:
    // `tint` is what the graphic's own colour and all groups above it come to. Its look may reach over what there is to
    // see.
    explicit Painter(Mesh& into, const Color& tint = {}, float pixelsPerUnit = 1, bool isTurned = false,
                     bool hasLook = false)
        : mesh_(into), tint_(tint), pixelsPerUnit_(pixelsPerUnit), isTurned_(isTurned), hasLook_(hasLook) {}

    // A part of a texture (pixels, y down) drawn into a box; large textures are cut into their pieces.
    void Box(const Texture& texture, const Bounds& pixels, const Bounds& box, const Color& color = {});
    // A plain colour.
    void Box(const Bounds& box, const Color& color = {});
    // Any triangles on one page, three indices each; page 0 for plain colours (u and v don't count then). Their colours
    // are the caller's business: take Tint() into account.
    void Triangles(uint32_t page, std::span<const Vertex> vertices, std::span<const uint16_t> indices);

    // Already applied to what Box draws.
    const Color& Tint() const { return tint_; }
    void SetTint(const Color& tint) { tint_ = tint; }
    // Where in the graphic's own units the following boxes and triangles lie, for graphics that are made of turned
    // parts.
    void SetPlace(const Transform& place) { place_ = place; }
    static bool IsTurned(const Transform& place) { return place.b != 0 || place.c != 0; }
    static uint32_t Pack(const Color& color);  // multiplied by alpha, clamped
    // Screen pixels that one of the graphic's own units takes, for letters drawn in exactly the size they appear in.
    float PixelsPerUnit() const { return pixelsPerUnit_; }

    // Whether a picture was still on its way to the graphics memory, so that the graphic has to be asked again.
    bool IsWaiting() const { return isWaiting_; }

  private:
    void PlaceFrom(size_t firstCorner);

    Mesh& mesh_;
    Color tint_;
    std::optional<Transform> place_;
    float pixelsPerUnit_;
    bool isTurned_;  // the graphic as a whole
    bool hasLook_;
    bool isWaiting_ = false;
};
