#pragma once

#include <optional>

#include "engine/core/Color.h"
#include "engine/tween/Tween.h"

class ManagerMap;

// What lies over the map's picture as a whole: the colour to which it fades, short flashes, and its trembling.
class MapFader {
  public:
    explicit MapFader(ManagerMap& map) : map_(map) {}

    // To a colour, or back to the picture.
    void Fade(const std::optional<Color>& color, float duration);
    void Flash(const Color& color, float fadeIn, float fadeOut);
    void Shake(ShakeOptions options, float duration);
    void StopShaking();

    static constexpr const char* FadeGroup = "SCREEN_FADE";

  private:
    ManagerMap& map_;
};
