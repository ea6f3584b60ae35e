/*
 * Queues short notices and shows them one at a time in a box that pops up, settles, waits and
 * shrinks away. UpdateControl takes the front of the queue into shown_ and starts a tween sequence
 * under one group name, by which Update and Clear can stop it. When the map becomes held while a
 * notice is up, Update takes the box away and puts the notice back at the front with the time it
 * had left.
 */
#include "game/overworld/dialogue/UINotifications.h"

#include "engine/interface/Pointer.h"
#include "engine/tween/Tween.h"
#include "game/core/GameStrings.h"
#include "game/data/DatabaseItems.h"
#include "game/foundation/assets/Cache.h"
#include "game/overworld/ManagerMap.h"
#include "game/save/SaveData.h"
#include "game/ui/parts/Panel.h"

namespace {

constexpr const char* ToastGroup = "ui-notification";
constexpr double PopSeconds = 0.07, SettleSeconds = 0.1, LeaveSeconds = 0.15;
constexpr double WorthReading = 0.6;
constexpr float PopScale = 1.15f;
constexpr float IconSize = 96;
constexpr Bounds HeroAndHisFind{{-32, 0}, {32, 188}};  // from his feet to the top of what he holds up
constexpr float BelowHisFeet = 24;

}  // namespace

Ref<UINotifications> UINotifications::instance;

void UINotifications::Declare(Fields<UINotifications>& fields) {
    fields("notificationBox", &UINotifications::notificationBox);
    fields("iconInformation", &UINotifications::iconInformation);
    fields("label", &UINotifications::label);
    fields("displayIcon", &UINotifications::displayIcon);
}

void UINotifications::Add(NotificationInfo notification) {
    if (instance) instance->notificationsQueue_.push_back(std::move(notification));
}

void UINotifications::UpdateControl() {
    // The test is for an active box, not a shown one, so the next notice also waits until a
    // leaving box has been switched off.
    if (notificationBox->IsActive() || notificationsQueue_.empty()) return;
    shown_ = std::move(notificationsQueue_.front());
    notificationsQueue_.pop_front();
    Tween::Kill(ToastGroup);
    const bool isFrench = SaveData::current && SaveData::current->languageID == "french";
    label->SetText(isFrench ? GameStrings::SanitizeFrenchString(shown_.text) : shown_.text);
    ShowIcon(shown_.iconName);
    Object& box = *notificationBox;
    // Placed before the scale drops to zero, because FindPlace measures the box at full size.
    FindPlace();
    box.Rect().SetScale(0.0f);
    Panel::Appear(box, PopSeconds);
    // The duration covers the whole life of the box: for 5 seconds the wait is 5 - 0.07 - 0.1 -
    // 0.15 = 4.68.
    Sequence(*this)
        .SetId(ToastGroup)
        .SetEase(Ease::Linear)
        .Append(Tween::Scale(box, PopScale, PopSeconds))
        .Append(Tween::Scale(box, 1, SettleSeconds))
        .Wait(shown_.duration - PopSeconds - SettleSeconds - LeaveSeconds)
        .Append(Tween::Scale(box, 0.0f, LeaveSeconds))
        .Call([&box] { box.SetActive(false); });
}

void UINotifications::FindPlace() {
    Rectangle& box = notificationBox->Rect();
    // The last sequence leaves the scale at zero, and an earlier notice may have moved the box.
    // Both are undone first, since the overlap below is measured in the box's own space.
    box.SetScale(1.0f);
    box.SetPosition(corner_);
    const ManagerMap* map = ManagerMap::instance.Get();
    const Entity* hero = map != nullptr ? map->player.Hero() : nullptr;
    if (hero == nullptr) return;
    const auto onTheBox = [&](Vec2 fromHisFeet) {
        const Vec2 place = hero->Rect().WorldPosition() + fromHisFeet;
        return Pointer::ToLocal(*notificationBox, map->stage->mainVirtualCamera->ToScreen(place));
    };
    const Bounds kept{onTheBox(HeroAndHisFind.min), onTheBox(HeroAndHisFind.max)};
    const Bounds covered = box.LocalBounds();
    // Puts the top edge 24 units below his feet. With feet at 10 and a top edge at 50, the box
    // moves by 10 - 24 - 50 = -64, and its top ends at -14.
    if (covered.Overlaps(kept)) box.SetY(corner_.y + kept.min.y - BelowHisFeet - covered.max.y);
}

void UINotifications::ShowIcon(const std::string& name) {
    const SpritePtr icon = name == "info"                ? iconInformation
                           : DatabaseItems::Exists(name) ? Cache::GetItemIconSprite(name)
                                                         : nullptr;
    displayIcon->SetEnabled(icon != nullptr);
    displayIcon->SetSprite(icon);
    if (icon == nullptr) return;
    const Vec2 size = icon->Size();
    // Shrinks large icons and leaves small ones alone: 192 x 96 becomes 96 x 48, while 64 x 64
    // stays as it is.
    displayIcon->Rect().SetSize(size * std::min(1.0f, IconSize / std::max(size.x, size.y)));
}

void UINotifications::Update() {
    if (!Panel::IsShown(*notificationBox) || !ManagerMap::instance || !ManagerMap::instance->IsHeld()) return;
    // Read before the kill, which ends the sequence that this time belongs to.
    const double left = Tween::TimeLeft(ToastGroup);
    Tween::Kill(ToastGroup);
    Panel::Leave(*notificationBox);
    // A rest shorter than 0.6 seconds is dropped. This also keeps the wait above zero when the
    // notice returns, as 0.6 - 0.32 leaves 0.28.
    if (left < WorthReading) return;
    shown_.duration = static_cast<float>(left);
    notificationsQueue_.push_front(std::move(shown_));
}

void UINotifications::Clear() {
    notificationsQueue_.clear();
    Tween::Kill(ToastGroup);
    notificationBox->SetActive(false);
}
