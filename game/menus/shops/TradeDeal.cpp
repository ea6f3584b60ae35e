/*
 * Judges a trade against the current save and carries it out there. Check looks at the goods
 * first, then at the creatures asked for, then at who would be left in the party. Leaving matches
 * offers to party members, and Check, PlayerGifts and Question build on it. Perform repeats Check,
 * takes everything, then gives. It also notes who went to storage, so Thanks has to be asked of
 * the same object.
 */
#include "game/menus/shops/TradeDeal.h"

#include <algorithm>
#include <map>

#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "engine/core/Text.h"
#include "game/core/GameStrings.h"
#include "game/core/ListedText.h"
#include "game/core/Switches.h"
#include "game/save/format/Safeguard.h"
#include "game/save/SaveData.h"
#include "game/save/tables/TradeOffers.h"
#include "game/save/UnitGift.h"

namespace {

using Trade = DatabaseTrades::Entry;

constexpr int32_t FirstTraderSwitch = 800;
constexpr const char* Texts = "ui/trade";
// Numbers of lines in the text table. Those without a value count on from the one before:
// TradedLine is 4, OnlyTeamLine 14. An entry put in between shifts its followers.
enum Line {
    CannotPayLine = 2,
    NobodyLeftLine,
    TradedLine,
    ShakeHandsLine = 7,
    UnknownGoodsLine,
    SayGoodbyeLine = 12,
    StoredLine,
    OnlyTeamLine
};

std::string NameOf(Unit& unit) {
    return Trade::OfferMonster::WithLevel(unit.GetNickname(), unit.level);
}

// Null when the offer is of another kind, so it serves as a test as well as a cast.
template <class Kind>
const Kind* As(const std::unique_ptr<const Trade::Offer>& offer) {
    return dynamic_cast<const Kind*>(offer.get());
}

bool IsUnknown(const std::unique_ptr<const Trade::Offer>& offer) {
    const auto* creature = As<Trade::OfferMonster>(offer);
    return offer->GetAmountOffered() < 0 || (creature != nullptr && creature->monsterInfo == nullptr);
}

}  // namespace

// Looks at the trader's side. An unknown good on the player's side makes CanPayGoods fail instead
// and is reported as CannotPay.
bool TradeDeal::HasUnknownGoods() const {
    return trade_.hasUnreadableOffers || std::ranges::any_of(trade_.npcOffers, IsUnknown);
}

// All but creatures.
bool TradeDeal::CanPayGoods() const {
    const SaveData& save = *SaveData::current;
    // Summed up first, since a trade may ask for the same thing twice: two offers of 300 coins
    // need 600, though 500 would pass each one alone.
    int64_t coins = 0, diamonds = 0;
    std::map<const DatabaseItems::Entry*, int64_t> items;
    for (const auto& offer : trade_.playerOffers) {
        if (IsUnknown(offer)) return false;
        if (As<Trade::OfferCoins>(offer)) coins += offer->GetAmountOffered();
        if (As<Trade::OfferDiamonds>(offer)) diamonds += offer->GetAmountOffered();
        if (const auto* item = As<Trade::OfferItem>(offer)) items[item->itemInfo] += item->amountOffered;
    }
    const auto isHeld = [&save](const auto& asked) { return save.inventory.GetQuantity(asked.first) >= asked.second; };
    return save.wallet.coins >= coins && save.wallet.diamonds >= diamonds && std::ranges::all_of(items, isHeld);
}

// The result runs parallel to playerOffers, with null for goods and for a creature that nobody
// matches. Callers rely on the equal index.
std::vector<UnitPtr> TradeDeal::Leaving() const {
    std::vector<UnitPtr> staying = SaveData::current->party.units, leaving;
    for (const auto& offer : trade_.playerOffers) {
        const auto* creature = As<Trade::OfferMonster>(offer);
        leaving.push_back(creature != nullptr ? creature->FindUnitToOfferFromPlayerParty(staying, *SaveData::current)
                                              : nullptr);
        // Takes the match out of the candidates, so that two offers can't claim the same creature.
        std::erase(staying, leaving.back());
    }
    return leaving;
}

