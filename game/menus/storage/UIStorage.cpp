/*
 * Runs the storage's shelf: showing and hiding it, scrolling, and setting up, renaming and
 * deleting boxes. UpdateControl gives an open dialog the first say and then goes by CURRENT_MODE,
 * so whatever opens a dialog or starts an animation sets the mode, and its end sets it back. The
 * shelf's index may stand one past the last box, on the card for a new one, where CurrentBox gives
 * null. After a change to the boxes, LoadHomeBoxes matches the cards to them and ScrollHome places
 * and redraws the cards.
 */
#include "game/menus/storage/UIStorage.h"

#include <algorithm>
#include <array>

#include "engine/core/Text.h"
#include "game/core/Configuration.h"
#include "game/core/CountedText.h"
#include "game/core/GameStrings.h"
#include "game/core/Markup.h"
#include "game/foundation/audio/SFX.h"
#include "game/menus/storage/StorageSorter.h"
#include "game/overworld/ManagerMap.h"
#include "game/save/SaveData.h"
#include "game/ui/parts/Panel.h"
#include "game/ui/parts/ScreenInput.h"
#include "game/ui/parts/Upcoming.h"

namespace {

constexpr const char* ShelfScrollId = "storage_home_scroll";
constexpr int StorageVisorOrder = 3;
constexpr int NewBoxQuestion = 13, NewBoxTitle = 14, DeleteQuestion = 22, DeleteYes = 23, DeleteNo = 24,
              ResidentsQuestion = 27, DeletedLine = 28, ReleasedLine = 29, RenameBoxTitle = 31, UsualBoxName = 92;

// By their distance from the middle: how far apart boxes stand, and how much smaller each gets.
constexpr std::array<float, 5> BoxSteps{0, 350, 310, 260, 200};
// Neighbours are drawn at 0.78 of full size, boxes two away at 0.56.
constexpr float BoxShrinking = 0.22f;
constexpr int32_t FarthestVisibleBox = 2;
constexpr size_t ResidentsOnShelf = 3, ResidentsInOpenBox = 20;  // that are in sight at first
constexpr float SecondsPerBox = 0.25f;
constexpr float SecondsAfterChange = 0.3f;

// The current game's own list, not a copy: whatever is added or erased here changes the save's
// storage at once.
std::vector<StorageSystem::BoxPtr>& AllBoxes() {
    return SaveData::current->storage.boxes;
}

// Null past the last box, which is how callers recognise the card for a new one. The index must
// not be negative.
StorageSystem::BoxPtr BoxAt(int32_t index) {
    return index < std::ssize(AllBoxes()) ? AllBoxes()[static_cast<size_t>(index)] : nullptr;
}

std::string ShelfText(int line) {
    return GameStrings::Get("ui/storage", line);
}

std::string WithCount(int line, const StorageSystem::Box& box) {
    return CountedText::Fill(ShelfText(line), "[amount]", box.CountUnits());
}

}  // namespace

void UIStorage::Declare(Fields<UIStorage>& fields) {
    fields("background", &UIStorage::background);
    fields("ui_canvas_home", &UIStorage::ui_canvas_home);
    fields("homeBG", &UIStorage::homeBG);
    fields("homeBoxMiddleRT", &UIStorage::homeBoxMiddleRT);
    fields("homeArrowLeft", &UIStorage::homeArrowLeft);
    fields("homeArrowRight", &UIStorage::homeArrowRight);
    fields("homeBoxTemplate", &UIStorage::homeBoxTemplate);
    fields("ui_canvas_box", &UIStorage::ui_canvas_box);
    fields("headerTeam", &UIStorage::headerTeam);
    fields("headerStorage", &UIStorage::headerStorage);
    fields("headerTeamLabel", &UIStorage::headerTeamLabel);
    fields("headerStorageLabel", &UIStorage::headerStorageLabel);
    fields("boxLeftShoulder", &UIStorage::boxLeftShoulder);
    fields("boxRightShoulder", &UIStorage::boxRightShoulder);
    fields("ui_storage_window", &UIStorage::ui_storage_window);
    fields("ui_team", &UIStorage::ui_team);
    fields("ui_osa_storage", &UIStorage::ui_osa_storage);
    fields("informationScreen", &UIStorage::informationScreen);
    fields("ui_unit_info", &UIStorage::ui_unit_info);
    fields("state_showing", &UIStorage::state_showing);
    fields("state_hidden", &UIStorage::state_hidden);
    fields("mobileSortButton", &UIStorage::mobileSortButton);
    fields("sortScreen", &UIStorage::sortScreen);
    fields("sortOrderContainer", &UIStorage::sortOrderContainer);
    // The closing enumerator is the number of those before it, so there has to be a button for
    // each of the 5 criteria, and below for each of the 2 orders.
    fields("sortOptionsButtons", &UIStorage::sortOptionsButtons)
        .Count(StorageSorter::Criteria, StorageSorter::Criteria);
    fields("sortOrderButtons", &UIStorage::sortOrderButtons).Count(StorageSorter::Orders, StorageSorter::Orders);
    fields("sortSpriteRegular", &UIStorage::sortSpriteRegular);
    fields("sortSpriteHighlight", &UIStorage::sortSpriteHighlight);
    fields("sortHeaderLabel", &UIStorage::sortHeaderLabel);
}

