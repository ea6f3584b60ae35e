/*
 * Runs the developer's menu from its creation to the call of a chosen row. A coroutine fills the
 * list once it is ready and hides it; from then on Update gives each frame's input to one taker,
 * first the authenticator, then a dialog, then the list. Whether the menu is open is not stored
 * apart: it is whether the list's object is active. Two shoulder buffers, a repeat timer and a
 * grace buffer, all in seconds, carry the presses from frame to frame.
 */
#include "game/devtools/menu/UIDebugger.h"

#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "game/core/Markup.h"
#include "game/devtools/bars/FrameCounter.h"
#include "game/devtools/menu/DebugRows.h"
#include "game/foundation/audio/SFX.h"
#include "game/online/screens/UIPlayFabAuthenticator.h"
#include "game/ui/parts/ScreenInput.h"
#include "game/ui/UIPrefabLoader.h"

namespace {

using Direction = ManagerInput::Direction;

// Both shoulder presses must fall within ChordSeconds of each other. RepeatSeconds lies between
// two steps while a direction is held, and GraceSeconds is how long the menu counts as running
// after it closes.
constexpr float ChordSeconds = 0.3f, RepeatSeconds = 0.1f, GraceSeconds = 0.3f;
constexpr int DialogOrder = 1000;

// The title and the other screens that don't ask whether the menu is open hear nothing of what is pressed in it.
void ConsumePresses() {
    for (const std::string& button : Input::ButtonNames()) Input::Consume(button);
}

}  // namespace

void UIDebugger::Declare(Fields<UIDebugger>& fields) {
    fields("osaList", &UIDebugger::osaList);
    fields("toggle", &UIDebugger::toggle);
}

void UIDebugger::Create() {
    Remove();
    instance = UIPrefabLoader::Spawn<UIDebugger>("ui-debugger");
    // If the prefab gives nothing, there is no menu at all, since the old one is already gone.
    if (!instance) return;
    instance->Initialize();
    instance->Owner().Keep();
    FrameCounter::Ensure();
}

void UIDebugger::Remove() {
    if (instance) instance->Owner().Destroy();
    instance = nullptr;
}

bool UIDebugger::IsRunning() {
    if (!instance) return false;
    // Asking also spends time: each call takes one frame off the buffer, and the answer goes by
    // the value before that.
    const float before = std::exchange(instance->runningBuffer_, instance->runningBuffer_ - Time::Delta());
    return before > 0 || instance->IsOpen();
}

void UIDebugger::Initialize() {
    menuIndex = 0;
    dialogs_.sortingOrder = DialogOrder;
    // The list must be active for the coroutine to see it become ready; Close hides it at the end.
    osaList->Owner().SetActive(true);
    Start([this] { return InitializeOSA(); });
}

// A list only gets ready while it is shown.
Routine UIDebugger::InitializeOSA() {
    while (!osaList->IsInitialized()) co_await NextFrame();
    osaList->Data.clear();
    // The callbacks hold each row by reference, so the rows must live as long as the list.
    for (const DebugRows::Row& row : DebugRows::All())
        osaList->Data.push_back({std::string(row.label), [this, &row] { row.action(*this); }});
    menuIndex = osaList->Select(0);
    Close();
}

void UIDebugger::Close() {
    // Without this reset, a chord would still count in the next frame and flip the menu again.
    leftShoulderPressedBuffer_ = rightShoulderPressedBuffer_ = 0;
    osaList->Owner().SetActive(false);
}

// --- Dialogs

bool UIDebugger::IsInDialog() const {
    return dialogs_.IsOpen() || authenticator_;
}

void UIDebugger::Tell(std::string_view text, float secondsToClose, std::function<void()> then) {
    dialogs_.secondsToClose = secondsToClose;
    // The text is escaped, so that signs of markup in it are shown and not obeyed.
    dialogs_.Tell(Markup::Escape(text), {.text = "OK", .then = std::move(then)});
}

void UIDebugger::ProcessQueue(std::deque<std::string> texts) {
    if (texts.empty()) return;
    // Moved out before the pop, and kept here because Tell takes only a view of it.
    const std::string first = std::move(texts.front());
    texts.pop_front();
    // The dialog's callback carries the texts that are left. With three, the first is shown and
    // two wait; OK shows the second with one waiting, and the empty queue ends the chain.
    Tell(first, QuickClose, [this, texts] { ProcessQueue(texts); });
}

