#pragma once

#include "engine/scene/Image.h"

// Icons come in many sizes and are shown in one.
namespace IconDisplay {

// Switched off when there is no picture.
inline void Show(Image& display, const SpritePtr& icon, float size) {
    display.SetSprite(icon);
    display.SetEnabled(icon != nullptr);
    if (icon != nullptr) display.Rect().SetSize({size, size});
}
inline void Clear(Image& display) {
    display.SetSprite(nullptr);
    display.SetEnabled(false);
}

}  // namespace IconDisplay
