#pragma once

#include <functional>

#include "engine/scene/Canvas.h"
#include "engine/scene/Object.h"

// A lantern that glows for a moment when the game has been saved. It goes out when a page opens.
class UINotificationSaving : public Registered<UINotificationSaving> {
  public:
    static void Declare(Fields<UINotificationSaving>& fields);
    // For every attempt to write a slot. A failure is told in words on the map; in the menu, by whoever asked for it.
    static void Report(bool succeeded);

    void Show(float duration, std::function<void()> closeCallback = nullptr);
    void Update() override;

    Ref<Object> boxRT;
    Ref<Group> group;

  private:
    bool isGoingOut_ = false;
};
