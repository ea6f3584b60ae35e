#include "UINotificationSaving.h"

#include "GameStrings.h"
#include "Tween.h"
#include "UIMenu.h"
#include "UIPrefabLoader.h"

namespace {

constexpr const char* Template = "ui-notification-saving";
constexpr float ShownSeconds = 1.6f;
constexpr float SecondsToRead = 5;
constexpr double FadeSeconds = 0.4, SecondsUntilGone = 2;

}  // namespace

void UINotificationSaving::Declare(Fields<UINotificationSaving>& fields) {
    fields("boxRT", &UINotificationSaving::boxRT);
    fields("group", &UINotificationSaving::group);
    fields("failure", &UINotificationSaving::failure).Optional();
}

void UINotificationSaving::Report(bool succeeded) {
    const bool isToldInMenu = !succeeded && UIMenu::instance && UIMenu::instance->IsOpen();
    if (isToldInMenu) return;
    auto* notice = UIPrefabLoader::Spawn<UINotificationSaving>(Template);
    if (notice == nullptr) return;
    notice->boxRT->SetActive(succeeded);
    if (notice->failure) notice->failure->SetActive(!succeeded);
    notice->Show(succeeded ? ShownSeconds : SecondsToRead);
}

void UINotificationSaving::Show(float duration, std::function<void()> closeCallback) {
    group->SetAlpha(0);
    Sequence(*this)
        .Append(Tween::Fade(*group, 1, FadeSeconds))
        .Wait(duration)
        .Append(Tween::Fade(*group, 0, FadeSeconds))
        .Call([this, closed = std::move(closeCallback)] {
            Owner().SetActive(false);
            Owner().DestroyAfter(SecondsUntilGone);
            if (closed) closed();
        });
}
