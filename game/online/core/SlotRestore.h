#pragma once

#include "game/online/core/CloudBlob.h"

// Replaces the four local slots with those of the cloud, all of them or none. The old files are kept under a second
// name until the last new one is written, so a full disk or a killed game leaves the slots as they were. Afterwards
// they are among the KeptStories.
class SlotRestore {
  public:
    // A slot that is empty there is deleted here. The times are those of the stories, where they are known.
    using Times = std::array<int64_t, CloudBlob::CountOfSlots>;
    static bool Replace(const CloudBlob::Saves& saves, const Times& savedAt = {});
    // At the start of every edition, before any slot is read. A slot that was written since then stays.
    static void UndoInterrupted();
};
