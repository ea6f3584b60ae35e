/*
 * Places two buttons with "no" on the left, and swaps them if the last lifted finger would hit
 * "yes".
 */
#include "game/ui/parts/SecondTap.h"

#include <algorithm>

#include "engine/interface/Pointer.h"
#include "engine/scene/Object.h"
#include "game/foundation/input/ManagerInput.h"

namespace {

constexpr float HalfAFinger = 40;

// Also for a button that is about to grow out of nothing.
bool IsUnderFinger(Object& button) {
    // Measured at full size, because at a scale of 0 the button would have no area to compare
    // with. The real scale is put back afterwards.
    const Vec2 scale = button.Rect().Scale();
    button.Rect().SetScale(1);
    const Vec2 at = Pointer::ToLocal(button, Pointer::LastLift());
    button.Rect().SetScale(scale);
    Bounds around = button.Rect().LocalBounds();
    around.min = around.min - Vec2{HalfAFinger, HalfAFinger};
    around.max = around.max + Vec2{HalfAFinger, HalfAFinger};
    return around.Contains(at);
}

}  // namespace

void SecondTap::Keeps(Object& no, Object& yes) {
    // Sorted first, so a swap from an earlier call is undone: "no" at 100 and "yes" at -100 trade
    // places before the finger is checked.
    const float one = no.Rect().Position().x, other = yes.Rect().Position().x;
    const float left = std::min(one, other), right = std::max(one, other);
    no.Rect().SetX(left);
    yes.Rect().SetX(right);
    if (ManagerInput::IsCursorWanted() || !IsUnderFinger(yes)) return;
    no.Rect().SetX(right);
    yes.Rect().SetX(left);
}
