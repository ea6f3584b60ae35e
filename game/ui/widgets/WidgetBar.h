#pragma once

#include "engine/tween/Tween.h"
#include "game/ui/widgets/FillBar.h"

// A fill bar for health, stamina and experience. A new value starts from wherever the last motion had come.
class WidgetBar : public Registered<WidgetBar, FillBar> {
  public:
    void Refresh(int32_t value, int32_t maxValue, const Color& targetColor, float animationDuration) {
        Tween::Kill(*this);
        const float fraction = Fraction(value, maxValue);
        if (animationDuration <= 0) return Set(fraction, targetColor);
        Tween::ScaleX(contentBar->Owner(), fraction, animationDuration).SetId(*this);
        Tween::Tint(*contentBar, targetColor, animationDuration).SetId(*this);
    }
    // Keeps its colour.
    void Refresh(int32_t value, int32_t maxValue, float animationDuration) {
        Refresh(value, maxValue, contentBar->GetColor(), animationDuration);
    }
};
