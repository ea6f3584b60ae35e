/*
 * Shows one of two lists with the details of its selected row, and animates the change between
 * them. LoadCategory sets category_, fills that page's list and calls RefreshCursor, which selects
 * a row and passes its entry to ShowEntry or ShowQuest. Show, Hide and the two turning methods are
 * timed sequences that set CURRENT_MODE to TRANSITIONING, and Update ignores input until a
 * callback near the end sets a home mode. Initialize has to come before Show and Update, as both
 * use ui_menu untested.
 */
#include "game/menus/journal/UIMenuJournal.h"

#include <algorithm>

#include "game/core/Configuration.h"
#include "game/core/GameStrings.h"
#include "game/foundation/assets/Cache.h"
#include "game/foundation/assets/ReadAhead.h"
#include "game/foundation/audio/SFX.h"
#include "game/menus/QuestProgress.h"
#include "game/menus/RewardSlots.h"
#include "game/save/SaveData.h"
#include "game/ui/parts/PoseChange.h"
#include "game/ui/parts/ScreenInput.h"
#include "game/ui/UIMenu.h"
#include "game/ui/widgets/BodyDisplay.h"

namespace {

constexpr const char* JournalTexts = "ui/journal";
constexpr float PhoneJournalRowHeight = 135;
// Compared with the quest's id: 499 gets the ordinary type sprite, 500 the special one.
constexpr int32_t FirstSpecialQuest = 500;

}  // namespace

void UIMenuJournal::Declare(Fields<UIMenuJournal>& fields) {
    fields("ui_list_main", &UIMenuJournal::ui_list_main);
    fields("ui_details_main", &UIMenuJournal::ui_details_main);
    fields("ui_list_quests", &UIMenuJournal::ui_list_quests);
    fields("ui_details_quest", &UIMenuJournal::ui_details_quest);
    fields("ui_L", &UIMenuJournal::ui_L);
    fields("ui_R", &UIMenuJournal::ui_R);
    fields("ui_button_main", &UIMenuJournal::ui_button_main);
    fields("ui_button_quests", &UIMenuJournal::ui_button_quests);
    fields("ui_state_visible", &UIMenuJournal::ui_state_visible);
    fields("ui_state_invisible", &UIMenuJournal::ui_state_invisible);
    fields("ui_mobile_state_visible", &UIMenuJournal::ui_mobile_state_visible);
    // This list and the next two are indexed with a bool further down, so entries 0 and 1 must
    // both exist.
    fields("sprites_buttons", &UIMenuJournal::sprites_buttons).Count(2, 2);
    fields("sprites_categories", &UIMenuJournal::sprites_categories).Count(2, 2);
    fields("sprites_quest_type", &UIMenuJournal::sprites_quest_type).Count(2, 2);
    fields("ui_osa_main", &UIMenuJournal::ui_osa_main);
    fields("ui_osa_sidequests", &UIMenuJournal::ui_osa_sidequests);
    fields("ui_label_main_title", &UIMenuJournal::ui_label_main_title);
    fields("ui_label_main_description", &UIMenuJournal::ui_label_main_description);
    fields("ui_label_quest_title", &UIMenuJournal::ui_label_quest_title);
    fields("ui_label_quest_summary", &UIMenuJournal::ui_label_quest_summary);
    fields("ui_label_quest_objective", &UIMenuJournal::ui_label_quest_objective);
    fields("ui_journal_picture_display", &UIMenuJournal::ui_journal_picture_display);
    fields("ui_quest_body_display", &UIMenuJournal::ui_quest_body_display);
    fields("rewardsContainer", &UIMenuJournal::rewardsContainer);
    fields("rewardSlots", &UIMenuJournal::rewardSlots);
}

void UIMenuJournal::Initialize(UIMenu& parentMenu) {
    ui_menu = &parentMenu;
    if (!Configuration::IsGameplayPlatformMobile()) return;
    for (ListView* list : {&ui_osa_main->List(), &ui_osa_sidequests->List()}) {
        // The row and the button inside it are sized separately, so both need the phone's height.
        list->rowTemplate->Rect().SetHeight(PhoneJournalRowHeight);
        list->rowTemplate->Find("button")->Rect().SetHeight(PhoneJournalRowHeight);
    }
}

