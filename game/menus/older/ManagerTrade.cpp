/*
 * Shows what each side of a trade offers, then carries the trade out or turns it down. Open looks
 * up the entry that the slots and the accept button work from. Accepting leaves the exchange to a
 * TradeDeal, and a refusal is explained while the screen stays open. Both ways out end in Leave,
 * which closes the screen once its panel has gone.
 */
#include "game/menus/older/ManagerTrade.h"

#include <fmt/format.h>

#include "engine/core/Text.h"
#include "game/core/GameStrings.h"
#include "game/core/Switches.h"
#include "game/foundation/assets/Cache.h"
#include "game/menus/ChildViews.h"
#include "game/menus/shops/OfferWindow.h"
#include "game/menus/shops/TradeDeal.h"
#include "game/save/SaveData.h"
#include "game/ui/parts/Panel.h"
#include "game/ui/widgets/BodyDisplay.h"

namespace {

// Fills one side's slots. With four slots and two offers the last two slots are hidden; offers
// beyond the slots aren't shown.
void ShowOffers(const std::vector<Ref<Object>>& slots, const DatabaseTrades::Entry& trade, OfferWindow::Side side) {
    const bool isPlayers = side == OfferWindow::Side::Player;
    const DatabaseTrades::Entry::Offers& offers = isPlayers ? trade.playerOffers : trade.npcOffers;
    // Read below at the same index as the player's offers, so both lists must keep the same order
    // and length.
    const std::vector<TradeDeal::Gift> gifts = TradeDeal(trade).PlayerGifts();
    for (size_t i = 0; i < slots.size(); ++i) {
        slots[i]->SetActive(i < offers.size());
        if (i >= offers.size()) continue;
        const DatabaseTrades::Entry::Offer& offer = *offers[i];
        const std::string amount = fmt::format("x{}", offer.GetAmountOffered());
        ChildViews::SetText(*slots[i], "title", Text::Upper(isPlayers ? gifts[i].title : offer.GetTitle()));
        ChildViews::SetText(
            *slots[i], "amount",
            isPlayers ? OfferWindow::Tinted(amount, offer.DoesPlayerFulfill(*SaveData::current)) : amount);
        // A creature that the player gives away is pictured itself; without one, the icon comes
        // from the offer.
        const DatabaseMonsters::Entry* leaving = isPlayers ? gifts[i].species : nullptr;
        ChildViews::SetIcon(*slots[i], "preview", leaving ? Cache::GetPreview(*leaving) : OfferWindow::IconOf(offer));
    }
}

}  // namespace

void ManagerTrade::Declare(Fields<ManagerTrade>& fields) {
    fields("playerTradeOfferSlots", &ManagerTrade::playerTradeOfferSlots);
    fields("npcTradeOfferSlots", &ManagerTrade::npcTradeOfferSlots);
    fields("bodyDisplayPlayer", &ManagerTrade::bodyDisplayPlayer);
    fields("bodyDisplayNPC", &ManagerTrade::bodyDisplayNPC);
    fields.Action("AcceptButtonPressed", &ManagerTrade::AcceptButtonPressed);
    fields.Action("DeclineButtonPressed", &ManagerTrade::DeclineButtonPressed);
}

void ManagerTrade::Open(const std::string& tradeID) {
    // Cleared before the lookup, so that an unknown trade also leaves the switch off.
    SaveData::current->SetSwitch(Switches::HasTraded, false);
    tradeData = DatabaseTrades::GetEntry(tradeID);
    if (tradeData == nullptr) return CloseAsUnknown("trade", tradeID);
    ShowOffers(playerTradeOfferSlots, *tradeData, OfferWindow::Side::Player);
    ShowOffers(npcTradeOfferSlots, *tradeData, OfferWindow::Side::Trader);
    BodyDisplay::ShowAvatar(*bodyDisplayPlayer, SaveData::current->playerBody);
    BodyDisplay::Show(*bodyDisplayNPC, tradeData->npcBody);
}

void ManagerTrade::AcceptButtonPressed() {
    if (LEAVING_SCENE) return;
    TradeDeal deal(*tradeData);
    // The leaving flag is still unset here, so after the explanation the player can try again or
    // decline.
    if (!deal.Perform()) return Tell(TradeDeal::Explain(deal.Check()), GameStrings::GenericOK());
    // Set before the thanks appear, so that neither button acts while they wait for their answer.
    LEAVING_SCENE = true;
    Tell(deal.Thanks(), GameStrings::GenericOK(), [this] { Leave(); });
}

void ManagerTrade::DeclineButtonPressed() {
    if (std::exchange(LEAVING_SCENE, true)) return;
    SaveData::current->SetSwitch(Switches::HasTraded, false);
    Leave();
}

void ManagerTrade::Leave() {
    Panel::Leave(Owner(), 0.35, [this] { Close(); });
}
