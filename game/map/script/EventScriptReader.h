#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Json.h"
#include "game/map/script/EventScript.h"

// Reads a map's events once, into what can be run without asking any text again. Whatever has no meaning is left out
// and told as a finding, so that the game and the builder of its content say the same about a map.
class EventScriptReader {
  public:
    using Findings = std::vector<std::string>;
    explicit EventScriptReader(Findings& findings) : findings_(findings) {}

    std::vector<EventScript> ReadAll(const Json& events);

    // What makes somebody move, as movement queues take it.
    static std::vector<MovementAction> ReadMoves(const Json& sequence);

  private:
    EventScript ReadEvent(int32_t id, const Json& event);
    EventPage ReadPage(const Json& page);
    // Pages take the type in any letters, branches only in capitals.
    enum class Letters { Any, Capitals };
    std::vector<SwitchCondition> ReadConditions(const Json& conditions, Letters letters);
    EventCommand::List ReadCommands(const Json& commands);
    void ReadCommand(const Json& command, std::vector<EventCommand>& into);
    EventCommand::Kind ReadChoices(const Json& command);
    EventCommand::Kind ReadBranch(const Json& command);
    void Find(std::string text);

    // How each type of command is read.
    struct Type;
    static const std::vector<Type>& Types();

    Findings& findings_;
    std::string place_;  // "event 12, page 2"
};
