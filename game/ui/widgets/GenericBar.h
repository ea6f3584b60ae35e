#pragma once

#include "engine/tween/Tween.h"
#include "game/ui/widgets/FillBar.h"

// The older fill bar: its motions run on beside newer ones.
class GenericBar : public Registered<GenericBar, FillBar> {
  public:
    void Refresh(int32_t value, int32_t maxValue, const Color& targetColor, float animationDuration) {
        const float fraction = Fraction(value, maxValue);
        if (animationDuration <= 0) return Set(fraction, targetColor);
        Tween::ScaleX(contentBar->Owner(), fraction, animationDuration).SetOwner(*this);
        Tween::Tint(*contentBar, targetColor, animationDuration).SetOwner(*this);
    }
};
