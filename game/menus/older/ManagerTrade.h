#pragma once

#include "engine/scene/Image.h"
#include "game/menus/older/OlderScreen.h"
#include "game/save/tables/DatabaseTrades.h"

// The older trade: four offers a side, accepted without a further question.
class ManagerTrade : public Registered<ManagerTrade, OlderScreen> {
  public:
    static void Declare(Fields<ManagerTrade>& fields);

    void Open(const std::string& tradeID) override;
    void AcceptButtonPressed();
    void DeclineButtonPressed();

    const DatabaseTrades::Entry* tradeData = nullptr;

    std::vector<Ref<Object>> playerTradeOfferSlots, npcTradeOfferSlots;
    Ref<Image> bodyDisplayPlayer, bodyDisplayNPC;

  private:
    void Leave();
};
