#pragma once

#include <cstdint>
#include <set>
#include <vector>

#include "engine/core/Json.h"

// Tells which switches a player can turn on: those that a script sets, where the page and the branches around it ask
// only for switches that can be on themselves. What no script sets is the game's own matter, such as the outcome of a
// battle, and holds nothing back. Neither does a switch that has to be off.
class SettableSwitches {
  public:
    // Of one map, as the game gets them.
    void AddEvents(const Json& events);
    std::set<int32_t> Find() const;
    bool IsScripted(int32_t id) const;

  private:
    struct Setting {
        int32_t id = 0;
        std::vector<int32_t> needs;
    };
    void AddCommands(const Json& commands, const std::vector<int32_t>& needs);

    std::vector<Setting> settings_;
};
