#pragma once

#include <cstdint>

// A map as large and as busy as any: 60 by 40 tiles with 60 people, tall grass at its foot, made of the village's own
// pictures and of those who live in the village and on the route.
class CrowdedMap {
  public:
    static constexpr int32_t ID = 9001;
    static constexpr int32_t Width = 60;
    static constexpr int32_t Height = 40;
    static constexpr int32_t People = 60;

    // Mounts it beside the packs, in their place; false when there are none.
    static bool Mount();
};
