/*
 * Writes a creature's values into labels that a card owns, taken either from the unit's stored
 * fields or from its getters.
 */
#pragma once

#include "engine/core/Numbers.h"
#include "engine/text/Label.h"
#include "game/save/creature/Unit.h"

// The five labels in which a card shows a creature's values.
struct StatLabels {
    // References, so the five labels must exist and outlive this object; it is meant to be built
    // for one call.
    Label &hp, &sta, &atk, &def, &spd;

    enum class Stats { Raw, WithBonuses };
    void Show(Unit& unit, Stats stats = Stats::Raw) const {
        const bool isRaw = stats == Stats::Raw;
        hp.SetText(std::to_string(isRaw ? unit.maxHP : unit.GetMaxHP()));
        sta.SetText(std::to_string(isRaw ? unit.maxSTA : unit.GetMaxSTA()));
        atk.SetText(std::to_string(isRaw ? unit.attack : unit.GetATK()));
        def.SetText(std::to_string(isRaw ? unit.defense : unit.GetDEF()));
        spd.SetText(Numbers::ToText(isRaw ? unit.speed : unit.GetSPD()));
    }
};
