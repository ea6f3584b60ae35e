/*
 * Runs an open box beside the party: opening and closing it, one cursor shared by both sides,
 * carrying creatures, and the commands on the creature under the cursor. UpdateBox reads the input
 * and hands it to a mover, a command or PickOrPlace; a change of side, of box or of what is
 * carried goes through Browse, which sets mode, cards, cells and hints anew. The cursor is held by
 * ui_team or, when that has none, by storageIndex_, and CursorPlace reads it back from there.
 * Animations, dialogs and text input put another mode into CURRENT_MODE, and their callbacks lead
 * back to browsing or to the shelf.
 */
#include <fmt/format.h>

#include <algorithm>
#include <limits>

#include "engine/core/Text.h"
#include "game/core/Configuration.h"
#include "game/core/GameStrings.h"
#include "game/core/Markup.h"
#include "game/foundation/audio/SFX.h"
#include "game/menus/storage/UIStorage.h"
#include "game/menus/team/PartyCare.h"
#include "game/save/SaveData.h"
#include "game/ui/parts/Panel.h"
#include "game/ui/parts/PoseChange.h"
#include "game/ui/parts/ScreenInput.h"

namespace {

constexpr const char* BoxTexts = "ui/storage";
constexpr int LastOneStaysLine = 35, ReleaseQuestion = 39, ReleaseYes = 40, ReleaseNo = 41, FarewellLine = 44,
              OnlyCompanionLine = 47, RenameTitle = 50;
constexpr const char* BoxHints = "ui-patch-1/storage";
// Slots are numbered row by row, so slot % 2 is the column: slot 3 is the right one of the second
// row.
constexpr int32_t PartyColumns = 2;
constexpr float RowLift = 80;  // a row counts as that much higher when the cursor comes over from the party
constexpr int32_t FirstLineBesideLastRow = 24;

}  // namespace

// --- Opening and closing a box

void UIStorage::HomeEnterBox() {
    // The place of a new box has no box to open, and LoadStorageSlots would read through a null
    // pointer.
    if (CurrentBox() == nullptr) return;
    CURRENT_MODE = Mode::TRANSITIONING;
    ScreenInput::ShowBackButton(0.3f);
    // The parts take their hidden pose before the canvas is turned on, so that the moves to
    // state_showing start from there.
    state_hidden->RestoreAllTargets(PoseChange::Activation::Activate);
    ui_canvas_box->SetActive(true);
    SFX::PlayGenericSelect();
    PoseChange(*this)
        .StateMove(*state_showing, {ui_team, ui_storage_window}, 0.35, 0.15)
        .StateMove(*state_showing, {headerTeam, headerStorage}, 0.35, 0.2)
        .DeactivateAt(0.65, {ui_canvas_home})
        .Insert(0, Tween::ScaleY(*homeBG, 0, 0.3))
        .CallAt(0.1,
                [this] {
                    // The cells have to be filled before Browse marks them; the other way round,
                    // LoadStorageSlots would throw the marks away along with the old cells.
                    LoadStorageSlots();
                    Browse({.index = 0});
                    // Browse has just set BROWSING_TEAM, which is too early: the opening runs on
                    // until 0.65, where that mode is set for good.
                    CURRENT_MODE = Mode::TRANSITIONING;
                })
        .CallAt(0.65, [this] { CURRENT_MODE = Mode::BROWSING_TEAM; });
}

void UIStorage::CloseCurrentBox() {
    CURRENT_MODE = Mode::TRANSITIONING;
    // The shelf has to be placed anew because the shoulder buttons may have changed
    // currentHomeBoxIndex_ while the box was open.
    ScrollHome(0);
    ui_canvas_home->SetActive(true);
    state_showing->RestoreAllTargets();
    PoseChange(*this)
        .StateMove(*state_hidden, {ui_team, ui_storage_window, headerTeam, headerStorage}, 0.4)
        .DeactivateAt(0.55, {ui_canvas_box})
        .Insert(0.15, Tween::ScaleY(*homeBG, 1, 0.3))
        .CallAt(0.55, [this] { CURRENT_MODE = Mode::HOME; });
    ScreenInput::ShowBackButton(0.3f);
}

// --- What it shows

