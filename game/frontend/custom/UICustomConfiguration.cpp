/*
 * Runs the rules screen from its arrival to its end, as a machine of states. Show starts a routine
 * that slides the list in and fills it from CustomRules; after that UpdateControl acts on the list
 * only while the state is BROWSING. The rows point into slots_, and choices go straight into the
 * custom rules of SaveData::current. Dialogs set a state of their own, and their replies lead back
 * to Browse, on to another dialog or out of the screen. Both ways out, CompleteSetup and Leave, go
 * through FadeOut.
 */
#include "game/frontend/custom/UICustomConfiguration.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/core/Numbers.h"
#include "engine/core/Text.h"
#include "engine/input/BusyMoment.h"
#include "engine/scene/World.h"
#include "engine/tween/Tween.h"
#include "game/core/GameStrings.h"
#include "game/foundation/audio/SFX.h"
#include "game/save/SaveData.h"
#include "game/ui/parts/ScreenEdge.h"
#include "game/ui/parts/ScreenInput.h"
#include "game/ui/UIPrefabLoader.h"

namespace {

constexpr const char* RuleTexts = "ui-patch-112/custom-interface";
// Numbers of lines within RuleTexts, like the three for the seed further down.
constexpr int32_t LockQuestion = 10, YesLine = 12, NoLine = 13, BeginQuestion = 15, LeaveQuestion = 16;
constexpr const char* UsualDialog = "ui-confirmation";
constexpr size_t UsualLines = 3, SeveralLines = 9;
constexpr int32_t NoNumberLine = 23, OutOfRangeLine = 24, SeedWarningLine = 25;
// Nine digits reach exactly up to HighestSeed, and any number of that length fits into an int32_t.
constexpr int32_t MostDigits = 9;
constexpr int32_t HighestSeed = 999'999'999;

void PlayBuzzer() {
    SFX::Play("p1-ui-buzzer");
}

// The smallest that has room for so many lines.
const char* DialogFor(size_t lines) {
    // Three lines still fit the usual dialog, four to nine take the middle one, and ten or more
    // the largest.
    if (lines <= UsualLines) return UsualDialog;
    return lines <= SeveralLines ? "ui-some-rules-question" : "ui-rules-question";
}

}  // namespace

void UICustomConfiguration::Declare(Fields<UICustomConfiguration>& fields) {
    fields("backgroundDisplay", &UICustomConfiguration::backgroundDisplay);
    fields("listContainer", &UICustomConfiguration::listContainer);
    fields("ui_osa_list", &UICustomConfiguration::ui_osa_list);
    fields("settingIcons", &UICustomConfiguration::settingIcons);
    fields("fader", &UICustomConfiguration::fader);
    fields("selectedSlotSprite", &UICustomConfiguration::selectedSlotSprite);
    fields("unselectedSlotSprite", &UICustomConfiguration::unselectedSlotSprite);
}

// --- Opening

void UICustomConfiguration::Show(UIVisor* parentVisor, std::function<void()> opened, bool initialSetup,
                                 std::function<void()> closed) {
    // All of this is set before the routine starts, since Initialize and the methods it calls read
    // it.
    visor = parentVisor;
    isInitialSetup = initialSetup;
    onCancelCallback_ = std::move(closed);
    Start(Initialize(std::move(opened)), "opening");
}

Routine UICustomConfiguration::Initialize(Action opened) {
    currentState = State::INITIALIZING;
    // Read before PrepareToOpen moves the list off the screen: this is the place to which it
    // slides back.
    const Vec2 place = listContainer->Rect().Position();
    PrepareToOpen();
    co_await EndOfFrame();

    visor->SetHeader("custom", RuleTexts, 2);
    FillList();
    // The list sets off at 0.2 seconds, while the background is still fading in until 0.3, and
    // arrives at about 0.6.
    Sequence arrival(*this);
    arrival.Insert(0, Tween::Fade(*backgroundDisplay, 1, 0.3f));
    arrival.Insert(0.2, Tween::Move(*listContainer, place, 0.4f));
    co_await Until([&arrival] { return !arrival.IsRunning(); });

    // Presses are put off in this state until the list has scrolled to its first row. GreetPlayer
    // then decides whether browsing begins at once.
    currentState = State::MOVING_CURSOR;
    RefreshCursor([this, opened = std::move(opened)] { GreetPlayer(opened); });
}

void UICustomConfiguration::PrepareToOpen() {
    listContainer->Rect().SetPosition(ScreenEdge::Beyond(*listContainer, {0, -1}));
    backgroundDisplay->SetColor({1, 1, 1, 0});
    // A visor handed in by the caller is used as it is; otherwise one is spawned on this screen's
    // own object.
    if (visor) return;
    visor = UIPrefabLoader::Spawn<UIVisor>("ui-visor", &Owner());
    visor->Show();
}

