/*
 * Works out the damage of one blow and writes it into the outcome as a change of HP. Deal runs the
 * steps in a fixed order: the first three prepare power, matchup, attack and defence, Strike turns
 * them into damage_, and the later ones change that number. Since each step works on what the one
 * before has left and cuts fractions, moving one changes results. What the user suffers in return
 * goes through ChangeUserHP along the way.
 */
#include "game/battle/rules/SkillDamage.h"

#include <algorithm>

#include "engine/core/Numbers.h"
#include "game/battle/rules/BattleBuffs.h"
#include "game/battle/rules/DamageFormula.h"
#include "game/battle/rules/Dice.h"
#include "game/battle/rules/Vitals.h"
#include "game/data/BattleEffects.h"
#include "game/save/SaveData.h"

namespace {

using namespace BattleEffects;
using EffectInfo = DatabaseSkills::Entry::EffectInfo;

// Parts of the plain stat that an effect adds.
struct Boost {
    EffectType effect;
    float part;
};
constexpr Boost OfDefence[] = {
    {StoneCoat, 0.25f}, {Juggernaut, 0.15f}, {Deafened, -0.15f}, {OceanForce, -0.30f}, {Corroded, -0.15f}};
constexpr Boost OfAttack[] = {{Juggernaut, 0.15f}, {PowerUp, 0.25f}, {Deafened, -0.15f}, {Unnerved, -0.20f}};

// What the target's effects make of skills of one element, and of all others.
struct Resistance {
    EffectType effect;
    std::string_view element;
    float factor;
    // For skills of other elements. CorruptedStone uses it: it halves normal skills but makes the
    // rest half as strong again.
    float otherwise = 1;
};
constexpr Resistance Resistances[] = {
    {Frail, "normal", 1.3f},     {FireStigma, "fire", 1.2f},       {FireBarrier, "fire", 0.5f},
    {WindBarrier, "wind", 0.5f}, {KineticSponge, "normal", 0.75f}, {CorruptedStone, "normal", 0.5f, 1.5f},
};

// Turns a blow of its element into healing for the target, once.
struct Siphon {
    EffectType effect;
    std::string_view element;
};
constexpr Siphon Siphons[] = {
    {NormalSiphon, "normal"}, {WaterSiphon, "water"},       {FireSiphon, "fire"},
    {PlantSiphon, "plant"},   {ElectricSiphon, "electric"}, {MineralSiphon, "mineral"},
    {WindSiphon, "wind"},     {PsychicSiphon, "psychic"},   {GhostSiphon, "ghost"},
};

// Returns just the sum to add, measured on the plain stat. A defence of 100 with StoneCoat and
// Corroded gives 25 - 15 = 10.
float BoostsOn(float base, std::span<const Boost> boosts, const Unit& unit) {
    float sum = 0;
    for (const Boost& boost : boosts) sum += unit.battleStatus.Has(boost.effect) ? base * boost.part : 0;
    return sum;
}

float MatchupAgainst(const SkillUse& use, std::string_view element) {
    if (use.battle.infoScene.is_zurov_final_showdown_vezizev && element == "ghost") {
        return use.IsOf("psychic") ? 1.5f : 0.5f;
    }
    const DatabaseElements::Entry* own = use.skill.GetElementData();
    const float matchup = own ? own->GetMatchupValue(element) : 1;
    // Without element data the matchup is neutral, and no advantage counts for more than double.
    return std::min(matchup, 2.0f);
}

const EffectInfo& LastingParalysis() {
    // Static because the outcome stores pointers to effects, which are read after this calculation
    // is over.
    static const EffectInfo info = [] {
        EffectInfo made(100, BattleStatus::Effect::Lasting, BattleStatus::Effect::Lasting);
        made.id = Paralyze;
        return made;
    }();
    return info;
}

}  // namespace

