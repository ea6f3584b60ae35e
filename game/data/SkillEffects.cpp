/*
 * Generate builds a new battle effect from a skill's table entry: its type, its duration, then its
 * value, where a later rule replaces what an earlier one has set. It asks the receiver for its HP
 * and for stacks already present, but leaves it to the caller to attach the result.
 */
#include <algorithm>

#include "DatabaseSkills.h"
#include "Random.h"
#include "Unit.h"

// How an effect of a skill becomes one of a creature's battle status.

namespace {

using EffectInfo = DatabaseSkills::Entry::EffectInfo;
using Effect = BattleStatus::Effect;

constexpr int32_t Lasting = -1;

// Effects that grow with every time they land.
struct Stacking {
    std::string_view id;
    int32_t most;
};
constexpr Stacking StackingEffects[] = {{"background118", 5}, {"background133", 5}, {"background149", 3}};

bool Contains(const auto& ids, const std::string& id) {
    return std::ranges::find(ids, id) != std::ranges::end(ids);
}

// The value for the next landing: 1 if the effect isn't present, otherwise one more, up to the
// limit. For "background149" that is 1, 2, 3 and then 3 again.
int32_t NextStack(Unit& receiver, const Stacking& stacking) {
    const auto present = receiver.battleStatus.CheckBackgroundEffect(stacking.id);
    return present == nullptr ? 1 : std::min(present->value + 1, stacking.most);
}

}  // namespace

bool EffectInfo::IsPrimary() const {
    return Contains(Effect::primaryEffectIDs, id);
}

bool EffectInfo::IsSecondary() const {
    return Contains(Effect::secondaryEffectIDs, id);
}

BattleStatus::EffectPtr EffectInfo::Generate(Unit& receiver) const {
    auto effect = std::make_shared<Effect>();
    effect->type = id;
    // One bound of -1 is enough to make the effect lasting, and then no random number is drawn.
    const bool isLasting = durationMin == Lasting || durationMax == Lasting;
    effect->duration = isLasting ? Lasting : Random::Rules().Int(durationMin, durationMax + 1);
    if (id == "background66") effect->value = receiver.GetHP() / 4;
    if (id == "background82" || id == "background84") effect->recent = false;
    const auto stacking = std::ranges::find(StackingEffects, id, &Stacking::id);
    if (stacking != std::end(StackingEffects)) effect->value = NextStack(receiver, *stacking);
    // Stands last, so that a preset value wins over the share of HP and over the stack. Only the
    // first preset is used here.
    if (!presetValues.empty()) effect->value = presetValues.front();
    return effect;
}
