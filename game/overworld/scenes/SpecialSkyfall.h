#pragma once

#include <array>

#include "engine/scene/Fields.h"
#include "engine/scene/Image.h"

// Six people fall through the clouds, which rush by in layers. It covers the ground of a map; six events of that map
// carry the shields of wind that catch them.
class SpecialSkyfall : public Registered<SpecialSkyfall> {
  public:
    static void Declare(Fields<SpecialSkyfall>& fields);

    // One after another, the hero first.
    void ActivateWinds();
    void Kill();

    void Started() override;
    void Update() override;

    Ref<Object> container;
    Ref<Object> nora, ross, vovi, lydia, leo, player;
    Ref<Image> noraWind, rossWind, voviWind, lydiaWind, leoWind, playerWind;  // set by the map; any may be missing
    SpritePtr windSprite;  // for events that have no picture of their own
    Ref<Object> rightFast, clouds, clouds2, leftSide;
    Ref<Object> lake;  // where they will land
    // Each frame, until the shields slow the fall down.
    Vec2 rightFastMove{0, 1.2f}, cloudsMove{0, 80}, clouds2Move{0, 80}, leftMove{0, 0.4f};

  private:
    struct Faller {
        Ref<Object> body;
        Ref<Image> wind;
        double caughtAt;
    };
    float pace = 1;

    std::array<Faller, 6> Fallers() const;
    void FireWind(Image& wind) const;
};
