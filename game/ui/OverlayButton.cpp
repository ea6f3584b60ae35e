/*
 * Grows, shrinks and places a button, with one animation handle for both directions. Starting
 * either one kills the other, so that two tweens never pull at the same scale.
 */
#include "game/ui/OverlayButton.h"

#include "game/ui/MobileButtonController.h"

void OverlayButton::Declare(Fields<OverlayButton>& fields) {
    fields("group", &OverlayButton::group);
    fields("button", &OverlayButton::button);
}

void OverlayButton::SetOpacity(float opacity) {
    group->SetAlpha(opacity);
}

void OverlayButton::Update() {
    group->SetBlocksTouches(group->GetAlpha() > 0 && button->IsActive());
}

void OverlayButton::PlaceInCorner(Vec2 corner, Vec2 shift) {
    button->Rect().SetAnchors(corner, corner);
    button->Rect().SetPivot(corner);
    // Points from the corner into the screen: {1, 1} gives {-1, -1}, so without a shift the button
    // lies at {-35, -35} from its anchor.
    const Vec2 inwards{corner.x > 0 ? -1.0f : 1.0f, corner.y > 0 ? -1.0f : 1.0f};
    button->Rect().SetPosition(inwards * Padding + shift);
}

void OverlayButton::GrowTo(float scale, float seconds, Callback done) {
    animationSequence_.Kill();
    // Undoes an earlier fade, which would leave the button growing unseen.
    SetOpacity(1);
    button->SetActive(true);
    if (seconds <= 0) {
        button->Rect().SetScale(scale);
        if (done) done();
        return;
    }
    button->Rect().SetScale(0);
    animationSequence_ = Sequence(*this).Append(Tween::Scale(*button, scale, seconds)).OnEnd(std::move(done));
}

void OverlayButton::Shrink(float seconds, Callback done) {
    animationSequence_.Kill();
    SetOpacity(1);
    // Shared by both ways out, so the button is switched off before the callback runs, with or
    // without an animation.
    const auto leave = [this, done = std::move(done)] {
        button->SetActive(false);
        if (done) done();
    };
    if (seconds <= 0) {
        button->Rect().SetScale(0);
        return leave();
    }
    animationSequence_ = Sequence(*this).Append(Tween::Scale(*button, 0, seconds)).OnEnd(leave);
}
