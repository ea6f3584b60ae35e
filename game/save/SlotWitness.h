#pragma once

#include <string_view>

#include "game/core/UpwardLink.h"

class SaveData;

// Hears of every slot that is written, before and after. Whoever keeps a record of what is in a running game but not
// yet on the disk can so tell, even after a sudden end, whether it got there.
struct SlotWitness {
    // These bytes are about to replace a slot's file. True when they must not, since that could not be noted.
    UpwardCall<bool(const SaveData& save, std::string_view bytes)> forbids;
    UpwardCall<void(const SaveData& save)> isWritten;
    static UpwardLink<SlotWitness> link;
};
inline UpwardLink<SlotWitness> SlotWitness::link{"SlotWitness"};
