#pragma once

#include <functional>

#include "GenericBar.h"
#include "Label.h"
#include "UIWidget.h"
#include "Unit.h"

// The card of one creature after a victory, on which its experience rolls in.
class SlotTeam : public Registered<SlotTeam, UIWidget> {
  public:
    static void Declare(Fields<SlotTeam>& fields);

    // Without a duration it shows the creature at once and remembers it; with one it moves on from there. A new level
    // only fills the bar: the panel of the level-up tells the rest.
    void Populate(Unit& unit, float seconds);
    void ShowGain(int32_t amount, float seconds, Unit* unit);

    bool isDoingGainAnimation = false;

    Ref<Label> labelNickname, labelExp, labelLevel, labelGain;
    Ref<Image> displayFace, displayElement, cosmicBorder;
    Ref<GenericBar> bar;
    Ref<Object> gainRT;

  private:
    void ShowExperience(int32_t level, int32_t experience, int32_t needed, float seconds);
    Tween Roll(int32_t from, int32_t to, float seconds, std::function<void(int32_t)> show);

    int32_t oldLevelValue = 0, oldEXPValue = 0, oldNextEXPValue = 0;
};
