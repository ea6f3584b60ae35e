#pragma once

#include "game/save/tables/DatabaseTrades.h"

// The rules of one trade in the game that is being played. All that is asked of the player is checked together, and the
// exchange happens whole or not at all.
class TradeDeal {
  public:
    enum class Verdict { Possible, UnknownGoods, CannotPay, LacksCreature, NobodyLeft };

    explicit TradeDeal(const DatabaseTrades::Entry& trade) : trade_(trade) {}

    Verdict Check() const;
    // What the player is told when it is not possible.
    static std::string Explain(Verdict verdict);
    // Each thing that the player gives, as he sees it: a creature of his by its own name, level and looks.
    struct Gift {
        std::string title;
        const DatabaseMonsters::Entry* species = nullptr;  // of a creature that would leave
    };
    std::vector<Gift> PlayerGifts() const;
    // Names those who would leave.
    std::string Question() const;
    // Takes, then gives, and turns on the switch HasTraded. False, and nothing has changed, when it is not possible.
    bool Perform();
    // What the player is told afterwards, also when somebody had to go to the boxes.
    std::string Thanks() const;
    // For traders who remember it: turns on the switch that the trade's id ends with.
    void SetTraderSwitch() const;

  private:
    // For each thing that the player gives the creature that leaves, or none.
    std::vector<std::shared_ptr<Unit>> Leaving() const;
    bool HasUnknownGoods() const;
    bool CanPayGoods() const;

    const DatabaseTrades::Entry& trade_;
    std::vector<std::string> stored_;  // who went to the boxes
};
