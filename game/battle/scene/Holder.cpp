/*
 * Rewrites one side's lines from scratch at each call, the primary effect first, then those
 * secondary and background effects that are still there, which also get their value written after
 * the turns.
 */
#include "game/battle/scene/Holder.h"

#include <fmt/format.h>

void Holder::Record(BattleSide side, const BattleStatus& status) {
    std::vector<std::string>& lines = side == BattleSide::Player ? playerUnit : enemyUnit;
    lines.clear();
    if (const BattleStatus::EffectPtr effect = status.GetPrimaryEffect()) {
        lines.push_back(fmt::format("A: {} for {} turns.", effect->type.Id(), effect->duration));
    }
    const auto add = [&lines](std::string_view kind, const BattleStatus::Effects& effects) {
        for (const BattleStatus::EffectPtr& effect : effects) {
            if (!effect->IsThere()) continue;
            lines.push_back(
                fmt::format("{}: {} for {} turns.  V:{}", kind, effect->type.Id(), effect->duration, effect->value));
        }
    };
    add("B", status.secondaryEffects);
    add("BG", status.backgroundEffects);
}
