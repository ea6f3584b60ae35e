#pragma once

#include <deque>
#include <string>

#include "engine/scene/Image.h"
#include "engine/scene/Object.h"
#include "engine/text/Label.h"

// Short notices over the map, one after another: what was found, what happened. They wait while a page or a battle has
// the player.
class UINotifications : public Registered<UINotifications> {
  public:
    static void Declare(Fields<UINotifications>& fields);
    static Ref<UINotifications> instance;

    struct NotificationInfo {
        std::string text;
        float duration = 0;    // seconds
        std::string iconName;  // "info", or an item
    };
    // Nobody is told where there is no such layer.
    static void Add(NotificationInfo notification);
    // Shows the next one when there is room. The map asks for it while it runs.
    void UpdateControl();
    void Clear();

    Ref<Object> notificationBox;
    SpritePtr iconInformation;
    Ref<Label> label;
    Ref<Image> displayIcon;

    void Created() override { instance = this; }
    void Started() override { corner_ = notificationBox->Rect().Position(); }
    void Update() override;

  private:
    // In the corner, or below the hero who stands there.
    void FindPlace();
    void ShowIcon(const std::string& name);
    std::deque<NotificationInfo> notificationsQueue_;
    NotificationInfo shown_;
    Vec2 corner_;
};
