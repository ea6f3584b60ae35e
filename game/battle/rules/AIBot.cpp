/*
 * Decides what one side of a battle does each turn: use a skill, summon another unit or do
 * nothing. ProcessDecision() is the entry; a wild creature goes straight to its skills, while a
 * party may first replace or switch its unit. Skills pass through filters for cost and use, then
 * through a weighted roll that mixes the strongest choice with chance. The bot remembers the turns
 * since its last switch and its latest skills in the abyss, so the same bot has to serve the whole
 * battle.
 */
#include "game/battle/rules/AIBot.h"

#include <algorithm>

#include "engine/core/Numbers.h"
#include "game/battle/rules/Dice.h"
#include "game/battle/rules/SkillCost.h"
#include "game/battle/rules/SpecialMaps.h"
#include "game/battle/rules/SpecialSkill.h"
#include "game/battle/rules/Vitals.h"
#include "game/data/BattleEffects.h"

namespace {

using Skill = DatabaseSkills::Entry;

constexpr int32_t Kick = 160;
constexpr int32_t InsteadOfSacrifice = 45;
constexpr size_t LongestHistory = 3;
constexpr int32_t TurnsBetweenSwitches = 3;

// Without species data the element is empty.
std::string_view ElementOf(const DatabaseMonsters::Entry* species) {
    return species ? std::string_view(species->element) : std::string_view();
}

// An attacking element without an entry counts as 1, which is neutral: it is neither above 1 for
// choosing a switch nor below 0.9 for wanting one.
float Matchup(std::string_view element, std::string_view target) {
    const DatabaseElements::Entry* own = DatabaseElements::GetEntry(element);
    return own ? own->GetMatchupValue(target) : 1;
}

bool CanPay(Unit& unit, const Skill& skill) {
    return unit.GetSTA() >= SkillCost::For(unit, skill);
}

bool Is(const Skill& skill, SpecialSkill::Hint hint) {
    return SpecialSkill::Of(skill.id).hint == hint;
}

// A skill that only brings effects, of which none is missing, or for which its target would have to sleep.
bool IsInVain(const Skill& skill, const Unit& user, const Unit& target) {
    if (skill.IsDamagingSkill() || (skill.userEffects.empty() && skill.targetEffects.empty())) return false;
    const auto isUseless = [](const Unit& unit) {
        return [&status = unit.battleStatus](const auto& effect) {
            const EffectType& id = effect.second.id;
            return status.Has(id) || (id == BattleEffects::Inception && !status.Has(BattleEffects::Sleep));
        };
    };
    // all_of is true for an empty list, so a skill with target effects alone is judged by those.
    // One missing effect on either side is enough to make the skill worthwhile.
    return std::ranges::all_of(skill.userEffects, isUseless(user)) &&
           std::ranges::all_of(skill.targetEffects, isUseless(target));
}

// Whether `value` is less than that share of `most`; `part`: 0..1.
bool IsBelow(int32_t value, int32_t most, float part) {
    // Compared as floats, so odd maxima aren't rounded: 25 of 51 is below half, 25 of 50 is not.
    return static_cast<float>(value) < static_cast<float>(most) * part;
}

}  // namespace

AIBot::AIBot(const BattleState& battle, BattleSide side)
    : battle_(battle), side_(side), isWild_(side == BattleSide::Enemy && battle.profile.wildBattle) {}

BattleAction AIBot::ProcessDecision() {
    // Counts calls, so this must be called once a turn. After a switch sets it to 0, the third
    // call is the first that may switch again.
    ++turnsSinceLastSwitch_;
    Unit& mine = MyCurrentUnit();
    if (isWild_) return Vitals::IsAlive(mine) ? UseSomeSkill() : BattleAction::Nothing();

    const int32_t living = battle_.Of(side_).party->CountLivingUnits();
    if (living == 0) return BattleAction::Nothing();
    if (living > 1 && !Vitals::IsAlive(mine)) return BattleAction::Summon(ChooseLumoranReplacement());
    // The living unit in battle is one of at least two here, so the list without it can't be empty
    // and the index is valid. The dice come last and aren't rolled when a switch is ruled out
    // anyway.
    if (living > 1 && turnsSinceLastSwitch_ >= TurnsBetweenSwitches && Dice::Chance(SwitchChance())) {
        turnsSinceLastSwitch_ = 0;
        return BattleAction::Summon(IndexOf(GetMostAppropiateSwitch(GetLivingUnits(&mine), CurrentEnemyUnit())));
    }
    return UseSomeSkill();
}

BattleAction AIBot::UseSomeSkill() {
    const Skill* skill = ChooseSkill();
    return skill ? BattleAction::Skill(skill->id) : BattleAction::Nothing();
}

