#pragma once

// Makes the developer's menu, bars and console known to layouts and to the start-up.
struct DevTools {
    static void Register();
};
