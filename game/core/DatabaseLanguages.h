#pragma once

#include <string>
#include <string_view>

#include "engine/core/Json.h"

// The languages that the game can show, each with the folder of its texts. The first table of all: the texts need it.
class DatabaseLanguages {
  public:
    struct Entry {
        Entry(std::string_view id, const Json& json);
        std::string id;
        std::string stringsFolder;  // may be empty
    };

    static void Initialize();
    // None for an unknown id; ids are compared exactly.
    static const Entry* Get(std::string_view language);
    static bool Exists(std::string_view language) { return Get(language) != nullptr; }
};
