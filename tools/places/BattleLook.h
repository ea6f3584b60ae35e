#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Json.h"

// The full-screen look of a battle, from content/looks/battles.json. What it does to colours is always the same, so it
// is painted into the backdrop; only the darker corners are left to the game.
class BattleLook {
  public:
    // That of a backdrop, or the default one.
    BattleLook(const Json& looks, std::string_view backdrop);

    void Paint(std::vector<uint32_t>& pixels) const;  // multiplied by alpha
    std::string ForGame() const;

  private:
    Json look_;
};
