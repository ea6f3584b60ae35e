#pragma once

#include <memory>
#include <string>

#include "Texture.h"
#include "Vec2.h"

// A picture as scenes show it: a rectangle of a texture, its native size (one pixel is one canvas unit, unless the
// texture is finer), the point it turns about, and the borders that stay unstretched when it is drawn in nine slices.
class Sprite {
  public:
    std::string name;
    std::shared_ptr<Texture> texture;
    Bounds pixels;                                   // in the texture, y down
    Vec2 pivot{0.5f, 0.5f};                          // fraction of the size, y up
    float left = 0, bottom = 0, right = 0, top = 0;  // slice borders in pixels

    Vec2 Size() const { return texture ? pixels.Size() * (1 / texture->Density()) : pixels.Size(); }

    // The whole picture as one sprite.
    static std::shared_ptr<const Sprite> Of(std::shared_ptr<Texture> texture, Vec2 pivot = {0.5f, 0.5f});
};

using SpritePtr = std::shared_ptr<const Sprite>;