// --- Opening and closing

void UIMenuJournal::Prefetch(ReadAhead& into) const {
    const auto entries = DatabaseJournal::GetAvailableEntries(*SaveData::current);
    // Show opens the story with the cursor on row 0, which is the front entry, so this is the
    // first picture needed. With no entries there is nothing to fetch.
    if (!entries.empty()) into.FetchPicture(fmt::format("pictures-journal/{}", entries.front()->journalID));
}

const UITransformStateStorage& UIMenuJournal::ShownButtonPose() const {
    // Just the two page buttons have a pose of their own on phones; the other parts use
    // ui_state_visible on each platform.
    return Configuration::IsGameplayPlatformMobile() ? *ui_mobile_state_visible : *ui_state_visible;
}

void UIMenuJournal::ShowHints(Category category) {
    const UIVisor::BlockDefinition toQuests{"R", {JournalTexts, 6}}, toStory{"L", {JournalTexts, 5}};
    // The first hint names the shoulder button that Update accepts on this page: R leads from the
    // story to the quests, L leads back.
    ui_menu->SetHints({category == Story ? toQuests : toStory,
                       {"UP", {JournalTexts, 2}},
                       {"DOWN", {JournalTexts, 3}},
                       {"B", {JournalTexts, 4}}});
}

void UIMenuJournal::Show() {
    CURRENT_MODE = Mode::TRANSITIONING;
    ui_menu->SetHeader("journal", JournalTexts, 1);
    ShowHints(Story);
    Owner().SetActive(true);
    // This activates the targets of the pose, so the quest windows have to be switched off after
    // it, not before.
    ui_state_invisible->RestoreAllTargets(PoseChange::Activation::Activate);
    PoseChange::Deactivate({ui_list_quests, ui_details_quest});
    PoseChange opening(*this);
    for (Object* button : {&ui_button_main->Owner(), &ui_button_quests->Owner()}) {
        opening.Insert(0, Tween::Scale(*button, ShownButtonPose().GetScale(*button), 0.4));
    }
    // The story is loaded at 0.1 seconds, while the windows are still coming in. The last moves
    // end at 0.55 (0.15 + 0.4 and 0.2 + 0.35), and input opens at 0.6.
    opening.Arrive(*ui_state_visible, {ui_list_main}, 0.4)
        .Arrive(*ui_state_visible, {ui_details_main}, 0.4, 0.15)
        .StateMove(ShownButtonPose(), {ui_button_main, ui_button_quests}, 0.4)
        .StateMove(*ui_state_visible, {ui_L, ui_R}, 0.35, 0.2)
        .CallAt(0.1, [this] { LoadCategory(Story); })
        .CallAt(0.6, [this] { CURRENT_MODE = Mode::HOME_MAIN; });
    ScreenInput::ShowBackButton(0.3f);
}

// Whichever page is open leaves the way the story came.
void UIMenuJournal::Hide() {
    CURRENT_MODE = Mode::TRANSITIONING;
    // The quest windows are sent to the hidden positions of the story's windows, with the same
    // timing, so this works without asking which page is open. The last move ends at 0.35, before
    // the page is deactivated at 0.45.
    PoseChange(*this)
        .StateMove(*ui_state_invisible, {ui_details_main, ui_button_main, ui_button_quests}, 0.25)
        .StateMove(*ui_state_invisible, {ui_list_main}, 0.25, 0.1)
        .StateMove(*ui_state_invisible, {ui_L, ui_R}, 0.2, 0.15)
        .DeactivateAt(0.45, {Owner()})
        .Insert(0, Tween::Move(*ui_details_quest, ui_state_invisible->GetAnchoredPosition(*ui_details_main), 0.25))
        .Insert(0.1, Tween::Move(*ui_list_quests, ui_state_invisible->GetAnchoredPosition(*ui_list_main), 0.25))
        .CallAt(0.45, [this] { ShowPicture(nullptr); });
    SFX::PlayGenericMenuClose();
}

