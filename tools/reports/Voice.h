#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>

#include "tools/reports/MapScan.h"

// What an event of a map is and says when the story has come so far.
struct Voice {
    // Whether a switch is on then; none for one that can be either.
    using Story = std::function<std::optional<bool>(int32_t switchID)>;

    bool isSeen = false;  // on every page that can be the present one
    std::string words;    // a line for each of those pages

    static Voice Hear(const MapScan::Event& event, const Story& story);
};
