#pragma once

#include <functional>

#include "Canvas.h"
#include "Object.h"

// Tells for a moment that the game is being saved, or that it could not be.
class UINotificationSaving : public Registered<UINotificationSaving> {
  public:
    static void Declare(Fields<UINotificationSaving>& fields);
    // For every slot that is written.
    static void Report(bool succeeded);

    void Show(float duration, std::function<void()> closeCallback = nullptr);

    Ref<Object> boxRT;
    Ref<Group> group;
};
