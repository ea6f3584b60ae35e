#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "game/core/Table.h"
#include "game/data/DatabaseItems.h"
#include "game/data/ShortMap.h"

// The crafting stations and their recipes.
class DatabaseCrafters {
  public:
    class Entry {
      public:
        struct Product {
            const DatabaseItems::Entry* data = nullptr;
            ShortMap<const DatabaseItems::Entry*, int32_t> ingredients;  // how many go into one
        };

        std::string id;
        std::vector<Product> products;
    };
    static const Table<std::string, Entry>& data;

    static void Initialize();
    static const Entry* GetEntry(std::string_view crafterID);  // capitals don't matter
};
