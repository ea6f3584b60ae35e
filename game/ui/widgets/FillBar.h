#pragma once

#include "engine/core/Color.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Image.h"

// What both kinds of fill bars share: a rectangle that is as wide as its value, and grows from where its pivot is.
class FillBar : public Registered<FillBar> {
  public:
    static void Declare(Fields<FillBar>& fields) { fields("contentBar", &FillBar::contentBar); }
    Ref<Image> contentBar;

  protected:
    // Beyond the ends for values that are; empty when there is no maximum.
    static float Fraction(int32_t value, int32_t maxValue) {
        return maxValue >= 1 ? 1.0f / static_cast<float>(maxValue) * static_cast<float>(value) : 0;
    }
    void Set(float fraction, const Color& color) {
        contentBar->Rect().SetScale({fraction, 1});
        contentBar->SetColor(color);
    }
};