void UICustomConfiguration::FillList() {
    const SaveData& story = *SaveData::current;
    slots_ = isInitialSetup ? CustomRules::AtSetup(story.slotNumber) : CustomRules::InGame(story.custom);
    ui_osa_list->Data.clear();
    // Each row keeps a pointer into slots_. The vector must not grow, shrink or be replaced
    // without filling the rows anew, or they would point to slots that are gone.
    for (const SettingSlot& slot : slots_) ui_osa_list->Data.push_back({this, &slot});
    currentIndex = 0;
    // Needs at least one row, which holds because both lists begin with the fixed rules of
    // Playing.
    ui_osa_list->Data.front().isSelected = true;
    ui_osa_list->NotifyChanged();
}

// Locked rules say so first.
void UICustomConfiguration::GreetPlayer(Action opened) {
    // Holds its own copy of the callback, because behind the notice about the lock it runs long
    // after this method has returned.
    const auto open = [this, opened = std::move(opened)] {
        Browse();
        if (opened) opened();
    };
    if (CanModifySettings()) return open();
    Tell(GameStrings::Get("ui-patch-112/menu", 5), State::WARNING_LOCK, open);
    // Has to follow Tell, which sets WARNING_LOCK: in that state the hints are cleared, and Browse
    // brings them back afterwards.
    SetupVisorBottomBlocks();
}

void UICustomConfiguration::Browse() {
    currentState = State::BROWSING;
    SetupVisorBottomBlocks();
}

// --- What can be changed

const UICustomConfiguration::SettingSlot* UICustomConfiguration::GetCurrentSettingSlot() const {
    // The index is signed, so both ends are checked before it is cast. Callers get nullptr for a
    // list without that row.
    const bool exists = currentIndex >= 0 && currentIndex < static_cast<int32_t>(slots_.size());
    return exists ? &slots_[static_cast<size_t>(currentIndex)] : nullptr;
}

bool UICustomConfiguration::CanModifySettings() const {
    return isInitialSetup || !SaveData::current->custom.IsLocked();
}

bool UICustomConfiguration::IsSettingSlotToggable(const SettingSlot& slot) const {
    // At setup the lock plays no part, so a player who has just chosen it can still take it back.
    // In a running game the rule must allow changes and the rules must be unlocked.
    return isInitialSetup ? slot.isToggable.atSetup : slot.isToggable.inGame && CanModifySettings();
}

SpritePtr UICustomConfiguration::GetIconSprite(std::string_view iconName) const {
    // Entries of the icon list may be null, so they are skipped before their name is read.
    const auto found = std::ranges::find_if(
        settingIcons, [iconName](const SpritePtr& icon) { return icon != nullptr && icon->name == iconName; });
    return found == settingIcons.end() ? nullptr : *found;
}

// --- The cursor and the hints

void UICustomConfiguration::RefreshCursor(Action done) {
    auto& rows = ui_osa_list->Data;
    // Marks are set for all rows and not just the new one, so the row that the cursor left loses
    // its mark.
    for (size_t i = 0; i < rows.size(); ++i) rows[i].isSelected = static_cast<int32_t>(i) == currentIndex;
    ui_osa_list->NotifyChanged();
    SetupVisorBottomBlocks();
    ListView::Scroll scroll;
    scroll.done = done;
    // The scroll gets a copy of the callback. If ScrollTo returns false, the callback is run here
    // instead, since MoveCursor and Initialize rely on it to get out of MOVING_CURSOR.
    if (!ui_osa_list->ScrollTo(currentIndex, std::move(scroll))) done();
}

void UICustomConfiguration::SetupVisorBottomBlocks() {
    if (!visor) return;
    if (currentState == State::WARNING_LOCK) return visor->ClearBottomBlocks();
    std::vector<UIVisor::BlockDefinition> hints{{"B", {RuleTexts, isInitialSetup ? 5 : 4}}};
    const SettingSlot* slot = GetCurrentSettingSlot();
    if (slot != nullptr && IsSettingSlotToggable(*slot)) {
        hints.push_back({"LEFT", {RuleTexts, 6}});
        hints.push_back({"RIGHT", {RuleTexts, 6}});
    }
    // The seed row comes first because its button opens the input and doesn't end the setup. In a
    // running game the button has a hint on an unlocked seed row and nowhere else.
    if (slot != nullptr && slot->isSeed && CanModifySettings()) {
        hints.push_back({"A", {RuleTexts, 8}});
    } else if (isInitialSetup) {
        hints.push_back({"A", {RuleTexts, 7}});
    }
    visor->SetBottomBlocks(hints);
}