int32_t AIBot::ChooseLumoranReplacement() const {
    // Nobody is excluded by name, as the fallen unit already drops out for not being alive.
    return IndexOf(GetMostAppropiateSwitch(GetLivingUnits(nullptr), CurrentEnemyUnit()));
}

// Gives the place in the party's own order, which Summon expects, or -1 for null or a unit that
// isn't in the party.
int32_t AIBot::IndexOf(const Unit* unit) const {
    const std::vector<UnitPtr>& units = battle_.Of(side_).party->units;
    const auto found = std::ranges::find(units, unit, &UnitPtr::get);
    return unit == nullptr || found == units.end() ? -1 : static_cast<int32_t>(found - units.begin());
}

// A percentage, the sum of separate reasons, at most 60. With 20 of 100 HP both health steps
// count, making 20; a poor matchup raises that to 45.
int32_t AIBot::SwitchChance() const {
    Unit& mine = MyCurrentUnit();
    int32_t chance = 0;
    if (IsBelow(mine.GetHP(), mine.GetMaxHP(), 0.5f)) chance += 10;
    if (IsBelow(mine.GetHP(), mine.GetMaxHP(), 0.25f)) chance += 10;
    if (IsBelow(mine.GetSTA(), mine.GetMaxSTA(), 0.25f)) chance += 5;
    const std::string_view element = ElementOf(battle_.Of(side_).species);
    if (Matchup(element, ElementOf(battle_.Of(Other(side_)).species)) < 0.9f) chance += 25;
    if (mine.battleStatus.GetPrimaryEffect()) chance += 5;
    if (!mine.battleStatus.GetSecondaryEffects().empty()) chance += 5;
    return chance;
}

AIBot::Units AIBot::GetLivingUnits(const Unit* excluded) const {
    Units living;
    for (const UnitPtr& unit : battle_.Of(side_).party->units) {
        if (unit.get() != excluded && Vitals::IsAlive(*unit)) living.push_back(unit.get());
    }
    return living;
}

// Looks for an element that is strong against the enemy, then for a "normal" one, and otherwise
// picks at random. Among several candidates the one with the fewest HP goes: of two strong ones
// with 40 and 25, the second. A tie goes to the earlier in the list.
Unit* AIBot::GetMostAppropiateSwitch(const Units& units, const Unit& enemyUnit) {
    if (units.empty()) return nullptr;
    const auto weakestOf = [&units](auto isWanted) {
        Unit* weakest = nullptr;
        for (Unit* unit : units) {
            if (isWanted(*unit) && (weakest == nullptr || unit->GetHP() < weakest->GetHP())) weakest = unit;
        }
        return weakest;
    };
    const std::string_view enemy = ElementOf(enemyUnit.GetData());
    Unit* found = weakestOf([enemy](const Unit& unit) { return Matchup(ElementOf(unit.GetData()), enemy) > 1; });
    if (found == nullptr) found = weakestOf([](const Unit& unit) { return ElementOf(unit.GetData()) == "normal"; });
    return found ? found : Dice::Pick(units);
}

AIBot::Skills AIBot::GetSkills(const Unit& unit) {
    Skills skills;
    for (const int32_t id : unit.skills) {
        if (const Skill* skill = DatabaseSkills::GetEntry(id)) skills.push_back(skill);
    }
    // A unit without a single usable skill still gets the kick, so the list is empty only if that
    // has no entry either.
    if (const Skill* kick = skills.empty() ? DatabaseSkills::GetEntry(Kick) : nullptr) skills.push_back(kick);
    return skills;
}

AIBot::Skills AIBot::GetAffordableSkills(Unit& unit) {
    Skills skills = GetSkills(unit);
    std::erase_if(skills, [&unit](const Skill* skill) { return !CanPay(unit, *skill); });
    return skills;
}

AIBot::Skills AIBot::FilterDamagingSkills(const Skills& skills) {
    Skills damaging;
    std::ranges::copy_if(skills, std::back_inserter(damaging),
                         [](const Skill* skill) { return skill->damageTargetPower > 0; });
    return damaging;
}

