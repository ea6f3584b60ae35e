/*
 * Fastens mirrored pairs and tells how a head is held, where a view from behind falls back on the
 * measures of the front.
 */
#include "tools/art/Figure.h"

void Figure::FastenPair(const std::string& name, const Frame& base, Anchor right) {
    const Frame own = right.frame;
    right.frame = base * own;
    Fasten(name, right);
    // Mirrored within base, before own, so the whole placement flips.
    right.frame = base * Frame::Scaled({-1, 1, 1}) * own;
    right.side = -1;
    Fasten(name, right);
}

float Figure::Tilt(float usual) const {
    const float tilt = recipe.Measure("headtilt", usual);
    return fromBehind ? recipe.Measure("backtilt", tilt) : tilt;
}

float Figure::Tip() const {
    const float tip = recipe.Measure("tip", 0);
    return fromBehind ? -recipe.Measure("backtip", tip) : tip;
}
