#pragma once

#include <cstdint>
#include <vector>

#include "engine/core/Json.h"
#include "game/core/StorySwitches.h"

// What a record asks of the story before it counts: all of these switches on, and all of those off. Empty lists ask for
// nothing.
struct SwitchGate {
    std::vector<int32_t> onSwitches;
    std::vector<int32_t> offSwitches;

    SwitchGate() = default;
    // From the keys "on_switches" and "off_switches".
    explicit SwitchGate(const Json& json);

    bool IsActive(const StorySwitches& story) const;
};