void SkillDamage::Deal() {
    RollPower();
    WeighElements();
    WeighStats();
    Strike();
    ApplyCondition();
    RollCritical();
    // Runs after the critical roll and before boosts and shields, so damage that FinishTheWeak
    // sets can still be raised, absorbed or sent back.
    if (use_.special.onHit) (this->*use_.special.onHit)();
    ApplyBoosts();
    ApplyResistances();
    ApplyShields();
    ShockTheAttacker();
    ApplySiphons();
    SendBack();
    // A positive damage_ becomes a loss of HP; a negative one, left by a siphon, becomes a gain.
    outcome_.oppositeHPChange = -damage_;
    outcome_.refreshOppositeStatusBox = true;
}

void SkillDamage::RollPower() {
    power_ = static_cast<float>(use_.skill.damageTargetPower);
    if (!(power_ > 0)) return;
    // The roll is a lower bound for weak skills. A power of 30 with a roll of 40 becomes 40, then
    // 45 for the player or 35 for the enemy. A power of 0 has left above and gets neither.
    power_ = std::max(power_, static_cast<float>(Dice::Roll(35, 44)));
    power_ = use_.IsPlayers() ? power_ + 5 : std::max(power_ - 5, 5.0f);
}

void SkillDamage::WeighElements() {
    matchup_ = MatchupAgainst(use_, use_.battle.ElementOf(Other(use_.side)));
    // Later lines win: EvenGround takes away an advantage, Conflagration lifts fire back to
    // neutral, and Cursed overrides both. The messages come after them, so they fit the final
    // value.
    if (use_.TargetHas(EvenGround)) matchup_ = std::min(matchup_, 1.0f);
    if (use_.IsOf("fire") && use_.UserHas(Conflagration)) matchup_ = std::max(matchup_, 1.0f);
    if (use_.UserHas(Cursed)) matchup_ = 0.5f;
    outcome_.oppositeEffectiveMessage = matchup_ > 1;
    outcome_.oppositeNotEffectiveMessage = matchup_ < 1;
}

void SkillDamage::WeighStats() {
    const auto attack = static_cast<float>(use_.user.GetATK());
    const auto defence = static_cast<float>(use_.target.GetDEF());
    attack_ = use_.UserHas(Brainwashed) ? std::max(attack * 0.75f, 1.0f) : attack;
    defence_ = use_.TargetHas(Brainwashed) ? std::max(defence * 0.75f, 1.0f) : defence;

    // Measured on the plain defence, not on the reduced one: 100 becomes 75 through Brainwashed,
    // and StoneCoat then adds 25, not 18.
    defence_ += BoostsOn(defence, OfDefence, use_.target);
    if (use_.TargetHas(ShortCircuit)) {
        const DatabaseMonsters::Entry* species = outcome_.oppositeBeginningUnit.species;
        defence_ -= defence * (species && species->element == "electric" ? 0.5f : 0.25f);
    }
    // Stands after the other changes to defence, since it wipes them out.
    if (use_.IsOf("wind") && use_.TargetHas(Perforated) && Dice::Chance(40)) defence_ = 0;

    attack_ += BoostsOn(attack, OfAttack, use_.user);
    const int32_t step = use_.special.powerPerCharge;
    const BattleStatus::Effect* charges = step > 0 ? use_.user.battleStatus.Find(BuildUp) : nullptr;
    // Each charge adds the same step: 3 charges at 10 apiece give 30 more power. The charges
    // aren't used up here.
    if (charges) power_ += static_cast<float>(step) * static_cast<float>(charges->value);
}

