/*
 * Shows a creature's skills on cards and lets the player reorder them in the creature itself.
 * AllowSwapping opens this to input, UpdateControl turns steps, taps and presses into moves, marks
 * and swaps, and DisallowSwapping ends it. Whether a card is marked has no field of its own:
 * IsSwapping reads whether cursorSelectedRT is active, so Mark and Unmark change the state by
 * switching that object.
 */
#include "game/ui/widgets/WidgetContainerSkills.h"

#include <algorithm>

#include "engine/scene/Canvas.h"
#include "game/core/Configuration.h"
#include "game/foundation/audio/SFX.h"
#include "game/ui/parts/ScreenInput.h"

namespace {

constexpr int32_t Cards = 4;
constexpr Vec2 CursorPlace{-480, 0};  // from the middle of a card
constexpr float MarkedAlpha = 0.35f;

}  // namespace

void WidgetContainerSkills::Declare(Fields<WidgetContainerSkills>& fields) {
    fields("slots", &WidgetContainerSkills::slots).Count(Cards, Cards);
    fields("cursorNormalRT", &WidgetContainerSkills::cursorNormalRT).Optional();
    fields("cursorSelectedRT", &WidgetContainerSkills::cursorSelectedRT).Optional();
}

void WidgetContainerSkills::Populate(const UnitPtr& unit) {
    // Kept because Swap later reorders the skills of this very creature.
    latestUnit_ = unit;
    const std::vector<int32_t> none;
    const std::vector<int32_t>& skills = unit != nullptr ? unit->skills : none;
    for (size_t i = 0; i < slots.size(); ++i) {
        // A place past the end of the list, an id of 0 or less and an id without a database entry
        // all leave the card cleared.
        const bool isThere = i < skills.size() && skills[i] > 0;
        const DatabaseSkills::Entry* skill = isThere ? DatabaseSkills::GetEntry(skills[i]) : nullptr;
        if (skill != nullptr)
            slots[i]->Populate(skill);
        else
            slots[i]->Clear();
    }
}

// --- Whether the player may choose

void WidgetContainerSkills::AllowSwapping(std::function<void()> changed, int32_t overrideIndex) {
    selectedIndex_ = 0;
    cursorIndex_ = std::max(overrideIndex, 0);
    // Without both cursors swapping stays off and the callback is dropped. Mark relies on this, as
    // it uses cursorSelectedRT unchecked.
    swappingAllowed_ = HasCursors();
    callbackOnSkillSwap_ = swappingAllowed_ ? std::move(changed) : nullptr;
    if (!swappingAllowed_) return;
    cursorNormalRT->SetActive(true);
    cursorSelectedRT->SetActive(false);
    RefreshCursors();
}

void WidgetContainerSkills::DisallowSwapping() {
    if (HasCursors()) {
        cursorNormalRT->SetActive(false);
        cursorSelectedRT->SetActive(false);
    }
    swappingAllowed_ = false;
    cursorIndex_ = 0;
    selectedIndex_ = 0;
    callbackOnSkillSwap_ = nullptr;
    ResetCanvasGroups();
}

void WidgetContainerSkills::CancelSwapping() {
    cursorIndex_ = 0;
    Unmark();
    RefreshCursors();
}

// --- The player's input

void WidgetContainerSkills::UpdateControl() {
    if (!swappingAllowed_) return;
    // A step uses up the frame, so a press in the same frame is not acted on.
    if (const int step = ScreenInput::ListStep(); step != 0) return MoveBy(step);
    // Runs before the press is handled, because it puts the cursor on the tapped card that Mark or
    // Swap then uses.
    const bool isTapped = TakeTaps();
    if (isTapped || ManagerInput::ACTION_JUST_PRESSED()) {
        if (!IsSwapping()) return Mark();
        // When learning, a second press does nothing and the mark stays.
        if (!learningMenu) Swap();
    } else if (IsSwapping() && ManagerInput::BACK_JUST_PRESSED()) {
        SFX::PlayGenericBack();
        Unmark();
    }
}

void WidgetContainerSkills::MoveBy(int32_t step) {
    // Wraps at both ends: up from 0 gives (0 - 1 + 4) % 4 = 3, down from 3 gives 0.
    cursorIndex_ = (cursorIndex_ + step + Cards) % Cards;
    RefreshCursors();
    SFX::PlayGenericCursorMove();
}

bool WidgetContainerSkills::TakeTaps() {
    if (!Configuration::IsGameplayPlatformMobile()) return false;
    bool isTapped = false;
    for (size_t i = 0; i < slots.size(); ++i) {
        if (!MobileButtonController::WasTapped(slots[i])) continue;
        // If several cards are tapped in one frame, the last one gets the cursor.
        cursorIndex_ = static_cast<int32_t>(i);
        isTapped = true;
    }
    if (isTapped) RefreshCursors();
    return isTapped;
}

void WidgetContainerSkills::Mark() {
    selectedIndex_ = cursorIndex_;
    cursorSelectedRT->SetActive(true);
    RefreshCursors();
    SFX::PlayGenericSelect();
    Dim(selectedIndex_);
    if (const auto chosen = callbackOnSkillSwap_; learningMenu && chosen) chosen();
}

void WidgetContainerSkills::Swap() {
    const int32_t first = selectedIndex_;
    const int32_t second = cursorIndex_;
    const int32_t count = latestUnit_ ? static_cast<int32_t>(latestUnit_->skills.size()) : 0;
    // Both places must hold a skill: with two skills, a mark on 0 and the cursor on 3 swap
    // nothing, but the mark is still removed below.
    if (first != second && first < count && second < count) {
        std::swap(latestUnit_->skills[static_cast<size_t>(first)], latestUnit_->skills[static_cast<size_t>(second)]);
        // Redrawn before the callback, which thus finds cards and creature in the same new order.
        Populate(latestUnit_);
        if (const auto changed = callbackOnSkillSwap_) changed();
    }
    SFX::PlayGenericMenuOpen();
    Unmark();
}

void WidgetContainerSkills::Unmark() {
    selectedIndex_ = 0;
    // Checked because CancelSwapping gets here even in a layout without cursors.
    if (cursorSelectedRT) cursorSelectedRT->SetActive(false);
    ResetCanvasGroups();
}

void WidgetContainerSkills::Dim(int32_t marked) {
    for (size_t i = 0; i < slots.size(); ++i) {
        Group* group = slots[i]->Owner().Get<Group>();
        // With -1 no index matches, so each card with a Group becomes fully visible.
        if (group != nullptr) group->SetAlpha(static_cast<int32_t>(i) == marked ? MarkedAlpha : 1);
    }
}

void WidgetContainerSkills::RefreshCursors() {
    if (!swappingAllowed_) return;
    const auto place = [this](Object& cursor, int32_t index) {
        // An index without a card leaves the cursor where it was.
        if (index < 0 || index >= static_cast<int32_t>(slots.size())) return;
        cursor.Rect().SetPosition(slots[static_cast<size_t>(index)]->Rect().Position() + CursorPlace);
    };
    place(*cursorNormalRT, cursorIndex_);
    place(*cursorSelectedRT, selectedIndex_);
}
