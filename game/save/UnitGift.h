#pragma once

#include "SaveData.h"

// A creature that the player is given: as his first one, in a trade, out of a box, for a voucher.
struct UnitGift {
    enum class Home { Party, Storage };

    // It joins the party while there is room. The storage always has some.
    static Home Give(SaveData& save, const UnitPtr& unit) {
        if (std::ssize(save.party.units) < Party::MostUnits) {
            save.party.units.push_back(unit);
            return Home::Party;
        }
        save.storage.DepositAnywhere(unit, true);
        return Home::Storage;
    }
};
