#pragma once

#include <vector>

#include "engine/scene/Fields.h"
#include "engine/scene/Image.h"

// A picture that repeats without end and drifts: rain, snow, waves, a bank of clouds. Only as many copies exist as the
// screen shows, so weather costs the same on every map. Its object may be moved and scaled, but not turned.
class TiledDrift : public Registered<TiledDrift> {
  public:
    static void Declare(Fields<TiledDrift>& fields);

    void Started() override { Update(); }
    void Update() override;

    SpritePtr sprite;
    Color color;
    Vec2 velocity;  // units a second
    Vec2 sway;      // how far it swings about its way
    float swaySeconds = 4;
    float pulse = 0;  // the share of its strength that comes and goes with the swing
    bool repeatsX = true, repeatsY = true;
    bool adds = false;  // its light to what lies below

  private:
    Bounds VisibleArea() const;
    Image& Tile(size_t index);

    std::vector<Ref<Image>> tiles_;
    double seconds_ = 0;
};
