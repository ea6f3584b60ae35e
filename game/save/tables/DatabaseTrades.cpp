/*
 * Reads the trades and turns the text of each offer into an object that can be checked, taken and
 * given. A text is a list with commas: the first part picks the kind, and the parts after it are
 * names and numbers. ReadOffers keeps the offers that could be built, and Initialize compares
 * their number with that of the texts to mark a trade that lost some.
 */
#include "game/save/tables/DatabaseTrades.h"

#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "engine/core/Text.h"
#include "game/core/TableFile.h"
#include "game/save/tables/TradeOffers.h"

namespace {

using Trade = DatabaseTrades::Entry;
using OfferPtr = std::unique_ptr<const Trade::Offer>;

Table<std::string, Trade> trades;

// What stands behind the kind of an offer: names and numbers.
using Parts = std::vector<std::string>;

int32_t NumberAt(const Parts& parts, size_t place) {
    const auto number = place < parts.size() ? Numbers::ParseInt(parts[place]) : std::nullopt;
    if (!number) Log::Error("An offer has no number: {}", Text::Join(parts, ","));
    return number.value_or(0);
}

std::string_view NameAt(const Parts& parts, size_t place) {
    return place < parts.size() ? std::string_view(parts[place]) : std::string_view();
}

OfferPtr ReadItem(const Parts& parts) {
    // OfferItem is built from a reference, so without an entry there is nothing to build. The null
    // returned below makes ReadOffers leave the offer out.
    if (const auto* item = DatabaseItems::GetEntry(NameAt(parts, 1))) {
        return std::make_unique<Trade::OfferItem>(*item, NumberAt(parts, 2));
    }
    Log::Error("Unknown offer item: {}", NameAt(parts, 1));
    return nullptr;
}

OfferPtr ReadMonster(const Parts& parts) {
    const auto* species = DatabaseMonsters::GetEntry(NameAt(parts, 1));
    if (species == nullptr) Log::Error("Unknown offer species ---> {}", NameAt(parts, 1));
    return std::make_unique<Trade::OfferMonster>(species, NumberAt(parts, 2));
}

// None for a kind that nobody knows.
OfferPtr ReadOffer(std::string_view text) {
    // Lowering the whole text first makes capitals irrelevant in kinds and names:
    // "Item,Food-Perfect,3" becomes "item", "food-perfect" and "3".
    const Parts parts = Text::Split(Text::LowerAscii(text), ',');
    if (parts[0] == "coins") return std::make_unique<Trade::OfferCoins>(NumberAt(parts, 1));
    if (parts[0] == "diamonds") return std::make_unique<Trade::OfferDiamonds>(NumberAt(parts, 1));
    if (parts[0] == "item") return ReadItem(parts);
    if (parts[0] == "monster") return ReadMonster(parts);
    return nullptr;
}

void ReadOffers(const Json& json, Trade::Offers& offers) {
    for (const Json& text : json) {
        if (OfferPtr offer = ReadOffer(text.Text())) offers.push_back(std::move(offer));
    }
}

}  // namespace

const Table<std::string, Trade>& DatabaseTrades::data = trades;

void DatabaseTrades::Initialize() {
    trades = {};
    for (const auto& [key, value] : TableFile::ReadObject("trades").Members()) {
        Trade* trade = TableFile::AddRecord(trades, "trades", key);
        if (trade == nullptr) continue;
        ReadOffers(value["player"], trade->playerOffers);
        ReadOffers(value["npc"], trade->npcOffers);
        // Both sides are counted together: two texts from the player and one from the other side,
        // with one unknown item among them, leave 2 offers for 3 texts, and the trade is marked.
        trade->hasUnreadableOffers =
            trade->playerOffers.size() + trade->npcOffers.size() < value["player"].Size() + value["npc"].Size();
        trade->npcBody = value["body-npc"].Text();
        if (!value["direction-npc"].Text().empty()) trade->npcDirection = value["direction-npc"].Text();
        trade->npcCyclicAnimation = value["cyclic-npc"].Bool();
        trade->autoTriggerTraderSwitch = value["auto-trader-switch"].Bool();
    }
}

const Trade* DatabaseTrades::GetEntry(std::string_view tradeID) {
    return FindId(trades, tradeID);
}
