#pragma once

#include <string_view>

#include "engine/scene/Image.h"

// Lets a person or a pet from the map stand in an image of a screen, and breathe.
namespace BodyDisplay {

struct Stance {
    std::string_view direction = "down";
    bool isCyclic = false;  // starts over instead of turning back
};
// The image is switched off for a blank name, and for a body without frames. One that stands there already goes on.
void Show(Image& display, std::string_view body, const Stance& stance = {});
// One of the hero's looks, by its id.
void ShowAvatar(Image& display, std::string_view avatar);
void Clear(Image& display);

}  // namespace BodyDisplay
