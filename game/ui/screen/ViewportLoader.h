#pragma once

#include <string>
#include <string_view>

#include "engine/scene/Object.h"

// Opens the whole scenes of the story that have a layout of their own for each shape of screen.
class ViewportLoader {
  public:
    // At the top of the scene, in a given version or in that of the present screen; phones have one for all. None when
    // there is no such layout.
    static Object* Create(std::string_view name, std::string_view forcedVersion = "");
};
