#pragma once

#include <type_traits>

// What menus ask of the map that they lie over. The overworld library fills it in at start-up.
struct MapBehindMenus {
    static inline void (*blur)(float seconds, float target) = nullptr;
    static inline void (*unblur)(float seconds) = nullptr;
    static inline void (*openWarpstoneMenu)() = nullptr;
    static inline void (*openStorageMenu)() = nullptr;
    // Whether the developer's menu is open, which takes all input.
    static inline bool (*isDebuggerRunning)() = nullptr;
    static bool IsDebuggerRunning() { return isDebuggerRunning != nullptr && isDebuggerRunning(); }

    template <class... Arguments>
    static void Call(void (*what)(Arguments...), std::type_identity_t<Arguments>... arguments) {
        if (what != nullptr) what(arguments...);
    }
};
