/*
 * Shows the player's profile card and lets the player change name, look and pet. CURRENT_MODE
 * decides who gets the input: the card, the page of bodies or a dialog, while TRANSITIONING shuts
 * it off during movements. Initialize must hand over the menu before Update does anything. Choices
 * are written to the save first, and then the card, the list and the map, if there is one, are
 * refreshed from it.
 */
#include "game/menus/profile/UIMenuProfile.h"

#include <algorithm>

#include "engine/core/Time.h"
#include "game/core/GameStrings.h"
#include "game/data/DatabaseAvatars.h"
#include "game/foundation/assets/Cache.h"
#include "game/foundation/audio/SFX.h"
#include "game/overworld/events/Entity.h"
#include "game/overworld/ManagerMap.h"
#include "game/save/SaveData.h"
#include "game/save/tables/DatabasePets.h"
#include "game/ui/parts/PoseChange.h"
#include "game/ui/parts/ScreenInput.h"
#include "game/ui/UIMenu.h"
#include "game/ui/widgets/BodyDisplay.h"

namespace {

using BodyCell = OSA_ItemModel_UIMenuProfileBody;

constexpr const char* ProfileTexts = "ui/profile";
constexpr const char* AvatarFolder = "_avatars/";
constexpr const char* PetFolder = "_pets/";
constexpr float SecondsBetweenPlaytimes = 0.5f;
constexpr float CoveredCardAlpha = 0.4f;
constexpr int BodyColumns = 3;

// Whoever follows the hero now is listed, whatever the story says.
std::optional<BodyCell> CellOf(const DatabasePets::Entry& pet, const SaveData& save) {
    // Other pets are listed even when the player lacks them; owning at least one of the pet's item
    // unlocks them.
    if (!pet.isPrimordial) {
        return BodyCell{.bodyID = PetFolder + pet.id, .isUnlocked = save.inventory.GetQuantity(pet.itemData) > 0};
    }
    // A primordial pet's body ID has no folder in front. ApplyPet stores that same ID in the save,
    // which is why this comparison finds it again.
    const bool isFollowing = save.petBody == pet.id;
    if (!isFollowing && !pet.isPrimordialVisible(&save)) return std::nullopt;
    return BodyCell{.bodyID = pet.id, .isUnlocked = isFollowing || pet.isPrimordialUnlocked(&save)};
}

}  // namespace

void UIMenuProfile::Declare(Fields<UIMenuProfile>& fields) {
    fields("ui_home", &UIMenuProfile::ui_home);
    fields("ui_change", &UIMenuProfile::ui_change);
    fields("group_home", &UIMenuProfile::group_home);
    fields("ui_home_buttons", &UIMenuProfile::ui_home_buttons).Count(HomeButtons, HomeButtons);
    fields("label_nickname", &UIMenuProfile::label_nickname);
    fields("label_playtime", &UIMenuProfile::label_playtime);
    fields("label_captured", &UIMenuProfile::label_captured);
    fields("label_reputation", &UIMenuProfile::label_reputation);
    fields("body_player", &UIMenuProfile::body_player);
    fields("body_pet", &UIMenuProfile::body_pet);
    fields("sprite_button_regular", &UIMenuProfile::sprite_button_regular);
    fields("sprite_button_highlighted", &UIMenuProfile::sprite_button_highlighted);
    fields("ui_state_visible", &UIMenuProfile::ui_state_visible);
    fields("ui_state_invisible", &UIMenuProfile::ui_state_invisible);
    fields("ui_osa_bodies", &UIMenuProfile::ui_osa_bodies);
    fields("_raycasterCanvas", &UIMenuProfile::_raycasterCanvas);
}

void UIMenuProfile::Initialize(UIMenu& parentMenu) {
    ui_menu = &parentMenu;
}

// --- The card

void UIMenuProfile::RefreshName() {
    label_nickname->SetText(SaveData::current->GetPlayerName());
}

