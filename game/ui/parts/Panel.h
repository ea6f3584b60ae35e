#pragma once

#include <functional>

#include "engine/scene/Object.h"

// How screens and their panels come and go. Nothing that can be seen is switched on or off in one frame, and what
// appears is filled before.
//
// - What stays where it is appears, leaves, or is discarded. Screens over the map do so by themselves: MapScreens.
// - What comes from beyond the screen's edge slides, in a sequence between stored poses: PoseChange.
// - Dialogs have a motion of their own, see ScreenDialogs, and so has a curtain over everything, see FaderLayer.
struct Panel {
    static constexpr double Briefly = 0.15;

    // Fades in where it stands, also when it was just leaving.
    static void Appear(Object& panel, double seconds = Briefly, double delay = 0);
    // Fades out and is switched off, before `then` is called. Touches go through it meanwhile, as if it were gone.
    static void Leave(Object& panel, double seconds = Briefly, std::function<void()> then = nullptr);
    // The same for good: it is destroyed. Nobody should hold on to it.
    static void Discard(Object& panel, double seconds = Briefly);
    // One or the other, for a panel that is told again and again whether it is there. One that still leaves isn't.
    static void Show(Object& panel, bool isShown);
    static bool IsShown(const Object& panel);
    // Pale while the player is busy beside it; whole again with an alpha of 1.
    static void Dim(Object& panel, float alpha);
};
