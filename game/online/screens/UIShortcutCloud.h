#pragma once

#include <functional>

#include "engine/scene/Fields.h"
#include "game/ui/MobileButtonController.h"

// The button beside the saved games that leads to their copies in the cloud.
class UIShortcutCloud : public Registered<UIShortcutCloud> {
  public:
    static void Declare(Fields<UIShortcutCloud>& fields) { fields("_button", &UIShortcutCloud::_button); }

    void Show(std::function<void()> onPressed) { onPressed_ = std::move(onPressed); }
    void Update() override {
        if (onPressed_ && MobileButtonController::WasTapped(_button)) onPressed_();
    }

    Ref<Object> _button;

  private:
    std::function<void()> onPressed_;
};