// --- The player's input

void UICustomConfiguration::UpdateControl() {
    // An open dialog takes the input first, so that the list beneath doesn't react to the same
    // press.
    if (dialogs_.UpdateControl()) return;
    if (currentState == State::MOVING_CURSOR) return BusyMoment::PostponePresses();
    if (currentState == State::BROWSING) UpdateBrowsing();
}

void UICustomConfiguration::UpdateBrowsing() {
    const auto last = static_cast<int32_t>(slots_.size()) - 1;
    const int32_t step = ScreenInput::ListStep();
    // At the first or last row a step outwards is not taken, and the other buttons are still
    // looked at in that frame.
    if ((step > 0 && currentIndex < last) || (step < 0 && currentIndex > 0)) return MoveCursor(step);
    if (ManagerInput::ACTION_JUST_PRESSED()) return ActOnCurrentSlot();
    const SettingSlot* slot = GetCurrentSettingSlot();
    const bool canChange = slot != nullptr && IsSettingSlotToggable(*slot);
    // Where the rule can't be changed, a step aside counts as 0 and goes on to the check for the
    // back button.
    if (const int aside = canChange ? ScreenInput::RowStep() : 0; aside != 0)
        return ChangeOption(aside > 0 ? &SettingSlot::ChangeOptionNext : &SettingSlot::ChangeOptionPrevious);
    if (ManagerInput::BACK_JUST_PRESSED()) AskToLeave();
}

void UICustomConfiguration::MoveCursor(int32_t step) {
    currentIndex += step;
    currentState = State::MOVING_CURSOR;
    SFX::PlayGenericCursorMove();
    RefreshCursor([this] { currentState = State::BROWSING; });
}

// Takes the slot's method for the next or the previous option. UpdateBrowsing has made sure that
// there is a current slot and that it can be changed.
void UICustomConfiguration::ChangeOption(void (SettingSlot::*change)(Custom& rules) const) {
    SFX::PlayGenericItemFound();
    (GetCurrentSettingSlot()->*change)(SaveData::current->custom);
    ui_osa_list->NotifyChanged();
}

// The seed can be typed; anywhere else the button ends the setup.
void UICustomConfiguration::ActOnCurrentSlot() {
    const SettingSlot* slot = GetCurrentSettingSlot();
    if (slot == nullptr) return;
    if (slot->isSeed && isInitialSetup) return AskForSeed();
    // In a running game the seed is asked for only after a warning, and not at all once the rules
    // are locked.
    if (slot->isSeed && CanModifySettings()) {
        PlayBuzzer();
        currentState = State::WARNING_SEED_SKILLS;
        return dialogs_.Tell(GameStrings::Get(RuleTexts, SeedWarningLine), {.leadsTo = [this] { AskForSeed(); }});
    }
    if (!isInitialSetup) return;
    SFX::Play("p1-ui-shop-open");
    AskToBegin();
}

// --- Dialogs

void UICustomConfiguration::Tell(const std::string& text, State state, Action then) {
    currentState = state;
    dialogs_.Tell(text, {.then = std::move(then)});
}

// With the cursor on no, which leads back to the list.
void UICustomConfiguration::Ask(const std::string& question, State state, ScreenDialogs::Reply yes) {
    // Set before the dialog opens. Saying no calls Browse, which restores both the state and the
    // hints.
    currentState = state;
    yes.text = GameStrings::Get(RuleTexts, YesLine);
    dialogs_.Ask(question, std::move(yes), {.text = GameStrings::Get(RuleTexts, NoLine), .then = [this] { Browse(); }},
                 ScreenDialogs::Choice::No);
}

// With all that was chosen, and the seed, so that friends can play by the same rules.
void UICustomConfiguration::AskToBegin() {
    const Custom& rules = SaveData::current->custom;
    std::vector<std::string> lines;
    for (const SettingSlot& slot : slots_) {
        // The seed is listed even when nothing else was chosen. Two chosen rules and the seed make
        // three lines and fit the usual dialog; a third rule makes four and takes the next larger
        // one.
        if (slot.isSeed || slot.IsChosen(rules)) lines.push_back(slot.Summarize(rules));
    }
    // The lock is read now and kept by value, so the answer doesn't depend on the reference to the
    // rules.
    const auto goOn = [this, isLocked = rules.IsLocked()] { isLocked ? AskAboutLock() : CompleteSetup(); };
    dialogs_.prefab = DialogFor(lines.size());
    Ask(fmt::format("{}\n<size=75%>{}", GameStrings::Get(RuleTexts, BeginQuestion), Text::Join(lines, "\n")),
        State::CONFIRMING_SETUP, {.atOnce = SFX::PlayGenericMenuOpen, .leadsTo = goOn});
    // The larger dialog is for this question alone; without this line later ones would get it too.
    dialogs_.prefab = UsualDialog;
}