// --- Opening and closing

void UIStorage::Show(ManagerMap* owner) {
    mapManager_ = owner;
    currentHomeBoxIndex_ = 0;
    CURRENT_MODE = Mode::TRANSITIONING;
    // One from an earlier showing would otherwise stay beside the new one.
    if (ui_visor_) ui_visor_->Owner().Destroy();
    ui_visor_ = UIVisor::Open(Owner(), StorageVisorOrder, "storage", "ui/storage", 1);
    // Flat in height only, to be unfolded by the sequence below.
    homeBG->Rect().SetScale({1, 0});
    background->SetColor({1, 1, 1, 0});
    // HOME comes last, at 0.9, when fading and unfolding have both ended at 0.8. It must not come
    // before the cards are loaded, because UpdateHome reaches for the card at the current index.
    Sequence(*this)
        .Insert(0, Tween::Fade(*background, 1, 0.8))
        .CallAt(0.25, [this] { LoadHomeBoxes(0); })  // the shelf is still folded up
        .Insert(0.3, Tween::ScaleY(*homeBG, 1, 0.5))
        .CallAt(0.9, [this] {
            CURRENT_MODE = Mode::HOME;
            Panel::Show(*mobileSortButton, Configuration::IsGameplayPlatformMobile());
        });
    Owner().SetActive(true);
    // Goes by the boxes and not by the cards, so loading can begin before there are any cards.
    FetchResidents();
    // Gives the visor its hints right away. The arrows depend on the cards and are set again when
    // those are loaded.
    RefreshHomeArrows();
    SFX::Play("ui-storage-open");
    ScreenInput::ShowBackButton(0.3f);
}

void UIStorage::Hide(std::function<void()> callback) {
    // No input reaches the shelf from here on, so closing can't be asked for twice.
    CURRENT_MODE = Mode::TRANSITIONING;
    background->SetColor({1, 1, 1, 1});
    Panel::Show(*mobileSortButton, false);
    if (ui_visor_) ui_visor_->Hide();
    Sequence(*this)
        .Insert(0, Tween::Fade(*background, 0, 0.2))
        .Insert(0, Tween::ScaleY(*homeBG, 0, 0.2))
        .CallAt(0.3, [this, callback = std::move(callback)] {
            // Set before the callback, which may hand the screen over for closing.
            CURRENT_MODE = Mode::FINISHED;
            if (callback) callback();
        });
    SFX::Play("ui-storage-close");
    ScreenInput::HideBackButton();
}

// --- What both faces use

void UIStorage::UpdateControl() {
    // Otherwise the key that answers a dialog would also act on the shelf behind it.
    if (dialogs_.UpdateControl()) return;
    switch (CURRENT_MODE) {
        case Mode::HOME:
            return UpdateHome();
        case Mode::BROWSING_TEAM:
        case Mode::BROWSING_STORAGE:
        case Mode::BROWSING_TEAM_SWAP:
        case Mode::BROWSING_STORAGE_SWAP:
            return UpdateBox();
        case Mode::INFORMATION_TEAM:
        case Mode::INFORMATION_STORAGE:
            return UpdateInformation();
        case Mode::SORTING_MENU_MAIN:
            return UpdateSortCriteria();
        case Mode::SORTING_MENU_ORDER:
            return UpdateSortOrders();
        // Confirmations, text input, the context menu and transitions, among others, end up here:
        // their dialogs or timers bring the mode back.
        default:
            return;
    }
}

