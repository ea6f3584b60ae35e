/*
 * Shows the save slots as cards and leads from them into a story, a new game, a deletion, the
 * cloud or back to the title. Show builds the cards and reads the slots, then opens the screen out
 * of the dark or within an evening that goes on. From then on currentMode decides who gets the
 * input in Update: the cards, a dialog, the mode selection or the rating prompt. FadeOut and the
 * way to the cloud set TRANSITIONING first, so that no further choice comes between. Dialogs that
 * lead nowhere return through Browse.
 */
#include "game/frontend/UIData.h"

#include "engine/core/Time.h"
#include "engine/graphics/PicturesArrive.h"
#include "engine/scene/World.h"
#include "engine/tween/Tween.h"
#include "game/core/Configuration.h"
#include "game/core/GameStrings.h"
#include "game/core/Switches.h"
#include "game/foundation/audio/SFX.h"
#include "game/foundation/input/ManagerInput.h"
#include "game/foundation/start/PhoneAccounts.h"
#include "game/frontend/SafeMode.h"
#include "game/frontend/SharedEvening.h"
#include "game/frontend/StoryObstacle.h"
#include "game/frontend/TestStory.h"
#include "game/save/format/OwnRules.h"
#include "game/save/SaveData.h"
#include "game/ui/MobileButtonController.h"
#include "game/ui/parts/Panel.h"
#include "game/ui/parts/ScreenInput.h"
#include "game/ui/UIPrefabLoader.h"

namespace {

using Direction = ManagerInput::Direction;

constexpr const char* Hints = "ui/loadscreen";
constexpr const char* Texts = "ui/data";
constexpr const char* NewerTexts = "ui-patch-1/data";
constexpr const char* ContextTexts = "ui-patch-114/context-menu";
constexpr int32_t TestSlot = 3;
constexpr int32_t LongestCode = 12;
constexpr int VisorOrder = 200;
constexpr float CardScale = 0.95f;
constexpr float SecondsToHold = 10;  // until safe mode is offered
constexpr double FadeSeconds = 0.5;
constexpr double SecondsAfterFade = 0.3;
constexpr double SecondsOfAppearance = 0.4;
constexpr double LongestWaitInTheDark = 0.7;

// Where the screen opens. Whoever gives up a new story comes back to its page, not to another one's story.
int32_t firstCursorIndex = 0;

// For how long something has been held; nothing once it is released.
void Count(float& seconds, bool isHeld) {
    seconds = isHeld ? seconds + Time::Delta() : 0;
}

bool HasSeenCustomMode(const std::shared_ptr<SaveData>& save) {
    // An empty slot has no save and counts as nothing earned.
    return save && OwnRules::AreEarnedIn(*save);
}

}  // namespace

void UIData::Declare(Fields<UIData>& fields) {
    fields("placeholderSlots", &UIData::placeholderSlots).Count(4, 4);
    fields("fader", &UIData::fader);
    // Scenes may do without music, so it is checked before each use below.
    fields("music", &UIData::music).Optional();
    fields("headerIcon", &UIData::headerIcon);
}

// --- Opening

void UIData::Show() {
    fader->Cover();
    CreateCards();
    // Taking the remembered card also sets it back to 0, so it holds for one opening.
    cursorIndex = std::exchange(firstCursorIndex, 0);
    const auto saves = RefreshSlots();
    // Needs the saves that were just read: one story that has earned its own rules is enough to
    // offer them for new games in any slot.
    shouldAllowModeSelection_ = Configuration::IsCustomModePossibleOnThisPlatform() &&
                                (OwnRules::AreRemembered() || std::ranges::any_of(saves, HasSeenCustomMode));
    // There is no visor yet, so this sets the highlight alone; OpenVisor adds the hints later.
    RefreshCursor();
    // Has to come before the choice below, since StayInEvening lets the cloud button appear
    // together with the cards.
    if (Configuration::IsGameplayPlatformMobile()) OfferCloud();
    const SharedEvening* evening = music ? music->Owner().Get<SharedEvening>() : nullptr;
    if (evening != nullptr && evening->goesOn) {
        StayInEvening();
    } else {
        // Kept, because Update takes no input while this routine runs.
        unveiling_ = Start(Unveil());
    }
}

