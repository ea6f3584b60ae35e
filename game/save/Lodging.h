#pragma once

#include "game/save/SaveData.h"

// Where somebody went who had to leave the party without being asked, so that people can tell. Whoever tidies up the
// boxes may put another one there.
struct Lodging {
    StorageSystem::BoxPtr box;
    UnitPtr unit;  // none: nobody has had to leave, or the place is free again

    static void Remember(SaveData& save, const Unit& leaving) {
        int32_t place = 0;
        for (const auto& box : save.storage.boxes) {
            for (const UnitPtr& unit : box->units) {
                ++place;
                if (unit.get() == &leaving) return save.SetVariable(Variable, place);
            }
        }
    }

    static Lodging Find(const SaveData& save) {
        int32_t place = save.GetVariable(Variable);  // counted through all boxes, from 1 on
        for (const auto& box : save.storage.boxes) {
            const auto count = static_cast<int32_t>(box->units.size());
            if (place >= 1 && place <= count) return {box, box->units[place - 1]};
            place -= count;
        }
        return {};
    }

  private:
    static constexpr std::string_view Variable = "moved_out";
};
