#pragma once

#include "game/online/core/CloudBlob.h"

// Replaces the four local slots with those of the cloud, all of them or none. The old files are kept under a second
// name until the last new one is written, so a full disk or a killed game leaves the slots as they were.
class SlotRestore {
  public:
    // A slot that is empty there is deleted here.
    static bool Replace(const CloudBlob::Saves& saves);
    // At the start of every edition, before any slot is read. A slot that was written since then stays.
    static void UndoInterrupted();
};
