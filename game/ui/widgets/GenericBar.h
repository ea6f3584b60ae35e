#pragma once

#include "engine/tween/Tween.h"
#include "game/ui/widgets/FillBar.h"

// The older fill bar: its motions run on beside newer ones, until it is set at once.
class GenericBar : public Registered<GenericBar, FillBar> {
  public:
    void Refresh(int32_t value, int32_t maxValue, const Color& targetColor, float animationDuration) {
        const float fraction = Fraction(value, maxValue);
        if (animationDuration <= 0) {
            filling_.Kill();
            return Set(fraction, targetColor);
        }
        filling_ = Tween::ScaleX(contentBar->Owner(), fraction, animationDuration).SetOwner(*this);
        Tween::Tint(*contentBar, targetColor, animationDuration).SetOwner(*this);
    }

  private:
    Tween filling_;
};