void SkillDamage::Strike() {
    const bool isEarly = use_.battle.game->IsEarlyGame();
    const Custom& custom = use_.battle.game->custom;
    const bool isCapped = !custom.IsActive() || custom.GetLevelCap() < 100;
    const DamageFormula formula = {.attack = attack_,
                                   .defence = defence_,
                                   .userLevel = use_.user.level,
                                   .targetLevel = use_.target.level,
                                   .luck = isEarly ? Dice::Roll(1, 2) : Dice::Roll(2, 4)};
    float damage = formula.Damage(power_, matchup_, isCapped);
    const DatabaseMonsters::Entry* species = outcome_.userBeginningUnit.species;
    if (species && !species->element.empty() && use_.IsOf(species->element)) damage *= 1.15f;

    if (!isEarly) {
        damage += static_cast<float>(Dice::Roll(0, 3));
    } else if (damage > 5 && !use_.IsPlayers()) {
        damage -= static_cast<float>(Dice::Roll(1, 2));
    }
    if (damage < 2) damage += static_cast<float>(Dice::Roll(0, 2));
    // A blow that lands does at least 1 damage at this point; shields may still bring it to 0.
    damage_ = std::max(Numbers::Truncate(damage), 1);
}

void SkillDamage::ApplyCondition() {
    // The lower bound of 1 keeps a weak blow from vanishing: 1 times 0.75 would be cut to 0.
    if (use_.UserHas(Burn)) Scale(0.75f, 1);
    if (!use_.IsOf("normal")) {
        if (use_.UserHas(Winded)) Scale(0.75f, 1);
        if (use_.UserHas(ElementalFocus)) Scale(1.25f);
    }
    if (!use_.IsOf("fire")) return;
    if (const BattleStatus::Effect* stacks = use_.user.battleStatus.Find(FireWill)) {
        // One stack gives 1.15 and five give 1.75; more don't count.
        Scale(1.0f + 0.15f * static_cast<float>(std::clamp(stacks->value, 1, 5)));
    }
}

void SkillDamage::RollCritical() {
    int32_t chance = use_.skill.criticalChance;
    if (use_.UserHas(Watched)) chance -= 60;
    if (use_.UserHas(OceanForce) && use_.IsOf("water")) chance += 60;
    if (use_.UserHas(GreenSpirit)) chance += 30;
    if (use_.UserHas(Creeped) || !Dice::Chance(chance)) return;
    outcome_.oppositeCritical = true;
    Scale(1.3f);
    // Taken from the damage after the critical factor, so a stronger blow also hurts its user
    // more.
    if (use_.special.recoil > 0) use_.ChangeUserHP(-Part(use_.special.recoil));
}

void SkillDamage::StripSpeed() {
    BattleBuffs::Strip(use_.target, BattleBuffs::speedBuffers);
}

void SkillDamage::StripAttack() {
    if (Dice::Chance(50)) BattleBuffs::Strip(use_.target, BattleBuffs::attackBuffers);
}

void SkillDamage::StripDefence() {
    if (Dice::Chance(25)) BattleBuffs::Strip(use_.target, BattleBuffs::defenseBuffers);
}

void SkillDamage::HitSeveralTimes() {
    const int32_t roll = Dice::Roll(0, 100);
    // Several hits are one larger number: up to 30 doubles the damage, 31 to 50 triples it, and
    // above that it stays a single hit.
    Scale(roll <= 30 ? 2.0f : roll <= 50 ? 3.0f : 1.0f);
}

// Can defeat a target at once that is at least 15 levels below the user; otherwise it does 1 damage.
void SkillDamage::FinishTheWeak() {
    // A user of level 40 counts as far above a target of level 25, but not above one of level 26.
    const bool isWeak = use_.user.level >= use_.target.level + 15;
    damage_ = isWeak && Dice::Roll(0, 100) <= 40 ? use_.target.GetMaxHP() : 1;
}

void SkillDamage::ApplyBoosts() {
    if (use_.UserHas(Rage)) {
        Scale(1.25f);
        // A part of the damage that Rage has already raised: 40 becomes 50, and the user loses 7.
        use_.ChangeUserHP(-Part(0.15f));
    }
    if (use_.TargetHas(VineShield) && damage_ > 0) {
        // Taken before RagingFocus multiplies, so the user gets back a fifth of the smaller
        // number: of 50, 10 return and 40 go on.
        const int32_t returned = Part(0.2f);
        use_.ChangeUserHP(-returned);
        damage_ -= returned;
    }
    if (BattleStatus::Effect* focus = use_.user.battleStatus.Find(RagingFocus)) {
        focus->toDestroy = true;
        Scale(1.5f);
    }
}

