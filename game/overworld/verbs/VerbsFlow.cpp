/*
 * Steers the order of scripts: a line can end its own script and queue another event, halt for a
 * while, or stop a walker. Flow() hands out the table of words and functions. Each function gets
 * the Call with the line's words and the running script, and its After value tells the caller how
 * to go on. Execute is PassOn with the pet put away first.
 */
#include "game/core/Configuration.h"
#include "game/overworld/events/EntityWalker.h"
#include "game/overworld/ManagerMap.h"
#include "game/overworld/verbs/EventVerbs.h"
#include "game/save/SaveData.h"

// What a script does with itself and with other scripts.

namespace {

using After = VerbTable::After;
using Call = VerbTable::Call;

// Ends this script; the other one follows. An event that starts itself begins anew. The pet stays where it is.
After PassOn(const Call& call) {
    const int32_t id = call.line.Int(1).value_or(0);
    // Only -1 and ids above Entity::Player can name a successor. With another id nothing is queued
    // and the script simply ends.
    const Entity* next = id == -1 || id > Entity::Player ? call.SelfOr(1) : nullptr;
    if (next != nullptr && next->IsActiveEvent()) call.map.events.Queue(*next);
    return After::EndOfScript;
}

// For scenes in which somebody walks.
After Execute(const Call& call) {
    call.map.pet.DisablePetUntilEventsAreCleared();
    return PassOn(call);
}

After Wait(const Call& call) {
    if (!call.line.Has(1)) {
        Log::Error("Broken wait duration on map ID {} and event ID {}", SaveData::current->mapID, call.run.entityID);
        return After::NextLine;
    }
    const std::string& text = call.line.Text(1);
    const auto seconds = call.line.Float(1);
    // A number goes through Pause, while the two known words set delayTimer straight from
    // Configuration. An unknown word is logged and adds no delay.
    if (seconds) {
        call.run.Pause(*seconds);
    } else if (text == "ore_mining_wait_after_notification") {
        call.run.delayTimer = Configuration::ORE_MINING_WAIT_AFTER_NOTIFICATION;
    } else if (text == "loot_wait_after_notification") {
        call.run.delayTimer = Configuration::LOOT_WAIT_AFTER_NOTIFICATION;
    } else {
        Log::Error("Could not find static wait duration on map ID {} and event ID {}: {}", SaveData::current->mapID,
                   call.run.entityID, text);
    }
    return After::NextCommand;
}

After RefreshEvents(const Call& call) {
    call.map.entities.RefreshEventPages();
    return After::NextCommand;
}

After KillWalker(const Call& call) {
    // No entity, no walker to take away: the line then does nothing.
    if (Entity* entity = call.SelfOr(1)) entity->walker = nullptr;
    return After::NextCommand;
}

After WriteLog(const Call& call) {
    Log::Info("Event Log: {}", call.line.Text(1));
    return After::NextLine;
}

void HidePet(const Call& call) {
    call.map.pet.DisablePetUntilEventsAreCleared();
}

}  // namespace

EventVerbs::List EventVerbs::Flow() {
    return {{"execute", Execute},
            {"pass_on", PassOn},
            {"wait", Wait},
            {"log", WriteLog},
            {"killwalker", KillWalker},
            {"refreshevents", RefreshEvents},
            {"disablepet", VerbTable::Simply<HidePet>}};
}
