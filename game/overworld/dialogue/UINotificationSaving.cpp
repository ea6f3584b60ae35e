#include "UINotificationSaving.h"

#include "GameStrings.h"
#include "Tween.h"
#include "UIPrefabLoader.h"

namespace {

constexpr const char* Template = "ui-notification-saving";
constexpr float ShownSeconds = 1.6f;
constexpr double FadeSeconds = 0.4, SecondsUntilGone = 2;

}  // namespace

void UINotificationSaving::Declare(Fields<UINotificationSaving>& fields) {
    fields("boxRT", &UINotificationSaving::boxRT);
    fields("group", &UINotificationSaving::group);
}

void UINotificationSaving::Report(bool succeeded) {
    if (!succeeded || !UIPrefabLoader::Exists(Template)) return;
    if (auto* notice = UIPrefabLoader::Spawn<UINotificationSaving>(Template)) notice->Show(ShownSeconds);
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
