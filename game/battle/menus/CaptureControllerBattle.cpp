/*
 * Shows the window in which the player picks a trap or food and sees what each source adds to the
 * chance of a catch. Show grows it from nothing and Hide shrinks it away; in between,
 * UpdateControl moves the cursor, and the window can be slid to make room for others. A change of
 * the choice marks the chances as dirty, and RefreshCaptureChancesWindow clears the mark when it
 * has drawn new ones.
 */
#include "game/battle/menus/CaptureControllerBattle.h"

#include <fmt/format.h>

#include "engine/core/Text.h"
#include "game/core/Configuration.h"
#include "game/core/GameStrings.h"
#include "game/foundation/audio/SFX.h"
#include "game/ui/parts/Panel.h"
#include "game/ui/parts/ScreenInput.h"

namespace {

constexpr Vec2 AsidePosition{-445, 255};
constexpr Vec2 CursorOffset{150, -12};
constexpr float PhoneScale = 1.2f;
constexpr double Pause = 0.1;
constexpr float BarSeconds = 0.5f;
constexpr int TotalLine = 29;

// A value of 12 reads "+12%", while the bar measures it against the limit of its own source, so
// equal bars needn't mean equal chances.
void ShowChance(Label& label, WidgetBar& bar, int32_t value, int32_t limit) {
    label.SetText(fmt::format("+{}%", value));
    bar.Refresh(value, limit, BarSeconds);
}

}  // namespace

void CaptureControllerBattle::Declare(Fields<CaptureControllerBattle>& fields) {
    using Self = CaptureControllerBattle;
    fields("windowMain", &Self::windowMain);
    fields("cursor", &Self::cursor);
    fields("buttonTrap", &Self::buttonTrap);
    fields("buttonFood", &Self::buttonFood);
    // Exactly two, since a comparison picks the sprite: 0 for the button that isn't chosen, 1 for
    // the one that is.
    fields("buttonSprites", &Self::buttonSprites).Count(2, 2);
    fields("labelChanceFood", &Self::labelChanceFood);
    fields("labelChanceWeary", &Self::labelChanceWeary);
    fields("labelChanceEffect", &Self::labelChanceEffect);
    fields("labelChanceTrap", &Self::labelChanceTrap);
    fields("labelChanceOther", &Self::labelChanceOther);
    fields("labelChanceTotal", &Self::labelChanceTotal);
    fields("barFood", &Self::barFood);
    fields("barWeary", &Self::barWeary);
    fields("barEffect", &Self::barEffect);
    fields("barTrap", &Self::barTrap);
    fields("barOther", &Self::barOther);
    fields("center", &Self::center);
    fields("centerDuringTutorial", &Self::centerDuringTutorial);
    fields("baseWindowPosition", &Self::baseWindowPosition);
    fields("upWindowPosition", &Self::upWindowPosition);
}

// ---- Coming and going

void CaptureControllerBattle::Show(float delay, float seconds, Place place, Action done) {
    // Input is refused until the window has grown to full size, where the sequence sets this to
    // true again.
    isReady_ = false;
    dirtyChances = true;
    Owner().SetActive(true);
    Allowselection();
    windowMain->Rect().SetPosition(PositionOf(place));
    windowMain->Rect().SetScale(0);
    const float scale = Configuration::IsGameplayPlatformMobile() ? PhoneScale : 1;
    // Show and Hide share this handle, so the later call stops the earlier motion. Otherwise the
    // end of an old Hide could switch off a window that has just been shown again.
    growth_.Kill();
    growth_ = Sequence(*this)
                  .Wait(delay + Pause)
                  .Append(Tween::Scale(*windowMain, scale, seconds).SetEase(Ease::OutBack))
                  .Call([this, done = std::move(done)] {
                      isReady_ = true;
                      if (done) done();
                  });
}