// Rules that nobody has begun with are gone when the screen closes.
void UICustomConfiguration::AskToLeave() {
    const auto isChosen = [](const SettingSlot& slot) { return slot.IsChosen(SaveData::current->custom); };
    // A typed seed counts as a choice of its own, kept in hasTypedSeed_. A running game closes
    // without a question, since its changes stay in the save that is being played.
    if (!isInitialSetup || (!hasTypedSeed_ && std::ranges::none_of(slots_, isChosen))) return Leave();
    currentState = State::CONFIRMING_SETUP;
    dialogs_.Warn(GameStrings::Get(RuleTexts, LeaveQuestion), {.leadsTo = [this] { Leave(); }},
                  {.then = [this] { Browse(); }});
}

// --- The seed

void UICustomConfiguration::AskForSeed() {
    currentState = State::INPUT_SEED;
    SFX::PlayGenericMenuOpen();
    const std::string title =
        fmt::format("{}\n<size=70%>{}", GameStrings::Get(RuleTexts, 17), GameStrings::Get(RuleTexts, 18));
    // The input begins with the present seed, so confirming it unchanged is a valid answer.
    dialogs_.AskText(
        {title, std::to_string(SaveData::current->custom.GetSeed()), MostDigits, true},
        [this](bool isGiven, const std::string& typed) { return TakeSeed(isGiven, typed); }, 0.5f);
}

ScreenDialogs::Reply UICustomConfiguration::TakeSeed(bool isGiven, const std::string& typed) {
    // Keeps the list from taking input until the reply has led to Browse or to a notice.
    currentState = State::TRANSITIONING;
    const ScreenDialogs::Reply browse{.then = [this] { Browse(); }};
    if (!isGiven) return browse;
    const std::optional<int32_t> seed = Numbers::ParseInt(typed);
    // Text that isn't a number and a number out of range have different notices. "0" parses but
    // fails the range below, while 1 and 999999999 are both accepted.
    if (!seed) return {.leadsTo = [this] { RefuseSeed(NoNumberLine); }};
    SFX::PlayGenericItemFound();
    if (*seed < 1 || *seed > HighestSeed) {
        const auto refuse = [this] {
            PlayBuzzer();
            RefuseSeed(OutOfRangeLine);
        };
        return {.leadsTo = refuse};
    }
    SaveData::current->custom.SetSeed(*seed);
    // Set only for a seed that was accepted, so a refused one doesn't bring up the question on
    // leaving.
    hasTypedSeed_ = true;
    ui_osa_list->NotifyChanged();
    return browse;
}

void UICustomConfiguration::RefuseSeed(int32_t line) {
    // Leads back to the list and not to the input; the player has to choose the seed row again.
    Tell(GameStrings::Get(RuleTexts, line), State::ERROR_PROMPT, [this] { Browse(); });
}

// --- Leaving

// The lock is for good, so it is asked about once more.
void UICustomConfiguration::AskAboutLock() {
    // Reached from AskToBegin when the lock is among the choices. Saying no returns to the list
    // with all choices kept.
    Ask(GameStrings::Get(RuleTexts, LockQuestion), State::WARNING_LOCK, {.leadsTo = [this] { CompleteSetup(); }});
}

void UICustomConfiguration::CompleteSetup() {
    currentState = State::TRANSITIONING;
    SFX::PlayGenericMenuClose();
    // The copies are made when the fade is done and before the map loads, so the map starts with
    // what was brought along.
    FadeOut(0.5f, [] {
        SaveData::current->custom.ExecuteDataCopies(SaveData::current.get());
        World::Load("SceneMap");
    });
}

void UICustomConfiguration::Leave() {
    currentState = State::TRANSITIONING;
    SFX::PlayGenericBack();
    visor->Hide();
    FadeOut(0.8f, [this] {
        // So that only the dark fades away in front of what comes next.
        backgroundDisplay->Owner().SetActive(false);
        listContainer->SetActive(false);
        // The owner may destroy this screen within the callback, and the member with it. The local
        // copy keeps the function alive until it returns.
        if (const Action closed = onCancelCallback_) closed();
    });
}

void UICustomConfiguration::FadeOut(float seconds, Action done) {
    // The fader takes over the shade of the dialogs before it darkens the rest.
    fader->BeginShaded(dialogs_.TakeShade());
    fader->FadeOut(seconds, FaderLayer::Black, std::move(done));
}
