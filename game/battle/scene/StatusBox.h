#pragma once

#include "engine/text/Label.h"
#include "engine/tween/Tween.h"
#include "game/battle/rules/BattleSide.h"
#include "game/battle/rules/UnitSnapshot.h"
#include "game/battle/scene/BattlePart.h"
#include "game/battle/scene/UIPartyMeter.h"
#include "game/ui/widgets/GenericBar.h"

// The panel that tells how the creature of one side fares. It shows snapshots, since the rules are always ahead.
class StatusBox : public Registered<StatusBox, BattlePart> {
  public:
    static void Declare(Fields<StatusBox>& fields);

    // Also shows it, wherever it is.
    void RefreshStatusBox(const UnitSnapshot& unit);
    // Back in its place, for a creature that has come.
    void Enter(const UnitSnapshot& unit);
    void Leave(double seconds);
    // For menus that need the room. One whose creature has fainted stays away.
    void Show(bool isShown);
    void Shake();
    float ShownHealth() const { return shownHealth_; }  // 0..1

    BattleSide side = BattleSide::Player;
    Ref<Label> nickname, level, hp, sta, rarity;
    Ref<GenericBar> hpbar, stabar;
    Ref<Object> hpTrail;  // lags behind the bar, and so shows what a hit took
    Ref<Image> element, captured;
    Ref<Object> cosmic, effectSlotTemplate;
    Ref<UIPartyMeter> meter;
    SpritePtr spriteCapturedIcon, spriteUncapturedIcon;

  private:
    bool IsEnemys() const { return side == BattleSide::Enemy; }
    void RefreshBars(const UnitSnapshot& unit, float seconds);
    void RefreshMarks(const UnitSnapshot& unit);
    void RefreshEffects(const UnitSnapshot& unit);
    void Write(const UnitSnapshot& unit, float seconds);

    bool hasLeft_ = false;
    float shownHealth_ = 1;
    std::optional<Vec2> place_;
    std::vector<UnitSnapshot::ShownEffect> shownEffects_;
    Tween motion_, trail_;
};
