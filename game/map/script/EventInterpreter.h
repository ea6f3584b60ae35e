#pragma once

#include "game/map/script/ScriptHost.h"

// Runs an event's script, a step a call. Branches and lines of verbs go on at once; every other command leaves the next
// one to a later call.
class EventInterpreter {
  public:
    // False once the script has ended. `seconds`: since the last call.
    static bool ExecuteCommands(ScriptRun& run, ScriptHost& host, float seconds);

    static bool DoAllHold(const std::vector<SwitchCondition>& conditions, const ScriptHost& host);
};
