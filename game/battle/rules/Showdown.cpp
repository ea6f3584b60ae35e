/*
 * Plays one turn of a battle between two sides. Resolve drops pointless actions, asks FirstOf for
 * the order and hands the actions to Act, which picks a method by kind and says whether the other
 * side may still act. Skills take the longest way: UseSkill may redirect them, lets effects hold
 * them back and takes the stamina, then Execute computes an outcome that Apply puts into effect.
 * The methods share battle_ for state, tell events_ what happened, and leave result_ alone unless
 * an escape succeeds.
 */
#include "game/battle/rules/Showdown.h"

#include <algorithm>

#include "game/battle/rules/Dice.h"
#include "game/battle/rules/EndOfTurn.h"
#include "game/battle/rules/SkillCost.h"
#include "game/battle/rules/SkillOutcome.h"
#include "game/battle/rules/Vitals.h"
#include "game/data/BattleEffects.h"
#include "game/save/creature/ItemUsage.h"
#include "game/save/SaveData.h"

namespace {

using namespace BattleEffects;
using Skill = DatabaseSkills::Entry;

// Parts of the plain speed that an effect adds.
struct SpeedBoost {
    EffectType effect;
    // The two parts differ for Glazed, which takes 10% from the player but 20% from the enemy.
    float ofPlayer;
    float ofEnemy;
};
constexpr SpeedBoost SpeedBoosts[] = {
    {QuickFeet, 0.4f, 0.4f}, {Tailwind, 0.6f, 0.6f}, {Slowed, -0.6f, -0.6f}, {Glazed, -0.1f, -0.2f}};

// Each takes one action, and goes with it.
constexpr EffectType Stuns[] = {Staggered, Shocked, Exhausted};

// True when all were in vain: he has them already, and no less.
bool AreRefused(Unit& unit, const SkillExecutionOutcome::Effects& effects) {
    // Counting is also what applies the effects, so every one of them has to be visited. An
    // algorithm that stops at the first success, such as any_of, would leave the rest unapplied.
    const auto lands = [&unit](const auto* effect) { return unit.battleStatus.ApplyEffect(effect->Generate(unit)); };
    return !effects.empty() && std::ranges::count_if(effects, lands) == 0;
}

}  // namespace

Showdown::Result Showdown::Resolve(BattleAction player, BattleAction enemy) {
    // Comes before both actions, because a summon changes which creature is current.
    battle_.rewards.ConsiderEncounter(battle_.Of(BattleSide::Player).current, battle_.FieldedPtr(BattleSide::Enemy),
                                      battle_.profile.tamerData);
    DropActionsAgainstTheFallen(player, enemy);
    const BattleSide first = FirstOf(player, enemy);
    const BattleAction& firstAction = first == BattleSide::Player ? player : enemy;
    const BattleAction& secondAction = first == BattleSide::Player ? enemy : player;
    // The second action is lost after an escape, or when a skill leaves one of the two fallen.
    if (Act(first, firstAction)) Act(Other(first), secondAction);
    // A defeat leaves result_ as it is, so lasting effects are still resolved after one; an escape
    // skips them.
    if (result_ == Result::TurnIsOver) EndOfTurn(battle_, events_).Resolve();
    return result_;
}

void Showdown::DropActionsAgainstTheFallen(BattleAction& player, BattleAction& enemy) const {
    using Action = BattleAction::Kind;
    const auto isAgainst = [](const BattleAction& action) {
        return action.kind == Action::Skill || action.kind == Action::Item;
    };
    const bool isEnemyDown = !Vitals::IsAlive(battle_.Fielded(BattleSide::Enemy));
    const bool isPlayerDown = !Vitals::IsAlive(battle_.Fielded(BattleSide::Player));
    if (isEnemyDown && isAgainst(player)) player = {};
    // An enemy can't flee from a fallen creature of the player, while the player may still flee
    // from a fallen enemy. Summon and Rest stay in both cases, so that a fallen creature can be
    // replaced.
    if (isPlayerDown && (isAgainst(enemy) || enemy.kind == Action::Escape)) enemy = {};
}

