/*
 * Compares the quests with what the map scripts do. Every map has to be added before the check:
 * adding gathers the lines of native calls, the places that pay out, and the switches that are on
 * when a script sets another. The check then asks whether quests are announced and paid, whether
 * their switches can be turned on, whether each payout closes its quest, and whether two quests
 * claim the same switch.
 */
#include "tools/checks/QuestCheck.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>

#include "engine/core/Numbers.h"
#include "engine/core/Text.h"
#include "game/core/SwitchNumbers.h"
#include "tools/places/MapScript.h"
#include "tools/world/ContentSource.h"

namespace {

constexpr const char* Quests = "data/quests.json";
constexpr int FirstOfLater = 500;       // these may begin in scenes of their own
constexpr int FirstBesideStory = 1000;  // switches below tell how far the story is, and many quests ask for them
constexpr std::string_view Reward = "rewardspopup,";

bool IsFreeSwitch(int id) {
    return id >= SwitchNumbers::FirstFree && id <= SwitchNumbers::LastFree;
}

// A set, so a switch listed twice in one objective counts once.
std::set<int> NeededFor(const Json& objective) {
    std::set<int> needed;
    for (const Json& id : objective["on_switches"]) needed.insert(id.Int());
    return needed;
}

// What the last objective waits for, and none before it.
std::set<int> LastSteps(const Json& quest) {
    std::set<int> last, earlier;
    for (const Json& objective : quest["objectives"]) {
        // What was last so far becomes earlier before the next objective takes its place. With
        // objectives {5}, {5, 6} and {6, 7}, last ends as {6, 7} and earlier as {5, 6}, which
        // leaves {7}.
        earlier.merge(last);
        last = NeededFor(objective);
    }
    std::erase_if(last, [&](int id) { return earlier.contains(id); });
    return last;
}

}  // namespace

void QuestCheck::Fail(const Json& where, std::string text) {
    findings_.Fail(Quests, where.Line(), std::move(text));
}

void QuestCheck::AddMap(const MapScript& script, const Json& events) {
    switches_.AddEvents(events);
    for (const Json& event : events) {
        for (const Json& page : event["PAGES"]) {
            Switches on;
            for (const Json& condition : page["CONDITIONS"]) {
                // Only conditions that want a switch on tell what is on; one that wants it off
                // adds nothing.
                if (condition["VALUE"].Bool()) on.insert(condition["ID"].Int());
            }
            AddCommands(script, page["COMMANDS"], on);
        }
    }
}

// Walks a list of commands and the lists inside it. The switches come by value, so what one branch
// adds does not reach its neighbours or the list around it.
void QuestCheck::AddCommands(const MapScript& script, const Json& commands, Switches on) {
    Switches set;
    for (const Json& command : commands) {
        // Gathered before any line is looked at, because an end counts what is on when its list is
        // through: a payout may stand above the command that sets the switch.
        if (command["TYPE"].Text() == "CONTROL-SWITCHES" && command["VALUE"].Bool()) set.insert(command["ID"].Int());
    }
    on.insert(set.begin(), set.end());
    for (const int id : set) {
        const auto [known, isNew] = company_.try_emplace(id, on);
        // Only what is on at every place that sets the switch stays. If 7 is set once with {3, 5,
        // 7} and once with {3, 7}, its company is {3, 7}.
        if (!isNew) std::erase_if(known->second, [&](int other) { return !on.contains(other); });
    }
    for (const Json& command : commands) {
        if (command["TYPE"].Text() == "NATIVE-CALL") {
            for (const std::string& line : Text::Split(command["TEXT"].Text(), '\n')) {
                // Whole lines are kept, as CheckWords looks for exact ones such as "quest,21".
                verbs_.insert(line);
                const ScriptLine::Place place = script.OriginOf(command);
                if (line.starts_with(Reward))
                    ends_.push_back({line.substr(Reward.size()), std::string(place.file), place.line, on});
            }
        }
        Switches then = on;
        for (const Json& condition : command["CONDITIONS"]) {
            if (condition["VALUE"].Bool()) then.insert(condition["ID"].Int());
        }
        AddCommands(script, command["TRUE-ACTIONS"], then);
        // The conditions are not added here, since this branch runs when they do not hold.
        AddCommands(script, command["FALSE-ACTIONS"], on);
        AddCommands(script, command["ACTIONS"], on);
        for (const Json& answer : command["BRANCHES"]) AddCommands(script, answer["ACTIONS"], on);
    }
}

