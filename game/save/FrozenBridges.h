#pragma once

#include <cstdint>

// Water that the story can freeze: some places of some maps can be walked on while their switch is on.
class FrozenBridges {
  public:
    static bool HasBridge(int32_t mapID, int32_t x, int32_t y);
};
