#pragma once

#include "DatabaseTrades.h"

// The rules of one trade in the game that is being played. All that is asked of the player is checked together, and the
// exchange happens whole or not at all.
class TradeDeal {
  public:
    enum class Verdict { Possible, UnknownGoods, CannotPay, NobodyLeft };

    explicit TradeDeal(const DatabaseTrades::Entry& trade) : trade_(trade) {}

    Verdict Check() const;
    // What the player is told when it is not possible.
    static std::string Explain(Verdict verdict);
    // Takes, then gives, and turns on the switch HasTraded. False, and nothing has changed, when it is not possible.
    bool Perform() const;
    // For traders who remember it: turns on the switch that the trade's id ends with.
    void SetTraderSwitch() const;

  private:
    bool HasUnknownGoods() const;
    bool CanPayGoods() const;

    const DatabaseTrades::Entry& trade_;
};
