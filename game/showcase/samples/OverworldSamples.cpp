/*
 * Shows the small overlays of the overworld: a dialogue box, a notice, the saving sign and the
 * touch buttons. Each function spawns its template on the stage and brings it by hand into the
 * state worth seeing. Only the dialogue and the touch buttons leave a control with the stage; the
 * other two stand still once they are set.
 */
#include "game/core/GameStrings.h"
#include "game/overworld/dialogue/Dialogue.h"
#include "game/overworld/dialogue/UINotifications.h"
#include "game/overworld/dialogue/UINotificationSaving.h"
#include "game/overworld/dialogue/UITouchInterfaceMobile.h"
#include "game/showcase/samples/Samples.h"
#include "game/showcase/Showcase.h"
#include "game/ui/UIPrefabLoader.h"

namespace {

template <class T>
Ref<T> Spawn(Showcase& stage, const char* prefab) {
    return UIPrefabLoader::Spawn<T>(prefab, &stage.Stage());
}

// With all letters at once, so that a picture has them.
void Speak(Showcase& stage) {
    const Ref<Dialogue> box = Spawn<Dialogue>(stage, "ui-dialogue");
    box->ShowText({.text = GameStrings::Get("ui/data", 10), .side = "left", .name = "Greta"});
    // The letters are counted on each run, so the whole text shows whatever the label holds by
    // then.
    stage.SetControl([box] { box->contentLabel->SetVisibleLetters(box->contentLabel->LetterCount()); });
}

// Notices go by themselves; these stay.
void Notify(Showcase& stage) {
    const Ref<UINotifications> notices = Spawn<UINotifications>(stage, "ui-notifications");
    // Text, icon and box are set directly instead of asking for a notice, and the box is turned on
    // last, when its contents are in place.
    notices->label->SetText(GameStrings::Get("ui-patch-1/data", 4));
    notices->displayIcon->SetSprite(notices->iconInformation);
    notices->notificationBox->SetActive(true);
}

void Save(Showcase& stage) {
    // The group is made fully opaque at once, without any fading.
    Spawn<UINotificationSaving>(stage, "ui-notification-saving")->group->SetAlpha(1);
}

void ShowTouchButtons(Showcase& stage) {
    const Ref<UITouchInterfaceMobile> buttons = Spawn<UITouchInterfaceMobile>(stage, "ui-touch-interface-mobile");
    buttons->ShowActionButton();
    stage.SetControl([buttons] { buttons->UpdateControl(); });
}

}  // namespace

void Samples::AddOverworld() {
    Showcase::Add("ui-dialogue", Speak);
    Showcase::Add("ui-notifications", Notify);
    Showcase::Add("ui-notification-saving", Save);
    Showcase::Add("ui-touch-interface-mobile", ShowTouchButtons);
}
