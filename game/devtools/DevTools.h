#pragma once

#include <string_view>

// Makes the developer's menu, bars and console known to layouts and to the start-up.
struct DevTools {
    static void Register();

    // For `--show`. An overlay is shown over a running game; "test-battle" and "SETTER" are scenes.
    static bool IsOverlay(std::string_view name);
    static bool BuildScene(std::string_view name);
};
