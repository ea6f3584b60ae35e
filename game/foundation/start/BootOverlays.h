#pragma once

#include "game/core/UpwardLink.h"

// What lies above all screens from the start on.
struct BootOverlays {
    // The turning sign that something loads. It outlives the scene in which it was made.
    UpwardCall<void()> showLoadingIndicator;
    UpwardCall<void()> clearLoadingIndicators;
    // The buttons of phones.
    UpwardCall<void()> createTouchOverlays;
    static UpwardLink<BootOverlays> link;
};
inline UpwardLink<BootOverlays> BootOverlays::link{"BootOverlays"};
