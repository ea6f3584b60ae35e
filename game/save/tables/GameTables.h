#pragma once

// All tables of the game as steps of the start-up, in the order in which they need each other.
struct GameTables {
    static void AddToStartup();
};
