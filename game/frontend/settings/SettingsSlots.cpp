/*
 * Shows the save slots as cards, lets the player pick one, and saves the present game there or
 * loads the one it holds. Open prepares and animates the cards, and later sets the mode in which
 * UIMenuSettings::Update passes input on to Update here. A pick then goes to Save or Load, which
 * ask and report through the tab's dialogs, and the mode handed to a dialog leads back to the
 * cards. Slots are numbered from 1, whereas the card list and dataSlotIndex count from 0.
 */
#include "game/frontend/settings/SettingsSlots.h"

#include <algorithm>

#include "engine/tween/Tween.h"
#include "game/core/GameStrings.h"
#include "game/foundation/audio/SFX.h"
#include "game/foundation/input/ManagerInput.h"
#include "game/foundation/start/PhoneAccounts.h"
#include "game/frontend/settings/UIMenuSettings.h"
#include "game/frontend/StoryObstacle.h"
#include "game/save/format/SlotStorage.h"
#include "game/save/SaveData.h"
#include "game/ui/parts/Panel.h"
#include "game/ui/parts/ScreenInput.h"
#include "game/ui/UIMenu.h"
#include "game/ui/UIPrefabLoader.h"

namespace {

using Mode = UIMenuSettings::Mode;
using Activation = UITransformStateStorage::Activation;

constexpr const char* DataTexts = "ui-patch-1/data";

constexpr float CardScale = 0.85f, EmptyCardAlpha = 0.5f;
// Four cards start at 0.2, 0.26, 0.32 and 0.38 seconds and grow for 0.2 each, so the last is done
// at 0.58, just before input opens at 0.6.
constexpr double SecondsUntilCards = 0.2, SecondsUntilInput = 0.6;
constexpr double GrowSeconds = 0.2, SecondsBetweenCards = 0.06;
constexpr double CoverInSeconds = 0.3, CoverOutSeconds = 0.4, SecondsUntilSideReturns = 0.1;

}  // namespace

void SettingsSlots::Initialize() {
    if (!ui_submenu_save_slots.empty()) return;
    for (const Ref<Object>& placeholder : tab_.placeholder_slots) {
        auto* card = UIPrefabLoader::SpawnFromPlaceholder<WidgetSlotData>("ui-widget-slot-data", *placeholder,
                                                                          UIPrefabLoader::Placeholder::Stays);
        if (card == nullptr) return;
        card->Rect().SetScale(CardScale);
        ui_submenu_save_slots.push_back(card);
    }
}

// --- Opening and closing

void SettingsSlots::Open(Purpose purpose) {
    tab_.BeginPanel();
    RefreshDataSlots();
    // There is nothing to load from an empty page.
    for (int32_t slot = 1; slot <= static_cast<int32_t>(ui_submenu_save_slots.size()); ++slot) {
        // The alpha is only a look; Load refuses an empty slot by its own test.
        const bool isUsable = purpose == Purpose::Save || SaveData::DoesSaveDataExist(slot);
        Panel::Dim(ui_submenu_save_slots[static_cast<size_t>(slot - 1)]->Owner(), isUsable ? 1 : EmptyCardAlpha);
    }
    // The cursor starts on the slot of the present game: slotNumber 3 gives index 2, and 0 would
    // give -1 and is raised to 0.
    dataSlotIndex = std::clamp(SaveData::current->slotNumber - 1, 0, 3);
    RefreshDataSlotCursor();
    tab_.ui_submenu_save->SetActive(false);
    tab_.ui_state_hidden->RestoreTargets({tab_.ui_submenu_save_cover.Get()}, Activation::Deactivate);
    // ShowCards grows the cards from here up to CardScale, so they must be back at zero for every
    // opening.
    for (const Ref<WidgetSlotData>& card : ui_submenu_save_slots) card->Rect().SetScale(0);
    ShowCards();
    // BeginPanel left the mode at TRANSITIONING, so the cards get no input until this runs. The
    // mode also carries the purpose: Update reads it to choose between saving and loading.
    Tween::After(tab_, SecondsUntilInput, [this, purpose] {
        tab_.CURRENT_MODE = purpose == Purpose::Save ? Mode::SUBMENU_SAVE : Mode::SUBMENU_LOAD;
    });
}

void SettingsSlots::ShowCards() {
    Object& cover = *tab_.ui_submenu_save_cover;
    Sequence showing(tab_);
    showing.CallAt(SecondsUntilCards, [this, &cover] {
        tab_.ui_submenu_save->SetActive(true);
        cover.SetActive(true);
    });
    showing.Insert(SecondsUntilCards,
                   Tween::Move(cover, tab_.ui_state_showing->GetAnchoredPosition(cover), CoverInSeconds));
    double at = SecondsUntilCards;
    for (const Ref<WidgetSlotData>& card : ui_submenu_save_slots) {
        showing.Insert(at, Tween::Scale(card->Owner(), CardScale, GrowSeconds));
        at += SecondsBetweenCards;
    }
}

// EndPanel stops input through the mode, and HOME follows at 0.6 seconds, when the cover has
// finished its way of 0.4.
void SettingsSlots::Close() {
    tab_.EndPanel();
    Object& cover = *tab_.ui_submenu_save_cover;
    Panel::Leave(*tab_.ui_submenu_save);
    tab_.ui_state_showing->RestoreTargets({&cover}, Activation::Activate);
    Sequence closing(tab_);
    closing.Insert(0, Tween::Move(cover, tab_.ui_state_hidden->GetAnchoredPosition(cover), CoverOutSeconds));
    closing.CallAt(SecondsUntilSideReturns, [this] { tab_.ui_menu->SwitchRightCover(false); });
    closing.CallAt(SecondsUntilInput, [this] { tab_.CURRENT_MODE = Mode::HOME; });
}

