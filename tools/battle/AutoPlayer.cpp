/*
 * Takes one step for the player's side, whatever the battle is waiting for, and hands back the
 * events of that step. Lines are simply confirmed, while replacements and actions are chosen by
 * the bot.
 */
#include "tools/battle/AutoPlayer.h"

#include "game/save/SaveData.h"

BattleEvents AutoPlayer::Continue() {
    switch (battle_.WaitingFor()) {
        case Battle::Waiting::Line:
            return battle_.ReportMoment(StoryMoment::LineConfirmed);
        case Battle::Waiting::Replacement:
            return battle_.PlayerActionReady(BattleAction::Summon(bot_.ChooseLumoranReplacement()));
        case Battle::Waiting::Action:
            return Act();
        case Battle::Waiting::Nothing:
            break;
    }
    return {};
}

BattleEvents AutoPlayer::Act() {
    const BattleAction decision = bot_.ProcessDecision();
    if (battle_.Allows(decision)) return battle_.PlayerActionReady(decision);
    // Only the lesson in catching leaves no other way.
    for (const DatabaseItems::Entry* trap : DatabaseItems::GetEntriesForCategory("trap")) {
        // No events means that the throw came to nothing, so the next trap is tried.
        BattleEvents events = battle_.ThrowCaptureTrap(*trap, 0);
        if (!events.empty()) return events;
    }
    return battle_.PlayerActionReady(BattleAction::Nothing());
}
