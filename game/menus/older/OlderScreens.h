#pragma once

// The screens that newer ones have replaced.
struct OlderScreens {
    static void Register();
};
