#pragma once

// Whoever changes something that an achievement may depend on says so here. The pump that checks them about once a
// second fills this in; without one nobody asks.
struct AchievementChecks {
    static inline void (*wantToCheckMonsters)() = nullptr;
    static inline void (*wantToCheckSwitches)() = nullptr;
    static inline void (*wantToCheckVariables)() = nullptr;

    static void Ask(void (*check)()) {
        if (check) check();
    }
};
