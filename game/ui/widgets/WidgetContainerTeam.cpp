/*
 * Shows a party on slots, with a cursor over them and, during a swap, a preview of the creature
 * being moved. Refresh takes the units, fills the slots and then updates cursor and changer from
 * that state. UpdateControl moves the cursor and reports moves, choices and back presses through
 * callbacks. A cursorIndex_ of -1 means that nothing is selected. CheckMobileTappedSlot just
 * reports a tap; moving the cursor there is left to the caller.
 */
#include "game/ui/widgets/WidgetContainerTeam.h"

#include <algorithm>

#include "engine/tween/Tween.h"
#include "game/foundation/assets/Cache.h"
#include "game/foundation/audio/SFX.h"
#include "game/ui/parts/ScreenInput.h"
#include "game/ui/widgets/IconDisplay.h"

namespace {

constexpr int32_t Slots = 6;
constexpr int32_t TeamColumns = 2;
constexpr float ChangerIconSize = 70;
constexpr float JumpHeight = 80;
constexpr double JumpSeconds = 0.5;

void Call(const std::function<void()>& action) {
    // Calls a copy, so a handler may replace or clear the callback that started it. An empty one
    // is skipped.
    if (const auto call = action) call();
}

}  // namespace

void WidgetContainerTeam::Declare(Fields<WidgetContainerTeam>& fields) {
    fields("slots", &WidgetContainerTeam::slots).Count(Slots, Slots);
    fields("cursor", &WidgetContainerTeam::cursor);
    fields("emptyNotice", &WidgetContainerTeam::emptyNotice);
    fields("changer", &WidgetContainerTeam::changer).Optional();
    fields("changerPreviewDisplay", &WidgetContainerTeam::changerPreviewDisplay).Optional();
    fields("swappingCursor", &WidgetContainerTeam::swappingCursor).Optional();
    fields("useSelectionSprites", &WidgetContainerTeam::useSelectionSprites);
    fields("selectionSpriteNormal", &WidgetContainerTeam::selectionSpriteNormal).Optional();
    fields("selectionSpriteHighlighted", &WidgetContainerTeam::selectionSpriteHighlighted).Optional();
}

void WidgetContainerTeam::Refresh(const Party& party, int32_t setCursorIndex, EmptySlots emptySlots,
                                  Selection selection) {
    party_ = party.units;
    showingEmptySlots_ = emptySlots == EmptySlots::Shown;
    isHidingSelection_ = selection == Selection::Hidden;
    for (int32_t i = 0; i < static_cast<int32_t>(slots.size()); ++i) {
        WidgetSlotUnit& slot = *slots[static_cast<size_t>(i)];
        // With four creatures, slots 4 and 5 are not filled: they are switched off, or populated
        // with null when empty places are shown.
        const bool isFilled = i < PartySize();
        slot.Owner().SetActive(isFilled || showingEmptySlots_);
        if (isFilled || showingEmptySlots_) slot.Populate(isFilled ? party_[static_cast<size_t>(i)] : nullptr);
    }
    // Must come before RefreshCursor, which hides the cursor while this notice is active.
    emptyNotice->SetActive(party_.empty());
    // A negative argument keeps the present cursor and pulls it back if the party has shrunk: 5
    // with three creatures becomes 2, and an empty party gives -1.
    if (setCursorIndex >= 0) {
        cursorIndex_ = setCursorIndex;
        activationLag_ = true;
    } else if (cursorIndex_ >= PartySize()) {
        cursorIndex_ = PartySize() - 1;
    }
    RefreshCursor();
    RefreshChanger();
}

// Who is moved hovers beside the party, and a second cursor stays where it came from.
void WidgetContainerTeam::RefreshChanger() {
    // Without a changer, the preview and the second cursor are left untouched as well.
    if (!changer) return;
    const bool isSwapping = swappingInformation.isSwapping;
    changer->SetActive(isSwapping);
    if (changerPreviewDisplay) {
        // Outside a swap the unit is null, so the species and the icon are too, and the preview
        // image is switched off.
        const Unit* unit = isSwapping ? swappingInformation.unit.get() : nullptr;
        const DatabaseMonsters::Entry* species = unit ? unit->GetData() : nullptr;
        IconDisplay::Show(*changerPreviewDisplay, species ? Cache::GetPreview(*species) : nullptr, ChangerIconSize);
        changerPreviewDisplay->Rect().SetScale(1);
    }
    if (!swappingCursor) return;
    const bool hasFocus = isSwapping && IsSlot(swapFocusIndex);
    swappingCursor->SetActive(hasFocus);
    if (hasFocus) {
        swappingCursor->Rect().SetPosition(slots[static_cast<size_t>(swapFocusIndex)]->Rect().Position());
    }
}

// --- Control

void WidgetContainerTeam::ActivateControl() {
    cursorIndex_ = 0;
    RefreshCursor();
    // Makes the next UpdateControl skip its input, so a press that is still new in the frame of
    // activation is not taken as a choice.
    activationLag_ = true;
}

