#pragma once

#include <string_view>

// What the store of effect frames asks of the effects that show them. The room of effects fills this in.
struct EffectTracking {
    // Whether a folder is still needed, although nothing shows it right now.
    static inline bool (*isProtected)(std::string_view folder) = [](std::string_view) { return false; };
    // Switches off whatever shows the frames of a folder that was let go.
    static inline void (*disableTracked)(std::string_view folder) = [](std::string_view) {};
    static inline void (*forgetAllTracked)() = [] {};
};
