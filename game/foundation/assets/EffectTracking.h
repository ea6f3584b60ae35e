#pragma once

#include <string_view>

#include "game/core/UpwardLink.h"

// What the store of effect frames asks of the effects that show them.
struct EffectTracking {
    // Whether a folder is still needed, although nothing shows it right now.
    UpwardCall<bool(std::string_view folder)> isProtected;
    // Switches off whatever shows the frames of a folder that was let go.
    UpwardCall<void(std::string_view folder)> disableTracked;
    UpwardCall<void()> forgetAllTracked;
    static UpwardLink<EffectTracking> link;
};
inline UpwardLink<EffectTracking> EffectTracking::link{"EffectTracking"};
