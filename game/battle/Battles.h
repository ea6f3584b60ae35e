#pragma once

// Makes the battle on the screen and the screens that follow it known to layouts and to the start-up.
struct Battles {
    static void Register();
};
