#pragma once

#include <string>
#include <string_view>

#include "game/data/DatabaseMonsters.h"

class SaveData;

// Where a species is met, told from the same tables that bring it there, so that it stays true; and who of those that
// the player lacks is worth a hint next.
struct Whereabouts {
    using Species = DatabaseMonsters::Entry;

    // "Seen in: Moth Wood, Kettle Road", or from whom it grows up. Empty for those who are meant to surprise.
    static std::string Of(const Species& species, const SaveData& save);

    // One after the other: of the missing ones those that live nearest to the hero's first steps, or only those without
    // a family, of which there is one kind each. None when nobody is left whom he could find: with neighbours moved by
    // one's own rules, whole families have no home.
    enum class Among { Missing, Loners };
    static const Species* NextLead(SaveData& save, Among among);
    static const Species* CurrentLead(const SaveData& save);

  private:
    static constexpr std::string_view Variable = "lead";
};