UIStorage::Place UIStorage::CursorPlace() const {
    // The party's cursor decides. Browse keeps it at -1 while the cursor is in the box, and
    // storageIndex_ at -1 while it is on the party. A Place without a box lies in the party.
    const int32_t onParty = ui_team->GetCursorIndex();
    return onParty >= 0 ? Place{.index = onParty} : Place{CurrentBox(), storageIndex_};
}

// Puts the one cursor there. Mode, cards, cells and hints all follow from it and from what is being carried.
void UIStorage::Browse(const Place& cursor) {
    const bool isCarrying = swapInformation_.has_value();
    if (cursor.IsInParty()) {
        CURRENT_MODE = isCarrying ? Mode::BROWSING_TEAM_SWAP : Mode::BROWSING_TEAM;
    } else {
        CURRENT_MODE = isCarrying ? Mode::BROWSING_STORAGE_SWAP : Mode::BROWSING_STORAGE;
    }
    const Party& party = SaveData::current->party;
    ui_team->swappingInformation = {isCarrying, isCarrying ? swapInformation_->GetUnit() : nullptr};
    // The party slot from which something was picked up; -1 when it came from a box or nothing is
    // carried.
    ui_team->swapFocusIndex = isCarrying && swapInformation_->IsInParty() ? swapInformation_->index : -1;
    ui_team->Refresh(party, -1, WidgetContainerTeam::EmptySlots::Shown);
    ui_team->SetCursorIndex(cursor.IsInParty() ? cursor.index : -1);
    headerTeamLabel->SetText(
        fmt::format("{}  {} / {}", GameStrings::Get("ui/team", 1), party.units.size(), Party::MostUnits));
    // Set before RefreshStorageCursor, which selects the cell by it. No cell has the index -1, so
    // the box shows no cursor while the party has it.
    storageIndex_ = cursor.IsInParty() ? -1 : cursor.index;
    RefreshStorageCursor();
    ShowBottomBlocksForGroup();
    Panel::Show(*mobileSortButton, !isCarrying && Configuration::IsGameplayPlatformMobile());
}

// From its first line on.
void UIStorage::LoadStorageSlots() {
    const StorageSystem::BoxPtr box = CurrentBox();
    headerStorageLabel->SetText(Text::Upper(box->GetName()));
    ui_osa_storage->Data.clear();
    // Each entry of units gets a cell. The cell also keeps its box, by which RefreshStorageCursor
    // tells the same index in two boxes apart.
    for (int32_t i = 0; i < std::ssize(box->units); ++i) ui_osa_storage->Data.push_back({.index = i, .box = box});
    ui_osa_storage->NotifyChanged();
    ui_osa_storage->List().JumpTo(0);
    // A shoulder shows only where there is a neighbour: with three boxes, box 0 has just the right
    // one, box 1 both and box 2 just the left one. TurnToNeighbourBox keeps to the same bounds.
    boxLeftShoulder->SetActive(currentHomeBoxIndex_ > 0);
    boxRightShoulder->SetActive(currentHomeBoxIndex_ < std::ssize(SaveData::current->storage.boxes) - 1);
}

void UIStorage::RefreshStorageCursor() {
    const std::optional<Place>& carried = swapInformation_;
    for (OSA_ItemModel_UIStorage& cell : ui_osa_storage->Data) {
        cell.selected = cell.index == storageIndex_;
        // Marks where the carried creature came from. Cell 4 of one box stays unmarked when the
        // creature was picked up from cell 4 of another, and a place in the party matches no cell.
        cell.halfSelected = carried && carried->box == cell.box && carried->index == cell.index;
        // While something is carried, the cell under the cursor also shows what would be put down
        // there.
        cell.incomingChange = carried && cell.selected;
        cell.incomingChangeUnit = cell.incomingChange ? carried->GetUnit() : nullptr;
    }
    ui_osa_storage->NotifyChanged();
    ui_osa_storage->ScrollTo(storageIndex_);
}

