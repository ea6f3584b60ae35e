/*
 * Enlarges an object evenly until its painted area covers its parent, measuring again when the
 * parent's size changes.
 */
#include "game/ui/screen/ScreenCover.h"

#include <algorithm>
#include <cmath>

void ScreenCover::Declare(Fields<ScreenCover>& fields) {
    fields("painted", &ScreenCover::painted);
}

void ScreenCover::Created() {
    usualScale_ = Rect().Scale();
    if (painted == Vec2{}) painted = Rect().Size();
    Update();
}

void ScreenCover::Update() {
    const Object* parent = Owner().Parent();
    if (parent == nullptr || parent->Rect().Size() == knownScreen_) return;
    knownScreen_ = parent->Rect().Size();
    const float wider = knownScreen_.x / (painted.x * std::abs(usualScale_.x));
    const float higher = knownScreen_.y / (painted.y * std::abs(usualScale_.y));
    // A parent of 2400x1080 over 1920x1080 at scale 1 gives 1.25 and 1, so 1.25 is used; the 1.0f
    // forbids shrinking.
    Rect().SetScale(usualScale_ * std::max({1.0f, wider, higher}));
}
