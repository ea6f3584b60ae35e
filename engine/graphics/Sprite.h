#pragma once

#include <memory>
#include <string>

#include "engine/core/Vec2.h"
#include "engine/graphics/Texture.h"

// A picture as scenes show it: a rectangle of a texture, its native size (one pixel is one canvas unit, unless the
// texture is finer), the point it turns about, and the borders that stay unstretched when it is drawn in nine slices.
// Its edges may hold a shadow, which then lies around the box that it fills.
class Sprite {
  public:
    std::string name;
    std::shared_ptr<Texture> texture;
    Bounds pixels;                                   // in the texture, y down
    Vec2 pivot{0.5f, 0.5f};                          // fraction of the size, y up
    float left = 0, bottom = 0, right = 0, top = 0;  // slice borders in pixels
    Bounds overhang;                                 // pixels that lie outside: left and bottom, right and top

    // Of the box that it fills.
    Vec2 Size() const { return (pixels.Size() - overhang.min - overhang.max) * UnitsPerPixel(); }
    // What it covers when it fills this box.
    Bounds Around(const Bounds& box) const {
        return {box.min - overhang.min * UnitsPerPixel(), box.max + overhang.max * UnitsPerPixel()};
    }

    // The whole picture as one sprite.
    static std::shared_ptr<const Sprite> Of(std::shared_ptr<Texture> texture, Vec2 pivot = {0.5f, 0.5f});

  private:
    float UnitsPerPixel() const { return texture ? 1 / texture->Density() : 1; }
};

using SpritePtr = std::shared_ptr<const Sprite>;