// Nobody sees the evening put itself together, nor chooses anything in the dark.
Routine UIData::Unveil() {
    Tween::After(*this, LongestWaitInTheDark, [] {});  // until it ends, the screen counts as moving
    co_await NextFrame();
    co_await PicturesArrive(LongestWaitInTheDark);
    fader->FadeIn(SecondsOfAppearance);
    Begin();
}

// Back from the cloud, only the cards are new.
void UIData::StayInEvening() {
    // Show has covered the screen already. Here the cover is taken away at once instead of fading,
    // so the evening isn't interrupted.
    fader->Owner().SetActive(false);
    // The cards were spawned under the parent of their placeholders, so they appear with it.
    Panel::Appear(*placeholderSlots.front()->Parent());
    if (shortcutCloud_) Panel::Appear(*shortcutCloud_);
    Begin();
}

void UIData::Begin() {
    OpenVisor();
    if (Configuration::IsGameplayPlatformMobile()) ConsiderRating();
}

void UIData::OpenVisor() {
    visor_ = UIPrefabLoader::Spawn<UIVisor>("ui-visor", &Owner());
    visor_->Show();
    visor_->SetHeader("shop", Hints, 1);
    visor_->SetSortingOrder(VisorOrder);
    for (const Ref<Object>& icon : visor_->topHeaders) {
        // Follows SetHeader, which has set up the header by then. Icons that are inactive or have
        // no image are passed over.
        if (Image* display = icon->IsActive() ? icon->Get<Image>() : nullptr) display->SetSprite(headerIcon);
    }
    RefreshHints();
}

void UIData::CreateCards() {
    for (size_t i = 0; i < slots_.size(); ++i) {
        Object& placeholder = *placeholderSlots[i];
        slots_[i] = UIPrefabLoader::Spawn<WidgetSlotData>("ui-widget-slot-data", placeholder.Parent());
        slots_[i]->Rect().SetPosition(placeholder.Rect().Position());
        slots_[i]->Rect().SetScale(CardScale);
    }
}

std::array<UIData::SavePtr, 4> UIData::RefreshSlots() {
    std::array<SavePtr, 4> saves;
    for (size_t i = 0; i < slots_.size(); ++i) {
        // Cards are counted from 0 and slots from 1.
        const auto slot = static_cast<int32_t>(i) + 1;
        saves[i] = StoryObstacle::Read(slot);
        saves[i] ? slots_[i]->Populate(slot, *saves[i]) : slots_[i]->Clear();
    }
    return saves;
}

void UIData::OfferCloud() {
    shortcutCloud_ = PhoneServices::link->createCloudShortcut(Owner(), [this] { CloudShortcutPressed(); });
}

void UIData::ConsiderRating() {
    // The mode changes only if a prompt came back, since otherwise nothing would ever close it and
    // the cards would get no more input. Closing it gives the input back to them.
    ratingScreen_ = PhoneServices::link->considerRating(Owner(), [this] { currentMode = Mode::NONE; });
    if (ratingScreen_) currentMode = Mode::RATING;
}

void UIData::RefreshCursor() {
    for (size_t i = 0; i < slots_.size(); ++i) slots_[i]->SetHighlight(static_cast<int32_t>(i) == cursorIndex);
    RefreshHints();
}

void UIData::RefreshHints() {
    if (!visor_) return;  // it is still dark
    if (currentMode == Mode::CONFIRMATION) return visor_->ClearBottomBlocks();
    // The hint for X, which deletes, is left out on an empty slot, where TriggerDeleteOnCursor
    // does nothing.
    if (IsCurrentSlotFilled())
        return visor_->SetBottomBlocks({{"X", {Hints, 7}}, {"A", {Hints, 5}}, {"B", {Hints, 6}}});
    visor_->SetBottomBlocks({{"A", {Hints, 4}}, {"B", {Hints, 6}}});
}

bool UIData::IsCurrentSlotFilled() const {
    return SaveData::DoesSaveDataExist(CurrentSlot());
}

// --- The player's input