void UIStorage::SetHints(const std::vector<UIVisor::BlockDefinition>& hints) {
    if (ui_visor_) ui_visor_->SetBottomBlocks(hints);
}

// Makes a dialog's answer that does nothing but return to a mode. Dialogs that take no such answer
// are given only its "then".
ScreenDialogs::Reply UIStorage::BackTo(Mode mode, std::string text) {
    return {.text = std::move(text), .then = [this, mode] { CURRENT_MODE = mode; }};
}

// The last option, which only closes the menu, is added here.
void UIStorage::ShowMobileContext(Mode endMode, UIContextMenuMobile::Placement placement,
                                  std::initializer_list<Option> options) {
    std::vector<ContextMenuOption> entries;
    const auto add = [&](const Option& option) {
        // The mode is set back before the operation runs, because that may set its own: the other
        // way round, the TEXT_INPUT of RenameBox would be overwritten with HOME. The operation is
        // copied, as the list of options doesn't live until the tap.
        const auto run = [this, endMode, operation = option.operation] {
            CURRENT_MODE = endMode;
            Panel::Show(*mobileSortButton, true);
            if (operation != nullptr) (this->*operation)();
        };
        entries.push_back({.text = GameStrings::Get("ui-patch-114/context-menu", option.line), .onTrigger = run});
    };
    std::ranges::for_each(options, add);
    add({12, nullptr});
    dialogs_.OfferOptions(std::move(entries), placement);
    // Without an open menu no option could restore the mode, so mode and sort button are left
    // alone.
    if (!dialogs_.IsOpen()) return;
    CURRENT_MODE = Mode::MOBILE_CONTEXT_MENU;
    Panel::Show(*mobileSortButton, false);
}

// --- The shelf

StorageSystem::BoxPtr UIStorage::CurrentBox() const {
    return BoxAt(currentHomeBoxIndex_);
}

UIStorage::BoxTransform UIStorage::ComputeTransformForBox(int32_t index) const {
    const int32_t away = index - currentHomeBoxIndex_;
    const int32_t distance = std::abs(away);
    // The step is multiplied by the whole distance, so it is no gap between neighbours: the next
    // box stands at 350, the one after it at 2 * 310 = 620. From four away on, the last step is
    // used.
    const float step = BoxSteps[std::min(static_cast<size_t>(distance), BoxSteps.size() - 1)];
    return {.position = homeBoxMiddleRT->Rect().Position() + Vec2{step * static_cast<float>(away), 0},
            .scale = 1 - BoxShrinking * static_cast<float>(std::min(distance, FarthestVisibleBox)),
            .isVisible = distance <= FarthestVisibleBox};
}

// One card for each box, and one for a new box while there may be more.
void UIStorage::LoadHomeBoxes(float seconds) {
    const size_t boxes = AllBoxes().size();
    // Five boxes make six cards; at the limit the card for a new box is left out.
    const size_t cards = boxes + (boxes < Configuration::STORAGE_BOX_LIMIT ? 1 : 0);
    // Cards don't belong to certain boxes. Whichever box was deleted, the last card goes, and
    // ScrollHome redraws the others with the boxes that moved up.
    for (; boxSlots_.size() > cards; boxSlots_.pop_back()) boxSlots_.back()->Owner().DetachAndDestroy();
    while (boxSlots_.size() < cards) {
        Object& card = homeBoxTemplate->Owner().Clone(homeBoxMiddleRT->Parent());
        // Put straight where it belongs, or it would slide in from the template's place. The size
        // is the index the card is about to get, so this comes before adding it.
        card.Rect().SetPosition(ComputeTransformForBox(static_cast<int32_t>(boxSlots_.size())).position);
        boxSlots_.push_back(card.Get<SlotBox_Storage>());
    }
    // After a deletion the index may be past the last card.
    currentHomeBoxIndex_ = std::min(currentHomeBoxIndex_, static_cast<int32_t>(cards) - 1);
    ScrollHome(seconds);
}