// --- The cards

void SettingsSlots::RefreshDataSlots() {
    for (int32_t slot = 1; slot <= static_cast<int32_t>(ui_submenu_save_slots.size()); ++slot) RefreshDataSlot(slot);
}

void SettingsSlots::RefreshDataSlot(int32_t slot) {
    WidgetSlotData& card = *ui_submenu_save_slots[static_cast<size_t>(slot - 1)];
    const std::shared_ptr<SaveData> save = StoryObstacle::Read(slot);
    if (save != nullptr) {
        card.Populate(slot, *save);
    } else {
        card.Clear();
    }
}

void SettingsSlots::RefreshDataSlotCursor() {
    for (size_t i = 0; i < ui_submenu_save_slots.size(); ++i) {
        ui_submenu_save_slots[i]->SetHighlight(static_cast<int32_t>(i) == dataSlotIndex);
    }
}

// A tap moves the cursor and confirms in the same frame. With keys, a frame that moved the cursor
// ends there, so a press in it can't act on the new card.
void SettingsSlots::Update() {
    if (ScreenInput::Back()) return Close();
    const bool isTapped = TakeTap();
    if (!isTapped && MoveCursor()) return;
    if (!isTapped && !ManagerInput::ACTION_JUST_PRESSED()) return;
    tab_.CURRENT_MODE == Mode::SUBMENU_SAVE ? Save(dataSlotIndex + 1) : Load(dataSlotIndex + 1);
}

bool SettingsSlots::TakeTap() {
    const int tapped = ScreenInput::TappedOf(ui_submenu_save_slots);
    if (tapped < 0) return false;
    dataSlotIndex = tapped;
    RefreshDataSlotCursor();
    return true;
}

// The cursor stops at the ends: from index 3 of four cards a step of 1 gives 4, which is refused.
// After a false, Update still looks for the confirm key.
bool SettingsSlots::MoveCursor() {
    const int32_t to = dataSlotIndex + ScreenInput::ListStep();
    if (to == dataSlotIndex || to < 0 || to >= std::ssize(ui_submenu_save_slots)) return false;
    dataSlotIndex = to;
    SFX::PlayGenericCursorMove();
    RefreshDataSlotCursor();
    return true;
}

// --- Saving

void SettingsSlots::Save(int32_t slot) {
    SFX::Play("save-load");
    if (!SaveData::DoesSaveDataExist(slot)) return PerformSave(slot);
    const auto stored = SaveData::RetrieveSaveData(slot);
    UIMenuSettings::Question question{UIMenuSettings::Text(16), UIMenuSettings::Text(17), UIMenuSettings::Text(18),
                                      [this, slot] { PerformSave(slot); }, Mode::SUBMENU_SAVE};
    question.isWarning = slot != SaveData::current->slotNumber;  // another story lies there
    // PerformSave ends in a dialog of its own.
    question.leadsOn = true;
    if (stored != nullptr && !stored->HasErrors()) return tab_.Ask(std::move(question));

    // What can't be read now may be readable one day.
    const bool isNewer = stored != nullptr && stored->error_isFromNewerVersionOfTheGame;
    question.text = GameStrings::Get(DataTexts, 33);
    question.isWarning = true;
    // The warning is a copy with another text and action: its yes asks the second question, whose
    // yes saves. A no to either leads back to the cards with nothing written.
    UIMenuSettings::Question warning = question;
    warning.text = GameStrings::Get(DataTexts, isNewer ? 31 : 32);
    warning.action = [this, question] { tab_.Ask(question); };
    tab_.Ask(std::move(warning));
}

// The card is read again even after a failed write, so it shows what the slot holds now.
void SettingsSlots::PerformSave(int32_t slot) {
    tab_.CURRENT_MODE = Mode::PERFORMING_SAVE;
    const bool isWritten = SaveData::SaveCurrent(slot);
    RefreshDataSlot(slot);
    tab_.Tell(isWritten ? UIMenuSettings::Text(21) : SlotStorage::TextAboutFailure(), Mode::SUBMENU_SAVE);
}

// --- Loading

void SettingsSlots::Load(int32_t slot) {
    if (!SaveData::DoesSaveDataExist(slot)) return;
    tab_.CURRENT_MODE = Mode::PERFORMING_LOAD;
    // The game read here is the one that is checked and, after a yes, entered. The action keeps it
    // alive while the question is open, so nothing is read twice.
    const std::shared_ptr<SaveData> save = SaveData::RetrieveSaveData(slot);
    SFX::PlayGenericSelect();
    if (const std::string obstacle = StoryObstacle::Describe(save.get()); !obstacle.empty()) {
        SFX::PlayGenericBack();
        return tab_.Tell(obstacle, Mode::SUBMENU_LOAD);
    }
    tab_.Ask({.text = UIMenuSettings::Text(24),
              .yes = UIMenuSettings::Text(25),
              .no = UIMenuSettings::Text(26),
              .action = [this, save] { Enter(save); },
              .after = Mode::SUBMENU_LOAD,
              .leadsOn = true});
}

// The loaded game becomes the current one as soon as the player agrees, before the message is
// shown. Purchases are credited after that and before the map is entered.
void SettingsSlots::Enter(std::shared_ptr<SaveData> save) {
    SaveData::current = std::move(save);
    tab_.TellAndLeave(UIMenuSettings::Text(29), [this] {
        tab_.CURRENT_MODE = Mode::PERFORMING_LOAD_SCENE_EXIT;
        PhoneAccounts::link->creditPendingPurchases();
        tab_.exits.EnterMap();
    });
}
