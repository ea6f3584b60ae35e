#pragma once

// Prints where the program was when it crashes: the chain of calls with files and lines, on standard error.
struct CrashReport {
    // With sanitizers it does nothing, since they tell more.
    static void Install();
};
