#pragma once

// What developers can do in the pause menu while they hold the right shoulder and the left one of the four buttons:
// with the directions they change the party's levels and experience and earn coins and shards; minus sends Vovi away.
struct UIMenuShortcuts {
    // Whether one was used.
    static bool Take();
};