// Speed matters only between two skills. With any other pair the player goes first, so a creature
// that the player summons is already in the field when the enemy's skill comes. Tutorial scenes
// and unknown skills also give the player the first move, and so does equal speed.
BattleSide Showdown::FirstOf(const BattleAction& player, const BattleAction& enemy) const {
    const SceneInfo& scene = battle_.infoScene;
    const bool areBothSkills = player.kind == BattleAction::Kind::Skill && enemy.kind == BattleAction::Kind::Skill;
    if (!areBothSkills || scene.is_tutorial_capture || scene.is_tutorial_dragon) return BattleSide::Player;
    const Skill* playerSkill = DatabaseSkills::GetEntry(player.skill);
    const Skill* enemySkill = DatabaseSkills::GetEntry(enemy.skill);
    if (playerSkill == nullptr || enemySkill == nullptr) return BattleSide::Player;
    const bool isFaster = SpeedOf(BattleSide::Player, *playerSkill) >= SpeedOf(BattleSide::Enemy, *enemySkill);
    return isFaster ? BattleSide::Player : BattleSide::Enemy;
}

float Showdown::SpeedOf(BattleSide side, const Skill& skill) const {
    Unit& unit = battle_.Fielded(side);
    const float base = unit.GetSPD();
    float speed = base;
    for (const SpeedBoost& boost : SpeedBoosts) {
        if (!unit.battleStatus.Has(boost.effect)) continue;
        // Each part is taken from base and not from the running sum, so effects add up in any
        // order. With a base of 100, QuickFeet and Slowed give 100 + 40 - 60 = 80, and a skill
        // speed of 5 makes it 85.
        speed += base * (side == BattleSide::Player ? boost.ofPlayer : boost.ofEnemy);
    }
    return speed + static_cast<float>(skill.speed);
}

bool Showdown::Act(BattleSide side, const BattleAction& action) {
    switch (action.kind) {
        case BattleAction::Kind::Skill:
            UseSkill(side, DatabaseSkills::GetEntry(action.skill));
            // Checks both sides, since a skill can also cost its user HP, and Confusion can bring
            // the user down before the skill is even used.
            return Vitals::IsAlive(battle_.Fielded(side)) && Vitals::IsAlive(battle_.Fielded(Other(side)));
        case BattleAction::Kind::Summon:
            Summon(side, action.index);
            break;
        case BattleAction::Kind::Item:
            UseItem(side, action);
            break;
        case BattleAction::Kind::Escape:
            Escape(side);
            break;
        case BattleAction::Kind::Rest:
            Rest(side);
            break;
        case BattleAction::Kind::Nothing:
            break;
    }
    return result_ == Result::TurnIsOver;
}

void Showdown::UseSkill(BattleSide side, const Skill* skill) {
    Unit& user = battle_.Fielded(side);
    if (skill == nullptr || !Vitals::IsAlive(user) || !Vitals::IsAlive(battle_.Fielded(Other(side)))) return;
    // Must come before the checks below, so that they judge the skill that will really be used; a
    // fire skill found here can thaw its user, for example.
    if (user.battleStatus.Has(MindControl)) skill = Redirect(side, skill);
    // A skill that is held back costs no stamina, as the price is taken further down.
    if (IsHeldBack(side, *skill) || HurtsItself(side)) return;

    if (side == BattleSide::Enemy) battle_.RefreshBoss();
    const int32_t cost = SkillCost::For(user, *skill);
    if (user.GetSTA() < cost) {
        // The action is lost, but the creature gets 10 stamina back for it, less than the 15 of a
        // Rest.
        Vitals::ChangeSTA(user, 10);
        battle_.TellWithBox(events_, Kind::OutOfBreath, side);
        return;
    }
    // Paid before the outcome is computed, so its beginning snapshots already show the lower
    // stamina.
    Vitals::ChangeSTA(user, -cost);
    Execute(side, *skill);
}

// Four tries to find another one by chance; then it is the first that there is.
const Skill* Showdown::Redirect(BattleSide side, const Skill* skill) {
    battle_.Tell(events_, Kind::Redirected, side);
    const std::vector<int32_t>& known = battle_.Fielded(side).skills;
    // Ids that the database doesn't know are passed over, which keeps the result from being null.
    const auto isOther = [skill](int32_t id) { return id != skill->id && DatabaseSkills::GetEntry(id) != nullptr; };
    for (int i = 0; i < 4 && !known.empty(); ++i) {
        if (const int32_t drawn = Dice::Pick(known); isOther(drawn)) return DatabaseSkills::GetEntry(drawn);
    }
    const auto other = std::ranges::find_if(known, isOther);
    // With no other usable skill the chosen one is kept, although the redirection has been told.
    return other != known.end() ? DatabaseSkills::GetEntry(*other) : skill;
}