void WidgetContainerTeam::DeactivateControl() {
    // UpdateControl does not test for this, and a step would bring the cursor back, so the owner
    // has to stop calling it.
    cursorIndex_ = -1;
    RefreshCursor();
}

void WidgetContainerTeam::SetCursorIndex(int32_t index) {
    cursorIndex_ = index;
    RefreshCursor();
}

void WidgetContainerTeam::UpdateControl() {
    if (std::exchange(activationLag_, false)) return;
    // Comes before the press is read, so a step and a press in one frame choose the slot just
    // reached.
    Move();
    if (ManagerInput::ACTION_JUST_PRESSED() && IsChoice(cursorIndex_)) {
        Call(action_slotChosen);
        SFX::PlayGenericSelect();
    }
    if (ManagerInput::BACK_JUST_PRESSED()) {
        Call(action_backPressed);
        SFX::PlayGenericBack();
    }
    activationLag_ = false;
}

// Only a creature or a shown empty place can be chosen.
bool WidgetContainerTeam::IsChoice(int32_t index) const {
    return index >= 0 && (showingEmptySlots_ || index < PartySize());
}

void WidgetContainerTeam::Move() {
    const int32_t step = ScreenInput::GridStep(TeamColumns);
    if (step == 0) return;
    SFX::PlayGenericCursorMove();
    const int32_t last = showingEmptySlots_ ? Slots - 1 : PartySize() - 1;
    // Stops at the ends: with four creatures and no empty places, 2 + 2 is held at 3. An empty
    // party makes last -1, which the outer max turns into 0.
    cursorIndex_ = std::max(std::min(cursorIndex_ + step, last), 0);
    RefreshCursor();
    Call(action_slotChanged);
}

int32_t WidgetContainerTeam::CheckMobileTappedSlot() const {
    const auto tapped =
        std::ranges::find_if(slots, [](const auto& slot) { return MobileButtonController::WasTapped(slot); });
    return tapped == slots.end() ? -1 : static_cast<int32_t>(tapped - slots.begin());
}

// --- What is shown of the choice

void WidgetContainerTeam::RefreshCursor() {
    const bool isShown = IsSlot(cursorIndex_) && !emptyNotice->IsActive() && !isHidingSelection_;
    cursor->SetActive(isShown);
    if (isShown) cursor->Rect().SetPosition(slots[static_cast<size_t>(cursorIndex_)]->Rect().Position());
    RefreshSlotSprites();
}

void WidgetContainerTeam::RefreshSlotSprites() {
    // Does nothing unless the layout asks for it and supplies both sprites.
    if (!useSelectionSprites || !selectionSpriteNormal || !selectionSpriteHighlighted) return;
    for (const Ref<WidgetSlotUnit>& slot : slots) {
        // Without a current slot the pointer is null, no slot matches, and each card gets the
        // normal sprite.
        const bool isChosen = slot == GetCurrentSlotWidget() && !isHidingSelection_;
        if (Image* card = slot->Owner().Get<Image>()) {
            card->SetSprite(isChosen ? selectionSpriteHighlighted : selectionSpriteNormal);
        }
    }
}

WidgetSlotUnit* WidgetContainerTeam::GetCurrentSlotWidget() const {
    return IsSlot(cursorIndex_) ? slots[static_cast<size_t>(cursorIndex_)].Get() : nullptr;
}

void WidgetContainerTeam::PerformSlotSwitch(int32_t first, int32_t second, Action done) {
    // Hides the cursor during the jump. It is not restored here, so the caller sets it again, for
    // example with SetCursorIndex.
    cursorIndex_ = -1;
    RefreshCursor();
    // Still calls done for an invalid slot, so a caller waiting for the end is not left hanging.
    if (!IsSlot(first) || !IsSlot(second)) return Call(done);
    Object& one = slots[static_cast<size_t>(first)]->Owner();
    Object& other = slots[static_cast<size_t>(second)]->Owner();
    // Both places are read before any motion starts, since they are the targets now and the homes
    // to return to afterwards.
    const Vec2 onePlace = one.Rect().Position();
    const Vec2 otherPlace = other.Rect().Position();
    Sequence jumps(*this);
    jumps.Insert(0, Tween::Jump(one, otherPlace, JumpHeight, 1, JumpSeconds).SetSnapping());
    // The same slot given twice gets one jump, not two motions working on one position.
    if (&one != &other) jumps.Insert(0, Tween::Jump(other, onePlace, JumpHeight, 1, JumpSeconds).SetSnapping());
    // The slots go back to their own places before done runs, so the order of slots on screen
    // still matches their indices. The exchange is a show: the party is not changed here, and done
    // is the point to do that and refresh.
    jumps.CallAt(JumpSeconds, [this, first, second, onePlace, otherPlace, done = std::move(done)] {
        slots[static_cast<size_t>(first)]->Rect().SetPosition(onePlace);
        slots[static_cast<size_t>(second)]->Rect().SetPosition(otherPlace);
        Call(done);
    });
}