void CaptureControllerBattle::Hide(float seconds, Action done) {
    isReady_ = false;
    cursorIndex_ = Trap;
    growth_.Kill();
    growth_ =
        Sequence(*this).Append(Tween::Scale(*windowMain, 0, seconds)).Wait(Pause).Call([this, done = std::move(done)] {
            // Only after the shrinking and a short pause, and before the callback, which can thus
            // show the window again without having it switched off behind its back.
            Owner().SetActive(false);
            if (done) done();
        });
    ScreenInput::HideBackButton(0.1f);
}

void CaptureControllerBattle::MoveTo(Vec2 position, float seconds, Action done) {
    Tween::Move(*windowMain, position, seconds).OnEnd([done = std::move(done)] {
        // Callers may leave the callback out, and calling an empty std::function throws.
        if (done) done();
    });
}

void CaptureControllerBattle::MoveAside(float seconds, Action done) {
    MoveTo(AsidePosition, seconds, std::move(done));
}

void CaptureControllerBattle::MoveCenter(float seconds, Place place, Action done) {
    MoveTo(PositionOf(place), seconds, std::move(done));
}

void CaptureControllerBattle::MoveVertical(Height height, float seconds, Action done) {
    MoveTo(height == Height::Up ? upWindowPosition : baseWindowPosition, seconds, std::move(done));
}

// ---- The choice

void CaptureControllerBattle::UpdateControl() {
    // The trap lies left and the food right, so only the direction towards the other button
    // counts: pressing right on the food does nothing, and the cursor doesn't wrap around.
    if (!isReady_ || !(cursorIndex_ == Trap ? ScreenInput::Right() : ScreenInput::Left())) return;
    cursorIndex_ = cursorIndex_ == Trap ? Food : Trap;
    dirtyChances = true;
    SFX::PlayGenericCursorMove();
    RefreshCursorIndex();
}

void CaptureControllerBattle::RefreshCursorIndex() {
    Panel::Show(*cursor, true);
    // The cursor follows the button's position: one at (0, 0) puts it at (150, -12). A button that
    // is moved takes it along at the next refresh.
    cursor->Rect().SetPosition((cursorIndex_ == Trap ? buttonTrap : buttonFood)->Rect().Position() + CursorOffset);
    buttonTrap->SetSprite(buttonSprites[cursorIndex_ == Trap]);
    buttonFood->SetSprite(buttonSprites[cursorIndex_ == Food]);
}

void CaptureControllerBattle::ShowButtons(bool areShown) {
    Panel::Show(GetButtonTraps(), areShown);
    Panel::Show(GetButtonFood(), areShown);
}

// Keeps the choice as it was, so coming back from a list finds the cursor on the same button.
// Allowselection is the way in that starts over at the trap.
void CaptureControllerBattle::ActivateWindow() {
    RefreshCursorIndex();
    EnableButtons();
}

void CaptureControllerBattle::DeactivateWindow() {
    Panel::Show(*cursor, false);
    DisableButtons();
}

void CaptureControllerBattle::Allowselection() {
    cursorIndex_ = Trap;
    ActivateWindow();
}

// Resets the choice although the cursor is hidden, so a later ActivateWindow begins at the trap.
void CaptureControllerBattle::DisallowSelection() {
    cursorIndex_ = Trap;
    DeactivateWindow();
}

void CaptureControllerBattle::RefreshCaptureChancesWindow(const CaptureChances& chances) {
    ShowChance(*labelChanceFood, *barFood, chances.fromFood, chances.limitFromFood);
    ShowChance(*labelChanceTrap, *barTrap, chances.fromTrap, chances.limitFromTrap);
    ShowChance(*labelChanceEffect, *barEffect, chances.fromEffect, chances.limitFromEffect);
    ShowChance(*labelChanceWeary, *barWeary, chances.fromWeary, chances.limitFromWeary);
    ShowChance(*labelChanceOther, *barOther, chances.fromOther, chances.limitFromOther);
    // The translated line carries the place of the number: with a sum of 40, its "[value]" becomes
    // 40.
    labelChanceTotal->SetText(
        Text::Replace(GameStrings::Get("ui/battle-ui", TotalLine), "[value]", std::to_string(chances.Sum())));
    dirtyChances = false;
}
