#pragma once

#include "game/save/SaveData.h"

// Whom the hero has chosen first, grown up or not. Without it, whoever walks first in the party takes its place.
struct FirstCompanion {
    static void Remember(SaveData& save, const DatabaseMonsters::Entry& species) {
        save.SetVariable(Variable, species.uniqueID);
    }

    // None while the party is empty.
    static const Unit* Find(const SaveData& save) {
        const auto* chosen = DatabaseMonsters::GetEntry(save.GetVariable(Variable));
        const Unit* companion = nullptr;
        save.ForEachUnit([&](const Unit& unit) {
            const auto* species = unit.GetData();
            const bool isOfItsKind = chosen && species && species->GetBaseMonster() == chosen->GetBaseMonster();
            if (companion == nullptr && isOfItsKind) companion = &unit;
        });
        if (companion == nullptr && !save.party.units.empty()) companion = save.party.units.front().get();
        return companion;
    }

  private:
    static constexpr std::string_view Variable = "first_companion";
};