void UIMenuJournal::TurnToQuests() {
    CURRENT_MODE = Mode::TRANSITIONING;
    ShowHints(Quests);
    SFX::PlayGenericCursorMove();
    PoseChange::Put(*ui_state_invisible, {ui_list_quests, ui_details_quest});
    PoseChange::Put(*ui_state_visible, {ui_list_main, ui_details_main});
    // The old page leaves to the left while the new one comes in, overlapping from 0.2 seconds.
    // The last arrival ends at 0.65, so the old windows can be switched off and input opened at
    // 0.7.
    PoseChange(*this)
        .SlideAway({-1, 0}, {ui_list_main}, 0.35)
        .SlideAway({-1, 0}, {ui_details_main}, 0.35, 0.1)
        .Arrive(*ui_state_visible, {ui_list_quests}, 0.35, 0.2)
        .Arrive(*ui_state_visible, {ui_details_quest}, 0.35, 0.3)
        .DeactivateAt(0.7, {ui_list_main, ui_details_main})
        .CallAt(0.1, [this] { LoadCategory(Quests); })
        .CallAt(0.7, [this] {
            // Cleared after the story's details have slid out, so the picture doesn't vanish from
            // a window still in view.
            ShowPicture(nullptr);
            CURRENT_MODE = Mode::HOME_SIDEQUESTS;
        });
}

void UIMenuJournal::TurnToStory() {
    CURRENT_MODE = Mode::TRANSITIONING;
    ShowHints(Story);
    SFX::PlayGenericCursorMove();
    PoseChange::Activate({ui_list_main, ui_details_main});
    PoseChange::Put(*ui_state_visible, {ui_list_quests, ui_details_quest});
    // Mirrors TurnToQuests: the page leaves to the right, details before list. Loading the story
    // selects row 0, which also brings back the picture that TurnToQuests cleared.
    PoseChange(*this)
        .SlideAway({1, 0}, {ui_details_quest}, 0.35)
        .SlideAway({1, 0}, {ui_list_quests}, 0.35, 0.1)
        .Arrive(*ui_state_visible, {ui_details_main}, 0.35, 0.2)
        .Arrive(*ui_state_visible, {ui_list_main}, 0.35, 0.3)
        .DeactivateAt(0.7, {ui_list_quests, ui_details_quest})
        .CallAt(0.1, [this] { LoadCategory(Story); })
        .CallAt(0.7, [this] { CURRENT_MODE = Mode::HOME_MAIN; });
}

// --- The lists

void UIMenuJournal::LoadCategory(Category category) {
    // Has to be set before RefreshCursor, which chooses the list by it. The comparisons below
    // serve as indexes: for Story the main button gets sprite 1 and the quest button sprite 0.
    category_ = category;
    ui_button_main->SetSprite(sprites_categories[category == Story]);
    ui_button_quests->SetSprite(sprites_categories[category == Quests]);
    category == Story ? LoadStory() : LoadQuests();
    RefreshCursor(0);
}

void UIMenuJournal::LoadStory() {
    auto& rows = ui_osa_main->Data;
    rows.clear();
    for (const DatabaseJournal::Entry* entry : DatabaseJournal::GetAvailableEntries(*SaveData::current)) {
        // True for the first row alone, as the list is empty only before the first push. Three
        // entries get the sprites 1, 0, 0.
        const bool isNewest = rows.empty();
        rows.push_back({.entry = entry, .buttonSprite = sprites_buttons[isNewest]});
    }
}

void UIMenuJournal::LoadQuests() {
    auto& rows = ui_osa_sidequests->Data;
    rows.clear();
    for (const auto& [id, quest] : DatabaseQuests::data) {
        // Rows keep pointers to the database's own entries, so these must outlive the list's data.
        rows.push_back({.entry = &quest,
                        .buttonSprite = sprites_buttons[ProgressOf(&quest) == QuestProgress::Completed],
                        .typeSprite = sprites_quest_type[id >= FirstSpecialQuest]});
    }
    // Groups the quests by the order of the QuestProgress values. Being stable, the sort keeps the
    // database's order within each group.
    std::ranges::stable_sort(rows, {}, [](const auto& row) { return ProgressOf(row.entry); });
}

