#pragma once

// All libraries of the game, for whatever program runs it: the game itself, its tests and its benchmarks.
struct Libraries {
    // Each makes its classes known and adds its steps to the start-up. A second call does nothing.
    static void Register();
};
