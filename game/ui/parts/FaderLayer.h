#pragma once

#include <functional>
#include <utility>

#include "engine/scene/Image.h"
#include "engine/tween/Tween.h"

// A curtain over everything: a full-screen image that covers a scene while something opens or closes behind it. The
// alpha of the colours that it is given doesn't count. Its fades may become parts of a sequence.
//
// The map's own curtain is led by scripts, from any colour to any other: see MapFader.
class FaderLayer : public Registered<FaderLayer> {
  public:
    using EndAction = std::function<void()>;
    static constexpr Color Black{0, 0, 0, 1}, White{1, 1, 1, 1};

    // All at once.
    void Cover(const Color& color = Black) { Begin(color.WithAlpha(1)); }
    // From covered to clear; then the layer is switched off.
    Tween FadeIn(double seconds, const Color& color = Black, EndAction done = nullptr) {
        return Fade(color.WithAlpha(1), 0, seconds, [this, done = std::move(done)] {
            Owner().SetActive(false);
            if (done) done();
        });
    }
    // From clear to covered, which it stays.
    Tween FadeOut(double seconds, const Color& color = Black, EndAction done = nullptr) {
        return Fade(color.WithAlpha(std::exchange(firstShade_, 0)), 1, seconds, std::move(done));
    }
    // As dark as it is.
    void Stop() { faderSequence_.Kill(); }
    // For a FadeOut that takes over the shade of a dialog.
    void BeginShaded(float alpha) { firstShade_ = alpha; }

    // Clear while it is switched off.
    Color GetColor() const {
        const Image* image = Owner().Get<Image>();
        return image != nullptr && Owner().IsActive() ? image->GetColor() : Color{0, 0, 0, 0};
    }

  private:
    Image& Begin(const Color& color) {
        faderSequence_.Kill();
        Image& image = Owner().GetOrAdd<Image>();
        image.SetColor(color);
        Owner().SetActive(true);
        return image;
    }
    Tween Fade(const Color& from, float alpha, double seconds, EndAction done) {
        faderSequence_ = Tween::Fade(Begin(from), alpha, seconds).SetOwner(*this).OnEnd(std::move(done));
        return faderSequence_;
    }

    Tween faderSequence_;
    float firstShade_ = 0;
};
