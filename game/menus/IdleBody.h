#pragma once

#include <string_view>

#include "Image.h"

// Somebody from the map who stands in a screen and breathes.
struct IdleBody {
    enum class Loop { BackAndForth, Cyclic };
    // In the size of its frames. False, and the image is off, when there is no such body.
    static bool Show(Image& display, std::string_view body, std::string_view direction = "down",
                     Loop loop = Loop::BackAndForth);
    static bool ShowAvatar(Image& display, std::string_view avatar);
    static Loop LoopOf(bool isCyclic) { return isCyclic ? Loop::Cyclic : Loop::BackAndForth; }
};