void UIStorage::ScrollHome(float seconds) {
    // A scroll still under way would go on pulling the cards to their former places.
    Tween::Kill(ShelfScrollId);
    Sequence scroll(*this);
    scroll.SetId(ShelfScrollId);
    for (int32_t i = 0; i < std::ssize(boxSlots_); ++i) {
        SlotBox_Storage& card = *boxSlots_[static_cast<size_t>(i)];
        const BoxTransform to = ComputeTransformForBox(i);
        // Has to come before Refresh, which loads pictures for active cards only.
        card.Owner().SetActive(to.isVisible);
        // Zero seconds put the cards in place at once, as when the shelf is being opened.
        if (seconds > 0) {
            scroll.Insert(0, Tween::Move(card.Owner(), to.position, seconds));
            scroll.Insert(0, Tween::Scale(card.Owner(), to.scale, seconds));
        } else {
            card.Rect().SetPosition(to.position);
            card.Rect().SetScale(to.scale);
        }
        card.Refresh(BoxAt(i).get(), i == currentHomeBoxIndex_);
    }
    RefreshHomeArrows();
    FetchResidents();
}

// Who comes into sight next: on the shelf, in the box that may be opened, and in its neighbours.
void UIStorage::FetchResidents() {
    Upcoming::PartyCards(upcoming_);
    for (int32_t i = 0; i < std::ssize(AllBoxes()); ++i) {
        const int32_t distance = std::abs(i - currentHomeBoxIndex_);
        // Up to 20 for the current box and its neighbours, 3 for boxes two or three away, none
        // beyond. A box three away is still hidden, but one step brings it into sight.
        size_t left = distance <= 1 ? ResidentsInOpenBox : distance <= FarthestVisibleBox + 1 ? ResidentsOnShelf : 0;
        for (const UnitPtr& unit : BoxAt(i)->units) {
            // Gaps don't use up the number, which counts creatures and not places.
            if (unit == nullptr || left == 0) continue;
            Upcoming::Preview(unit->GetData(), upcoming_);
            --left;
        }
    }
}

void UIStorage::RefreshHomeArrows() {
    homeArrowLeft->SetActive(currentHomeBoxIndex_ > 0);
    // The last card may be the one for a new box, so the arrow can still show on the last real
    // box.
    homeArrowRight->SetActive(currentHomeBoxIndex_ < std::ssize(boxSlots_) - 1);
    constexpr const char* Hints = "ui-patch-1/storage";
    // On the card for a new box there is nothing to delete or rename, so those hints are left out.
    if (CurrentBox() == nullptr) {
        return SetHints({{"PLUS", {Hints, 3}}, {"A", {"ui/storage", 10}}, {"B", {"ui/storage", 4}}});
    }
    SetHints({{"MINUS", {Hints, 9}}, {"PLUS", {Hints, 3}}, {"X", {Hints, 4}}, {"A", {Hints, 6}}, {"B", {Hints, 7}}});
}

void UIStorage::UpdateHome() {
    // A move ends the frame. Otherwise the tap that fetched a box into the middle would count
    // below as a tap on the middle box and choose it at once.
    if (MoveAlongShelf()) return;
    if (ScreenInput::Confirm() ||
        ScreenInput::Tapped(boxSlots_[static_cast<size_t>(currentHomeBoxIndex_)]->displayBox)) {
        ChooseBox();
    } else if (ManagerInput::MINUS_JUST_PRESSED()) {
        DeleteBox();
    } else if (ManagerInput::RPAD_JUST_PRESSED_X()) {
        RenameBox();
    } else if (ScreenInput::Back()) {
        Hide([this] {
            // Without a map there is nobody to ask, and the screen just stays finished.
            if (mapManager_) mapManager_->screens.StorageMenuRequestsClose(*this);
        });
    } else if (IsSortAskedFor()) {
        OpenSortMenu();
    }
}

// A finger may also fetch a box into the middle by tapping it.
bool UIStorage::MoveAlongShelf() {
    // Keys and arrows add up, while a tap on a box, checked last, overrules them.
    int32_t to = currentHomeBoxIndex_ + ScreenInput::RowStep();
    if (ScreenInput::Tapped(homeArrowRight)) ++to;
    if (ScreenInput::Tapped(homeArrowLeft)) --to;
    for (int32_t i = 0; i < std::ssize(boxSlots_); ++i) {
        if (ScreenInput::Tapped(boxSlots_[static_cast<size_t>(i)]->displayBox)) to = i;
    }
    // The shelf doesn't wrap around: a step past either end is dropped without a sound, and the
    // frame's other input is still looked at.
    if (to == currentHomeBoxIndex_ || to < 0 || to >= std::ssize(boxSlots_)) return false;
    currentHomeBoxIndex_ = to;
    SFX::PlayGenericCursorMove();
    ScrollHome(SecondsPerBox);
    return true;
}

