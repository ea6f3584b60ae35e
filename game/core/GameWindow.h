#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/Vec2.h"
#include "game/core/UpwardLink.h"

// What settings and tables ask of the game's window and the pictures that it shows.
struct GameWindow {
    UpwardCall<Vec2()> size;  // in pixels; nothing without a window
    UpwardCall<std::vector<std::pair<int, int>>()> listTextureSizes;
    UpwardCall<std::string(std::string_view key)> nameOfKey;  // as the player's keyboard prints it
    UpwardCall<void()> putAwayUnshownPictures;
    static UpwardLink<GameWindow> link;
};
inline UpwardLink<GameWindow> GameWindow::link{"GameWindow"};
