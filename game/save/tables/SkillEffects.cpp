/*
 * Creates the status effect that a skill puts on its receiver, rolling the duration first and then
 * setting the value by rules of which the later overrides the earlier.
 */
#include <algorithm>

#include "engine/core/Random.h"
#include "game/data/BattleEffects.h"
#include "game/data/DatabaseSkills.h"
#include "game/save/creature/Unit.h"

// How an effect of a skill becomes one of a creature's battle status.

namespace {

using EffectInfo = DatabaseSkills::Entry::EffectInfo;
using Effect = BattleStatus::Effect;

// Effects that grow with every time they land.
struct Stacking {
    EffectType type;
    int32_t most;
};
constexpr Stacking StackingEffects[] = {
    {BattleEffects::FireWill, 5}, {BattleEffects::BuildUp, 5}, {BattleEffects::SuperCharge, 3}};

// Only reads the receiver's status. FireWill at 4 gives 5, and at 5 min(6, 5) leaves it there.
int32_t NextStack(const Unit& receiver, const Stacking& stacking) {
    const Effect* present = receiver.battleStatus.Find(stacking.type);
    return present == nullptr ? 1 : std::min(present->value + 1, stacking.most);
}

}  // namespace

BattleStatus::EffectPtr EffectInfo::Generate(Unit& receiver) const {
    // One bound equal to Lasting is enough, and then no random number is drawn.
    const bool isLasting = durationMin == Effect::Lasting || durationMax == Effect::Lasting;
    // Int leaves out its upper bound, hence the + 1: 2 to 4 turns can give 2, 3 or 4.
    auto effect =
        std::make_shared<Effect>(id, isLasting ? Effect::Lasting : Random::Rules().Int(durationMin, durationMax + 1));
    if (id == BattleEffects::WaterShield) effect->value = receiver.GetHP() / 4;
    if (id == BattleEffects::Staggered || id == BattleEffects::Shocked) effect->recent = false;
    const auto stacking = std::ranges::find(StackingEffects, id, &Stacking::type);
    if (stacking != std::end(StackingEffects)) effect->value = NextStack(receiver, *stacking);
    // Comes last so that a preset beats both the shield's share of HP and the stack count.
    if (!presetValues.empty()) effect->value = presetValues.front();
    return effect;
}
