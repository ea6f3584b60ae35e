/*
 * Keeps a switch and its mark in step: a click on a usable object goes through Set, which calls
 * the listeners after the mark has changed.
 */
#include "engine/interface/Toggle.h"

void Toggle::Declare(Fields<Toggle>& fields) {
    fields("on", &Toggle::on_);
    fields("mark", &Toggle::mark).Optional();
}

void Toggle::Set(bool on) {
    if (on_ == on) return;
    SetSilently(on);
    // A copy, so that a listener may add others or destroy the toggle.
    const auto listeners = changed_;
    for (const auto& call : listeners) {
        if (HasEnded()) return;
        call(on_);
    }
}

void Toggle::SetSilently(bool on) {
    on_ = on;
    if (mark) mark->SetActive(on);
}

void Toggle::Created() {
    Pointer::MakeTarget(Owner());
    SetSilently(on_);
}

void Toggle::TouchEnded(const Event&, bool clicked) {
    if (clicked && Pointer::IsUsable(Owner())) Set(!on_);
}

void Toggle::OnChange(std::function<void(bool)> call) {
    changed_.push_back(std::move(call));
}
