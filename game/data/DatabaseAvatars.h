#pragma once

#include <string>
#include <string_view>

#include "game/core/Table.h"

// The bodies that the hero can have.
class DatabaseAvatars {
  public:
    struct Entry {
        std::string id;
    };
    static const Table<std::string, Entry>& data;

    static void Initialize();
    static const Entry* GetEntry(std::string_view avatar);  // capitals don't matter
};
