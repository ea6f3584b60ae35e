/*
 * Picks the player's next move from the state of the battle alone. `Decide` settles the cases that
 * leave little choice and hands the rest to `Hunt` or `Fight`. Both build on `BestAttack`, which
 * estimates a hit from either side, and `Fight` also weighs partners by `Outlook`, which sets two
 * such estimates against each other. Medicine and traps come from the inventory of
 * `SaveData::current`, which therefore has to be there. Nothing is changed on the way: a plan is
 * only returned, and the caller carries it out.
 */
#include "tools/battle/Tactician.h"

#include <algorithm>
#include <cmath>

#include "game/battle/rules/DamageFormula.h"
#include "game/battle/rules/SkillCost.h"
#include "game/battle/rules/SpecialSkill.h"
#include "game/data/BattleEffects.h"
#include "game/save/creature/ItemUsage.h"
#include "game/save/SaveData.h"

namespace {

using Item = DatabaseItems::Entry;
using Skill = DatabaseSkills::Entry;

// Included: at step 3 it still attacks, from step 4 on it throws.
constexpr int32_t SkillStepOfLesson = 3;
// Both ends belong to the range, so 4 and 25 count while 3 and 26 don't.
constexpr int32_t FirstElementalStepOfVezizev = 4, LastElementalStepOfVezizev = 25;
constexpr float LeastPower = 40;     // weaker skills are raised to about this
constexpr float LuckyHit = 1.35f;    // of an expected one
constexpr float CriticalHit = 2.2f;  // the worst that can happen to one who is to be caught
constexpr float WearyShare = 0.4f;   // of its HP; from there on traps are thrown
constexpr float WorthASwitch = 1.8f;

float HPOf(Unit& unit) {
    return static_cast<float>(unit.GetHP());
}

// Takes null, so that what the database returns for an id can be passed on unchecked. A skill that
// fells its user is left out because the estimates look at damage alone and would favour it.
bool IsAttack(const Skill* skill) {
    return skill != nullptr && skill->damageTargetPower > 0 &&
           SpecialSkill::Of(skill->id).hint != SpecialSkill::Hint::KillsTheUser;
}

DatabaseItems::List Owned(std::string_view category) {
    DatabaseItems::List items = DatabaseItems::GetEntriesForCategory(category);
    std::erase_if(items, [](const Item* item) { return SaveData::current->inventory.GetQuantity(item) < 1; });
    return items;
}

// A second attack of an element is worth little, and skills that don't hurt are never used.
int32_t WorthOf(const Skill& skill, const std::vector<const Skill*>& all) {
    // Zero ranks it below every attack, so it is forgotten before any of them.
    if (!IsAttack(&skill)) return 0;
    // Strictly stronger, so neither the skill itself nor an equal one outdoes it. Of two with one
    // element and powers 80 and 60, the second counts as 30; two of 60 both keep their 60.
    const bool isOutdone = std::ranges::any_of(all, [&skill](const Skill* other) {
        return IsAttack(other) && other->element == skill.element && other->damageTargetPower > skill.damageTargetPower;
    });
    return isOutdone ? skill.damageTargetPower / 2 : skill.damageTargetPower;
}

}  // namespace

Tactician::Plan Tactician::Decide(Aim aim) const {
    // Comes first, since no action can be chosen while a place has to be filled. The newcomer is
    // rated without a free hit for the foe.
    if (battle_.WaitingFor() == Battle::Waiting::Replacement) return {BattleAction::Summon(BestPartner(0))};
    const SceneInfo& scene = state_.infoScene;
    // The lesson prescribes its steps, so the aim doesn't matter here.
    if (scene.is_tutorial_capture) {
        return scene.tutorial_capture_step <= SkillStepOfLesson ? Plan{Fight()} : Plan{.trap = ChooseTrap()};
    }
    // Where escape isn't allowed, this aim falls through to the last line and fights to win.
    if (aim == Aim::Flee && battle_.Allows(BattleAction::Escape())) return {BattleAction::Escape()};
    if (aim == Aim::Lose) return {BattleAction::Rest()};
    // Asking for a trap here guarantees `Hunt` one to throw. If any of the three is missing, a
    // catch turns into an ordinary fight.
    const bool canCatch = state_.profile.canCapture && state_.profile.wildBattle && ChooseTrap() != nullptr;
    return aim == Aim::Catch && canCatch ? Hunt() : Plan{Fight()};
}

