#pragma once

#include <string>
#include <vector>

#include "engine/scene/Image.h"
#include "game/save/tables/DatabaseTrades.h"
#include "game/ui/widgets/UIWidget.h"

// One side of a trade: who it is, and what he puts on the table.
class OfferWindow : public Registered<OfferWindow, UIWidget> {
  public:
    static void Declare(Fields<OfferWindow>& fields);

    enum class Side { Player, Trader };
    void Populate(const DatabaseTrades::Entry& trade, Side side);

    static SpritePtr IconOf(const DatabaseTrades::Entry::Offer& offer);
    // Green, or red for what the player doesn't have.
    static std::string Tinted(std::string_view text, bool isAvailable);

    Ref<Image> bodyDisplay;
    std::vector<Ref<Object>> slots;  // each with "iconslot/icon" and "label"; further offers are not shown
};