void UIStorage::ShowBottomBlocksForGroup() {
    // The other commands are not offered while something is carried, just as UpdateBox skips
    // UpdateCommands then.
    if (swapInformation_) return SetHints({{"A", {BoxHints, 8}}, {"B", {BoxHints, 7}}});
    SetHints({{"MINUS", {BoxHints, 2}},
              {"PLUS", {BoxHints, 3}},
              {"X", {BoxHints, 4}},
              {"Y", {BoxHints, 5}},
              {"A", {BoxHints, 8}},
              {"B", {BoxHints, 7}}});
}

// --- The player's input

void UIStorage::UpdateBox() {
    // A call deals with one input at most, in this order: a tap, Confirm, the shoulders, the
    // commands, then Back or a step of the cursor. The shoulders work while something is carried,
    // so that it can be brought to another box.
    if (HandleMobileTapOnParty() || HandleMobileTapOnStorage()) return;
    if (ScreenInput::Confirm()) return PickOrPlace();
    if (TurnToNeighbourBox() || (!swapInformation_ && UpdateCommands())) return;
    if (!ScreenInput::Back()) return IsOnParty() ? MoveOnParty() : MoveInBox();
    SFX::PlayGenericBack();
    if (!swapInformation_) return CloseCurrentBox();
    // Picking up has only noted a place and moved nothing, so forgetting it is enough to cancel.
    // The box closes only on a further Back.
    swapInformation_.reset();
    Browse(CursorPlace());
}

// A tap counts as dealt with even on an empty slot, so UpdateBox reads no other input in the same
// call.
bool UIStorage::HandleMobileTapOnParty() {
    const int32_t slot = ui_team->CheckMobileTappedSlot();
    if (slot >= 0) TakeTap({.index = slot});
    return slot >= 0;
}

bool UIStorage::HandleMobileTapOnStorage() {
    const int32_t cell = ScreenInput::TappedRow(*ui_osa_storage, &OSA_ViewHolder_UIStorage::buttonBase);
    if (cell >= 0) TakeTap({CurrentBox(), cell});
    return cell >= 0;
}

// The menu opens on the other side than the creature that it is about.
void UIStorage::TakeTap(const Place& place) {
    // The cursor has to move first, since PickOrPlace and the commands in the menu find their
    // creature through CursorPlace. While something is carried, a tap puts it down at once,
    // without a menu; on an empty place it just moves the cursor.
    Browse(place);
    if (swapInformation_) return PickOrPlace();
    if (place.GetUnit() == nullptr) return;
    using Placement = UIContextMenuMobile::Placement;
    ShowMobileContext(CURRENT_MODE, place.IsInParty() ? Placement::Right : Placement::Left,
                      {{22, &UIStorage::PickOrPlace},
                       {23, &UIStorage::TriggerInfoScreen},
                       {24, &UIStorage::TriggerRenameScreen},
                       {11, &UIStorage::TriggerReleaseScreen}});
}

// What is being carried comes along.
bool UIStorage::TurnToNeighbourBox() {
    const bool right = ManagerInput::SHOULDER_RIGHT_JUST_PRESSED() || ScreenInput::Tapped(boxRightShoulder);
    const bool left = ManagerInput::SHOULDER_LEFT_JUST_PRESSED() || ScreenInput::Tapped(boxLeftShoulder);
    if (!right && !left) return false;
    // Right wins if both are pressed. Beyond the first or last box nothing changes, but the press
    // is still used up.
    const int32_t to = currentHomeBoxIndex_ + (right ? 1 : -1);
    if (to < 0 || to >= std::ssize(SaveData::current->storage.boxes)) return true;
    currentHomeBoxIndex_ = to;
    LoadStorageSlots();
    FetchResidents();
    // A cursor on the party stays there; one in the box goes to the first cell of the new box.
    Browse(IsOnParty() ? CursorPlace() : Place{CurrentBox(), 0});
    SFX::PlayGenericCursorMove();
    return true;
}

// True as soon as one of the buttons was pressed, even if there is no creature under the cursor
// and the command does nothing.
bool UIStorage::UpdateCommands() {
    if (ManagerInput::MINUS_JUST_PRESSED()) {
        TriggerReleaseScreen();
    } else if (ManagerInput::RPAD_JUST_PRESSED_Y()) {
        TriggerInfoScreen();
    } else if (ManagerInput::RPAD_JUST_PRESSED_X()) {
        TriggerRenameScreen();
    } else if (IsSortAskedFor()) {
        OpenSortMenu();
    } else {
        return false;
    }
    return true;
}

