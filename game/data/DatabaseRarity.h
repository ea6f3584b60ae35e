#pragma once

#include <cstdint>
#include <string>

#include "game/core/Table.h"

// How rare a species can be, from 1 on upward.
class DatabaseRarity {
  public:
    class Entry {
      public:
        int32_t id = 0;
        std::string systemName;

        std::string GetLocalizedName() const;
    };
    static const Table<int32_t, Entry>& data;

    static void Initialize();
    static const Entry* GetEntry(int32_t rarityIndex);
    static bool Exists(int32_t rarityIndex);
};
