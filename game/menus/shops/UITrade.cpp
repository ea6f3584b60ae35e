/*
 * Runs one offer from sliding in to sliding out. Open looks the trade up and fills both windows,
 * UpdateControl waits for yes or no, Accept checks the deal and asks again, Exchange performs it,
 * and Hide writes the outcome to the HasTraded switch before the screen closes. The state decides
 * who gets the input: nobody in a transition, the dialogs during a confirmation, the two buttons
 * when idle.
 */
#include "game/menus/shops/UITrade.h"

#include "game/core/Configuration.h"
#include "game/core/Switches.h"
#include "game/foundation/audio/SFX.h"
#include "game/menus/shops/TradeDeal.h"
#include "game/overworld/ManagerPostProcessing.h"
#include "game/save/SaveData.h"
#include "game/ui/parts/PoseChange.h"
#include "game/ui/parts/ScreenInput.h"

void UITrade::Declare(Fields<UITrade>& fields) {
    fields("backgroundDisplay", &UITrade::backgroundDisplay);
    fields("playerWindow", &UITrade::playerWindow);
    fields("npcWindow", &UITrade::npcWindow);
    fields("buttonYES", &UITrade::buttonYES);
    fields("buttonNO", &UITrade::buttonNO);
    fields("xIcon", &UITrade::xIcon);
    fields("stateShowing", &UITrade::stateShowing);
    fields("stateHiding", &UITrade::stateHiding);
}

void UITrade::Open(const std::string& tradeID) {
    // Cleared before the lookup, so that even an unknown trade doesn't leave the yes of an earlier
    // one for the script to read.
    SaveData::current->SetSwitch(Switches::HasTraded, false);
    currentTradeData = DatabaseTrades::GetEntry(tradeID);
    if (currentTradeData == nullptr) return CloseAsUnknown("trade", tradeID);
    ManagerPostProcessing::Blur(0.5f, 0.8f);
    currentState = State::Transitioning;
    playerWindow->Populate(*currentTradeData, OfferWindow::Side::Player);
    npcWindow->Populate(*currentTradeData, OfferWindow::Side::Trader);
    // The slide-in starts from the hidden layout, so that has to be in place before the moves are
    // set up.
    stateHiding->RestoreAllTargets(PoseChange::Activation::Activate);
    xIcon->Rect().SetScale(0);
    backgroundDisplay->SetColor({0, 0, 0, 0});
    // Input opens only at 1.4; the icon, for one, has finished growing at 0.4 + 0.6 = 1.0.
    PoseChange(*this)
        .StateMove(*stateShowing, {playerWindow, npcWindow}, 0.6, 0.2)
        .StateMove(*stateShowing, {buttonNO}, 0.6, 0.5)
        .StateMove(*stateShowing, {buttonYES}, 0.6, 0.6)
        .Insert(0, Tween::Fade(*backgroundDisplay, 0.8f, 0.6))
        .Insert(0.4, Tween::Scale(*xIcon, 1, 0.6))
        .CallAt(1.4, [this] { currentState = State::Idle; });
}

void UITrade::UpdateControl() {
    if (currentState == State::Confirmation) {
        confirmation.UpdateControl();
    } else if (currentState == State::Idle) {
        if (ScreenInput::Confirm() || ScreenInput::Tapped(buttonYES)) return Accept();
        // Declining counts as not traded, except in god mode: there the script is told of a trade
        // although nothing was swapped.
        if (ManagerInput::BACK_JUST_PRESSED() || ScreenInput::Tapped(buttonNO)) Hide(Configuration::GODMODE);
    }
}

void UITrade::Accept() {
    // Set before the check, because a refusal is told in a dialog as well. Both ways back lead to
    // Idle.
    currentState = State::Confirmation;
    const ScreenDialogs::Reply goBack{.then = [this] { currentState = State::Idle; }};
    const TradeDeal deal(*currentTradeData);
    const TradeDeal::Verdict verdict = deal.Check();
    if (verdict != TradeDeal::Verdict::Possible) return confirmation.Tell(TradeDeal::Explain(verdict), goBack);
    confirmation.Warn(deal.Question(), {.leadsTo = [this] { Exchange(); }}, goBack, ScreenDialogs::Choice::Yes);
    SFX::PlayGenericSelect();
}

void UITrade::Exchange() {
    // Built anew, as the deal in Accept was a local and is gone by the time the player answers.
    TradeDeal deal(*currentTradeData);
    if (!deal.Perform()) return Accept();  // which tells why
    deal.SetTraderSwitch();
    confirmation.Tell(deal.Thanks(), {.then = [this] { Hide(true); }});
    SFX::Play("trade-success");
}

void UITrade::Hide(bool countsAsTraded) {
    // Keeps a second yes or no out during the slide. The icon is gone at 0.1 + 0.6 = 0.7, just
    // before the callback at 0.75.
    currentState = State::Transitioning;
    ManagerPostProcessing::Unblur(0.65f);
    PoseChange(*this)
        .StateMove(*stateHiding, {playerWindow, npcWindow}, 0.4, 0.1)
        .StateMove(*stateHiding, {buttonNO}, 0.4, 0.2)
        .StateMove(*stateHiding, {buttonYES}, 0.4, 0.3)
        .Insert(0, Tween::Fade(*backgroundDisplay, 0, 0.4))
        .Insert(0.1, Tween::Scale(*xIcon, 0, 0.6))
        .CallAt(0.75, [this, countsAsTraded] {
            // Written before closing, so the script finds the outcome when it goes on.
            SaveData::current->SetSwitch(Switches::HasTraded, countsAsTraded);
            Close();
        });
    SFX::PlayGenericMenuClose();
}
