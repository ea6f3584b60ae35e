#pragma once

#include <functional>

#include "Canvas.h"
#include "Object.h"

// Tells for a moment that the game is being saved, or in words that it could not be.
class UINotificationSaving : public Registered<UINotificationSaving> {
  public:
    static void Declare(Fields<UINotificationSaving>& fields);
    // For every attempt to write a slot. In the menu a failure is left to whoever asked for it.
    static void Report(bool succeeded);

    void Show(float duration, std::function<void()> closeCallback = nullptr);

    Ref<Object> boxRT;
    Ref<Object> failure;  // in place of the box; may be missing
    Ref<Group> group;
};
