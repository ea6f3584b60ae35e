#pragma once

// Makes the pause menu's pages and the screens that open over the map known to layouts and to the start-up.
struct Menus {
    static void Register();
};
