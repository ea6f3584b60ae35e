/*
 * Keeps a button's pressed state, its shade and the calls made on a click. Touch events set or
 * clear held_ through SetHeld, which repaints on a change; a touch that ends as a click goes on to
 * Click, which marks the tap, runs the bound operation and then the listeners.
 */
#include "engine/interface/Button.h"

#include "engine/scene/Object.h"

void Button::Declare(Fields<Button>& fields) {
    fields("interactable", &Button::interactable_);
    fields("normalColor", &Button::normalColor);
    fields("pressedColor", &Button::pressedColor);
    fields("disabledColor", &Button::disabledColor);
    fields("reflections", &Button::reflections).Optional();
    fields("up", &Button::up).Optional();
    fields("down", &Button::down).Optional();
    fields("left", &Button::left).Optional();
    fields("right", &Button::right).Optional();
    fields.State(&Button::boundTarget_);
    fields.State(&Button::boundOperation_);
}

bool Button::IsInteractable() const {
    return interactable_ && Pointer::IsUsable(Owner());
}

void Button::SetInteractable(bool interactable) {
    interactable_ = interactable;
    if (!interactable) held_ = false;
    ShowState();
}

void Button::BindClick(Component& target, std::string_view operation) {
    boundTarget_ = &target;
    boundOperation_ = operation;
}

void Button::Click() {
    // Asked again here, because the button may have been switched off between the press and the
    // release.
    if (HasEnded() || !IsInteractable()) return;
    tapped_ = true;
    Pointer::RememberTap(*this);
    // The operation is looked up by name at each click; a target that is gone or a name that its
    // class does not know is passed over.
    if (Component* target = boundTarget_.Live())
        if (const auto* operation = target->GetClass()->FindAction(boundOperation_)) (*operation)(*target);
    // Listeners may change the list, and may destroy this button.
    const auto listeners = clicked_;
    for (const auto& call : listeners) {
        // If one listener destroys the button, the remaining ones are not called.
        if (HasEnded()) return;
        call();
    }
}

void Button::ForgetTouch() {
    tapped_ = false;
    SetHeld(false);
}

void Button::Enabled() {
    Pointer::MakeTarget(Owner());
    held_ = false;
    ShowState();
}

void Button::Disabled() {
    ForgetTouch();
}

void Button::FocusChanged(bool) {
    SetHeld(false);
}

void Button::TouchBegan(const Event&) {
    if (IsInteractable()) SetHeld(true);
}

void Button::TouchEnded(const Event&, bool clicked) {
    // Released before the click, so that the listeners find the button no longer held.
    SetHeld(false);
    if (clicked) Click();
}

void Button::TouchCancelled(const Event&) {
    SetHeld(false);
}

void Button::SetHeld(bool held) {
    if (held_ == held) return;
    held_ = held;
    ShowState();
}

void Button::ShowState() {
    // Disabled goes before held. Only the button's own switch counts here: a group above that
    // forbids clicks does not change the shade.
    const Color& shade = !interactable_ ? disabledColor : held_ ? pressedColor : normalColor;
    if (Graphic* graphic = Owner().Get<Graphic>()) graphic->SetShade(shade);
    for (const Ref<Graphic>& reflection : reflections)
        if (reflection) reflection->SetShade(shade);
}

void Button::OnClick(std::function<void()> call) {
    clicked_.push_back(std::move(call));
}

void Button::ClearClicks() {
    clicked_.clear();
}
