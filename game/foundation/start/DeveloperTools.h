#pragma once

#include <string>

#include "game/core/UpwardLink.h"

// What the game asks of the tools for its developers.
struct DeveloperTools {
    UpwardCall<void()> openMenu;
    UpwardCall<void()> closeMenu;
    // The open menu takes all input.
    UpwardCall<bool()> isMenuOpen;
    UpwardCall<void()> openDebugBar;
    // Which creatures are fetched.
    UpwardCall<void(const std::string& text)> tellConsole;
    static UpwardLink<DeveloperTools> link;
};
inline UpwardLink<DeveloperTools> DeveloperTools::link{"DeveloperTools"};