void UIMenuProfile::UpdatePlaytime() {
    playtimeTimer_ += Time::Delta();
    if (playtimeTimer_ < SecondsBetweenPlaytimes) return;
    // Subtracting keeps the remainder, where a reset to 0 would let the display lag: two frames of
    // 0.3 seconds make 0.6, and 0.1 carries over.
    playtimeTimer_ -= SecondsBetweenPlaytimes;
    label_playtime->SetText(SaveData::current->ComputePlaytimeString());
}

void UIMenuProfile::RefreshProfileAvatarBodyDisplay() {
    BodyDisplay::ShowAvatar(*body_player, SaveData::current->playerBody);
}

void UIMenuProfile::RefreshProfilePetBodyDisplay() {
    BodyDisplay::Show(*body_pet, SaveData::current->petBody);
}

void UIMenuProfile::RefreshCursorHome() {
    for (int32_t i = 0; i < HomeButtons; ++i) {
        const bool isChosen = i == cursor_home_index_;
        ui_home_buttons[static_cast<size_t>(i)]->SetSprite(isChosen ? sprite_button_highlighted
                                                                    : sprite_button_regular);
    }
}

void UIMenuProfile::SetHomeUsable(bool isUsable) {
    // Update calls this every frame, so without the early return the fade would start over each
    // time.
    if (isUsable == group_home->IsInteractable()) return;
    group_home->SetInteractable(isUsable);
    Tween::Fade(*group_home, isUsable ? 1 : CoveredCardAlpha, 0.4);
}

void UIMenuProfile::ClearResources() {
    BodyDisplay::Clear(*body_player);
    for (const char* folder : {AvatarFolder, PetFolder}) Cache::ClearBodyFramesBeginningWith(folder);
}

// --- Opening and closing

void UIMenuProfile::Show() {
    const SaveData& save = *SaveData::current;
    // Blocks input until the card has arrived; the move takes 0.4 seconds, and the home mode
    // follows at 0.45.
    CURRENT_MODE = Mode::TRANSITIONING;
    SetHomeUsable(true);
    ui_menu->SetHeader("profile", ProfileTexts, 1);
    ui_menu->SetHints({{"A", {ProfileTexts, 2}}, {"B", {ProfileTexts, 3}}});
    Owner().SetActive(true);
    cursor_home_index_ = Avatar;
    RefreshCursorHome();
    RefreshName();
    label_playtime->SetText(save.ComputePlaytimeString());
    label_captured->SetText(fmt::format("{} / {}", save.GetTotalLumoranEverOwned(), DatabaseMonsters::data.size()));
    label_reputation->SetText(std::to_string(save.ComputeReputation()));
    RefreshProfileAvatarBodyDisplay();
    RefreshProfilePetBodyDisplay();
    PoseChange::Put(*ui_state_invisible, {ui_home});
    // The page of bodies may still be open from an earlier visit, so it is put away and switched
    // off before the card comes in.
    PoseChange::Put(*ui_state_invisible, {ui_change}, PoseChange::Activation::Deactivate);
    PoseChange(*this).StateMove(*ui_state_visible, {ui_home}, 0.4).CallAt(0.45, [this] { CURRENT_MODE = Mode::HOME; });
}

void UIMenuProfile::Hide() {
    // No later step sets another mode here, so input stays off until Show runs again.
    CURRENT_MODE = Mode::TRANSITIONING;
    SetHomeUsable(true);
    PoseChange::Put(*ui_state_visible, {ui_home});
    PoseChange(*this).StateMove(*ui_state_invisible, {ui_home}, 0.4).DeactivateAt(0.45, {Owner()});
    SFX::PlayGenericMenuClose();
}

// --- The player's input

void UIMenuProfile::Update() {
    // The menu is read below, so nothing runs before Initialize has set it.
    if (!ui_menu) return;
    UpdatePlaytime();
    if (CURRENT_MODE == Mode::TRANSITIONING || ui_menu->IsInputTaken()) return;
    SetHomeUsable(CURRENT_MODE == Mode::HOME);
    // A dialog that takes the frame keeps the same press from also reaching the page beneath it.
    if (dialogs_.UpdateControl()) return;
    CURRENT_MODE == Mode::HOME ? UpdateHome() : UpdateChangePage();
}

