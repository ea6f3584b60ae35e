/*
 * Walks through the events of all maps and turns the calls in their scripts into deals. The
 * constructor goes over everything twice: first to learn which switches are ever turned on or off,
 * as Lasts depends on the complete sets, then to collect. On the way down through pages and
 * branches a set of cases goes along, each a possible state of the lasting switches; Where and
 * WhereNot narrow it, and Add stores the deal once for each case left.
 */
#include "tools/checks/DealBook.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/core/Numbers.h"
#include "engine/core/Text.h"

namespace {

// "trader-1802" turns on 1802, if it turns on anything.
int32_t SwitchOf(std::string_view swap, const Json& trade) {
    // Without a dash find gives npos, and adding 1 makes that 0, so the whole id is read as the
    // number. The result 0 stands for no switch.
    return trade["auto-trader-switch"].Bool() ? Numbers::IntOr(swap.substr(swap.find('-') + 1)) : 0;
}

}  // namespace

DealBook::DealBook(Tables tables, const std::vector<Json>& maps) : tables_(std::move(tables)) {
    // Swaps turn on their switch without a command in any script, so they have to be noted here.
    for (const auto& [id, trade] : tables_.trades.Members()) turnedOn_.insert(SwitchOf(id, trade));
    for (const Json& events : maps) {
        for (const Json& event : events)
            for (const Json& page : event["PAGES"]) NoteSwitches(page["COMMANDS"]);
    }
    for (const Json& events : maps)
        for (const Json& event : events) AddEvent(event);
}

void DealBook::NoteSwitches(const Json& commands) {
    for (const Json& command : commands) {
        // A switch found in both sets doesn't last, and conditions on it are then ignored.
        if (command["TYPE"].Text() == "CONTROL-SWITCHES")
            (command["VALUE"].Bool() ? turnedOn_ : turnedOff_).insert(command["ID"].Int());
        for (const char* inner : {"TRUE-ACTIONS", "FALSE-ACTIONS", "ACTIONS"}) NoteSwitches(command[inner]);
        for (const Json& answer : command["BRANCHES"]) NoteSwitches(answer["ACTIONS"]);
    }
}

// Only what stays on for good tells one time of the story from another.
DealBook::Cases DealBook::Where(const Cases& cases, const Json& conditions) const {
    Cases narrowed;
    for (Switches switches : cases) {
        // All conditions must hold together. try_emplace keeps a value that is already there: the
        // case {5 on} meets "7 on" and becomes {5 on, 7 on}, but "5 off" contradicts it and drops
        // it. Without conditions every case passes unchanged.
        const bool canBe = std::ranges::all_of(conditions, [&](const Json& condition) {
            const int32_t id = condition["ID"].Int();
            const bool isOn = condition["VALUE"].Bool();
            return !Lasts(id) || switches.try_emplace(id, isOn).first->second == isOn;
        });
        if (canBe) narrowed.insert(std::move(switches));
    }
    return narrowed;
}

DealBook::Cases DealBook::WhereNot(const Cases& cases, const Json& conditions) const {
    Cases narrowed;
    for (const Switches& switches : cases) {
        // One failing condition is enough, so each gives a case of its own: from the empty case,
        // "5 on and 7 on" makes {5 off} and {7 off}. Without conditions nothing can fail and no
        // case is left, which is why pages behind an unconditional one yield no deals.
        for (const Json& condition : conditions) {
            const int32_t id = condition["ID"].Int();
            const bool isOn = !condition["VALUE"].Bool();
            Switches other = switches;
            if (!Lasts(id) || other.try_emplace(id, isOn).first->second == isOn) narrowed.insert(std::move(other));
        }
    }
    return narrowed;
}

void DealBook::AddEvent(const Json& event) {
    std::string ownSwap;
    for (const std::string& property : Text::Split(event["PROPERTIES"].Text(), ';'))
        if (tables_.trades.Has(property)) ownSwap = property;
    // One case that knows nothing yet. An empty set would mean that the page can't be reached at
    // all.
    Cases earlierPagesDont{{}};
    for (const Json& page : event["PAGES"]) {
        AddCommands(page["COMMANDS"], Where(earlierPagesDont, page["CONDITIONS"]), ownSwap);
        // A page shows only when those before it don't, so their failed conditions pile up from
        // page to page.
        earlierPagesDont = WhereNot(earlierPagesDont, page["CONDITIONS"]);
    }
}

