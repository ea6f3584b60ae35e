#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string_view>

class SaveData;

// An hour of the game without a window: a new game in which creatures are met, caught, raised and evolved, tamers
// beaten, ores mined and a quest done, by the game's own rules. It shows whether the tables and the rules work
// together, and what becomes of it all in a slot.
class HourOfPlay {
  public:
    using Tell = std::function<void(std::string_view line)>;

    // The game at its end. Tells what happens, one line an event.
    static std::shared_ptr<SaveData> Play(const Tell& tell);
};
