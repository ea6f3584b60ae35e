/*
 * Fills a quest window from the id it is opened with, lets it spring into view over a darkened
 * background, and closes it once when dismissed.
 */
#include "game/menus/older/ManagerQuestPopup.h"

#include "engine/core/Numbers.h"
#include "game/ui/parts/Panel.h"

void ManagerQuestPopup::Declare(Fields<ManagerQuestPopup>& fields) {
    fields("questInfoWindow", &ManagerQuestPopup::questInfoWindow);
    fields("backgroundDisplay", &ManagerQuestPopup::backgroundDisplay);
    fields.Action("Dismiss", &ManagerQuestPopup::Dismiss);
}

void ManagerQuestPopup::Open(const std::string& questID) {
    Object& window = questInfoWindow->Owner();
    window.Rect().SetScale(0);
    backgroundDisplay->SetColor({0, 0, 0, 0});
    questInfoWindow->Populate(Numbers::IntOr(questID));
    // The window overshoots to 1.1 and settles at 1. The sequence is kept so that Dismiss can stop
    // it halfway.
    popupSequence = Sequence(*this)
                        .Append(Tween::Fade(*backgroundDisplay, 0.3f, 0.3))
                        .Append(Tween::Scale(window, 1.1f, 0.2))
                        .Append(Tween::Scale(window, 1, 0.1));
}

void ManagerQuestPopup::Dismiss() {
    // The exchange returns the old value, so a second press during the half-second exit does
    // nothing.
    if (std::exchange(LEAVING_SCENE, true)) return;
    popupSequence.Kill();
    Panel::Leave(Owner(), 0.5, [this] { Close(); });
}
