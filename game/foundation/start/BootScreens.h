#pragma once

#include <functional>

#include "engine/scene/Object.h"
#include "game/core/UpwardLink.h"

// The first screens of the game, which the boot scenes show.
struct BootScreens {
    // Tells about saving and calls back once when the player has read it. Gives the notice, or none.
    UpwardCall<Object*(std::function<void()> closed)> showSaveNotice;
    UpwardCall<void()> openTitle;
    static UpwardLink<BootScreens> link;

    // Goes straight into a game, past notice and title, where the command line asks for it. Answers whether it has.
    static inline bool (*enterGame)() = nullptr;
};
inline UpwardLink<BootScreens> BootScreens::link{"BootScreens"};
