#pragma once

#include "game/save/SaveData.h"

// A creature that the player is given: as his first one, in a trade, out of a box, for a voucher.
struct UnitGift {
    enum class Home { Party, Storage };

    // It joins the party while there is room. The storage always has some.
    static Home NextHome(const SaveData& save) {
        return std::ssize(save.party.units) < Party::MostUnits ? Home::Party : Home::Storage;
    }
    static Home Give(SaveData& save, const UnitPtr& unit) {
        const Home home = NextHome(save);
        if (home == Home::Party) {
            save.party.units.push_back(unit);
        } else {
            save.storage.DepositAnywhere(unit, true);
        }
        return home;
    }
};
