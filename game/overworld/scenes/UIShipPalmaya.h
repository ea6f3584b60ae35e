#pragma once

#include <functional>
#include <vector>

#include "game/overworld/scenes/StoryScene.h"

// The ferry on its way to the isle and back. It stays in the middle, and the coast goes by in layers.
class UIShipPalmaya : public Registered<UIShipPalmaya, StoryScene> {
  public:
    static void Declare(Fields<UIShipPalmaya>& fields);

    enum class Heading { Left, Right };
    enum class Fading { Appear, Disappear };

    void Perform(const VerbLine& line) override;
    void Show(Heading heading, float fadeDuration);
    void Fade(Fading fading, float duration, std::function<void()> callback = nullptr);
    void Kill() override;
    void FixedUpdate() override;

    using Pieces = std::vector<Ref<Object>>;
    Pieces nearRocks, mountainsMiddle, veryFarMountains, lights;
    Ref<Object> shipContainer;
    Ref<Object> limitRight, limitLeft;  // a piece that passes one comes back at the other
    // Each fixed step, times the scalar.
    Vec2 nearRocksSpeed{4.3f, 0}, mountainsMiddleSpeed{0.3f, 0}, veryFarMountainsSpeed{0.1f, 0}, lightsSpeed{2.6f, 0};
    float speedScalar = 10;

  private:
    void Move(const Pieces& pieces, Vec2 speed) const;

    Heading heading_ = Heading::Left;
};
