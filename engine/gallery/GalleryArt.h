#pragma once

#include <string_view>

#include "engine/graphics/Sprite.h"

// The gallery's own pictures, each painted when it is first asked for: "gallery/panel", "gallery/lumo",
// "gallery/hop-3".
class GalleryArt {
  public:
    static SpritePtr Find(std::string_view name);  // none for an unknown name
    // Lets go of all; what is still shown stays.
    static void Forget();
};
