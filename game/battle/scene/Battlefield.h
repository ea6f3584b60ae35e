#pragma once

#include <string>
#include <string_view>

#include "engine/scene/Image.h"
#include "engine/scene/View.h"
#include "engine/tween/Tween.h"
#include "game/battle/rules/BattleSide.h"
#include "game/battle/scene/BattleBackground.h"
#include "game/battle/scene/BattlePart.h"
#include "game/data/EffectType.h"

class Fighter;

// The place of a battle, seen through a view of its own: its backdrop and look, the effects that play on it, and what
// shakes or lights it as a whole.
class Battlefield : public Registered<Battlefield, BattlePart> {
  public:
    static void Declare(Fields<Battlefield>& fields);

    void LoadBackground(std::string_view name, BattleBackground::Previous previous);

    // A visual effect at the feet of one side's creature.
    struct Effect {
        std::string name;
        BattleSide on = BattleSide::Player;
        Vec2 scale{1, 1};
        Vec2 offset;
        double seconds = 0;      // above 0: it is ended then, and its frames are protected meanwhile
        double afterglow = 0.5;  // how long the last pictures of an ended one stay
    };
    void Play(const Effect& effect);
    // Whatever still plays on a side goes with its creature.
    void FadeEffects(BattleSide side, double seconds);
    // Those in the background show nothing.
    void PerformStatusEffectAnimation(BattleSide side, EffectType type);

    struct Flash {
        Color color;
        double in = 0, hold = 0, out = 0;  // seconds
        float peak = 1;
    };
    void PerformFlash(const Flash& flash);
    void ShakeBattlefield();
    // The light goes out behind a creature that turns invisible.
    void SpecterEffect(Fighter& fighter);

    Ref<View> view;
    Ref<Object> masterWindow, battlefieldRT;
    Ref<BattleBackground> battleBackground;
    Ref<Image> bottomBattlefieldFader, flashTemplate;
    Ref<Object> ContainerBottomFX, ContainerTopFX;

    void Created() override;
    void Update() override;

  private:
    void ApplyLook(std::string_view name);

    float usualScale_ = 1;
    Tween shake_, specter_;
};
