#pragma once

#include "engine/text/Label.h"
#include "game/save/creature/Unit.h"

// The five stats and the rarity of a creature or a species.
class WidgetStatsUnit : public Registered<WidgetStatsUnit> {
  public:
    static void Declare(Fields<WidgetStatsUnit>& fields);

    // With what its cores add.
    void Populate(Unit& unit);
    void Populate(const DatabaseMonsters::Entry& species);
    void Unknown() { SetAll("??"); }
    void Clear() { SetAll(""); }

    Ref<Label> valueHP, valueSTA, valueATK, valueDEF, valueSPD, valueRarity;

  private:
    void SetAll(std::string_view text);
    void ShowRarity(const DatabaseMonsters::Entry* species);
};
