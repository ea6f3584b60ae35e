#pragma once

#include <map>
#include <set>
#include <string>
#include <string_view>
#include <utility>

#include "engine/core/Json.h"
#include "game/core/Maps.h"
#include "tools/places/CheckedMap.h"
#include "tools/places/ScriptLine.h"

class ContentSource;
class NameBook;
class ReachCheck;
class TextIndex;

// Looks through what people and things do on a map: everybody stands where he can, and whomever and whatever scripts
// name exists. Notes on the map whom they move and where one leaves it, and tells `reach` where one then appears.
class ScriptCheck {
  public:
    ScriptCheck(ContentSource& content, NameBook& names, const TextIndex& texts, ReachCheck& reach);

    void Run(CheckedMap& map);

  private:
    void CheckEvent(CheckedMap& map, std::string_view id, const Json& event);
    void CheckEnd(const CheckedMap& map, const Json& commands, std::string_view id);
    void CheckNews(const CheckedMap& map, const Json& page);
    void CheckLook(const CheckedMap& map, const Json& page);
    void CheckStand(const CheckedMap& map, const Json& event, const Maps::Place& place);
    void CheckCommands(const Json& commands, CheckedMap& map, const Maps::Place& place);
    void CheckSwitch(const Json& command, const CheckedMap& map);
    void CheckText(const Json& part, const std::string& text, const CheckedMap& map);
    void CheckVerb(const Json& command, const std::string& text, CheckedMap& map, const Maps::Place& place);
    void CheckFace(const CheckedMap& map, const Json& command, const std::string& face);
    void NeedName(const CheckedMap& map, const Json& part, std::string_view kind, std::string_view name);

    NameBook& names_;
    const TextIndex& texts_;
    ReachCheck& reach_;
    Json objects_;
    std::set<std::string> people_;
    std::set<std::string> speakers_;
    std::map<int, std::string> owners_;  // of switches
    // Of the map and the event that are looked at:
    std::set<std::string> ownTexts_;  // "npcs/home>3"
    std::set<std::string> missed_;    // what was told already
    std::string properties_;
};