void UIData::Update() {
    // Besides keeping choices out of the dark, this makes sure that visor_ is there: FadeOut uses
    // it without asking.
    if (unveiling_.IsRunning()) return;
    const bool areShouldersHeld =
        ManagerInput::SHOULDER_LEFT_IS_PRESSING() && ManagerInput::SHOULDER_RIGHT_IS_PRESSING();
    // Counted before the modes are told apart, so the time goes on in a dialog as well.
    Count(timePressingLR_, areShouldersHeld);
    if (currentMode == Mode::NONE) {
        UpdateBrowsing(timePressingLR_ >= SecondsToHold);
    } else if (currentMode == Mode::CONFIRMATION || currentMode == Mode::MOBILE_CONTEXT) {
        ui_confirmation_.UpdateControl();
    } else if (currentMode == Mode::SHOWING_MODE_SELECTION && ui_modeSelection_) {
        ui_modeSelection_->UpdateControl();
    } else if (currentMode == Mode::RATING && ratingScreen_) {
        ratingScreen_->UpdateControl();
    }
    if (Configuration::DEBUG_ALLOW_SHORTCUTS) TakeDeveloperChord(areShouldersHeld);
}

void UIData::UpdateBrowsing(bool wantsSafeMode) {
    // A tap uses up the frame, so that the same touch isn't read as a button below.
    if (Configuration::IsGameplayPlatformMobile() && TakeTaps()) return;
    // Holding both shoulders for ten seconds loads without a press. It is asked first, so a press
    // of the action button in that same frame still leads to safe mode.
    if (wantsSafeMode || ManagerInput::ACTION_JUST_PRESSED()) {
        TriggerLoadOnCursor(wantsSafeMode ? LoadKind::Safe : LoadKind::Normal);
    } else if (ManagerInput::RPAD_JUST_PRESSED_X()) {
        TriggerDeleteOnCursor();
    } else if (ManagerInput::BACK_JUST_PRESSED()) {
        ReturnToTitle();
    } else if (ManagerInput::DPAD_JUST_PRESSED(Direction::Down)) {
        MoveCursor(1);
    } else if (ManagerInput::DPAD_JUST_PRESSED(Direction::Up)) {
        MoveCursor(-1);
    }
}

// A tap comes in the frame in which the finger leaves the card, so the time for which it was held still counts then.
bool UIData::TakeTaps() {
    for (size_t i = 0; i < slots_.size(); ++i) {
        if (!MobileButtonController::WasTapped(slots_[i])) continue;
        cursorIndex = static_cast<int32_t>(i);
        RefreshCursor();
        IsCurrentSlotFilled() ? OpenContextMenu() : TriggerLoadOnCursor(LoadKind::Normal);
        return true;
    }
    // Reached only in a frame without a tap, so OpenContextMenu still finds the full time when the
    // finger lifts. It is enough that some card is held: sliding from one to another doesn't start
    // the count again.
    Count(timeHoldingMobileSlot_, std::ranges::any_of(slots_, [](const Ref<WidgetSlotData>& card) {
              return MobileButtonController::IsBeingHeld(card);
          }));
    return false;
}

void UIData::MoveCursor(int32_t step) {
    const auto count = static_cast<int32_t>(slots_.size());
    // Adding the count keeps the sum from going below zero: up from the first card is (0 - 1 + 4)
    // % 4 = 3, and down from the last is (3 + 1 + 4) % 4 = 0.
    cursorIndex = (cursorIndex + step + count) % count;
    RefreshCursor();
    SFX::PlayGenericCursorMove();
}

void UIData::OpenContextMenu() {
    const auto option = [this](std::string text, Action action) {
        // The mode is set back before the action runs, because the action may set one of its own,
        // such as LOADING. The other way round, that would be lost. An option without an action
        // just leads back to the cards.
        const auto choose = [this, action] {
            currentMode = Mode::NONE;
            timeHoldingMobileSlot_ = 0;
            if (action) action();
        };
        return ContextMenuOption{.text = std::move(text), .onTrigger = choose};
    };
    const auto text = [](int line) { return GameStrings::Get(ContextTexts, line); };
    std::vector<ContextMenuOption> options;
    options.push_back(option(text(16), [this] { TriggerLoadOnCursor(LoadKind::Normal); }));
    // Offered to whoever held the card for ten seconds before letting go.
    if (timeHoldingMobileSlot_ >= SecondsToHold) {
        options.push_back(option("LOAD WITH SAFE MODE", [this] { TriggerLoadOnCursor(LoadKind::Safe); }));
    }
    options.push_back(option(text(17), [this] { TriggerDeleteOnCursor(); }));
    options.push_back(option(text(18), nullptr));

    ui_confirmation_.OfferOptions(std::move(options), UIContextMenuMobile::Placement::Left);
    // If no menu opened, the mode stays NONE and the cards keep the input.
    if (ui_confirmation_.IsOpen()) currentMode = Mode::MOBILE_CONTEXT;
}

