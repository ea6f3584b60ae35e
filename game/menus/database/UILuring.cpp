/*
 * Lets the player spend food on lure time for one species, or end a lure that is running. Show
 * takes the species and starts FillFoods, and the buttons react once that routine has set the
 * state to Idle. From then on UpdateControl gives an open dialog the input first and otherwise
 * goes by _currentState: buttons, then foods, then a question. An agreed question changes the save
 * before the labels are refreshed from it, and Exit hands control back through onClose_.
 */
#include "game/menus/database/UILuring.h"

#include "engine/input/BusyMoment.h"
#include "game/core/Configuration.h"
#include "game/core/CountedText.h"
#include "game/core/GameStrings.h"
#include "game/foundation/assets/Cache.h"
#include "game/foundation/audio/SFX.h"
#include "game/menus/database/UIMenuDatabase.h"
#include "game/save/Algorithms.h"
#include "game/save/SaveData.h"
#include "game/ui/lists/RowColors.h"
#include "game/ui/parts/Panel.h"
#include "game/ui/parts/ScreenInput.h"
#include "game/ui/widgets/IconDisplay.h"

namespace {

constexpr std::string_view FriendshipFood = "food-friendship";
constexpr int TooFewLine = 14, NobodyComesLine = 15, LuredLine = 16, StopQuestion = 17, StoppedLine = 18,
              LureQuestion = 21, ExtendQuestion = 22;
constexpr int32_t FavouritesPerLure = 5;
constexpr int32_t SecondsPerMinute = 60;
constexpr float UselessButtonAlpha = 0.35f;
constexpr Vec2 LuringCursorPlace{-270, 0};  // from the middle of a button

// Whole minutes, rounded down: 959 seconds are written as 15.
std::string LuringText(int line, int32_t seconds = 0) {
    return CountedText::Fill(GameStrings::Get("ui-patch-114/luring", line), "[number]", seconds / SecondsPerMinute);
}

}  // namespace

void UILuring::Declare(Fields<UILuring>& fields) {
    fields("_windowMain", &UILuring::_windowMain);
    fields("_windowList", &UILuring::_windowList);
    fields("_buttonMainLure", &UILuring::_buttonMainLure);
    fields("_buttonMainStop", &UILuring::_buttonMainStop);
    fields("_buttonMainBack", &UILuring::_buttonMainBack);
    fields("_cursorMain", &UILuring::_cursorMain);
    fields("_previewIcon", &UILuring::_previewIcon);
    fields("_osaProducts", &UILuring::_osaProducts);
    fields("_listCanvasGroup", &UILuring::_listCanvasGroup);
    fields("_labelDuration", &UILuring::_labelDuration);
}

// Minutes don't turn into hours, and two digits are the least, not the most: 905 seconds give
// "15:05" and 6000 give "100:00".
std::string UILuring::ComputeDurationString(int32_t seconds) {
    return fmt::format("{:02}:{:02}", seconds / SecondsPerMinute, seconds % SecondsPerMinute);
}

// Read from the save at each call, so a refresh after a change needs no copy brought up to date.
int32_t UILuring::SecondsLeft() const {
    return SaveData::current->luring.GetLureSeconds(selectedMonster_);
}

// --- Opening and closing

void UILuring::Show(UIMenuDatabase& database, const DatabaseMonsters::Entry& species, std::function<void()> onClose) {
    _currentState = State::Initializing;
    uiMenuDatabase_ = &database;
    selectedMonster_ = &species;
    onClose_ = std::move(onClose);
    // Hidden by its alpha at first, because FillFoods switches the window off only after the list
    // says it is initialized.
    _listCanvasGroup->SetAlpha(0);
    // Needs selectedMonster_ and the state set above: while Initializing, a list window that is
    // still shown doesn't dim the buttons.
    RefreshLuringDuration();
    IconDisplay::Show(*_previewIcon, Cache::GetPreview(species), _previewIcon->Rect().Size().x);
    cursorMainIndex_ = Lure;
    RefreshCursorMain();
    Panel::Appear(Owner());
    Start(FillFoods(), "fill");
}

