#pragma once

#include <cstdint>
#include <memory>

#include "game/save/Party.h"
#include "game/save/tables/DatabaseTamers.h"

class SaveData;

// Whom the player meets at the present place and point of the story: the tables name the species, this gives them their
// levels and skills.
class Opponents {
  public:
    static bool HasParty(const DatabaseTamers::Entry& tamer, const SaveData& save);
    // A fresh party with full strength and names in the present language. None when the tamer has nobody to send.
    static std::shared_ptr<Party> PartyOf(const DatabaseTamers::Entry& tamer, const SaveData& save);
    static int32_t RollWildLevel(const DatabaseMonsters::Entry& species, const SaveData& save);
};