TradeDeal::Verdict TradeDeal::Check() const {
    if (HasUnknownGoods()) return Verdict::UnknownGoods;
    if (!CanPayGoods()) return Verdict::CannotPay;
    std::vector<UnitPtr> staying = SaveData::current->party.units;
    const std::vector<UnitPtr> leaving = Leaving();
    for (size_t i = 0; i < leaving.size(); i++) {
        // The erase does two jobs: it shrinks the party to those who stay, and a count of 0 shows
        // that no match was found. Goods are passed over first, as their entry is null as well.
        if (As<Trade::OfferMonster>(trade_.playerOffers[i]) && std::erase(staying, leaving[i]) == 0)
            return Verdict::LacksCreature;
    }
    // A creature from the trader counts as able to fight if there is room once the others have
    // left. Giving away the only member for another creature is therefore possible.
    const bool isJoined =
        std::ssize(staying) < Party::MostUnits && std::ranges::any_of(trade_.npcOffers, As<Trade::OfferMonster>);
    const bool isAnyoneUp = isJoined || std::ranges::any_of(staying, [](const UnitPtr& unit) { return unit->hp > 0; });
    // A party that was empty from the start is let through, as the trade takes nobody from it.
    return isAnyoneUp || SaveData::current->party.units.empty() ? Verdict::Possible : Verdict::NobodyLeft;
}

std::string TradeDeal::Explain(Verdict verdict) {
    return GameStrings::Get(Texts, verdict == Verdict::CannotPay       ? CannotPayLine
                                   : verdict == Verdict::LacksCreature ? OnlyTeamLine
                                   : verdict == Verdict::NobodyLeft    ? NobodyLeftLine
                                                                       : UnknownGoodsLine);
}

std::vector<TradeDeal::Gift> TradeDeal::PlayerGifts() const {
    std::vector<Gift> gifts;
    const std::vector<UnitPtr> leaving = Leaving();
    for (size_t i = 0; i < leaving.size(); i++) {
        const auto* wanted = As<Trade::OfferMonster>(trade_.playerOffers[i]);
        // A matched creature goes by its own name and level. Without a match the text is the wish
        // or the offer's title, and species stays null.
        if (leaving[i])
            gifts.push_back({NameOf(*leaving[i]), leaving[i]->GetData()});
        else
            gifts.push_back({wanted ? wanted->GetWish(*SaveData::current) : trade_.playerOffers[i]->GetTitle()});
    }
    return gifts;
}

std::string TradeDeal::Question() const {
    std::vector<std::string> names;
    for (const UnitPtr& unit : Leaving()) {
        if (unit) names.push_back(NameOf(*unit));
    }
    return names.empty() ? GameStrings::Get(Texts, ShakeHandsLine)
                         : Text::Replace(GameStrings::Get(Texts, SayGoodbyeLine), "[who]", ListedText::Join(names));
}

bool TradeDeal::Perform() {
    if (Check() != Verdict::Possible) return false;
    SaveData& save = *SaveData::current;
    // Everything is taken before anything is given, so places freed by leaving creatures count
    // when NextHome is asked.
    for (const auto& offer : trade_.playerOffers) offer->TakeFromPlayer(save);
    for (const auto& offer : trade_.npcOffers) {
        const auto* creature = As<Trade::OfferMonster>(offer);
        // Has to be asked before each gift, because the gift itself may fill the last place: with
        // one place free, the first of two creatures joins and the second is stored.
        if (creature != nullptr && UnitGift::NextHome(save) == UnitGift::Home::Storage)
            stored_.push_back(Text::Upper(creature->monsterInfo->GetLocalizedName()));
        offer->GiveToPlayer(save);
    }
    Safeguard::EnsureLivingPlayerParty(&save, false);
    save.SetSwitch(Switches::HasTraded, true);
    return true;
}

std::string TradeDeal::Thanks() const {
    return stored_.empty() ? GameStrings::Get(Texts, TradedLine)
                           : Text::Replace(GameStrings::Get(Texts, StoredLine), "[who]", ListedText::Join(stored_));
}

void TradeDeal::SetTraderSwitch() const {
    if (!trade_.autoTriggerTraderSwitch) return;
    const std::vector<std::string> parts = Text::Split(trade_.id, '-');
    // An id such as "name-812" gives switch 812. Without exactly one hyphen, or without a number
    // after it, the id becomes 0 and is logged below.
    const int32_t id = parts.size() == 2 ? Numbers::ParseInt(parts[1]).value_or(0) : 0;
    if (id < FirstTraderSwitch)
        return Log::Error("[UITrade] Failed to auto-turn trader switch for traderID: {}", trade_.id);
    SaveData::current->SetSwitch(id, true);
}
