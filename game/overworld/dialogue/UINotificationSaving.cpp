/*
 * Shows the outcome of a save: success spawns a lantern that fades in, waits, fades out and
 * destroys itself, while failure becomes a queued text notice, unless the menu is open or the slot
 * storage is unavailable.
 */
#include "game/overworld/dialogue/UINotificationSaving.h"

#include <utility>

#include "engine/tween/Tween.h"
#include "game/overworld/dialogue/UINotifications.h"
#include "game/overworld/ManagerMap.h"
#include "game/save/format/SlotStorage.h"
#include "game/ui/parts/Panel.h"
#include "game/ui/UIMenu.h"
#include "game/ui/UIPrefabLoader.h"

namespace {

constexpr const char* Template = "ui-notification-saving";
constexpr float ShownSeconds = 1.6f;
constexpr float SecondsToRead = 5;
constexpr double FadeSeconds = 0.4, SecondsUntilDestroyed = 2;

}  // namespace

void UINotificationSaving::Declare(Fields<UINotificationSaving>& fields) {
    fields("boxRT", &UINotificationSaving::boxRT);
    fields("group", &UINotificationSaving::group);
}

void UINotificationSaving::Report(bool succeeded) {
    if (succeeded) {
        if (auto* lantern = UIPrefabLoader::Spawn<UINotificationSaving>(Template)) lantern->Show(ShownSeconds);
        return;
    }
    const bool isToldInMenu = UIMenu::instance && UIMenu::instance->IsOpen();
    const bool isToldBeforeTitle = !SlotStorage::Current().IsAvailable();
    if (isToldInMenu || isToldBeforeTitle) return;
    UINotifications::Add({SlotStorage::TextAboutFailure(), SecondsToRead, "info"});
}

void UINotificationSaving::Update() {
    const bool isPageOpen = ManagerMap::instance && ManagerMap::instance->IsHeld();
    // The exchange is reached once a page is open and sets the flag, so Leave runs a single time
    // although Update comes back every frame.
    if (isPageOpen && !std::exchange(isGoingOut_, true)) Panel::Leave(*boxRT);
}

void UINotificationSaving::Show(float duration, std::function<void()> closeCallback) {
    group->SetAlpha(0);
    Sequence(*this)
        .Append(Tween::Fade(*group, 1, FadeSeconds))
        .Wait(duration)
        .Append(Tween::Fade(*group, 0, FadeSeconds))
        .Call([this, closed = std::move(closeCallback)] {
            // The object is inactive at once but destroyed two seconds later. The callback comes
            // last and may be empty, which is the default.
            Owner().SetActive(false);
            Tween::DestroyAfter(Owner(), SecondsUntilDestroyed);
            if (closed) closed();
        });
}
