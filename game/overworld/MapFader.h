#pragma once

#include <optional>

#include "engine/core/Color.h"
#include "engine/core/Ref.h"
#include "engine/tween/Tween.h"

class MapCamera;
class MapStage;

// What lies over the map's picture as a whole: the colour to which it fades, short flashes, and its trembling.
class MapFader {
  public:
    MapFader(const Ref<MapStage>& stage, MapCamera& camera) : stage_(stage), camera_(camera) {}

    // To a colour, or back to the picture.
    void Fade(const std::optional<Color>& color, float duration);
    void Flash(const Color& color, float fadeIn, float fadeOut);
    void Shake(ShakeOptions options, float duration);
    void StopShaking();

    // Everything is black from the old map to the new one, which may want to stay covered.
    void LeaveMap();
    void EnterMap();
    static constexpr float EnterSeconds = 0.5f;

  private:
    const Ref<MapStage>& stage_;
    MapCamera& camera_;
};