void UIStorage::MoveOnParty() {
    const int32_t from = ui_team->GetCursorIndex();
    const int step = ScreenInput::GridStep(PartyColumns);
    // A plain step of 1 would lead from slot 1 to slot 2, which is in the next row. At the right
    // edge it goes over to the box instead, and at the left edge a step of -1 is dropped.
    const bool isAtRightEdge = from % PartyColumns == PartyColumns - 1;
    if (step == 1 && isAtRightEdge) return JumpFromTeamToStorage();
    const Place to{.index = from + step};
    if (step == 0 || (step == -1 && from % PartyColumns == 0) || !to.Exists()) return;
    SFX::PlayGenericCursorMove();
    // Mode and hints stay the same within the party, so moving its cursor is enough and Browse is
    // not needed.
    ui_team->SetCursorIndex(to.index);
}

// Phones have fewer columns.
void UIStorage::MoveInBox() {
    const int columns = ui_osa_storage->List().perLine;
    const int step = ScreenInput::GridStep(columns);
    const int32_t line = storageIndex_ / columns, column = storageIndex_ % columns;
    if (step == -1 && column == 0) {
        const int32_t row = line == 0 ? 0 : line < FirstLineBesideLastRow ? 1 : 2;
        return Browse({.index = row * PartyColumns + 1});
    }
    const Place to{CurrentBox(), storageIndex_ + step};
    if (step == 0 || (step == 1 && column == columns - 1) || !to.Exists()) return;
    SFX::PlayGenericCursorMove();
    storageIndex_ = to.index;
    RefreshStorageCursor();
}

// To the first cell of the line that lies nearest.
void UIStorage::JumpFromTeamToStorage() {
    const Vec2 from = ui_team->GetCurrentSlotWidget()->Rect().WorldPosition();
    int32_t nearest = -1;
    float least = std::numeric_limits<float>::max();
    for (int i = 0; i < ui_osa_storage->VisibleCount(); ++i) {
        const OSA_ViewHolder_UIStorage* cell = ui_osa_storage->VisibleViews(i);
        // Only the first cell of each line is compared, and a view may be null.
        if (cell == nullptr || cell->ItemIndex % ui_osa_storage->List().perLine != 0) continue;
        // With the slot at height 300 and lines at 310 and 210, the distances are 90 and 10, so
        // the lower line is taken; without RowLift it would be the upper one.
        const float distance = std::abs(cell->root->Rect().WorldPosition().y + RowLift - from.y);
        if (distance >= least) continue;
        least = distance;
        nearest = cell->ItemIndex;
    }
    if (nearest >= 0) Browse({CurrentBox(), nearest});
}

// --- Carrying

// Empty places can be picked up too.
void UIStorage::PickOrPlace() {
    // The first call notes the place under the cursor, the second carries out the move from there
    // to here.
    Place cursor = CursorPlace();
    if (!cursor.Exists()) return;
    SFX::PlayGenericSelect();
    if (!swapInformation_) {
        swapInformation_ = cursor;
        return Browse(cursor);
    }
    // Carrying ends whatever the outcome, and it has to end before the Browse below, which would
    // otherwise show the creature as still being carried.
    const Place from = *std::exchange(swapInformation_, std::nullopt);
    const StorageMoves::Outcome outcome = StorageMoves::Move(from, cursor);
    // Who was sent beyond the party stands at its end.
    if (cursor.IsInParty() && (from.IsInParty() || outcome == StorageMoves::Outcome::Withdrawn)) {
        // Counted after the move. In a party of three, a creature put down on slot 5 leaves the
        // cursor on slot 2; the lower bound of 0 keeps the index from becoming negative.
        const auto last = static_cast<int32_t>(SaveData::current->party.units.size()) - 1;
        cursor.index = std::max(0, std::min(cursor.index, last));
    }
    Browse(cursor);
    const auto refuse = [this](const std::string& reason) {
        // Swaps in CONFIRMATION and hands the mode that Browse has just set to the reply, which
        // leads back to it. Called before Browse, the new mode would be overwritten.
        dialogs_.Tell(reason, BackTo(std::exchange(CURRENT_MODE, Mode::CONFIRMATION)));
    };
    if (outcome == StorageMoves::Outcome::OnlyCompanion) refuse(GameStrings::Get(BoxTexts, LastOneStaysLine));
    if (outcome == StorageMoves::Outcome::NobodyAlive) refuse(GameStrings::Get("ui/team", 30));
}

