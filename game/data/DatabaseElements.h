#pragma once

#include <string>
#include <string_view>

#include "game/core/Table.h"
#include "game/data/RecordPictures.h"
#include "game/data/ShortMap.h"

// The elements of creatures and skills, and how strongly each hits the others.
class DatabaseElements {
  public:
    class Entry {
      public:
        std::string id;
        ShortMap<std::string, float> matchups;  // by the id of the element that is hit

        // The factor of the damage; 1 where nothing else is said.
        float GetMatchupValue(std::string_view other) const;
        float GetMatchupValue(const Entry& other) const { return GetMatchupValue(other.id); }
        // "circular", "minimal" or "stroke"; the plain icon without a variant.
        RecordPictures::Picture GetIcon(std::string_view variant = "") const;
    };
    static const Table<std::string, Entry>& data;

    static void Initialize();
    static bool IsInitialized();

    // Ids are compared exactly.
    static const Entry* GetEntry(std::string_view element);
    static bool Exists(std::string_view element);
};
