#pragma once

#include <string>

#include "game/save/SaveData.h"

// Two of the hero's creatures that scenes show by these names, whichever species they are, grown up or not.
struct FirstFriends {
    static constexpr std::string_view Companion = "companion";  // chosen in the workshop
    static constexpr std::string_view Guest = "guest";          // the first one that he has caught

    static bool Include(std::string_view name) { return name == Companion || name == Guest; }

    static void Remember(SaveData& save, std::string_view name, const DatabaseMonsters::Entry& species) {
        if (save.GetVariable(Key(name)) == 0) save.SetVariable(Key(name), species.uniqueID);
    }

    // Who was not remembered is taken to walk at the head or the end of the party. None while it is empty.
    static const Unit* Find(const SaveData& save, std::string_view name) {
        const auto* known = DatabaseMonsters::GetEntry(save.GetVariable(Key(name)));
        const Unit* friendOfHis = nullptr;
        save.ForEachUnit([&](const Unit& unit) {
            const auto* species = unit.GetData();
            const bool isOfItsKind = known && species && species->GetBaseMonster() == known->GetBaseMonster();
            if (friendOfHis == nullptr && isOfItsKind) friendOfHis = &unit;
        });
        const auto& party = save.party.units;
        if (friendOfHis != nullptr || party.empty()) return friendOfHis;
        return (name == Guest ? party.back() : party.front()).get();
    }

  private:
    static std::string Key(std::string_view name) { return "first_" + std::string(name); }
};