// Tires it with what can't fell it, and then throws.
Tactician::Plan Tactician::Hunt() const {
    if (const Item* medicine = ChooseMedicine())
        return {BattleAction::Item(medicine, state_.Of(BattleSide::Player).current)};
    // With 100 HP at most, a foe counts as weary at 40 but not yet at 41.
    const bool isWeary = HPOf(Foe()) <= WearyShare * static_cast<float>(Foe().GetMaxHP());
    // The limit leaves room for a critical hit: against 110 HP only attacks below about 50 are
    // considered, since 50 times 2.2 would just fell it.
    const Attack gentle = BestAttack(Mine(), Foe(), HPOf(Foe()) / CriticalHit);
    if (isWeary || gentle.skill == nullptr || !state_.profile.canUseSkills) return {.trap = ChooseTrap()};
    return {BattleAction::Skill(gentle.skill->id)};
}

BattleAction Tactician::Fight() const {
    const Attack attack = BestAttack(Mine(), Foe());
    // When this hit should end it and the foe isn't faster, neither a change nor medicine is worth
    // the turn.
    const bool isFinishing = attack.damage >= HPOf(Foe()) && Mine().GetSPD() >= Foe().GetSPD();
    if (!isFinishing && !state_.infoScene.is_tutorial_capture) {
        // Any passing effect may be one that holds it back.
        const BattleStatus& status = Mine().battleStatus;
        const bool isFree = status.GetSecondaryEffects().empty() && status.GetBackgroundEffects().empty();
        // One free hit, because the foe strikes while partners change places.
        const BattleAction change = BattleAction::Summon(BestPartner(1));
        const float own = Outlook(Mine(), 0);
        // The order matters: the index is -1 when nobody waits, and the partner is dereferenced
        // only after `Allows` has agreed. A change has to pay clearly: with an own outlook of 0.5
        // the partner needs more than 0.9, with 0.2 the floor of 0.5 applies.
        if (isFree && own < 1 && battle_.Allows(change) &&
            Outlook(*state_.At(BattleSide::Player, change.index), 1) > std::max(WorthASwitch * own, 0.5f)) {
            return change;
        }
        if (const Item* medicine = ChooseMedicine())
            return BattleAction::Item(medicine, state_.Of(BattleSide::Player).current);
    }
    if (attack.skill != nullptr && state_.profile.canUseSkills) return BattleAction::Skill(attack.skill->id);
    // Who knows no attack at all can only hope that something else helps.
    const std::vector<int32_t>& known = Mine().skills;
    // One that knows an attack and still gets here can't pay for it, is too nervous for it or may
    // not use skills. Resting suits all three.
    const bool isTired = std::ranges::any_of(known, [](int32_t id) { return IsAttack(DatabaseSkills::GetEntry(id)); });
    const bool rests =
        (isTired || known.empty() || !state_.profile.canUseSkills) && battle_.Allows(BattleAction::Rest());
    // The check for an empty list also protects `front()`.
    return rests || known.empty() ? BattleAction::Rest() : BattleAction::Skill(known.front());
}

// --- Estimates

float Tactician::Matchup(const Skill& skill, const Unit& target) const {
    // Told apart by address. The fielded foe's element is asked of the battle, where it can
    // change; other targets are taken with that of their data.
    const bool isFoe = &target == &Foe();
    const std::string_view element = isFoe ? state_.ElementOf(BattleSide::Enemy) : target.GetData()->element;
    const float matchup = skill.GetElementData() ? skill.GetElementData()->GetMatchupValue(element) : 1;
    const SceneInfo& scene = state_.infoScene;
    // Outside that showdown the step is 0, below the first one, so the plain matchup is returned.
    const int32_t step = scene.is_zurov_final_showdown_vezizev ? scene.zurov_final_showdown_vezizev_step : 0;
    if (!isFoe || step < FirstElementalStepOfVezizev || step > LastElementalStepOfVezizev) return matchup;
    // Vezizev feels only what is strong against it.
    const bool isFelt = element == "ghost" ? skill.element == "psychic" : matchup > 1;
    // The factors lie a thousandfold apart, so that what is felt outweighs raw power.
    return isFelt ? 10 : 0.01f;
}

// Serves both sides, and also partners who aren't fielded. If nothing qualifies, the skill is null
// and the damage 0; callers have to expect both.
Tactician::Attack Tactician::BestAttack(Unit& user, Unit& target, float limit) const {
    const DamageFormula formula{static_cast<float>(user.GetATK()), static_cast<float>(target.GetDEF()), user.level,
                                target.level};
    Attack best;
    // While nervous, the player's last skill is passed over. As it is the player's, the loop
    // applies it to the fielded partner and not to the foe.
    const int32_t dreaded = user.battleStatus.Has(BattleEffects::Nervous) ? state_.Of(BattleSide::Player).lastSkill : 0;
    for (const int32_t id : user.skills) {
        const Skill* skill = DatabaseSkills::GetEntry(id);
        if (!IsAttack(skill) || SkillCost::For(user, *skill) > user.GetSTA()) continue;
        if (&user == &Mine() && id == dreaded) continue;
        const float power = std::max(static_cast<float>(skill->damageTargetPower), LeastPower);
        // The floor lies above the initial damage of 0, so even a hopeless attack is preferred to
        // none.
        const float damage = std::max(formula.Damage(power, Matchup(*skill, target)), 0.01f);
        // Of two that both end it, the cheaper one.
        const bool bothEnd = best.skill != nullptr && std::min(damage, best.damage) >= LuckyHit * HPOf(target);
        if (damage < limit && (bothEnd ? skill->cost < best.skill->cost : damage > best.damage)) best = {skill, damage};
    }
    return best;
}