void UIMenuProfile::UpdateHome() {
    const int tapped = ScreenInput::TappedOf(ui_home_buttons);
    // A tap moves the cursor and, unless the player goes back in the same frame, opens that entry
    // at once, as confirming would.
    if (tapped >= 0) {
        cursor_home_index_ = tapped;
        RefreshCursorHome();
    }
    if (ScreenInput::Back()) {
        ui_menu->OnSubmenuProfileClosing();
        return Hide();
    }
    // The cursor moves only in frames with neither a tap nor a confirmation.
    if (tapped < 0 && !ScreenInput::Confirm()) return MoveHomeCursor();
    if (cursor_home_index_ == Name) return ChangeName();
    if (cursor_home_index_ == Pet) {
        ShowPetBodies();
        return OpenChangePage(Mode::CHOOSING_PET);
    }
    SFX::PlayGenericSelect();
    ShowAvatarBodies();
    OpenChangePage(Mode::CHOOSING_AVATAR);
}

// Look and name lie side by side, the pet below the look.
void UIMenuProfile::MoveHomeCursor() {
    const int32_t from = cursor_home_index_;
    // Right leads to the name and down to the pet from any button; left and up work only as the
    // way back to the look.
    if (ScreenInput::Right()) {
        cursor_home_index_ = Name;
    } else if (ScreenInput::Down()) {
        cursor_home_index_ = Pet;
    } else if ((from == Name && ScreenInput::Left()) || (from == Pet && ScreenInput::Up())) {
        cursor_home_index_ = Avatar;
    }
    if (cursor_home_index_ == from) return;
    SFX::PlayGenericCursorMove();
    RefreshCursorHome();
}

void UIMenuProfile::ChangeName() {
    // Any mode but HOME makes Update dim the card, so it stays covered until the dialog's end
    // restores HOME.
    CURRENT_MODE = Mode::CHANGING_NAME;
    const auto rename = [this](const std::string& name) {
        SaveData::current->playerName = name;
        RefreshName();
    };
    dialogs_.AskName({.title = GameStrings::Get(ProfileTexts, 21),
                      .defaultText = SaveData::current->playerName,
                      .accepted = rename,
                      .then = [this] { CURRENT_MODE = Mode::HOME; },
                      .secondsToShow = 0.35f,
                      .secondsToHide = 0.35f});
}

// --- Looks and pets

void UIMenuProfile::ShowAvatarBodies() {
    std::vector<BodyCell> cells;
    // The flag matters later: UpdateChangePage sends marked cells to ApplyAvatar and the others to
    // ApplyPet.
    for (const auto& [key, avatar] : DatabaseAvatars::data) cells.push_back({.bodyID = avatar.id, .isAvatar = true});
    ui_osa_bodies->SetItems(std::move(cells));
}

void UIMenuProfile::ShowPetBodies() {
    // The first cell stands for no pet. It must count as unlocked, or ApplyPet would refuse it;
    // its empty body ID then goes into the save.
    std::vector<BodyCell> cells{{.isEmpty = true, .isUnlocked = true}};
    for (const auto& [key, pet] : DatabasePets::data) {
        if (const std::optional<BodyCell> cell = CellOf(pet, *SaveData::current)) cells.push_back(*cell);
    }
    ui_osa_bodies->SetItems(std::move(cells));
}

// Brings in the page, whose cells the caller has already set. The wanted mode is held back until
// 0.45 seconds, so that no press reaches the list while it is moving.
void UIMenuProfile::OpenChangePage(Mode mode) {
    CURRENT_MODE = Mode::TRANSITIONING;
    PoseChange::Put(*ui_state_invisible, {ui_change});
    // Has to be called here, as Update returns before its own call while the mode is
    // TRANSITIONING.
    SetHomeUsable(false);
    PoseChange(*this)
        .Arrive(*ui_state_visible, {ui_change}, 0.4)
        .CallAt(0.1, [this] { SetChangeCursor(0); })
        .CallAt(0.45, [this, mode] { CURRENT_MODE = mode; });
    ScreenInput::ShowBackButton(0.3f);
}