bool Showdown::IsHeldBack(BattleSide side, const Skill& skill) {
    const EffectType effect = WhatHoldsBack(side, skill);
    if (effect.IsNone()) return false;
    battle_.Tell(events_, Kind::HeldBack, side).effect = effect;
    return true;
}

// More than a question: it can thaw the user and uses up stuns, so call it once per action. Sleep
// comes first and leaves stuns in place for a later action. The next four exclude each other: a
// paralyzed creature that passes its roll isn't tested for Demotivated, Freeze or Puzzled, but it
// still has to get past the stuns and Nervous.
EffectType Showdown::WhatHoldsBack(BattleSide side, const Skill& skill) {
    BattleStatus& status = battle_.Fielded(side).battleStatus;
    // Still the skill before this one, because Execute stores the new id later. 0 means that there
    // is none since the creature came in.
    const int32_t last = battle_.Of(side).lastSkill;
    if (status.Has(DeepSleep)) return DeepSleep;
    if (status.Has(Sleep)) return Sleep;
    if (status.Has(Paralyze)) {
        if (Dice::Chance(30)) return Paralyze;
    } else if (status.Has(Demotivated)) {
        if (Dice::Chance(50)) return Demotivated;
    } else if (status.Has(Freeze)) {
        if (skill.element != "fire") return Freeze;
        status.RemovePrimaryEffect();
        battle_.TellWithBox(events_, Kind::Thawed, side);
    } else if (status.Has(Puzzled) && last != 0 && last != skill.id) {
        return Puzzled;
    }
    const auto stun = std::ranges::find_if(Stuns, [&status](EffectType effect) { return status.Has(effect); });
    if (stun != std::end(Stuns)) {
        // Removes all three, so a creature that is both Staggered and Shocked loses one action and
        // not two. The iterator points into the constant table, so it stays valid for the return.
        for (const EffectType effect : Stuns) status.RemoveBackgroundEffect(effect);
        return *stun;
    }
    return status.Has(Nervous) && last == skill.id && Dice::Chance(60) ? Nervous : EffectType();
}

bool Showdown::HurtsItself(BattleSide side) {
    Unit& user = battle_.Fielded(side);
    if (!user.battleStatus.Has(Confusion) || !Dice::Chance(35)) return false;
    // With 200 max HP this is 16; the lower bound makes it hurt even where 8% comes to nothing.
    const int32_t damage = std::max(Vitals::Percent(user.GetMaxHP(), 8), 1);
    Vitals::ChangeHP(user, -damage);
    BattleEvent& event = battle_.TellWithBox(events_, Kind::HurtItself, side);
    event.effect = Confusion;
    event.amount = damage;
    return true;
}

void Showdown::Execute(BattleSide side, const Skill& skill) {
    battle_.Of(side).lastSkill = skill.id;
    // Shared, because the event keeps the outcome after this method has returned.
    const auto outcome =
        std::make_shared<SkillExecutionOutcome>(SkillOutcome::ComputeSkillOutcome(battle_, side, skill));
    // Comes before the event is told, so that the outcome is complete with its conclusion
    // snapshots and fainting flags.
    Apply(skill, *outcome);
    BattleEvent& event = battle_.Tell(events_, Kind::SkillUsed, side);
    event.skill = &skill;
    event.outcome = outcome;
}

void Showdown::Apply(const Skill& skill, SkillExecutionOutcome& outcome) const {
    Unit& user = *outcome.userTrueReference;
    Unit& target = *outcome.oppositeTrueReference;
    Vitals::ChangeHP(user, outcome.userHPChange);
    Vitals::ChangeHP(target, outcome.oppositeHPChange);
    Vitals::ChangeSTA(user, outcome.userMPChange);
    Vitals::ChangeSTA(target, outcome.oppositeMPChange);
    // The failure flag is added with |= because it may be set already, when none of the effects
    // came through their rolls. Here it is set for effects that came through but were refused by
    // the creature.
    if (AreRefused(target, outcome.oppositeEffectsToApply))
        outcome.oppositeFailedMessage |= skill.targetEffectDependent;
    if (AreRefused(user, outcome.userEffectsToApply)) outcome.userFailedMessage |= skill.userEffectDependent;

    const BattleSide side = outcome.isUserThePlayer ? BattleSide::Player : BattleSide::Enemy;
    // Taken after HP, stamina and effects have changed, so that the snapshots show how the skill
    // ends.
    outcome.userConclusionSnapshot = battle_.Box(side);
    outcome.oppositeConclusionSnapshot = battle_.Box(Other(side));
    outcome.isUserFainting = !Vitals::IsAlive(user) && !battle_.GetsUpAgain(side);
    outcome.isOppositeFainting = !Vitals::IsAlive(target) && !battle_.GetsUpAgain(Other(side));
}

