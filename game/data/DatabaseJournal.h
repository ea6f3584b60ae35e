#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/core/Table.h"
#include "game/data/RecordPictures.h"
#include "game/data/SwitchGate.h"

// The pages of the story's journal.
class DatabaseJournal {
  public:
    class Entry : public SwitchGate {
      public:
        Entry(int32_t id, const Json& json) : SwitchGate(json), journalID(id) {}
        int32_t journalID;  // the page's number

        std::string GetLocalizedTitle() const;
        std::string GetLocalizedSummary() const;
        RecordPictures::Picture GetJournalPicture() const;
    };
    static const Table<int32_t, Entry>& data;

    static void Initialize();
    // The pages that the player can read, the newest first. A missing number ends the journal.
    static std::vector<const Entry*> GetAvailableEntries(const StorySwitches& story);
};
