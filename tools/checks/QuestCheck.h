#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/core/Json.h"
#include "tools/places/SettableSwitches.h"

class ContentSource;
class MapScript;

// Quests begin with a word to the player, can be brought to each of their ends, and pay.
class QuestCheck {
  public:
    explicit QuestCheck(ContentSource& findings) : findings_(findings) {}

    // What happens on a map, as the game gets it; both stay where they are until the quests are looked at.
    void AddMap(const MapScript& script, const Json& events);
    void Check(const Json& quests);

  private:
    using Switches = std::set<int>;
    // A line that hands out what a quest pays, and the switches that are on when its script has ended.
    struct End {
        std::string quest;
        std::string file;
        int line = 0;
        Switches on;
    };
    void AddCommands(const MapScript& script, const Json& commands, Switches on);
    Switches WithCompany(const Switches& on) const;
    void CheckWords(std::string_view number, const Json& quest);
    void CheckSwitches(const Json& quest);
    void CheckEnds(const Json& quests);
    void CheckOwners(const Json& quests);
    void Fail(const Json& where, std::string text);

    ContentSource& findings_;
    SettableSwitches switches_;
    Switches settable_;
    std::set<std::string> verbs_;  // "quest,21"
    std::vector<End> ends_;
    std::map<int, Switches> company_;  // what is on whenever a script has just set a switch
};
