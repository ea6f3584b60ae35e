/*
 * Keeps one index over the category buttons and shows it through icon colours and a cursor laid on
 * the button. UpdateControl turns taps and shoulder presses into an index for SetCategory, which
 * reports it through action_categoryChanged; Reset and Lock move the index without that report.
 * Activating and deactivating change the group and the arrows but do not gate UpdateControl, so
 * the owner decides when it runs.
 */
#include "game/ui/widgets/WidgetCategoriesItems.h"

#include <algorithm>

#include "engine/scene/Graphic.h"
#include "game/core/Configuration.h"
#include "game/foundation/audio/SFX.h"
#include "game/foundation/input/ManagerInput.h"
#include "game/ui/MobileButtonController.h"
#include "game/ui/parts/Panel.h"
#include "game/ui/parts/PoseChange.h"

namespace {

// Has to equal the size of categoryNames, because GetCategory indexes that array with no check of
// its own.
constexpr int32_t Count = 6;
constexpr Color colorHighlighted{1, 0.8f, 0, 1};
constexpr Color colorRegular{1, 1, 1, 1};

void Use(Group& group, bool isUsable, float alphaWhenNot) {
    Panel::Dim(group.Owner(), isUsable ? 1 : alphaWhenNot);
    group.SetInteractable(isUsable);
}

}  // namespace

void WidgetCategoriesItems::Declare(Fields<WidgetCategoriesItems>& fields) {
    fields("buttons", &WidgetCategoriesItems::buttons).Count(Count, Count);
    fields("cursor", &WidgetCategoriesItems::cursor);
    fields("leftArrow", &WidgetCategoriesItems::leftArrow);
    fields("rightArrow", &WidgetCategoriesItems::rightArrow);
    fields("group", &WidgetCategoriesItems::group);
}

void WidgetCategoriesItems::ActivateControl() {
    Use(*group, true, 1);
    ShowArrows(true);
}

void WidgetCategoriesItems::DeactivateControl(float alpha) {
    Use(*group, false, alpha);
    ShowArrows(false);
}

void WidgetCategoriesItems::ShowArrows(bool isShown) {
    Panel::Show(*leftArrow, isShown);
    Panel::Show(*rightArrow, isShown);
}

void WidgetCategoriesItems::Reset() {
    PoseChange::Deactivate({leftArrow, rightArrow});
    DeactivateControl();
    index_ = 0;
    RefreshCursor();
}

void WidgetCategoriesItems::SetCategory(int32_t index) {
    index_ = std::clamp(index, 0, Count - 1);
    RefreshCursor();
    // Calls a copy, so the handler may replace the member while it runs.
    if (const auto changed = action_categoryChanged) changed();
}

void WidgetCategoriesItems::Lock(int32_t index) {
    index_ = std::clamp(index, 0, Count - 1);
    for (int32_t i = 0; i < Count; ++i) {
        if (Group* button = buttons[static_cast<size_t>(i)]->Get<Group>()) Use(*button, i == index_, 0.5f);
    }
    PoseChange::Deactivate({leftArrow, rightArrow});
    RefreshCursor();
}

void WidgetCategoriesItems::UpdateControl() {
    int32_t to = FindTapped();
    const bool isTapped = to >= 0;
    if (!isTapped) to = index_;
    const bool right = ManagerInput::SHOULDER_RIGHT_JUST_PRESSED();
    const bool left = ManagerInput::SHOULDER_LEFT_JUST_PRESSED();
    if (!isTapped && !right && !left) return;
    // Adding Count keeps the remainder from going negative: left from 0 gives (0 - 1 + 6) % 6 = 5.
    // A shoulder press in the frame of a tap counts from the tapped button, and both shoulders
    // together cancel out.
    SetCategory((to + right - left + Count) % Count);
    SFX::PlayGenericCursorMove();
}

int32_t WidgetCategoriesItems::FindTapped() const {
    if (!Configuration::IsGameplayPlatformMobile()) return -1;
    const auto tapped =
        std::ranges::find_if(buttons, [](const auto& button) { return MobileButtonController::WasTapped(button); });
    return tapped == buttons.end() ? -1 : static_cast<int32_t>(tapped - buttons.begin());
}

void WidgetCategoriesItems::RefreshCursor() {
    for (int32_t i = 0; i < Count; ++i) {
        const Object* icon = buttons[static_cast<size_t>(i)]->Find("icon");
        // A button without an icon, or an icon without a Graphic, is passed over.
        if (Graphic* picture = icon ? icon->Get<Graphic>() : nullptr) {
            picture->SetColor(i == index_ ? colorHighlighted : colorRegular);
        }
    }
    cursor->Rect().SetPosition(buttons[static_cast<size_t>(index_)]->Rect().Position());
}