void UIData::TakeDeveloperChord(bool areShouldersHeld) {
    Count(debugCheatTimer_, areShouldersHeld);
    if (debugCheatTimer_ < SecondsToHold) return;
    // Starting again from 0 keeps the story from being written in every frame; holding on writes
    // it again ten seconds later.
    debugCheatTimer_ = 0;
    TestStory::WriteToSlot(TestSlot);
    RefreshSlots();
    cursorIndex = 0;
    RefreshCursor();
}

// --- Going on with a story, or beginning one

void UIData::TriggerLoadOnCursor(LoadKind kind) {
    // Takes the input from the cards until one of the ways below sets the next mode: a fade, the
    // question for the code or the message about an obstacle.
    currentMode = Mode::LOADING;
    // Cleared first, so that a load that is refused leaves no earlier story behind as the current
    // one.
    SaveData::current = nullptr;
    const SavePtr save = StoryObstacle::Read(CurrentSlot());
    if (save == nullptr) return BeginNewGame();
    // A save with errors is left unrepaired even in safe mode and goes on to AttemptLoad, which
    // tells what is wrong with it.
    const bool isRepaired = kind == LoadKind::Safe && !save->HasErrors();
    if (isRepaired && SafeMode::Repair(*save) == SafeMode::Outcome::NeedsCode) return AskForUnlockCode(save);
    AttemptLoad(save);
}

void UIData::BeginNewGame() {
    SaveData::current = std::make_shared<SaveData>(CurrentSlot());
    // It is told in the language in which it was begun.
    if (const auto* language = GameStrings::GetCurrentLanguage()) SaveData::current->languageID = language->id;
    SFX::Play("save-load");
    const bool mayChooseMode = shouldAllowModeSelection_ && Configuration::IsCustomModePossibleOnThisPlatform();
    // Without a choice of mode the music ends with the picture. Otherwise it plays on, since the
    // mode selection opens in this same scene.
    if (!mayChooseMode) return FadeOut([this] { GoToMapScene(); });
    FadeOut([this] { OpenModeSelection(); }, Music::GoesOn);
}

void UIData::OpenModeSelection() {
    ui_modeSelection_ = UIPrefabLoader::Spawn<UIModeSelection>("ui-mode-selection", &Owner());
    // If the selection can't be made, the new game starts without it, as the screen is dark by now
    // and nothing else would follow.
    if (!ui_modeSelection_) return GoToMapScene();
    currentMode = Mode::SHOWING_MODE_SELECTION;
    ui_modeSelection_->Show(nullptr, [this] {
        // Giving up drops the new story and loads this scene afresh instead of fading back. The
        // card is remembered outside the object, which ends with its scene.
        SaveData::current = nullptr;
        currentMode = Mode::TRANSITIONING;
        firstCursorIndex = cursorIndex;
        World::Load("SceneData");
    });
}

void UIData::AttemptLoad(const SavePtr& save) {
    // With an obstacle, SaveData::current stays null, as TriggerLoadOnCursor left it, and the
    // message leads back to the cards.
    if (const std::string obstacle = StoryObstacle::Describe(save.get()); !obstacle.empty()) {
        Tell(obstacle, GameStrings::GenericOK());
        return SFX::PlayGenericBack();
    }
    SaveData::current = save;
    SFX::Play("save-load");
    FadeOut([this] { GoToMapScene(); });
}

// A wrong code closes the input without a message.
void UIData::AskForUnlockCode(const SavePtr& save) {
    currentMode = Mode::INPUT_PERMA_UNLOCK_CODE;
    // Holding the pointer by value keeps the save alive while the input is open. AttemptLoad has
    // to get this same object, since Unlock has changed it in memory and reading the slot again
    // would bring back the lock.
    const auto answered = [this, save](bool isGiven, const std::string& code) -> ScreenDialogs::Reply {
        currentMode = Mode::TRANSITIONING;
        if (!isGiven || !SafeMode::Unlock(*save, code)) return {.then = [this] { Browse(); }};
        return {.leadsTo = [this, save] { AttemptLoad(save); }};
    };
    ui_confirmation_.AskText({"Unlock code?", "", LongestCode, true}, answered);
}

