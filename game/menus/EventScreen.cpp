#include "game/menus/EventScreen.h"

#include "game/overworld/ManagerMap.h"
#include "game/ui/parts/ScreenInput.h"
#include "game/ui/UIConfirmationOverlayMobile.h"

void EventScreen::Show(ManagerMap& map, const std::string& subject) {
    mapManager = &map;
    Open(subject);
}

void EventScreen::Close() {
    if (mapManager) return RequestClose(mapManager->screens);
    Owner().SetActive(false);
}

void EventScreen::CloseAsUnknown(std::string_view kind, std::string_view id) {
    Log::Error("There is no {} \"{}\"", kind, id);
    Close();
}

// A screen that is swept away has no time to put the buttons of phones away.
void EventScreen::Closed(CloseReason reason) {
    if (reason != CloseReason::MapLoad) return;
    ScreenInput::HideBackButton();
    UIConfirmationOverlayMobile::Hide(0);
}