void Showdown::Summon(BattleSide side, int32_t index) {
    BattleState::Side& own = battle_.Of(side);
    Unit* next = battle_.At(side, index);
    // An empty place, the creature already in the field and a fallen one are passed over without
    // an event.
    if (next == nullptr || index == own.current || !Vitals::IsAlive(*next)) return;
    own.lastSkill = 0;
    Unit& previous = battle_.Fielded(side);
    for (const EffectType hold : {Bind, Planted}) {
        // A fallen creature can't be held, otherwise Bind or Planted would keep its side from
        // replacing it.
        if (!Vitals::IsAlive(previous) || !previous.battleStatus.Has(hold)) continue;
        battle_.Tell(events_, Kind::SwitchRefused, side).effect = hold;
        return;
    }
    // Told before Enter, while the previous creature is still the one in the field.
    battle_.Tell(events_, Kind::SwitchAnnounced, side).otherName = next->GetPlainNickname();
    battle_.Enter(side, index);
    // Clears secondary and background effects of the creature that comes in; its primary effect
    // isn't touched here.
    next->battleStatus.RemoveSecondaryEffects();
    next->battleStatus.RemoveBackgroundEffects();
    battle_.TellWithBox(events_, Kind::Summoned, side).index = index;
}

void Showdown::UseItem(BattleSide side, const BattleAction& action) {
    SaveData& game = *battle_.game;
    Unit* unit = battle_.At(side, action.index);
    const bool isPlayers = side == BattleSide::Player;
    if (action.item == nullptr || unit == nullptr) return;
    // The stock is checked for the player alone; the enemy's items don't come from this inventory.
    if (isPlayers && game.inventory.GetQuantity(action.item) < 1) return;
    if (!ItemUsage::DoesUnitNeedItem(*unit, *action.item, &game)) return;

    // Asked before the item is applied, since that changes the very unit the answer depends on.
    const bool isLost = ItemUsage::IsLostOnSick(*unit, *action.item);
    ItemUsage::ApplyItem(*unit, *action.item, isPlayers, &game);
    int32_t& itemsLeft = battle_.currentCustomBattleState.remainingItemsAllowed;
    // Counts down to 0 and stops there, for the player's items in a custom game.
    if (isPlayers && game.custom.IsActive() && itemsLeft > 0) --itemsLeft;
    const bool isFielded = action.index == battle_.Of(side).current;
    BattleEvent& event = battle_.TellWithBox(events_, Kind::ItemUsed, side);
    event.item = action.item;
    event.index = action.index;
    if (isFielded && isLost) event.effect = Sick;
    if (!isFielded) event.otherName = unit->GetPlainNickname();
}

void Showdown::Escape(BattleSide side) {
    const BattleStatus& status = battle_.Fielded(side).battleStatus;
    for (const EffectType hold : {Cornered, Planted}) {
        if (!status.Has(hold)) continue;
        battle_.Tell(events_, Kind::EscapeRefused, side).effect = hold;
        return;
    }
    if (side == BattleSide::Player) {
        battle_.Tell(events_, Kind::EscapeBegun, side);
        const bool hasShoes = battle_.game->inventory.GetQuantity("special-running-shoes") > 0;
        // The first try succeeds with 80%, later ones with 95%. A try counts even when the shoes
        // make the roll needless, but not when an effect has refused it above.
        const int32_t chance = battle_.timesAttemptedToFlee++ == 0 ? 80 : 95;
        if (!hasShoes && !Dice::Chance(chance)) {
            battle_.Tell(events_, Kind::EscapeFailed, side);
            return;
        }
    }
    battle_.Tell(events_, Kind::Escaped, side);
    // Makes Act return false, which ends the turn at once. An enemy gets here without a roll.
    result_ = side == BattleSide::Player ? Result::PlayerEscaped : Result::EnemyEscaped;
}

// Effects that hold back a skill aren't asked here, so a sleeping creature can rest as well.
void Showdown::Rest(BattleSide side) {
    Vitals::ChangeSTA(battle_.Fielded(side), 15);
    battle_.TellWithBox(events_, Kind::Rested, side);
}
