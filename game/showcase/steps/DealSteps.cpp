/*
 * Adds the "haggle" step, which fumbles at random in a shop, crafting, trade or learning screen
 * and proves that possessions change only by deals from the game's tables. DealsOf turns the
 * tables into lists of gains and losses for the hero. Haggle counts his goods frame by frame,
 * takes the difference from the count before, and has IsMultipleOf look for a deal that explains
 * it. The step needs a game in progress and a live map.
 */
#include <algorithm>
#include <map>

#include "engine/app/Gestures.h"
#include "engine/app/Tour.h"
#include "engine/core/Time.h"
#include "game/data/DatabaseCrafters.h"
#include "game/data/DatabaseShops.h"
#include "game/menus/shops/Merchant.h"
#include "game/overworld/ManagerMap.h"
#include "game/save/SaveData.h"
#include "game/save/tables/TradeOffers.h"
#include "game/showcase/steps/GameSteps.h"

namespace {

// The first round counts too, so the fumbling is started again at most 29 times.
constexpr int32_t MostRounds = 30;

// Amounts by the names of items, species and currencies; none of them 0.
using Goods = std::map<std::string, int64_t>;

void Add(Goods& goods, const std::string& name, int64_t amount) {
    // Dropping what comes to 0 lets two maps be compared with ==, and makes an empty map mean that
    // nothing has changed.
    if ((goods[name] += amount) == 0) goods.erase(name);
}

Goods CountGoods() {
    const SaveData& save = *SaveData::current;
    Goods goods;
    Add(goods, "coins", save.wallet.coins);
    Add(goods, "diamonds", save.wallet.diamonds);
    Add(goods, "friendship", save.GetFriendshipPoints());
    for (const auto& [item, amount] : save.inventory.content) Add(goods, item, amount);
    // Creatures are counted by species name, so a swap shows as -1 of one species and +1 of
    // another.
    save.ForEachUnit([&goods](Unit& unit) { Add(goods, unit.name, 1); });
    return goods;
}

void AddOffers(Goods& goods, const DatabaseTrades::Entry::Offers& offers, int sign) {
    using Entry = DatabaseTrades::Entry;
    for (const auto& offer : offers) {
        // An offer that is neither coins, an item nor a creature counts as diamonds. The two casts
        // below replace the name where they match.
        std::string name = dynamic_cast<const Entry::OfferCoins*>(offer.get()) ? "coins" : "diamonds";
        if (const auto* item = dynamic_cast<const Entry::OfferItem*>(offer.get())) name = item->itemInfo->id;
        if (const auto* unit = dynamic_cast<const Entry::OfferMonster*>(offer.get())) name = unit->monsterInfo->name;
        Add(goods, name, sign * offer->GetAmountOffered());
    }
}

// What one piece of each deal on that screen does to the hero's possessions, as the tables say it.
std::vector<Goods> DealsOf(std::string_view screen, const std::string& subject) {
    std::vector<Goods> deals;
    if (screen == MapScreens::Learning) deals.push_back({{"coins", -5}});
    // The subject is looked up only in the table of its own screen. For another screen the pointer
    // stays null and the block is skipped.
    if (const auto* shop = screen == MapScreens::Shop ? DatabaseShops::GetEntry(subject) : nullptr) {
        const int sign = shop->isBuyer ? -1 : 1;
        for (const auto& product : shop->products) {
            const int32_t price = Merchant(*shop, *SaveData::current).Price(product);
            // At a price of 20, a shop that sells gives +1 of the product and -20 coins, one that
            // buys gives -1 and +20.
            deals.push_back({{product.data->id, sign}, {shop->isFriendship ? "friendship" : "coins", -sign * price}});
        }
    }
    if (const auto* crafter = screen == MapScreens::Crafting ? DatabaseCrafters::GetEntry(subject) : nullptr) {
        for (const auto& product : crafter->products) {
            Goods& deal = deals.emplace_back(Goods{{product.data->id, 1}});
            for (const auto& [shard, count] : product.ingredients) Add(deal, shard->id, -count);
        }
    }
    if (const auto* trade = screen == MapScreens::Trade ? DatabaseTrades::GetEntry(subject) : nullptr) {
        // Both sides go into the same deal, so something that is given and returned in equal
        // amounts cancels out.
        AddOffers(deals.emplace_back(), trade->playerOffers, -1);
        AddOffers(deals.back(), trade->npcOffers, 1);
    }
    return deals;
}

bool IsMultipleOf(const Goods& change, Goods deal) {
    // Neither map may be empty. The first entry suggests the number of pieces and the comparison
    // tests it on the others. For a deal of -20 coins and +1 item, a change of -60 and +3 gives 3
    // and fits, while -50 and +3 gives 2, thus -40 and +2, and doesn't. A deal run backwards gives
    // a negative number and is refused.
    const int64_t times = change.begin()->second / deal.begin()->second;
    for (auto& [name, amount] : deal) amount *= times;
    return times > 0 && deal == change;
}

// Fumbles in a screen that opens again whenever it is left. Every change of possessions must be one of its deals.
Routine Haggle(TourLine line) {
    const std::string screen = line.Text(1), subject = line.Count() > 2 ? line.Text(2) : "";
    const std::vector<Goods> deals = DealsOf(screen, subject);
    ManagerMap& map = *ManagerMap::instance;
    map.screens.Open(screen, subject);
    RoutineHandle fumbling = map.Start(Gestures::Fumble(line.Number(0)));
    int32_t made = 0, rounds = 1;
    for (Goods before = CountGoods(); fumbling.IsRunning();) {
        co_await NextFrame();
        // The count is taken at the end of a frame, so what a deal takes and what it gives must
        // both have happened by then.
        co_await EndOfFrame();
        // Without a single deal nothing would have been checked.
        if (!fumbling.IsRunning() && made == 0 && !deals.empty() && ++rounds <= MostRounds)
            fumbling = map.Start(Gestures::Fumble(line.Number(0)));
        // Fumbling may have left the screen. It opens again once nothing holds the map, but not
        // while a map is loading.
        if (!ManagerMap::IsBusyLoadingMap && !map.IsHeld()) map.screens.Open(screen, subject);
        Goods change = CountGoods();
        if (change == before) continue;
        // The exchange stores the new count for the next frame and hands back the old one, which
        // is then subtracted: 100 coins that became 80 leave -20.
        for (const auto& [name, amount] : std::exchange(before, change)) Add(change, name, -amount);
        // Where the tables hold no deal for the screen, every change ends up here as a failure.
        if (std::ranges::none_of(deals, [&change](const Goods& deal) { return IsMultipleOf(change, deal); }))
            throw TourFailure(fmt::format("no deal changes {} by {}", change.begin()->first, change.begin()->second));
        ++made;
    }
    if (made == 0 && !deals.empty()) throw TourFailure("no deal was made at all");
    Log::Info("{} deals were made", made);
    map.screens.CloseForMapLoad();
}

}  // namespace

void GameSteps::AddDeals() {
    Tour::AddStep("haggle", "haggle SECONDS SCREEN [SUBJECT]", Haggle);
}
