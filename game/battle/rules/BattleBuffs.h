/*
 * Names the effects that count as boosts of speed, attack and defense, and marks those found on a
 * unit for removal.
 */
#pragma once

#include <algorithm>
#include <array>
#include <span>

#include "game/data/BattleEffects.h"
#include "game/save/creature/Unit.h"

// The boosts that some skills strip.
struct BattleBuffs {
    static constexpr std::array speedBuffers = {BattleEffects::QuickFeet, BattleEffects::Tailwind};
    static constexpr std::array attackBuffers = {BattleEffects::Juggernaut, BattleEffects::PowerUp};
    // Juggernaut stands in the attack list too, so stripping either kind takes it away.
    static constexpr std::array defenseBuffers = {BattleEffects::StoneCoat, BattleEffects::Juggernaut,
                                                  BattleEffects::SuperCharge};

    // Whether there were any.
    static bool Strip(Unit& unit, std::span<const EffectType> buffs) {
        bool hadAny = false;
        for (const BattleStatus::EffectPtr& effect : unit.battleStatus.backgroundEffects) {
            if (!effect->IsThere() || std::ranges::find(buffs, effect->type) == buffs.end()) continue;
            // Only marked, not erased, so the list stays intact while it is walked through.
            effect->toDestroy = hadAny = true;
        }
        return hadAny;
    }
};