// `skills` must not be empty. Weight is power times matchup, cut to a whole number: at a matchup
// of 1.5, power 45 gives 67.5 and weighs 67, the same as a neutral 67, and then the cheaper skill
// wins.
const Skill* AIBot::BestSkill(Unit& user, const Unit& target, const Skills& skills) {
    const auto weigh = [element = ElementOf(target.GetData())](const Skill& skill) {
        return Numbers::Truncate(static_cast<float>(skill.damageTargetPower) * Matchup(skill.element, element));
    };
    const Skill* best = skills.front();
    int32_t bestWeight = weigh(*best);
    const Skill* heal = nullptr;
    for (const Skill* skill : skills) {
        if (Is(*skill, SpecialSkill::Hint::HealsTheUser)) heal = skill;
        const int32_t weight = weigh(*skill);
        // A skill that kills its user gives way to the next one in the list, however weak. It can
        // still win from the last place, which is why ChooseSkill() checks the result again.
        const bool isBetter = weight > bestWeight || Is(*best, SpecialSkill::Hint::KillsTheUser) ||
                              (weight == bestWeight && skill->cost < best->cost);
        if (skill == best || !isBetter) continue;
        best = skill;
        bestWeight = weight;
    }
    // The heal replaces the best skill in a quarter of the cases, and only when health is down to
    // 30. With several heals, the last in the list is taken.
    const bool wantsToHeal = heal && Vitals::IsDownTo(user, 30) && Random::Rules().Int(1, 100) <= 25;
    return wantsToHeal && user.GetSTA() >= heal->cost ? heal : best;
}

const Skill* AIBot::ChooseSkill() {
    Unit& mine = MyCurrentUnit();
    Skills known = GetSkills(mine), affordable = GetAffordableSkills(mine);
    // Who is too tired for his attacks takes a break, or he would plump up the same cushion for ever.
    if (FilterDamagingSkills(affordable).empty() && !FilterDamagingSkills(known).empty()) {
        const auto isInVain = [&](const Skill* skill) { return IsInVain(*skill, mine, CurrentEnemyUnit()); };
        // Both lists are cleared, so the pick below can't bring the useless skill back. With 5
        // STA, attacks for 10 and a cushion for 3 that is already in effect, nothing affordable
        // remains and one of the attacks is picked.
        for (Skills* skills : {&known, &affordable}) std::erase_if(*skills, isInVain);
    }
    // Returns a skill that can't be paid for now, or null if none is left at all.
    if (affordable.empty()) return known.empty() ? nullptr : Dice::Pick(known);
    const Skill* choice =
        SpecialMaps::IsInTheAbyssOrBeyond(*battle_.game) ? RollForTheAbyss(affordable) : RollSkill(affordable);
    const Skill* instead = DatabaseSkills::GetEntry(InsteadOfSacrifice);
    // A cosmic unit, or one with health down to 15, swaps the sacrifice for the substitute if it
    // has the stamina. The unit doesn't need to know that skill.
    const bool isTooGoodToDie = mine.IsCosmic() || Vitals::IsDownTo(mine, 15);
    return Is(*choice, SpecialSkill::Hint::KillsTheUser) && isTooGoodToDie && instead && mine.GetSTA() >= instead->cost
               ? instead
               : choice;
}

const Skill* AIBot::RollSkill(const Skills& affordable) const {
    // In 35 of 100 cases the strongest skill is taken; otherwise attacks are favoured, and what
    // remains is a pick from everything affordable.
    if (Dice::Chance(35)) return BestSkill(MyCurrentUnit(), CurrentEnemyUnit(), affordable);
    const Skills damaging = FilterDamagingSkills(affordable);
    if (!damaging.empty() && Dice::Roll(0, 100) <= 75) return Dice::Pick(damaging);
    const Skill* choice = Dice::Pick(affordable);
    const bool isHealthy = MyCurrentUnit().GetHP() >= MyCurrentUnit().GetMaxHP();
    // A heal at full health is rolled again just once, so it may still come up.
    return Is(*choice, SpecialSkill::Hint::HealsTheUser) && isHealthy ? Dice::Pick(affordable) : choice;
}

// Opponents there don't like to repeat themselves.
const Skill* AIBot::RollForTheAbyss(const Skills& affordable) {
    constexpr int MostRolls = 3;
    const Skill* first = RollSkill(affordable);
    // Beyond the abyss the history is neither read nor written.
    if (!SpecialMaps::IsInTheAbyss(*battle_.game)) return first;
    const Skill* choice = first;
    for (int i = 0; i < MostRolls && choice == first; ++i) {
        // With a history of 5, 5, 8 and a first roll of 5, it rolls again, up to three times,
        // until something else comes up. If nothing does, 5 is used after all. A skill used less
        // than twice passes unchanged.
        if (std::ranges::count(skillHistory_, choice->id) >= 2) choice = RollSkill(affordable);
    }
    // Notes the rolled skill, before ChooseSkill() may swap a sacrifice for its substitute. The
    // oldest of more than three is dropped.
    skillHistory_.push_back(choice->id);
    if (skillHistory_.size() > LongestHistory) skillHistory_.erase(skillHistory_.begin());
    return choice;
}
