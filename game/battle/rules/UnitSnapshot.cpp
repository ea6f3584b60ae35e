/*
 * Copies a creature's values once, at construction, so that later changes to the unit leave the
 * snapshot as it was. The element and the two party counts are not set here and keep their
 * defaults until the owner fills them in.
 */
#include "game/battle/rules/UnitSnapshot.h"

#include <algorithm>

#include "game/data/BattleEffects.h"

UnitSnapshot::UnitSnapshot(Unit& unit, const DatabaseMonsters::Entry* species)
    : species(species),
      nickname(unit.GetPlainNickname()),
      level(unit.level),
      hp(unit.GetHP()),
      maxHP(unit.GetMaxHP()),
      sta(unit.GetSTA()),
      maxSTA(unit.GetMaxSTA()),
      cosmic(unit.cosmic) {
    const BattleStatus& status = unit.battleStatus;
    if (status.primaryEffect && status.primaryEffect->IsThere()) {
        effects.push_back({status.primaryEffect->type, status.primaryEffect->duration});
    }
    // Entries of this list must not be null; only the primary effect is checked for that.
    for (const BattleStatus::EffectPtr& effect : status.secondaryEffects) {
        if (effect->IsThere()) effects.push_back({effect->type, effect->duration});
    }
}

bool UnitSnapshot::IsAsleep() const {
    return std::ranges::any_of(effects, [](const ShownEffect& shown) {
        return shown.type == BattleEffects::Sleep || shown.type == BattleEffects::Resting;
    });
}
