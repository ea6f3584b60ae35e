/*
 * Lets the player sort the open box or the whole shelf by way of two lists, first the criterion
 * and then its order. OpenSortMenu notes in sortingFromHome_ where it was called from,
 * UpdateSortCriteria and UpdateSortOrders move a cursor each, and ExecuteSort hands both to
 * StorageSorter and leads back. The cursors are cast straight to the enums of StorageSorter, so
 * the buttons have to stand in the order of those enums.
 */
#include "game/core/GameStrings.h"
#include "game/foundation/audio/SFX.h"
#include "game/foundation/text/LocalizedLabel.h"
#include "game/menus/storage/StorageSorter.h"
#include "game/menus/storage/UIStorage.h"
#include "game/save/SaveData.h"
#include "game/ui/parts/Panel.h"
#include "game/ui/parts/ScreenInput.h"

namespace {

constexpr Vec2 OrderListPlace{250, 0};  // from the middle of the chosen criterion
// The lines of the first order; that of the other one stands before it.
constexpr int32_t HighestFirstLine = 63, LastLetterFirstLine = 65;

void HighlightSortButton(const std::vector<Ref<Image>>& buttons, int32_t chosen, const UIStorage& screen) {
    for (int32_t i = 0; i < std::ssize(buttons); ++i) {
        Image& button = *buttons[static_cast<size_t>(i)];
        button.SetSprite(i == chosen ? screen.sortSpriteHighlight : screen.sortSpriteRegular);
        button.Owner().Find("label")->Get<Label>()->SetColor(i == chosen ? Color{1, 1, 1, 1} : Color{0, 0, 0, 1});
    }
}

void NameOrders(const std::vector<Ref<Image>>& buttons, bool areOfNames) {
    int32_t line = areOfNames ? LastLetterFirstLine : HighestFirstLine;
    for (const Ref<Image>& button : buttons) {
        auto& label = *button->Owner().Find("label")->Get<LocalizedLabel>();
        label.targetLine = line--;
        label.RefreshLocalization();
    }
}

// True when the cursor has moved; it stops at the ends.
bool StepAmong(int32_t count, int32_t& cursor) {
    // With a count of 5 and the cursor at 4, a step of 1 leads to 5 and is dropped. False lets the
    // caller go on to the other inputs.
    const int32_t to = cursor + ScreenInput::ListStep();
    if (to == cursor || to < 0 || to >= count) return false;
    cursor = to;
    SFX::PlayGenericCursorMove();
    return true;
}

}  // namespace

bool UIStorage::IsSortAskedFor() const {
    return ManagerInput::PLUS_JUST_PRESSED() || ScreenInput::Tapped(mobileSortButton);
}

void UIStorage::OpenSortMenu() {
    // Has to be read before CURRENT_MODE is overwritten below; ExecuteSort and ReturnFromSorting
    // depend on it.
    sortingFromHome_ = CURRENT_MODE == Mode::HOME;
    sortHeaderLabel->SetText(sortingFromHome_ ? GameStrings::Get("ui-patch-4/storage", 6)
                                              : GameStrings::Get("ui/storage", 56));
    sortingMainIndex_ = 0;
    sortingOrderIndex_ = 0;
    CURRENT_MODE = Mode::SORTING_MENU_MAIN;
    // ExecuteSort closes only the whole screen, so the list of orders may still be active from the
    // last time.
    sortOrderContainer->SetActive(false);
    Panel::Appear(*sortScreen);
    RefreshSortCursor();
}

void UIStorage::RefreshSortCursor() {
    HighlightSortButton(sortOptionsButtons, sortingMainIndex_, *this);
    HighlightSortButton(sortOrderButtons, sortingOrderIndex_, *this);
    SetHints({{"A", {"ui-patch-1/storage", 6}}, {"B", {"ui-patch-1/storage", 7}}});
}

void UIStorage::UpdateSortCriteria() {
    if (StepAmong(StorageSorter::Criteria, sortingMainIndex_)) return RefreshSortCursor();
    if (ScreenInput::Back()) {
        Panel::Leave(*sortScreen);
        SFX::PlayGenericBack();
        return ReturnFromSorting();
    }
    // A tap chooses and confirms in one go, whereas buttons confirm what is under the cursor.
    const int tapped = ScreenInput::TappedOf(sortOptionsButtons);
    if (tapped < 0 && !ScreenInput::Confirm()) return;
    if (tapped >= 0) sortingMainIndex_ = tapped;
    // Elements have no list of orders; they take the one that was last under the cursor.
    if (sortingMainIndex_ == StorageSorter::Element) return ExecuteSort();
    SFX::PlayGenericSelect();
    sortingOrderIndex_ = 0;
    Panel::Appear(*sortOrderContainer);
    NameOrders(sortOrderButtons, sortingMainIndex_ == StorageSorter::Nickname);
    const Vec2 chosen = sortOptionsButtons[static_cast<size_t>(sortingMainIndex_)]->Rect().WorldPosition();
    // The list opens beside its criterion: for a button at (100, 40) it is placed at (350, 40).
    sortOrderContainer->Rect().SetWorldPosition(chosen + OrderListPlace);
    CURRENT_MODE = Mode::SORTING_MENU_ORDER;
    RefreshSortCursor();
}

void UIStorage::UpdateSortOrders() {
    if (StepAmong(StorageSorter::Orders, sortingOrderIndex_)) return RefreshSortCursor();
    // A finger may go straight on to another criterion.
    if (ScreenInput::TappedOf(sortOptionsButtons) >= 0) return UpdateSortCriteria();
    const int tapped = ScreenInput::TappedOf(sortOrderButtons);
    if (tapped >= 0) sortingOrderIndex_ = tapped;
    if (tapped >= 0 || ScreenInput::Confirm()) return ExecuteSort();
    if (!ScreenInput::Back()) return;
    // Goes back by one step only: the criteria stay open, with their cursor where it was.
    Panel::Leave(*sortOrderContainer);
    CURRENT_MODE = Mode::SORTING_MENU_MAIN;
    SFX::PlayGenericBack();
}

void UIStorage::ExecuteSort() {
    Panel::Leave(*sortScreen);
    SFX::PlayGenericSelect();
    const auto criterion = static_cast<StorageSorter::Criterion>(sortingMainIndex_);
    const auto order = static_cast<StorageSorter::Order>(sortingOrderIndex_);
    if (sortingFromHome_) {
        StorageSorter::Sort(SaveData::current->storage.boxes, criterion, order);
        ScrollHome(0);
        // Holds the mode until the message is over; only then does ReturnFromSorting set HOME.
        CURRENT_MODE = Mode::CONFIRMATION;
        return dialogs_.Tell(GameStrings::Get("ui-patch-4/storage", 15), {.then = [this] { ReturnFromSorting(); }});
    }
    const StorageSystem::BoxPtr box = CurrentBox();
    // Sort takes a run of boxes, here one of length 1 made from the local pointer.
    StorageSorter::Sort({&box, 1}, criterion, order);
    LoadStorageSlots();
    // The cells have been filled anew, so a cursor in the box starts again at the first one; on
    // the party it stays.
    Browse(CursorPlace().IsInParty() ? CursorPlace() : Place{box, 0});
}

void UIStorage::ReturnFromSorting() {
    // The menu has left the cursor of the open box alone, so Browse can restore mode and hints
    // from it.
    if (!sortingFromHome_) return Browse(CursorPlace());
    CURRENT_MODE = Mode::HOME;
    RefreshHomeArrows();
}