void UIData::GoToMapScene() {
    // SaveData::current is set by now, by BeginNewGame or by AttemptLoad.
    PhoneAccounts::link->creditPendingPurchases();
    Configuration::UnloadUnusedAssetsIfPossible(true);
    World::Load("SceneMap");
}

// --- Deleting

void UIData::TriggerDeleteOnCursor() {
    if (!IsCurrentSlotFilled()) return;
    // Deleting takes a yes to both questions. Their texts take three lines each: 10 to 12, then 15
    // to 17.
    Ask(10, [this] { Warn(15, [this] { DeleteCurrentSlot(); }); });
}

void UIData::DeleteCurrentSlot() {
    // Counts as done only if the call reports success and the slot is then found empty.
    const bool isDeleted = SaveData::DeleteSaveData(CurrentSlot()) && !IsCurrentSlotFilled();
    // Read again even after a failure, so that the cards show what the slots really hold.
    RefreshSlots();
    Tell(isDeleted ? GameStrings::Get(Texts, 20) : GameStrings::Get(NewerTexts, 40), GameStrings::Get(Texts, 21));
}

// --- Leaving

void UIData::ReturnToTitle() {
    FadeOut([] { World::Load("SceneTitle"); });
    SFX::PlayGenericMenuClose();
}

void UIData::FadeOut(Action then, Music theMusic) {
    // Set before anything fades, so that Update takes no further choice on the way out.
    currentMode = Mode::TRANSITIONING;
    HideCloudShortcut();
    visor_->Hide();
    if (music && theMusic == Music::Ends) Tween::Fade(*music, 0, FadeSeconds);
    // The fader takes over the shade from the dialogs before its own fade begins.
    fader->BeginShaded(ui_confirmation_.TakeShade());
    // What follows runs 0.8 seconds later: 0.5 for the fade and 0.3 in the dark.
    Sequence(*this).Append(fader->FadeOut(FadeSeconds)).Wait(SecondsAfterFade).Call(std::move(then));
}

void UIData::CloudShortcutPressed() {
    // The button calls this directly and not by way of the modes in Update, so it has to check for
    // itself that no dialog or fade is going on.
    if (currentMode != Mode::NONE) return;
    currentMode = Mode::TRANSITIONING;
    // The frame leaves in the same time as the cards do in GoTo. The fader isn't used, since the
    // evening behind them goes on.
    for (Object* frame : {&visor_->Owner(), shortcutCloud_.Get()}) Panel::Leave(*frame, SharedEvening::SecondsToLeave);
    SharedEvening::GoTo("SceneMobileCloud", *placeholderSlots.front()->Parent());
}

void UIData::HideCloudShortcut() {
    if (shortcutCloud_) Panel::Leave(*shortcutCloud_);
}

// --- Dialogs

// The question, its "yes" and its "no" stand on lines one after the other. "No" is chosen at first and leads back.
void UIData::Ask(int32_t line, Action yes) {
    BeginDialog();
    ui_confirmation_.Ask(GameStrings::Get(Texts, line), Agreeing(line, std::move(yes)), Declining(line),
                         ScreenDialogs::Choice::No);
}

void UIData::Warn(int32_t line, Action yes) {
    BeginDialog();
    ui_confirmation_.Warn(GameStrings::Get(Texts, line), Agreeing(line, std::move(yes)), Declining(line));
}

ScreenDialogs::Reply UIData::Agreeing(int32_t line, Action yes) const {
    return {.text = GameStrings::Get(Texts, line + 1), .leadsTo = std::move(yes)};
}

ScreenDialogs::Reply UIData::Declining(int32_t line) {
    return {.text = GameStrings::Get(Texts, line + 2), .then = [this] { Browse(); }};
}

void UIData::BeginDialog() {
    // The mode has to come first, because RefreshHints clears the hints at the bottom only in
    // CONFIRMATION.
    currentMode = Mode::CONFIRMATION;
    RefreshHints();
}

void UIData::Tell(const std::string& text, const std::string& button) {
    BeginDialog();
    ui_confirmation_.Tell(text, {.text = button, .then = [this] { Browse(); }});
}

void UIData::Browse() {
    // Here, too, the mode comes before the hints, which would otherwise stay cleared. They are
    // worked out anew, since the slot may have been emptied in the meantime.
    currentMode = Mode::NONE;
    RefreshCursor();
}
