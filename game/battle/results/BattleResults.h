#pragma once

// Makes the screens that follow a battle, and the hand that throws traps, known to layouts.
struct BattleResults {
    static void Register();
};