void UIMenuProfile::CloseChangePage() {
    SFX::PlayGenericBack();
    // HOME returns at 0.45 seconds, together with the page being switched off and after its move
    // of 0.4 seconds.
    CURRENT_MODE = Mode::TRANSITIONING;
    PoseChange::Put(*ui_state_visible, {ui_change});
    SetHomeUsable(true);
    PoseChange(*this)
        .StateMove(*ui_state_invisible, {ui_change}, 0.4)
        .DeactivateAt(0.45, {ui_change})
        .CallAt(0.45, [this] { CURRENT_MODE = Mode::HOME; });
    ScreenInput::ShowBackButton(0.3f);
}

void UIMenuProfile::SetChangeCursor(int32_t index, std::function<void()> onDone) {
    // The index that the list answers with is kept, not the one asked for. A step of 3 from cell 7
    // asks for 10, even if there are only 8 cells.
    cursor_change_index_ = ui_osa_bodies->Select(index);
    const auto done = [this, onDone = std::move(onDone)] {
        _raycasterCanvas->SetTouchable(true);
        if (onDone) onDone();
    };
    // Must come before ScrollTo and done, since done turns touches on again; the other way round
    // they could stay off.
    _raycasterCanvas->SetTouchable(false);
    // When ScrollTo returns false it is taken that no scroll will report back, so done runs
    // straight away.
    if (!ui_osa_bodies->ScrollTo(cursor_change_index_, {.done = done})) done();
}

void UIMenuProfile::UpdateChangePage() {
    const int tapped = ScreenInput::TappedRow(*ui_osa_bodies, &OSA_ViewHolder_UIMenuProfileBodies::buttonBase);
    if ((tapped >= 0 || ScreenInput::Confirm()) && !ui_osa_bodies->Data.empty()) {
        // Input stops until the chosen cell has been scrolled to; the old mode is remembered for
        // the callback.
        const Mode mode = std::exchange(CURRENT_MODE, Mode::TRANSITIONING);
        return SetChangeCursor(tapped >= 0 ? tapped : cursor_change_index_, [this, mode] {
            // Restored before the cell is applied, because ApplyPet may switch to CONFIRMATION and
            // that must not be overwritten.
            CURRENT_MODE = mode;
            // SetChangeCursor has updated the cursor before this runs, so a tapped cell is found
            // here too.
            const BodyCell& cell = ui_osa_bodies->Data[static_cast<size_t>(cursor_change_index_)];
            cell.isAvatar ? ApplyAvatar(cell) : ApplyPet(cell);
        });
    }
    if (ScreenInput::Back()) return CloseChangePage();
    const int step = ScreenInput::GridStep(BodyColumns);
    if (step == 0) return;
    SFX::PlayGenericCursorMove();
    SetChangeCursor(cursor_change_index_ + step);
}

void UIMenuProfile::ApplyAvatar(const BodyCell& cell) {
    if (cell.bodyID.empty()) return;
    SaveData::current->playerBody = cell.bodyID;
    SaveData::current->RefreshPlayerGender();
    RefreshProfileAvatarBodyDisplay();
    ui_osa_bodies->NotifyChanged();
    // Entity 0 is the hero on the map. Its body is loaded with the folder in front, while the save
    // keeps the bare ID.
    if (Entity* hero = ManagerMap::instance ? ManagerMap::instance->GetEntityByID(0) : nullptr) {
        hero->LoadBody(AvatarFolder + cell.bodyID);
    }
    SFX::PlayGenericSelect();
}

void UIMenuProfile::ApplyPet(const BodyCell& cell) {
    if (!cell.isUnlocked) {
        // CONFIRMATION lasts until the message is answered, then the pet page goes on. The save is
        // left untouched.
        CURRENT_MODE = Mode::CONFIRMATION;
        return dialogs_.Tell(GameStrings::Get(ProfileTexts, 18),
                             {.then = [this] { CURRENT_MODE = Mode::CHOOSING_PET; }});
    }
    // Written before the refreshes, since the card's pet display reads the body from the save.
    SaveData::current->petBody = cell.bodyID;
    RefreshProfilePetBodyDisplay();
    ui_osa_bodies->NotifyChanged();
    if (ManagerMap::instance) ManagerMap::instance->pet.RefreshPet();
    SFX::PlayGenericSelect();
}
