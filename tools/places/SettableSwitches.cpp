/*
 * Works out which switches can come on, starting from those that need nothing. AddEvents notes
 * each command that turns a switch on, with the switches that lead there, and Find grows its set
 * from these notes. The events of all maps must be added before Find is called, since a switch
 * without a note counts as free.
 */
#include "tools/places/SettableSwitches.h"

#include <algorithm>

namespace {

std::vector<int32_t> WithConditions(std::vector<int32_t> needs, const Json& pageOrBranch) {
    for (const Json& condition : pageOrBranch["CONDITIONS"]) {
        if (condition["VALUE"].Bool()) needs.push_back(condition["ID"].Int());
    }
    return needs;
}

}  // namespace

void SettableSwitches::AddEvents(const Json& events) {
    for (const Json& event : events) {
        for (const Json& page : event["PAGES"]) AddCommands(page["COMMANDS"], WithConditions({}, page));
    }
}

void SettableSwitches::AddCommands(const Json& commands, const std::vector<int32_t>& needs) {
    for (const Json& command : commands) {
        if (command["TYPE"].Text() == "CONTROL-SWITCHES" && command["VALUE"].Bool())
            settings_.push_back({command["ID"].Int(), needs});
        AddCommands(command["TRUE-ACTIONS"], WithConditions(needs, command));
        // Reached when the command's own conditions do not hold, so only the needs from further
        // out apply.
        AddCommands(command["FALSE-ACTIONS"], needs);
        AddCommands(command["ACTIONS"], needs);
        for (const Json& answer : command["BRANCHES"]) AddCommands(answer["ACTIONS"], needs);
    }
}

bool SettableSwitches::IsScripted(int32_t id) const {
    return std::ranges::find(settings_, id, &Setting::id) != settings_.end();
}

std::set<int32_t> SettableSwitches::Find() const {
    std::set<int32_t> scripted, found;
    for (const Setting& setting : settings_) scripted.insert(setting.id);
    const auto canBeOn = [&](int32_t id) { return found.contains(id) || !scripted.contains(id); };
    // If 5 needs 6 and 6 needs nothing, 6 may come in the first round and 5 in the second. Two
    // switches that only need each other never come in.
    for (bool hasGrown = true; hasGrown;) {
        hasGrown = false;
        for (const Setting& setting : settings_) {
            if (std::ranges::all_of(setting.needs, canBeOn)) hasGrown |= found.insert(setting.id).second;
        }
    }
    return found;
}
