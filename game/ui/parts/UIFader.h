#pragma once

#include <functional>

#include "engine/scene/Image.h"
#include "engine/tween/Tween.h"

// Fades its image to an opacity at an even pace. A new fade drops the running one, with what it would have called.
class UIFader : public Registered<UIFader> {
  public:
    static void Declare(Fields<UIFader>& fields) { fields("display", &UIFader::display); }
    Ref<Image> display;

    void Execute(float opacity, float seconds, std::function<void()> done = nullptr) {
        sequence_.Kill();
        sequence_ =
            Tween::Fade(*display, opacity, seconds).SetEase(Ease::Linear).SetOwner(*this).OnEnd(std::move(done));
    }
    void Clear() {
        sequence_.Kill();
        display->SetAlpha(0);
    }

  private:
    Tween sequence_;
};