// The hits that it can take for each one that it has to land: from 1 on it should win.
float Tactician::Outlook(Unit& unit, int32_t freeHits) const {
    // If it has 100 HP and the foe hits for 30, it lasts 4 hits; if the foe has 90 HP and takes
    // 45, that needs 2. With one free hit the outlook is (4 - 1) / 2 = 1.5. The lower bounds keep
    // a side without any attack from dividing by zero.
    const float lasts = std::ceil(HPOf(unit) / std::max(BestAttack(Foe(), unit).damage, 1.0f));
    const float needs = std::ceil(HPOf(Foe()) / std::max(BestAttack(unit, Foe()).damage, 0.01f));
    return (lasts - static_cast<float>(freeHits)) / std::max(needs, 1.0f);
}

// Of those who wait; -1 for none.
int32_t Tactician::BestPartner(int32_t freeHits) const {
    int32_t best = -1;
    // A living unit lasts at least one hit, so with at most one free hit its outlook isn't below
    // 0. Even the worst partner beats this start.
    float bestOutlook = -1;
    for (int32_t index = 0; Unit* unit = state_.At(BattleSide::Player, index); ++index) {
        if (unit == &Mine() || unit->GetHP() <= 0) continue;
        const float outlook = Outlook(*unit, freeHits);
        // Among equals the first place stays.
        if (outlook <= bestOutlook) continue;
        best = index;
        bestOutlook = outlook;
    }
    return best;
}

// When the next hit might be its last: the smallest one that lets it take two more.
const Item* Tactician::ChooseMedicine() const {
    const float hit = BestAttack(Foe(), Mine()).damage;
    // An item of null asks whether items may be used at all. For an expected hit of 40, medicine
    // is considered from 54 HP downwards.
    if (HPOf(Mine()) > LuckyHit * hit || !battle_.Allows(BattleAction::Item(nullptr, 0))) return nullptr;
    const Item* chosen = nullptr;
    int32_t least = 0;
    for (const Item* item : Owned("consumable")) {
        const bool heals = item->id.starts_with("potion") || item->id.starts_with("elixir");
        if (!heals || item->effectValues.empty() || !ItemUsage::DoesUnitNeedItem(Mine(), *item)) continue;
        const int32_t strength = item->effectValues.front();
        // What exceeds the maximum is lost: with 30 HP missing, a strength of 100 gains 30.
        const auto gain = static_cast<float>(std::min(strength, Mine().GetMaxHP() - Mine().GetHP()));
        if (gain < LuckyHit * hit || (chosen != nullptr && strength >= least)) continue;
        chosen = item;
        least = strength;
    }
    return chosen;
}

// Null when none is owned. Of equally good traps the first in the list is taken.
const Item* Tactician::ChooseTrap() const {
    const DatabaseItems::List traps = Owned("trap");
    const auto chance = [this](const Item* trap) { return battle_.ComputeCaptureChances(trap, nullptr).fromTrap; };
    return traps.empty() ? nullptr : *std::ranges::max_element(traps, {}, chance);
}

std::optional<int32_t> Tactician::ChooseSkillToForget(const Unit& unit, const Skill& learned) {
    // The new skill stands at 0, which shifts the known ones by one; hence the `- 1` at the end.
    // Knowing fire 80 and fire 60 and learning water 70 gives worths of 70, 80 and 30, so place 1
    // is returned. On a tie the earliest wins, so a new skill that is no better isn't learned.
    std::vector<const Skill*> all{&learned};
    for (const int32_t id : unit.skills) all.push_back(DatabaseSkills::GetEntry(id));
    // An id without an entry ranks below everything, even below skills that don't hurt.
    const auto worth = [&all](const Skill* skill) { return skill != nullptr ? WorthOf(*skill, all) : -1; };
    const auto weakest = static_cast<int32_t>(std::ranges::min_element(all, {}, worth) - all.begin());
    return weakest == 0 ? std::nullopt : std::optional(weakest - 1);
}
