#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "game/save/creature/Unit.h"

// A creature as it was at one moment of a turn, for its status box and for texts. Taking one changes nothing.
struct UnitSnapshot {
    struct ShownEffect {
        EffectType type;
        int32_t duration = 0;  // turns left; -1: it lasts
        bool operator==(const ShownEffect&) const = default;
    };

    UnitSnapshot() = default;
    UnitSnapshot(Unit& unit, const DatabaseMonsters::Entry* species);

    bool IsAsleep() const;

    const DatabaseMonsters::Entry* species = nullptr;
    std::string nickname;  // as it was typed: labels want it escaped
    int32_t level = 0;
    int32_t hp = 0;
    int32_t maxHP = 0;
    int32_t sta = 0;
    int32_t maxSTA = 0;
    bool cosmic = false;
    std::string_view element;  // at that moment: bosses of the story change theirs
    int32_t partySize = 0;
    int32_t livingInParty = 0;
    std::vector<ShownEffect> effects;  // the illness, then the others; none of the background
};