void SkillDamage::ApplyResistances() {
    for (const Resistance& each : Resistances) {
        if (use_.TargetHas(each.effect)) Scale(use_.IsOf(each.element) ? each.factor : each.otherwise);
    }
}

void SkillDamage::ApplyShields() {
    const BattleStatus& status = use_.target.battleStatus;
    if (BattleStatus::Effect* shield = status.Find(WaterShield)) {
        // A shield of 30 against 20 damage takes all 20 and keeps 10. The clamp needs a damage_ of
        // at least 0, which holds until ApplySiphons.
        const int32_t taken = std::clamp(shield->value, 0, damage_);
        shield->value -= taken;
        if (shield->value < 1) shield->toDestroy = true;
        damage_ -= taken;
        if (damage_ < 1) outcome_.oppositeShowZeroDamage = true;
    }
    if (const BattleStatus::Effect* mirror = status.Find(IceMirror)) {
        static constexpr float LeftByTurns[] = {0.7f, 0.5f, 0.3f};
        // A duration of 3 lets 30% through, 2 lets 50% and 1 lets 70%; other durations change
        // nothing.
        if (mirror->duration >= 1 && mirror->duration <= 3) Scale(LeftByTurns[mirror->duration - 1]);
    }
    const int32_t hp = use_.target.GetHP();
    if (status.Has(LastStand) && damage_ >= hp) {
        // Leaves exactly 1 HP: with 12 HP, a blow of 20 becomes 11. It follows the shields above,
        // so it judges what they let through.
        damage_ = hp - 1;
        if (hp == 1) outcome_.oppositeShowZeroDamage = true;
    }
    if (status.Has(Specter) && use_.IsOf("normal") && damage_ > 0) Cancel();
    // Stays unused when there is no damage left to stop, for instance after Specter.
    if (BattleStatus::Effect* invincible = status.Find(Invincible); invincible && damage_ > 0) {
        Cancel();
        invincible->toDestroy = true;
    }
}

void SkillDamage::ShockTheAttacker() {
    // Doesn't look at damage_, so even a blow that was cancelled can paralyze its user.
    if (!use_.TargetHas(PulseShot) || !Dice::Chance(30)) return;
    outcome_.userEffectsToApply.push_back(&LastingParalysis());
    outcome_.refreshUserStatusBox = true;
}

void SkillDamage::ApplySiphons() {
    damage_ = std::max(damage_, 0);
    for (const Siphon& each : Siphons) {
        BattleStatus::Effect* siphon = use_.IsOf(each.element) ? use_.target.battleStatus.Find(each.effect) : nullptr;
        if (siphon == nullptr) continue;
        siphon->toDestroy = true;
        // For example, 21 damage becomes 10 HP gained.
        damage_ = -(damage_ / 2);  // below 0 it heals
    }
}

void SkillDamage::SendBack() {
    if (BattleStatus::Effect* rebound = use_.target.battleStatus.Find(Rebound); rebound && damage_ > 0) {
        // Used up by the attempt, also when the roll fails. A blow that a siphon turned into
        // healing doesn't trigger it.
        rebound->toDestroy = true;
        if (Dice::Chance(60)) {
            use_.ChangeUserHP(-damage_);
            damage_ = 0;
        }
    }
    if (use_.TargetHas(RockWall) && use_.IsOf("normal") && damage_ > 0) {
        // Both sides get the same half: of 21, target and user lose 10 each. After a successful
        // Rebound nothing is left to split.
        damage_ /= 2;
        use_.ChangeUserHP(-damage_);
    }
}

void SkillDamage::Scale(float factor, int32_t least) {
    damage_ = std::max(Part(factor), least);
}

int32_t SkillDamage::Part(float part) const {
    return Numbers::Truncate(static_cast<float>(damage_) * part);
}

void SkillDamage::Cancel() {
    damage_ = 0;
    outcome_.oppositeShowZeroDamage = true;
}