// --- The creature under the cursor

void UIStorage::TriggerInfoScreen() {
    const UnitPtr unit = CursorPlace().GetUnit();
    if (unit == nullptr) return;
    CURRENT_MODE = IsOnParty() ? Mode::INFORMATION_TEAM : Mode::INFORMATION_STORAGE;
    Panel::Appear(*informationScreen);
    ui_unit_info->Populate(unit, {.areHidden = true});
    SetHints({{"B", {BoxHints, 7}}});
}

void UIStorage::UpdateInformation() {
    if (!ScreenInput::Back()) return;
    Panel::Leave(*informationScreen);
    SFX::PlayGenericBack();
    // The cursor has not moved meanwhile, so its place is enough to find the browsing mode again.
    Browse(CursorPlace());
}

void UIStorage::TriggerRenameScreen() {
    const Place place = CursorPlace();
    const UnitPtr unit = place.GetUnit();
    if (unit == nullptr) return;
    CURRENT_MODE = Mode::TEXT_INPUT;
    const auto rename = [this, unit](const std::string& name) {
        PartyCare::Rename(*unit, name);
        // The creature may be on either side, so both are redrawn, with the cursor left where it
        // is.
        ui_team->Refresh(SaveData::current->party, ui_team->GetCursorIndex(), WidgetContainerTeam::EmptySlots::Shown);
        ui_osa_storage->NotifyChanged();
    };
    dialogs_.AskName(
        {.title = place.IsInParty() ? GameStrings::Get(BoxTexts, RenameTitle) : GameStrings::Get("ui/post-capture", 22),
         .defaultText = Markup::Unescape(unit->GetNickname()),
         .accepted = rename,
         .then = [this, place] { Browse(place); }});
}

void UIStorage::TriggerReleaseScreen() {
    const Place place = CursorPlace();
    const UnitPtr unit = place.GetUnit();
    if (unit == nullptr) return;
    // Keeps the mode from before the dialogs, so that a refusal or a "no" can lead back to it.
    const Mode before = std::exchange(CURRENT_MODE, Mode::CONFIRMATION);
    using Obstacle = PartyCare::Obstacle;
    // Only a creature in the party can meet an obstacle; one in a box goes straight to the
    // question.
    const Obstacle obstacle = place.IsInParty() ? PartyCare::FindObstacleToRelease(unit) : Obstacle::None;
    if (obstacle == Obstacle::OnlyCompanion)
        return dialogs_.Tell(GameStrings::Get(BoxTexts, OnlyCompanionLine), BackTo(before));
    if (obstacle == Obstacle::NobodyElseAlive) return dialogs_.Tell(GameStrings::Get("ui/team", 30), BackTo(before));

    const auto release = [this, place, unit] {
        if (place.IsInParty()) {
            PartyCare::Release(unit);
        } else {
            place.box->ReleaseUnit(place.index, *SaveData::current);
        }
        Browse(place);
        // The farewell is still on the screen, but Browse has set a browsing mode. Control goes
        // back to the player only with the second Browse, once the farewell is over.
        CURRENT_MODE = Mode::CONFIRMATION;
    };
    // Runs after a "yes". The release is handed to the farewell as atOnce, and the text is put
    // together before that, while the creature is still in its place.
    const auto sayFarewell = [this, unit, release, place] {
        dialogs_.Tell(PartyCare::TextAbout(*unit, BoxTexts, FarewellLine),
                      {.atOnce = release, .then = [this, place] { Browse(place); }});
    };
    dialogs_.Warn(PartyCare::TextAbout(*unit, BoxTexts, ReleaseQuestion),
                  {.text = GameStrings::Get(BoxTexts, ReleaseYes), .leadsTo = sayFarewell},
                  BackTo(before, GameStrings::Get(BoxTexts, ReleaseNo)));
}