void UIStorage::ChooseBox() {
    // Keys and taps alike: this card has nothing that a menu could offer.
    if (CurrentBox() == nullptr) return CreateBox();
    // The menu is for fingers only, so keys go straight in.
    if (ScreenInput::Confirm()) return HomeEnterBox();
    ShowMobileContext(Mode::HOME, UIContextMenuMobile::Placement::Left,
                      {{28, &UIStorage::HomeEnterBox}, {24, &UIStorage::RenameBox}, {30, &UIStorage::DeleteBox}});
}

// --- Setting up, renaming and taking away boxes

void UIStorage::CreateBox() {
    CURRENT_MODE = Mode::CONFIRMATION;
    SFX::PlayGenericSelect();
    const auto create = [this](const std::string& name) {
        // The current index was that of the card for a new box and is now that of the box just
        // added, so the new box is selected without moving.
        AllBoxes().push_back(std::make_shared<StorageSystem::Box>(Configuration::STORAGE_BOX_CAPACITY, name));
        LoadHomeBoxes(SecondsAfterChange);
    };
    // Holds its own copy of the other handler, as both run long after this method has returned.
    const auto askForName = [this, create] {
        CURRENT_MODE = Mode::TEXT_INPUT;
        dialogs_.AskName({.title = ShelfText(NewBoxTitle),
                          .defaultText = ShelfText(UsualBoxName),
                          .accepted = create,
                          .refused = [](const std::string& typed) { Log::Info("no? {}", typed); },
                          .then = BackTo(Mode::HOME).then});
    };
    // Yes leads on to the name, which sets its own mode; no goes back to the shelf.
    dialogs_.Ask(ShelfText(NewBoxQuestion), {.leadsTo = askForName}, BackTo(Mode::HOME));
}

void UIStorage::RenameBox() {
    const StorageSystem::BoxPtr box = CurrentBox();
    // The key for renaming also works on the card for a new box, where there is nothing to rename.
    if (box == nullptr) return;
    CURRENT_MODE = Mode::TEXT_INPUT;
    // Keeps the box itself and not its index, so the name goes to the box that was chosen.
    const auto rename = [this, box](const std::string& name) {
        box->SetName(name);
        LoadHomeBoxes(SecondsAfterChange);
    };
    // The stored name may have its markup escaped; the player should edit it as plain text.
    dialogs_.AskName({.title = ShelfText(RenameBoxTitle),
                      .defaultText = Markup::Unescape(box->GetName()),
                      .accepted = rename,
                      .then = BackTo(Mode::HOME).then});
}

// Where creatures live, the player is asked twice.
void UIStorage::DeleteBox() {
    const StorageSystem::BoxPtr box = CurrentBox();
    if (box == nullptr) return;
    CURRENT_MODE = Mode::CONFIRMATION;
    // Straight to the end, but only after the mode was set, because the closing line is a dialog
    // too.
    if (box->CountUnits() == 0) return FinishDeleting(box);
    // The second question, reached only through a yes to the first. Either no returns to the shelf
    // with nothing changed.
    const auto warn = [this, box] {
        dialogs_.Warn(WithCount(ResidentsQuestion, *box),
                      {.text = ShelfText(DeleteYes), .leadsTo = [this, box] { FinishDeleting(box); }},
                      BackTo(Mode::HOME, ShelfText(DeleteNo)));
    };
    dialogs_.Warn(Text::Replace(WithCount(DeleteQuestion, *box), "[name]", box->GetName()),
                  {.text = ShelfText(DeleteYes), .leadsTo = warn}, BackTo(Mode::HOME, ShelfText(DeleteNo)));
}

void UIStorage::FinishDeleting(const StorageSystem::BoxPtr& box) {
    // Worded before anything is removed: once the creatures are released, their number could no
    // longer be told.
    const std::string told = box->CountUnits() > 0 ? WithCount(ReleasedLine, *box) : ShelfText(DeletedLine);
    // Creatures are released while the box is still listed, and the cards are matched last, when
    // the list is already shorter. The handler's own copy of the pointer keeps the box alive after
    // it is erased.
    const auto remove = [this, box] {
        box->ReleaseAllUnits(*SaveData::current);
        std::erase(AllBoxes(), box);
        LoadHomeBoxes(SecondsAfterChange);
    };
    dialogs_.Tell(told, {.atOnce = remove, .then = BackTo(Mode::HOME).then});
}
