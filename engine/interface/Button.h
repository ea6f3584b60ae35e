#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/interface/Pointer.h"
#include "engine/scene/Component.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Graphic.h"

// Reacts to a click on its object's graphic. Whoever polls can ask whether it was tapped in this frame or is being
// held.
class Button : public Registered<Button>, public TouchReceiver {
  public:
    static void Declare(Fields<Button>& fields);

    bool IsInteractable() const;  // its own switch, and no group above forbids it
    void SetInteractable(bool interactable);

    void OnClick(std::function<void()> call);
    void ClearClicks();
    // Calls an operation that the component's class has declared. It stays when the other clicks are cleared, and a
    // copy of the button calls the copy of the component.
    void BindClick(Component& target, std::string_view operation);
    void Click();  // as if it had been clicked

    bool WasTapped() const { return tapped_; }
    bool IsHeld() const { return held_; }
    void ForgetTouch();

    // Shades of the graphic for its states, applied at once.
    Color normalColor;
    Color pressedColor{1, 1, 1, 0.6f};
    Color disabledColor{1, 1, 1, 0.4f};
    std::vector<Ref<Graphic>> reflections;  // take the same shades

    // Where the choice goes from here with the direction keys; set by hand, nothing is guessed.
    Ref<Button> up, down, left, right;

    void Enabled() override;
    void Disabled() override;
    void FocusChanged(bool focused) override;
    void TouchBegan(const Event& event) override;
    void TouchEnded(const Event& event, bool clicked) override;
    void TouchCancelled(const Event& event) override;

  private:
    friend class Pointer;
    void SetHeld(bool held);
    void ShowState();
    std::vector<std::function<void()>> clicked_;
    Ref<Component> boundTarget_;
    std::string boundOperation_;
    bool interactable_ = true;
    bool tapped_ = false;
    bool held_ = false;
};
