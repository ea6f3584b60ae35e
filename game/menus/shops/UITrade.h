#pragma once

#include "game/menus/EventScreen.h"
#include "game/menus/shops/OfferWindow.h"
#include "game/ui/parts/ScreenDialogs.h"
#include "game/ui/parts/UITransformStateStorage.h"

// Somebody's offer to swap: both sides face to face, to be accepted or declined. The script that opened it learns the
// outcome from a story switch.
class UITrade : public Registered<UITrade, EventScreen> {
  public:
    static void Declare(Fields<UITrade>& fields);

    void Open(const std::string& tradeID) override;
    void UpdateControl() override;

    enum class State { Transitioning, Idle, Confirmation };
    State currentState = State::Transitioning;
    const DatabaseTrades::Entry* currentTradeData = nullptr;

    Ref<Image> backgroundDisplay;
    Ref<OfferWindow> playerWindow, npcWindow;
    Ref<Object> buttonYES, buttonNO, xIcon;
    Ref<UITransformStateStorage> stateShowing, stateHiding;

  private:
    void RequestClose(MapScreens& screens) override { screens.TradeRequestsClose(*this); }
    void Accept();
    void Exchange();
    void Hide(bool countsAsTraded);

    ScreenDialogs confirmation{*this};
};