Routine UILuring::FillFoods() {
    co_await Until([this] { return _osaProducts->IsInitialized(); });
    _windowList->SetActive(false);
    DatabaseItems::List foods = selectedMonster_->GetFavoriteFoods();
    // The friendship food comes last, after the favourites. Should there be no such entry, the
    // null is passed over below.
    foods.push_back(DatabaseItems::GetEntry(FriendshipFood));
    _osaProducts->Data.clear();
    for (const DatabaseItems::Entry* food : foods) {
        // A species with three favourites gets four rows: three that cost five pieces each and one
        // that costs a single piece.
        if (food != nullptr) _osaProducts->Data.push_back({food, food->id == FriendshipFood ? 1 : FavouritesPerLure});
    }
    _listCanvasGroup->SetAlpha(1);
    _osaProducts->NotifyChanged();
    // Only now do the buttons react, so the foods can't be opened before their rows are there.
    _currentState = State::Idle;
}

void UILuring::Exit() {
    // UpdateControl has no branch for this state, so the buttons can't start anything more.
    _currentState = State::Exiting;
    Panel::Discard(Owner());
    if (onClose_) onClose_();
}

// --- What it shows

void UILuring::RefreshLuringDuration() {
    // The buttons follow the time as well, since Stop is dimmed when none is left.
    _labelDuration->SetText(ComputeDurationString(SecondsLeft()));
    RefreshButtons();
}

// None does anything while food is chosen.
void UILuring::RefreshButtons() {
    const bool isChoosingFood = _currentState != State::Initializing && Panel::IsShown(*_windowList);
    const float alpha = isChoosingFood ? UselessButtonAlpha : 1;
    Panel::Dim(_buttonMainLure->Owner(), alpha);
    // With no time left Stop is dim in either case; with some left it is dim only beside the open
    // foods.
    Panel::Dim(_buttonMainStop->Owner(), SecondsLeft() > 0 ? alpha : UselessButtonAlpha);
    Panel::Dim(_buttonMainBack->Owner(), alpha);
    Panel::Dim(*_cursorMain, alpha);
}

void UILuring::RefreshCursorMain() {
    const std::vector<Ref<Image>> buttons = Buttons();
    // The index counts in the order of Buttons(), which has to stay that of MainButton.
    const Ref<Image> chosen = buttons[static_cast<size_t>(cursorMainIndex_)];
    for (const Ref<Image>& button : buttons) button->SetColor(RowColors::Of(button == chosen));
    _cursorMain->Rect().SetPosition(chosen->Rect().Position() + LuringCursorPlace);
}

void UILuring::RefreshCursorIngredients(int32_t index, std::function<void()> done) {
    // Callers add the step without a check, so index may be -1 above the first row. What Select
    // returns is the row that counts from here on.
    cursorIndexIngredients_ = _osaProducts->Select(index, &OSA_ItemModel_UILuring::hasCursor);
    _currentState = State::ScrollingList;
    const auto arrive = [this, done = std::move(done)] {
        // Before done, as TriggerSlot sets Confirmation there and would otherwise be overruled.
        _currentState = State::BrowsingIngredients;
        if (done) done();
    };
    const ListView::Scroll toTop{.viewAt = 0, .itemAt = 0, .replacesRunning = false, .done = arrive};
    // When no scroll comes about, the state has to be put back here, as UpdateControl does nothing
    // in ScrollingList that would end it.
    if (!_osaProducts->ScrollTo(cursorIndexIngredients_, toTop)) _currentState = State::BrowsingIngredients;
}

// --- The player's input

void UILuring::UpdateControl() {
    if (dialogs_.UpdateControl()) return;
    if (_currentState == State::Idle) return UpdateButtons();
    if (_currentState == State::ScrollingList) return BusyMoment::PostponePresses();
    if (_currentState == State::BrowsingIngredients) UpdateFoods();
}

void UILuring::UpdateButtons() {
    const int step = ScreenInput::ListStep();
    // A step goes before Back, and Back before a tap; -1 means that no button was picked.
    const int picked = step != 0 ? -1 : ScreenInput::Back() ? Back : ScreenInput::TappedOf(Buttons());
    if (step != 0 || picked >= 0) {
        // Adding MainButtons keeps the sum from going negative: up from Lure is (0 - 1 + 3) % 3 =
        // 2, which is Back.
        cursorMainIndex_ = picked >= 0 ? picked : (cursorMainIndex_ + step + MainButtons) % MainButtons;
        RefreshCursorMain();
        SFX::PlayGenericCursorMove();
    }
    // The cursor has moved by now, so Back and taps run through the same TriggerCursor as a
    // confirmed button.
    if (picked >= 0 || ScreenInput::Confirm()) TriggerCursor();
}

