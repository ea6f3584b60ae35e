/*
 * Turns touches into a number and shows it by moving anchors. A touch goes through Follow to
 * SetValue, which limits the value, draws it by way of SetValueSilently and calls the listeners if
 * it has changed. Created draws the value once, so that the picture fits it from the start.
 */
#include "engine/interface/Slider.h"

#include <algorithm>

void Slider::Declare(Fields<Slider>& fields) {
    fields("min", &Slider::min);
    fields("max", &Slider::max);
    fields("wholeNumbers", &Slider::wholeNumbers);
    fields("value", &Slider::value_);
    fields("fill", &Slider::fill).Optional();
    fields("handle", &Slider::handle).Optional();
}

void Slider::SetValue(float value) {
    const float former = value_;
    SetValueSilently(value);
    if (value_ == former) return;
    // Listeners may change the list, set another value and destroy the slider.
    const auto listeners = changed_;
    for (const auto& call : listeners) {
        if (HasEnded()) return;
        // After a listener has set another value, the remaining ones hear that one.
        call(value_);
    }
}

void Slider::SetValueSilently(float value) {
    value_ = Allowed(value);
    Show();
}

float Slider::Allowed(float value) const {
    // Rounding comes before the limits, so these win: with max 2.5, 2.6 becomes 3 and then 2.5.
    if (wholeNumbers) value = std::round(value);
    return std::max(min, std::min(value, max));
}

void Slider::Created() {
    Pointer::MakeTarget(Owner());
    SetValueSilently(value_);
}

void Slider::TouchBegan(const Event& event) {
    Follow(event.screen);
}

void Slider::TouchMoved(const Event& event) {
    Follow(event.screen);
}

void Slider::Follow(Vec2 screenPoint) {
    if (!Pointer::IsUsable(Owner())) return;
    const Object& track = handle && handle->Parent() != nullptr ? *handle->Parent() : Owner();
    const Bounds bounds = track.Rect().LocalBounds();
    if (bounds.Size().x <= 0) return;
    // On a track from -100 to 100 a touch at 50 gives 0.75. Beyond the ends the part leaves 0 to
    // 1, and Allowed brings the value back.
    const float part = (Pointer::ToLocal(track, screenPoint).x - bounds.min.x) / bounds.Size().x;
    SetValue(min + (max - min) * part);
}

void Slider::Show() {
    const float part = max > min ? (value_ - min) / (max - min) : 0;
    if (fill) {
        Rectangle& rect = fill->Rect();
        rect.SetAnchors({0, rect.AnchorMin().y}, {part, rect.AnchorMax().y});
    }
    if (handle) {
        Rectangle& rect = handle->Rect();
        rect.SetAnchors({part, rect.AnchorMin().y}, {part, rect.AnchorMax().y});
    }
}

void Slider::OnChange(std::function<void(float)> call) {
    changed_.push_back(std::move(call));
}

void Slider::ClearListeners() {
    changed_.clear();
}
