#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <utility>
#include <vector>

#include "game/core/Maps.h"

// For developers: loads one map of a list after the other, every two seconds and round and round, to show what leaks.
// Maps that don't exist are passed over.
class MapAutomata {
  public:
    using Travel = std::function<void(const Maps::Place& to)>;
    explicit MapAutomata(Travel travel) : travel_(std::move(travel)) {}
    static inline bool automataActive = false;

    void ActivateAutomataAll();
    void ActivateAutomataMainland();
    void ActivateAutomataAbyssal();
    void DeactivateAutomata();
    void Update();

    // To the free tile nearest to that place. False, and nothing happens, when there is no such map.
    bool JumpTo(Maps::Place place);

  private:
    void Activate(std::vector<int32_t> maps);

    Travel travel_;
    std::vector<int32_t> automataMapsTarget_;
    size_t automataIndex_ = 0;
    float automataTimer_ = 0;
};
