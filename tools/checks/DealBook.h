#pragma once

#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Json.h"
#include "tools/checks/DealRounds.h"

// Collects the deals that people offer on the maps, in shops, at workshops and as swaps, each with the switches under
// which its page is reached. A swap that turns on the switch which ends it can be made only once, and isn't among them.
class DealBook {
  public:
    struct Tables {
        Json shops, crafters, trades;
        int32_t discount = 0;  // percent, in shops that sell for coins
    };
    // `maps`: the events of all maps, as the game gets them.
    DealBook(Tables tables, const std::vector<Json>& maps);

    const std::vector<Deal>& Deals() const { return deals_; }
    // Swaps with a switch of their own that can still be made when it is on.
    const std::set<std::string>& EndlessSwaps() const { return endlessSwaps_; }

  private:
    using Switches = std::map<int32_t, bool>;
    using Cases = std::set<Switches>;  // one of them holds

    void NoteSwitches(const Json& commands);
    bool Lasts(int32_t id) const { return turnedOn_.contains(id) && !turnedOff_.contains(id); }
    Cases Where(const Cases& cases, const Json& conditions) const;
    Cases WhereNot(const Cases& cases, const Json& conditions) const;

    void AddEvent(const Json& event);
    void AddCommands(const Json& commands, const Cases& cases, std::string_view ownSwap);
    void AddShop(std::string_view id, const Cases& cases);
    void AddCrafter(std::string_view id, const Cases& cases);
    void AddSwap(std::string_view id, const Cases& cases);
    void Add(const Deal& deal, const Cases& cases);

    Tables tables_;
    std::set<int32_t> turnedOn_, turnedOff_;  // by scripts and swaps
    std::vector<Deal> deals_;
    std::set<std::string> endlessSwaps_;
};
