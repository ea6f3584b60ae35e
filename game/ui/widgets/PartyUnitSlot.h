#pragma once

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"
#include "game/save/creature/Unit.h"

// The older, simpler card of a creature. It finds its parts by their names and counts without cores.
class PartyUnitSlot : public Registered<PartyUnitSlot> {
  public:
    static void Declare(Fields<PartyUnitSlot>& fields);
    void Populate(Unit& unit);
};
