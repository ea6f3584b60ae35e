/*
 * Fills one half of the trade screen: a row of slots with icon and tinted title, and the figure of
 * whoever offers them. The player's side shows what TradeDeal would really take from him, the
 * trader's side the offers as they are written.
 */
#include "game/menus/shops/OfferWindow.h"

#include "engine/core/Text.h"
#include "game/foundation/assets/Cache.h"
#include "game/menus/ChildViews.h"
#include "game/menus/shops/TradeDeal.h"
#include "game/save/SaveData.h"
#include "game/save/tables/TradeOffers.h"
#include "game/ui/widgets/BodyDisplay.h"

void OfferWindow::Declare(Fields<OfferWindow>& fields) {
    fields("bodyDisplay", &OfferWindow::bodyDisplay);
    fields("slots", &OfferWindow::slots);
}

void OfferWindow::Populate(const DatabaseTrades::Entry& trade, Side side) {
    const bool isPlayer = side == Side::Player;
    const DatabaseTrades::Entry::Offers& offers = isPlayer ? trade.playerOffers : trade.npcOffers;
    // Holds one gift for each of the player's offers in the same order, so both can be read with
    // the same index.
    const std::vector<TradeDeal::Gift> gifts = TradeDeal(trade).PlayerGifts();
    for (size_t i = 0; i < slots.size(); ++i) {
        // Set before surplus slots are skipped, so that one filled by an earlier trade is emptied
        // again.
        for (const char* part : {"iconslot", "label"}) ChildViews::SetActive(*slots[i], part, i < offers.size());
        if (i >= offers.size()) continue;
        const DatabaseTrades::Entry::Offer& offer = *offers[i];
        const std::string title =
            fmt::format("x{} {}", offer.GetAmountOffered(), Text::Upper(isPlayer ? gifts[i].title : offer.GetTitle()));
        // The trader's goods are always green; the player's depend on whether he fulfils that
        // single offer.
        ChildViews::SetText(*slots[i], "label",
                            Tinted(title, !isPlayer || offer.DoesPlayerFulfill(*SaveData::current)));
        // Null when no creature of his matches, and then the icon comes from the offer itself.
        const DatabaseMonsters::Entry* leaving = isPlayer ? gifts[i].species : nullptr;
        ChildViews::SetIcon(*slots[i], "iconslot/icon", leaving ? Cache::GetPreview(*leaving) : IconOf(offer));
    }
    if (isPlayer) {
        BodyDisplay::ShowAvatar(*bodyDisplay, SaveData::current->playerBody);
    } else {
        BodyDisplay::Show(*bodyDisplay, trade.npcBody, {trade.npcDirection, trade.npcCyclicAnimation});
    }
}

SpritePtr OfferWindow::IconOf(const DatabaseTrades::Entry::Offer& offer) {
    using Entry = DatabaseTrades::Entry;
    if (const auto* item = dynamic_cast<const Entry::OfferItem*>(&offer))
        return Cache::GetItemIconSprite(*item->itemInfo);
    if (const auto* creature = dynamic_cast<const Entry::OfferMonster*>(&offer))
        return creature->monsterInfo != nullptr ? Cache::GetPreview(*creature->monsterInfo) : nullptr;
    // Whatever is neither item, creature nor coins is drawn as diamonds, so a new kind of offer
    // needs its own branch above.
    return Cache::GetItemIconSprite(dynamic_cast<const Entry::OfferCoins*>(&offer) != nullptr ? "coins" : "diamonds");
}

std::string OfferWindow::Tinted(std::string_view text, bool isAvailable) {
    return fmt::format("<color={}>{}</color>", isAvailable ? "#61CA53" : "#FF2500", text);
}
