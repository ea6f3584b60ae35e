#pragma once

#include <string>
#include <string_view>

#include "game/core/Table.h"
#include "game/data/DatabaseItems.h"

class SaveData;

// Those who follow the hero. Most come with an item; friends from the story come when the story says so.
class DatabasePets {
  public:
    class Entry {
      public:
        std::string id;
        bool isPrimordial = false;                       // one from the story
        const DatabaseItems::Entry* itemData = nullptr;  // none for those

        // About friends from the story; false without a save.
        bool isPrimordialUnlocked(const SaveData* save) const;
        bool isPrimordialVisible(const SaveData* save) const;
        // Every quest done and every species owned.
        static bool IsTrashmanUnlocked(const SaveData* save);
    };
    static const Table<std::string, Entry>& data;

    static void Initialize();
    static const Entry* GetEntry(std::string_view pet);  // capitals don't matter
};
