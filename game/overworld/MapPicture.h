#pragma once

#include <memory>
#include <vector>

#include "engine/core/Color.h"
#include "engine/core/Ref.h"
#include "engine/graphics/Look.h"
#include "engine/tween/Tween.h"

class MapStage;

// All that a map's picture is made of: the painted layers and the sky below them, what moves on them by itself, water,
// tall grass and the weather. Whatever changes how a whole place looks goes through here, so that nothing is left as it
// was. Only what adds its own light to the picture keeps it, such as the glow of a lamp.
class MapPicture {
  public:
    explicit MapPicture(const Ref<MapStage>& stage) : stage_(stage) {}

    // White for daylight.
    void Tint(const Color& color, float duration);
    const Color& Light() const { return tint_; }
    // Lays a look over everything, in place of an earlier one of its kind; the last one is seen.
    void Cover(std::shared_ptr<Look> look);
    void Uncover(Look::Kind kind);
    // From frame to frame: what has joined it since changes, too.
    void Update();
    // Another map begins in daylight.
    void Reset();

  private:
    void Refresh();

    const Ref<MapStage>& stage_;
    Color tint_;
    Tween dawn_;  // towards the last tint
    std::vector<std::shared_ptr<Look>> covers_;
};
