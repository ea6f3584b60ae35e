#pragma once

#include <functional>

#include "engine/scene/Image.h"
#include "engine/tween/Tween.h"

// A full-screen image that covers a scene while something opens or closes behind it. The alpha of the colours that it
// is given doesn't count.
class FaderLayer : public Registered<FaderLayer> {
  public:
    using EndAction = std::function<void()>;

    // From covered to clear; then the layer is switched off.
    void FadeIn(float seconds, const Color& color, EndAction done = nullptr) {
        Fade(color.WithAlpha(1), 0, seconds, [this, done = std::move(done)] {
            Owner().SetActive(false);
            if (done) done();
        });
    }
    // From clear to covered, which it stays.
    void FadeOut(float seconds, const Color& color, EndAction done = nullptr) {
        Fade(color.WithAlpha(0), 1, seconds, std::move(done));
    }

  private:
    void Fade(const Color& from, float alpha, float seconds, EndAction done) {
        faderSequence_.Kill();
        Image& image = Owner().GetOrAdd<Image>();
        image.SetColor(from);
        Owner().SetActive(true);
        faderSequence_ = Tween::Fade(image, alpha, seconds).SetOwner(*this).OnEnd(std::move(done));
    }
    Tween faderSequence_;
};
