#pragma once

#include "game/core/UpwardLink.h"

// What accounts, purchases and vouchers ask of the game on the screen.
struct RunningGame {
    // While it can't be given anything and saved, a purchase waits.
    UpwardCall<bool()> mustPurchasesWait;
    // A voucher has changed the stored setting "debugger", which the developer's menu follows.
    UpwardCall<void()> followDebuggerSetting;
    static UpwardLink<RunningGame> link;
};
inline UpwardLink<RunningGame> RunningGame::link{"RunningGame"};
