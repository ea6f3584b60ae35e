/*
 * Turns the boxes and triangles of one graphic into corners of a mesh. Each drawing method notes
 * the number of corners, adds its own and lets PlaceFrom move just the new ones. Boxes are tinted
 * and packed here, while the mesh decides whether they extend the last run.
 */
#include "engine/graphics/Painter.h"

#include <algorithm>

#include "engine/graphics/Pages.h"

namespace {

// Between the pieces of a turned picture, rounding would leave out single points. So each reaches a little into the
// next one, in pixels of the picture.
constexpr float Overlap = 1.0f / 32;

}  // namespace

// Red at alpha 0.5 gives 0x80000080. No channel can exceed alpha, so the result is 0 just when
// alpha rounds to 0, and callers skip drawing then.
uint32_t Painter::Pack(const Color& color) {
    const float alpha = std::clamp(color.a, 0.0f, 1.0f);
    const auto channel = [alpha](float value) {
        return static_cast<uint32_t>(std::clamp(value, 0.0f, 1.0f) * alpha * 255 + 0.5f);
    };
    return channel(color.r) | channel(color.g) << 8 | channel(color.b) << 16 | channel(1) << 24;
}

void Painter::Box(const Texture& texture, const Bounds& pixels, const Bounds& box, const Color& color) {
    const Vec2 size = pixels.Size();
    // The size is divided by below.
    if (size.x <= 0 || size.y <= 0) return;
    const uint32_t packed = Pack(tint_ * color);
    const bool isTurned = isTurned_ || (place_ && IsTurned(*place_));
    const auto& pieces = isTurned || hasLook_ ? texture.Pieces() : texture.Blocks();
    // Comes before the return for invisible colours, so they report a waiting texture too. Once
    // set, it stays set.
    isWaiting_ |= !texture.IsReady();
    if (packed == 0) return;

    const size_t first = mesh_.corners.size();
    const Vec2 scale{box.Size().x / size.x, box.Size().y / size.y};
    const float more = isTurned ? Overlap : 0;
    for (const Texture::Piece& piece : pieces) {
        if (!piece.pixels.Overlaps(pixels)) continue;
        const Vec2 low = piece.pixels.min - Vec2{more, more}, high = piece.pixels.max + Vec2{more, more};
        // Cutting to the wanted pixels keeps the overlap away from the outer edges.
        const Bounds shown{{std::max(pixels.min.x, low.x), std::max(pixels.min.y, low.y)},
                           {std::min(pixels.max.x, high.x), std::min(pixels.max.y, high.y)}};
        // Measured on the uncut piece: if pixels 0 to 100 span u from 0 to 0.5, a cut at pixel 20
        // starts at u 0.1.
        const Vec2 uvPerPixel{piece.uv.Size().x / piece.pixels.Size().x, piece.uv.Size().y / piece.pixels.Size().y};
        const Bounds uv{piece.uv.min + (shown.min - piece.pixels.min) * uvPerPixel,
                        piece.uv.min + (shown.max - piece.pixels.min) * uvPerPixel};
        // Pixel rows count downwards and the box upwards, so the last row gives the lower edge.
        // With 100 rows in a box from 0 to 50, rows 20 to 40 lie between y 30 and 40.
        const Bounds place{
            {box.min.x + (shown.min.x - pixels.min.x) * scale.x, box.max.y - (shown.max.y - pixels.min.y) * scale.y},
            {box.min.x + (shown.max.x - pixels.min.x) * scale.x, box.max.y - (shown.min.y - pixels.min.y) * scale.y}};
        // Even an opaque piece lets things through when the tint does.
        mesh_.AddBox(piece.page, uv, place, packed, piece.isOpaque && packed >> 24 == 255);
    }
    PlaceFrom(first);
}

void Painter::Box(const Bounds& box, const Color& color) {
    const uint32_t packed = Pack(tint_ * color);
    if (packed == 0) return;
    const size_t first = mesh_.corners.size();
    mesh_.AddBox(0, {Pages::White, Pages::White}, box, packed);
    PlaceFrom(first);
}

void Painter::Triangles(uint32_t page, std::span<const Vertex> vertices, std::span<const uint16_t> indices) {
    const size_t first = mesh_.corners.size();
    mesh_.AddTriangles(page, vertices, indices);
    PlaceFrom(first);
    if (page != 0) return;
    // The callers' u and v are replaced, so each corner samples white and only its colour shows.
    for (size_t i = first; i < mesh_.corners.size(); i++) {
        mesh_.corners[i].u = Pages::White.x;
        mesh_.corners[i].v = Pages::White.y;
    }
}

// Changes the corners in place, so it may run only once for each addition.
void Painter::PlaceFrom(size_t firstCorner) {
    if (!place_) return;
    for (size_t i = firstCorner; i < mesh_.corners.size(); i++) {
        Corner& corner = mesh_.corners[i];
        const Vec2 at = place_->Apply({corner.x, corner.y});
        corner.x = at.x;
        corner.y = at.y;
    }
}
