#pragma once

#include <cstdint>
#include <set>
#include <string>
#include <string_view>

#include "game/map/script/EventCommand.h"

// Who takes part in a script, whichever way it goes: whoever speaks, walks, appears, leaves or shows a feeling.
class ScriptCast {
  public:
    ScriptCast() = default;
    explicit ScriptCast(const EventCommand::List& commands) { Add(commands); }

    bool HasEvent(int32_t id) const { return events_.contains(id); }
    bool HasSpeaker(std::string_view name) const { return speakers_.contains(name); }  // in lower case

  private:
    struct Finder;
    void Add(const EventCommand::List& commands);

    std::set<int32_t> events_;
    std::set<std::string, std::less<>> speakers_;
};