void UIDebugger::ShowAuthenticator() {
    authenticator_ = UIPrefabLoader::Spawn<UIPlayFabAuthenticator>("ui-playfab-authenticator");
    if (!authenticator_) return;
    // The same order as the dialogs, which puts it on their level.
    if (Canvas* canvas = authenticator_->Owner().Get<Canvas>()) canvas->SetOrder(DialogOrder);
    authenticator_->Show("", [](bool) {});
}

// --- From frame to frame

void UIDebugger::Update() {
    // Taken before any input is handled, so that the press that closes the list is still consumed
    // below.
    const bool wasOpen = IsOpen();
    if (UIPlayFabAuthenticator* authenticator = authenticator_.Live()) {
        ManagerInput::BACK_JUST_PRESSED() ? authenticator->Close() : authenticator->UpdateControl();
    } else if (!dialogs_.UpdateControl()) {
        UpdateOpening();
        // Refilled in each frame that the list is open, so the grace starts to run only when it
        // closes.
        runningBuffer_ = IsOpen() ? GraceSeconds : runningBuffer_ - Time::Delta();
        // The list is already active while it gets ready, but has no rows yet. Invoke doesn't
        // check its index and relies on this.
        if (IsOpen() && !osaList->Data.empty()) UpdateList();
    }
    if (wasOpen || IsOpen()) ConsumePresses();
}

void UIDebugger::UpdateOpening() {
    leftShoulderPressedBuffer_ -= Time::Delta();
    rightShoulderPressedBuffer_ -= Time::Delta();
    // Grows in every frame that gets here and is set back by each step in the list.
    continuousPressTimer_ += Time::Delta();
    if (ManagerInput::SHOULDER_LEFT_JUST_PRESSED()) leftShoulderPressedBuffer_ = ChordSeconds;
    if (ManagerInput::SHOULDER_RIGHT_JUST_PRESSED()) rightShoulderPressedBuffer_ = ChordSeconds;
    // A press fills its buffer with 0.3 s. If left comes 0.2 s before right, about 0.1 s of it
    // remains and the menu flips; 0.4 s before, it has run out.
    const bool flips = toggle->WasTapped() || (leftShoulderPressedBuffer_ > 0 && rightShoulderPressedBuffer_ > 0);
    if (!flips && !(IsOpen() && ManagerInput::BACK_JUST_PRESSED())) return;
    SFX::PlayGenericSelect();
    // Must be read before Close, which hides the list and would make this true every time.
    const bool opens = !IsOpen();
    Close();
    osaList->Owner().SetActive(opens);
}

void UIDebugger::UpdateList() {
    // A tap runs its row at once and leaves the cursor where it was.
    if (const int tapped = ScreenInput::TappedRow(*osaList, &OSA_ViewHolder_UIDebugger::buttonBase); tapped >= 0)
        return Invoke(tapped);
    if (const int step = ReadStep(); step != 0) {
        SFX::PlayGenericCursorMove();
        continuousPressTimer_ = 0;
        // The step can lead to -1 or past the last row. The list settles that, and the index it
        // returns is kept.
        menuIndex = osaList->Select(menuIndex + step);
        osaList->ScrollTo(menuIndex);
    } else if (ManagerInput::ACTION_JUST_PRESSED()) {
        Invoke(menuIndex);
    }
}

int UIDebugger::ReadStep() const {
    if (ScreenInput::Up()) return -1;
    if (ScreenInput::Down()) return 1;
    // Fresh presses were answered above without waiting. A held direction steps again only when
    // 0.1 s have passed since the last step.
    if (continuousPressTimer_ < RepeatSeconds) return 0;
    return ManagerInput::DPAD_IS_PRESSING(Direction::Up) ? -1 : ManagerInput::DPAD_IS_PRESSING(Direction::Down) ? 1 : 0;
}

void UIDebugger::Invoke(int index) {
    SFX::PlayGenericSelect();
    osaList->Data[static_cast<size_t>(index)].callback();
}
