#pragma once

#include <functional>
#include <string_view>

#include "engine/text/Label.h"
#include "game/save/creature/Unit.h"
#include "game/ui/widgets/GenericBar.h"
#include "game/ui/widgets/UIWidget.h"

// The card of one creature after a victory, on which its experience rolls in.
class SlotTeam : public Registered<SlotTeam, UIWidget> {
  public:
    static void Declare(Fields<SlotTeam>& fields);

    // Without a duration it shows the creature at once and remembers it; with one it moves on from there. A new level
    // only fills the bar, until the panel of the level-up tells the rest.
    void Populate(Unit& unit, float seconds);
    void ShowGain(int32_t amount, float seconds, Unit* unit);

    const Unit* shown = nullptr;
    bool isDoingGainAnimation = false;

    Ref<Label> labelNickname, labelExp, labelLevel, labelGain;
    Ref<Image> displayFace, displayElement, cosmicBorder;
    Ref<GenericBar> bar;
    Ref<Object> gainRT;

  private:
    Tween Show(int32_t value, float seconds, std::function<void(std::string_view)> show);

    int32_t oldLevelValue = 0, oldNextEXPValue = 0;
};
