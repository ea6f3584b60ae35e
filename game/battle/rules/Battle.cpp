/*
 * Plays a battle turn by turn: it takes the player's action, gets the opponent's from the script
 * or else from localAI_, and lets Showdown carry both out. VerifyLivingLumoran then decides what
 * follows: a new turn, a replacement, a creature that gets up again, or an end. All of this
 * happens within one call and fills one list of events, until WaitingFor names something to ask
 * the player for or end_ is set. An action that doesn't fit what is awaited comes back as an empty
 * list.
 */
#include "game/battle/rules/Battle.h"

#include "game/battle/rules/Showdown.h"
#include "game/battle/rules/Vitals.h"
#include "game/save/SaveData.h"

// The turns of a battle. How it begins and ends stands in BattleStart.cpp and BattleEnds.cpp.

namespace {

constexpr size_t UsualEvents = 12;  // of a turn

}  // namespace

// The order matters: a battle that is over, hasn't begun or has a trap in the air asks for
// nothing, and a due replacement comes before a line of the story.
Battle::Waiting Battle::WaitingFor() const {
    if (end_ || !hasBegun_ || trapInTheAir_) return Waiting::Nothing;
    if (isReplacementNeeded_) return Waiting::Replacement;
    return story_.IsLineWaiting() ? Waiting::Line : Waiting::Action;
}

bool Battle::CanSummon(int32_t index) const {
    Unit* unit = state_.At(BattleSide::Player, index);
    return unit && index != state_.Of(BattleSide::Player).current && Vitals::IsAlive(*unit);
}

bool Battle::Allows(const BattleAction& action) const {
    using Action = BattleAction::Kind;
    const InitializationProfile& profile = state_.profile;
    // canUseParty isn't asked here. A profile that forbids switching would otherwise be stuck as
    // soon as a creature faints.
    if (WaitingFor() == Waiting::Replacement) return action.kind == Action::Summon && CanSummon(action.index);
    if (WaitingFor() != Waiting::Action) return false;
    switch (action.kind) {
        case Action::Skill:
            return profile.canUseSkills;
        case Action::Summon:
            return profile.canUseParty && CanSummon(action.index);
        case Action::Item:
            // Only exactly 0 forbids items; a negative count lets them through.
            return profile.canUseItems && state_.currentCustomBattleState.remainingItemsAllowed != 0;
        case Action::Escape:
            return profile.canEscape && !state_.currentCustomBattleState.isFleeDisabled;
        case Action::Rest:
            return !state_.infoScene.is_tutorial_capture;
        case Action::Nothing:
            break;
    }
    return true;
}

BattleEvents Battle::PlayerActionReady(const BattleAction& action) {
    BattleEvents events;
    if (!Allows(action)) return events;
    // Has to come before the turn is resolved: if the turn ends in Lose, that switches BattleOver
    // off again, and recording afterwards would turn it back on.
    if (action.kind == BattleAction::Kind::Escape) RecordRun();
    Resolve(action, events);
    return events;
}

BattleEvents Battle::ExecuteShowdown(const BattleAction& player, const BattleAction& enemy) {
    BattleEvents events;
    // Asks neither Allows nor the script, so it also goes through while a replacement or a line is
    // awaited.
    if (WaitingFor() != Waiting::Nothing) Resolve(player, enemy, events);
    return events;
}

BattleEvents Battle::ReportMoment(StoryMoment moment) {
    BattleEvents events;
    const bool isLine = moment == StoryMoment::LineConfirmed;
    // A confirmed line counts only while one is waiting, and other moments only while an action is
    // awaited. TurnBegins is refused from outside, because BeginTurn reports it itself.
    const bool isExpected = WaitingFor() == (isLine ? Waiting::Line : Waiting::Action);
    if (isExpected && moment != StoryMoment::TurnBegins) Follow(story_.At(moment, events), events);
    return events;
}

void Battle::BeginTurn(BattleEvents& events) {
    Follow(story_.At(StoryMoment::TurnBegins, events), events);
}

void Battle::Follow(StoryStep::Then then, BattleEvents& events) {
    switch (then) {
        case StoryStep::Then::Wait:
            break;
        case StoryStep::Then::Turn:
            state_.Tell(events, Kind::TurnBegun, BattleSide::Player);
            break;
        // Asks the script again at once, so the script has to answer with something else at some
        // point for this to come to rest.
        case StoryStep::Then::NewTurn:
            BeginTurn(events);
            break;
        case StoryStep::Then::End:
            state_.Tell(events, Kind::StoryEnded, BattleSide::Enemy);
            End({.kind = BattleEnd::Kind::Story});
            break;
    }
}