void UIMenuJournal::RefreshCursor(int32_t index) {
    const auto select = [this, index](auto& list) {
        cursorIndex_ = list.Select(index);
        // Select returns the index it settled on, and that one is kept and read, not the one asked
        // for. If ScrollTo returns false, no row is read and the null entry brings up the
        // placeholder texts.
        return list.ScrollTo(cursorIndex_) ? list.Data[static_cast<size_t>(cursorIndex_)].entry : nullptr;
    };
    category_ == Story ? ShowEntry(select(*ui_osa_main)) : ShowQuest(select(*ui_osa_sidequests));
}

// --- The entry under the cursor

void UIMenuJournal::ShowPicture(const SpritePtr& picture) {
    ui_journal_picture_display->SetSprite(picture);
    ui_journal_picture_display->SetEnabled(picture != nullptr);
}

void UIMenuJournal::ShowEntry(const DatabaseJournal::Entry* entry) {
    ui_label_main_title->SetText(entry ? entry->GetLocalizedTitle() : GameStrings::Get(JournalTexts, 10));
    ui_label_main_description->SetText(entry ? entry->GetLocalizedSummary() : GameStrings::Get(JournalTexts, 11));
    ShowPicture(entry ? entry->GetJournalPicture() : nullptr);
}

void UIMenuJournal::ShowQuest(const DatabaseQuests::Entry* quest) {
    const auto* objective = quest ? quest->GetCurrentObjective(*SaveData::current) : nullptr;
    // An objective can exist only if the quest does, so testing it first also guards the access to
    // the rewards.
    rewardsContainer->SetActive(objective != nullptr && !quest->rewards.empty());
    // Covers both no quest and a quest without a current objective. Texts and body are all
    // replaced, so nothing of the row shown before stays behind.
    if (objective == nullptr) {
        ui_label_quest_title->SetText(GameStrings::Get(JournalTexts, 17));
        ui_label_quest_summary->SetText(GameStrings::Get(JournalTexts, 18));
        ui_label_quest_objective->SetText(GameStrings::Get(JournalTexts, 19));
        return BodyDisplay::Clear(*ui_quest_body_display);
    }
    ui_label_quest_title->SetText(quest->GetLocalizedTitle());
    ui_label_quest_summary->SetText(quest->GetLocalizedSummary());
    ui_label_quest_objective->SetText(objective->GetLocalizedText());
    BodyDisplay::Show(*ui_quest_body_display, quest->body, {quest->direction, quest->cyclic});
    RewardSlots::Show(rewardSlots, *quest);
}

// --- The player's input

int UIMenuJournal::FindTappedRow() const {
    // Asks the list of the loaded page alone. Update takes a negative result as no tap.
    if (category_ == Story) return ScreenInput::TappedRow(*ui_osa_main, &OSA_ViewHolder_UIMenuJournalMain::buttonBase);
    return ScreenInput::TappedRow(*ui_osa_sidequests, &OSA_ViewHolder_UIMenuJournalQuests::buttonBase);
}

void UIMenuJournal::Update() {
    if (CURRENT_MODE == Mode::TRANSITIONING || ui_menu->IsInputTaken()) return;
    if (ScreenInput::Back()) {
        // The menu is told first, and then the page starts to slide out.
        ui_menu->OnSubmenuJournalClosing();
        return Hide();
    }
    const int step = ScreenInput::ListStep();
    const int tapped = FindTappedRow();
    if (step != 0 || tapped >= 0) {
        SFX::PlayGenericCursorMove();
        // A step wins over a tap in the same frame: with the cursor on 2, a step of 1 and a tap on
        // row 5 lead to 3. Pages turn only in a frame with neither.
        RefreshCursor(step != 0 ? cursorIndex_ + step : tapped);
    } else if (category_ == Story) {
        if (ManagerInput::SHOULDER_RIGHT_JUST_PRESSED() || ScreenInput::Tapped(ui_button_quests)) TurnToQuests();
    } else if (ManagerInput::SHOULDER_LEFT_JUST_PRESSED() || ScreenInput::Tapped(ui_button_main)) {
        TurnToStory();
    }
}