void QuestCheck::Check(const Json& quests) {
    // Has to come after the last map, as CheckSwitches relies on the full set.
    settable_ = switches_.Find();
    for (const auto& [number, quest] : quests.Members()) {
        CheckWords(number, quest);
        CheckSwitches(quest);
    }
    CheckEnds(quests);
    CheckOwners(quests);
}

void QuestCheck::CheckWords(std::string_view number, const Json& quest) {
    const auto need = [&](std::string_view verb, std::string_view what) {
        const std::string line = fmt::format("{},{}", verb, number);
        if (!verbs_.contains(line)) Fail(quest, fmt::format("{}: \"do {}\"", what, line));
    };
    const std::set<int> first = NeededFor(quest["objectives"][size_t{0}]);
    // Quests below 500 need an announcement, and so do later ones whose first objective waits for
    // a free switch.
    if (Numbers::IntOr(number) < FirstOfLater || std::ranges::any_of(first, IsFreeSwitch))
        need("quest", "no script announces this quest");
    if (quest["rewards"].Size() > 0) need("rewardspopup", "no script hands out what this quest pays");
}

void QuestCheck::CheckSwitches(const Json& quest) {
    for (const Json& objective : quest["objectives"]) {
        for (const int id : NeededFor(objective)) {
            // What no script sets is the game's own matter, but for those that are free.
            const bool isGames = !IsFreeSwitch(id) && id <= SwitchNumbers::Last && !switches_.IsScripted(id);
            // A free switch, or one above the last number, has to be settable by a script. One in
            // the game's range is excused only if no script deals with it.
            if (!settable_.contains(id) && !isGames)
                Fail(objective, fmt::format("no script can turn on switch {}", id));
        }
    }
}

// Those that are on as well, since nothing sets one without the other.
QuestCheck::Switches QuestCheck::WithCompany(const Switches& on) const {
    Switches all = on;
    // A list of switches whose company is still to be added. Each goes in once, when it is new to
    // the result, so circles come to an end. From {7}, with 7 bringing 3 and 3 bringing 1, comes
    // {1, 3, 7}.
    std::vector<int> open(on.begin(), on.end());
    while (!open.empty()) {
        const auto company = company_.find(open.back());
        open.pop_back();
        if (company == company_.end()) continue;
        for (const int id : company->second) {
            if (all.insert(id).second) open.push_back(id);
        }
    }
    return all;
}

// With several ends, each has to bring about what the last objective waits for.
void QuestCheck::CheckEnds(const Json& quests) {
    for (const End& end : ends_) {
        const Switches on = WithCompany(end.on);
        for (const int id : LastSteps(quests[end.quest])) {
            // Switches that scripts do not handle are passed over, since no script's end could be
            // blamed for them.
            if (on.contains(id) || !switches_.IsScripted(id)) continue;
            // Reported at the script line that pays, not in the quest table.
            findings_.Fail(end.file, end.line,
                           fmt::format("quest {} is paid here, but stays open: its last objective waits for switch {}",
                                       end.quest, id));
        }
    }
}

// One quest may begin where another one ends. All other switches belong to a single one.
void QuestCheck::CheckOwners(const Json& quests) {
    struct Use {
        std::string quest;
        bool isFirst;
    };
    std::map<int, Use> owners;
    for (const auto& [number, quest] : quests.Members()) {
        // Within a quest, a switch counts only where it first appears; later objectives may ask
        // for it again.
        std::set<int> seen;
        bool isFirst = true;
        for (const Json& objective : quest["objectives"]) {
            for (const int id : NeededFor(objective)) {
                if (id < FirstBesideStory || !seen.insert(id).second) continue;
                const auto [owner, isNew] = owners.try_emplace(id, Use{std::string(number), isFirst});
                // Sharing is allowed if one quest has the switch in its first objective and the
                // other in a later one. If quest 12 ends with 1040, quest 13 may begin with it,
                // but a third that also has it in a later objective is reported if 12 came first.
                if (isNew || owner->second.isFirst != isFirst) continue;
                Fail(objective, fmt::format("switch {} belongs to quest {}", id, owner->second.quest));
            }
            isFirst = false;
        }
    }
}