void Battle::Resolve(const BattleAction& player, BattleEvents& events) {
    const std::optional<BattleAction> scripted = story_.EnemyAction();
    Resolve(player, scripted ? *scripted : localAI_.ProcessDecision(), events);
}

void Battle::Resolve(const BattleAction& player, const BattleAction& enemy, BattleEvents& events) {
    // Cleared before the showdown, because JudgePlayer sets it again if the creature that was just
    // summoned falls in this same turn.
    isReplacementNeeded_ = false;
    events.reserve(events.size() + UsualEvents);
    switch (Showdown(state_, events).Resolve(player, enemy)) {
        case Showdown::Result::TurnIsOver:
            return VerifyLivingLumoran(events);
        case Showdown::Result::PlayerEscaped:
            return End({.kind = BattleEnd::Kind::PlayerEscaped});
        case Showdown::Result::EnemyEscaped:
            return End({.kind = BattleEnd::Kind::EnemyEscaped});
    }
}

// The player's side is judged first. When both have fallen, the opponent's replacement comes a turn later.
void Battle::VerifyLivingLumoran(BattleEvents& events) {
    const bool areBothUp =
        Vitals::IsAlive(state_.Fielded(BattleSide::Player)) && Vitals::IsAlive(state_.Fielded(BattleSide::Enemy));
    if (!areBothUp) state_.turnsWithoutNews = 0;
    if (!Vitals::IsAlive(state_.Fielded(BattleSide::Player))) return JudgePlayer(events);
    if (!Vitals::IsAlive(state_.Fielded(BattleSide::Enemy))) return JudgeEnemy(events);
    BeginTurn(events);
}

void Battle::JudgePlayer(BattleEvents& events) {
    // Done before the question of getting up, so a creature that returns does so without its old
    // battle status.
    state_.Fielded(BattleSide::Player).ClearBattleStatus();
    if (state_.GetsUpAgain(BattleSide::Player)) return GetUp(BattleSide::Player, events);
    state_.Tell(events, Kind::Fainted, BattleSide::Player);
    // Counted before the player's own party: when the last creatures of both sides fall in the
    // same turn, the player wins.
    const bool isEnemyBeaten = state_.Of(BattleSide::Enemy).party->CountLivingUnits() == 0;
    if (isEnemyBeaten && !state_.GetsUpAgain(BattleSide::Enemy)) {
        state_.Tell(events, Kind::Fainted, BattleSide::Enemy);
        return Win(events);
    }
    if (state_.Of(BattleSide::Player).party->CountLivingUnits() == 0) return Lose(events);
    isReplacementNeeded_ = true;
    state_.Tell(events, Kind::ReplacementNeeded, BattleSide::Player);
}

void Battle::JudgeEnemy(BattleEvents& events) {
    Unit& fallen = state_.Fielded(BattleSide::Enemy);
    fallen.ClearBattleStatus();
    if (state_.GetsUpAgain(BattleSide::Enemy)) return GetUp(BattleSide::Enemy, events);
    state_.Tell(events, Kind::Fainted, BattleSide::Enemy);
    const int32_t next = localAI_.ChooseLumoranReplacement();
    next < 0 ? Win(events) : EnemyChoosingReplacement(next, events);
}

void Battle::EnemyChoosingReplacement(int32_t index, BattleEvents& events) {
    // The event lives in the list, so it is filled in before Appear, which may add to the list and
    // thereby invalidate the reference.
    BattleEvent& event = state_.Tell(events, Kind::ReplacementAnnounced, BattleSide::Enemy);
    event.index = index;
    event.otherName = state_.At(BattleSide::Enemy, index)->GetPlainNickname();
    Appear(BattleSide::Enemy, index, false, events);
    BeginTurn(events);
}

// For a creature that the story still needs: it comes back with 1 HP and heals itself in a turn of its own.
void Battle::GetUp(BattleSide side, BattleEvents& events) {
    Unit& unit = state_.Fielded(side);
    unit.hp = 1;
    unit.sta = unit.GetMaxSTA();
    // Set before the healing turn is resolved, since that turn ends in the same judgement of who
    // has fallen.
    if (state_.infoScene.is_zurov_airship_regular) state_.infoScene.zurov_airship_regular_healed_himself = true;
    // Told after hp and sta have changed, so that the boxes already show them.
    state_.Tell(events, Kind::GotUpAgain, side).boxes = state_.Boxes();
    const bool isPlayers = side == BattleSide::Player;
    const BattleAction heal = BattleAction::Skill(BattleAction::SelfHeal);
    // The player's action comes first in the call. The side that doesn't heal does nothing in this
    // turn.
    Resolve(isPlayers ? heal : BattleAction(), isPlayers ? BattleAction() : heal, events);
}