void UILuring::TriggerCursor() {
    if (cursorMainIndex_ == Stop) return AskToStop();
    if (cursorMainIndex_ == Back) {
        SFX::PlayGenericMenuClose();
        return Exit();
    }
    ScreenInput::ShowBackButton(0.1f);
    SFX::PlayGenericSelect();
    Panel::Appear(*_windowList);
    // After Appear, because RefreshButtons asks whether the list window is shown.
    RefreshButtons();
    RefreshCursorIngredients(0, nullptr);
}

void UILuring::UpdateFoods() {
    const int step = ScreenInput::ListStep();
    const int tapped = ScreenInput::TappedRow(*_osaProducts, &OSA_ViewHolder_UILuring::displaySlot);
    const bool isChosen = tapped >= 0 || ScreenInput::Confirm();
    if (step != 0 || isChosen) {
        SFX::PlayGenericCursorMove();
        // Confirming without a step aims at the present row again. The choice itself waits for the
        // scroll to arrive, so the question comes up over a resting list.
        RefreshCursorIngredients(tapped >= 0 ? tapped : cursorIndexIngredients_ + step, [this, isChosen] {
            if (isChosen) TriggerSlot();
        });
    } else if (ScreenInput::Back()) {
        SFX::PlayGenericBack();
        Panel::Leave(*_windowList);
        RefreshButtons();
        _currentState = State::Idle;
    }
}

// --- Beginning and ending a lure

void UILuring::TriggerSlot() {
    SFX::PlayGenericSelect();
    _currentState = State::Confirmation;
    // A copy, which the answer carries along until the player gives it.
    const OSA_ItemModel_UILuring food = _osaProducts->Data[static_cast<size_t>(cursorIndexIngredients_)];
    const ScreenDialogs::Reply browse{.then = [this] { _currentState = State::BrowsingIngredients; }};
    // Asked before the stock is counted: where the species can't be lured, more food wouldn't
    // help.
    if (!Algorithms::CanBeLured(*SaveData::current, *selectedMonster_)) {
        return dialogs_.Tell(LuringText(NobodyComesLine), browse);
    }
    if (SaveData::current->inventory.GetQuantity(food.ingredient) < food.required) {
        return dialogs_.Tell(LuringText(TooFewLine), browse);
    }
    // The text of leadsTo is put together when it runs, so SecondsLeft is read then and not while
    // the question is asked.
    const ScreenDialogs::Reply yes{
        .atOnce = [this, food] { PutOut(food); },
        .leadsTo = [this] { dialogs_.Tell(LuringText(LuredLine, SecondsLeft()), {.then = [this] { Exit(); }}); }};
    dialogs_.Ask(LuringText(SecondsLeft() > 0 ? ExtendQuestion : LureQuestion, Configuration::SECONDS_TO_ADD_PER_LURE),
                 yes, browse, ScreenDialogs::Choice::No);
}

void UILuring::PutOut(const OSA_ItemModel_UILuring& food) {
    SFX::Play("p1-ui-use-item");
    // TriggerSlot has compared the stock with food.required before asking; nothing is checked
    // again here.
    SaveData::current->inventory.Consume(food.ingredient->id, food.required);
    SaveData::current->luring.AddSecondsToLure(selectedMonster_, Configuration::SECONDS_TO_ADD_PER_LURE);
    // After both changes to the save, from which the duration is read anew.
    RefreshLuringDuration();
    uiMenuDatabase_->NotifyListDataChanged();
    _osaProducts->NotifyChanged();
}

void UILuring::AskToStop() {
    // The dimmed button can still be chosen; it then merely sounds, and the state stays Idle.
    if (SecondsLeft() <= 0) return SFX::PlayGenericBack();
    // Shown again by goOn if the player declines, or by the encyclopedia's callback once the
    // window has closed.
    ScreenInput::HideBackButton();
    SFX::PlayGenericSelect();
    _currentState = State::Confirmation;
    const auto stop = [this] {
        SaveData::current->luring.ClearLure(selectedMonster_);
        // After ClearLure, so that the label and the Stop button show the lure as ended.
        RefreshLuringDuration();
        uiMenuDatabase_->NotifyListDataChanged();
    };
    const auto tell = [this] { dialogs_.Tell(LuringText(StoppedLine), {.then = [this] { Exit(); }}); };
    const auto goOn = [this] {
        _currentState = State::Idle;
        ScreenInput::ShowBackButton(0.1f);
    };
    dialogs_.Warn(LuringText(StopQuestion), {.atOnce = stop, .leadsTo = tell}, {.then = goOn});
}