void DealBook::AddCommands(const Json& commands, const Cases& cases, std::string_view ownSwap) {
    for (const Json& command : commands) {
        if (command["TYPE"].Text() == "NATIVE-CALL") {
            for (const std::string& line : Text::Split(command["TEXT"].Text(), '\n')) {
                const auto words = Text::Split(line, ',');
                // "shop,market" names its table entry itself; a bare "trade" falls back on the
                // swap among the event's properties.
                const std::string_view what = words.size() > 1 ? std::string_view(words[1]) : ownSwap;
                if (words[0] == "shop") AddShop(what, cases);
                if (words[0] == "crafting") AddCrafter(what, cases);
                if (words[0] == "trade" || words[0] == "autotrader") AddSwap(what, cases);
            }
        }
        AddCommands(command["TRUE-ACTIONS"], Where(cases, command["CONDITIONS"]), ownSwap);
        AddCommands(command["FALSE-ACTIONS"], WhereNot(cases, command["CONDITIONS"]), ownSwap);
        // Lists without conditions, like the answers below, leave the cases as they are: any
        // answer may be chosen.
        AddCommands(command["ACTIONS"], cases, ownSwap);
        for (const Json& answer : command["BRANCHES"]) AddCommands(answer["ACTIONS"], cases, ownSwap);
    }
}

void DealBook::AddShop(std::string_view id, const Cases& cases) {
    const Json& shop = tables_.shops[id];
    const bool buys = shop["buyer"].Bool(), isForFriends = shop["type"].Text() == "friendship";
    for (const auto& [item, price] : shop["products"].Members()) {
        if (buys) {
            Add({fmt::format("sell {} to {}", item, id), {{"coins", price.Int()}, {std::string(item), -1}}, {}}, cases);
        } else if (isForFriends) {
            Add({fmt::format("get {} from {}", item, id), {{"friendship", -price.Int()}, {std::string(item), 1}}, {}},
                cases);
        } else {
            // Whole numbers, rounded down but never free: at 20 percent off, 50 becomes 40, while
            // 1 would become 0 and stays 1.
            const int32_t least = std::max(price.Int() * (100 - tables_.discount) / 100, 1);
            Add({fmt::format("buy {} in {}", item, id), {{"coins", -least}, {std::string(item), 1}}, {}}, cases);
        }
    }
}

void DealBook::AddCrafter(std::string_view id, const Cases& cases) {
    for (const auto& [item, shards] : tables_.crafters[id]["products"].Members()) {
        Deal deal{fmt::format("craft {}", item), {{std::string(item), 1}}, {}};
        // Subtracts rather than sets, so an item that is also among its own ingredients ends up
        // with the difference.
        for (const auto& [shard, count] : shards.Members()) deal.change[std::string(shard)] -= count.Int();
        Add(deal, cases);
    }
}

void DealBook::AddSwap(std::string_view id, const Cases& cases) {
    const Json& trade = tables_.trades[id];
    Deal deal{std::string(id), {}, {}};
    // What the player gives counts as negative, what comes back as positive.
    for (const auto& [side, sign] : {std::pair{"player", -1}, {"npc", 1}}) {
        for (const Json& offer : trade[side]) {
            const auto words = Text::Split(offer.Text(), ',');
            // A creature's level is no amount: anybody can be raised.
            const int32_t amount = words[0] == "monster" ? 1 : Numbers::IntOr(words.back());
            // "coins,50" changes "coins" by 50; with three words the name is the second, so
            // "monster,grubbo,12" changes "grubbo" by 1. Several offers of one thing add up.
            deal.change[words.size() > 2 ? words[1] : words[0]] += sign * amount;
        }
    }
    const int32_t own = SwitchOf(id, trade);
    Cases again = cases;
    // Where the swap's own switch has to be off, the swap ends itself by turning it on, so those
    // cases go. The rest don't ask for that, and there it can be repeated.
    std::erase_if(again, [own](const Switches& switches) {
        const auto needed = switches.find(own);
        return needed != switches.end() && !needed->second;
    });
    if (own != 0 && !again.empty()) endlessSwaps_.emplace(id);
    Add(deal, again);
}

void DealBook::Add(const Deal& deal, const Cases& cases) {
    // With no cases nothing is stored, so deals that can't be reached or repeated vanish here. The
    // switches of `deal` itself are not used.
    for (const Switches& switches : cases) deals_.push_back({deal.name, deal.change, switches});
}
