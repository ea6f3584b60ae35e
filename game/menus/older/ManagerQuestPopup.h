/*
 * Declares a popup that Open fills and animates and Dismiss takes away.
 */
#pragma once

#include "engine/scene/Image.h"
#include "game/menus/older/OlderScreen.h"
#include "game/ui/widgets/WidgetQuestInfo.h"

// The older notice of a quest.
class ManagerQuestPopup : public Registered<ManagerQuestPopup, OlderScreen> {
  public:
    static void Declare(Fields<ManagerQuestPopup>& fields);

    void Open(const std::string& questID) override;
    void Dismiss();

    Ref<WidgetQuestInfo> questInfoWindow;
    Ref<Image> backgroundDisplay;

  private:
    // The opening animation, kept so that Dismiss can kill it before the exit begins.
    Tween popupSequence;
};
