#pragma once

#include "UpwardLink.h"
#include "Vec2.h"

// What the tables ask of the game's window.
struct GameWindow {
    UpwardCall<Vec2()> size;  // in pixels; nothing without a window
    static UpwardLink<GameWindow> link;
};
inline UpwardLink<GameWindow> GameWindow::link{"GameWindow"};
