#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "game/core/Table.h"
#include "game/data/DatabaseItems.h"

// The merchants and their goods.
class DatabaseShops {
  public:
    class Entry {
      public:
        struct Product {
            int32_t price = 0;
            const DatabaseItems::Entry* data = nullptr;
            bool limitedToOne = false;  // can be bought only once
        };

        std::string id;
        std::string bodyID;
        std::vector<Product> products;
        bool isBuyer = false;  // buys from the player
        bool city = false;
        bool isFriendship = false;  // paid in friendship points
    };
    static const Table<std::string, Entry>& data;

    static void Initialize();
    static const Entry* GetEntry(std::string_view shopID);  // capitals don't matter
};
