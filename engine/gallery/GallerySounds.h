#pragma once

#include <memory>
#include <string_view>

#include "engine/audio/Sound.h"

// The gallery's own sounds, played from a few notes: "gallery/intro" leads into "gallery/tune", which repeats;
// "gallery/click" and "gallery/chime" are short.
class GallerySounds {
  public:
    static std::shared_ptr<Sound> Find(std::string_view name);  // none for an unknown name
};
