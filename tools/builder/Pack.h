#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/Bytes.h"

// One of the containers that the game loads: "base", and "resources_1" to "resources_6". Each is an ordinary zip file
// whose entries stand in the order of their names. They are stored as they are, since most are packed already; only the
// many texts of creatures' bodies are deflated.
class Pack {
  public:
    static constexpr int Count = 7;
    static constexpr int Version = 2;     // raised when the same entries give other bytes than before
    static std::string NameOf(int pack);  // 0 is "base"

    // Where a file belongs and its name there. Files below "migrated/" go without that word into the pack that the game
    // searches for their folder; all others keep their name and go into "base". -1 for a folder that the game never
    // asks for.
    struct Place {
        int pack = -1;
        std::string name;
    };
    static Place Find(std::string_view name);

    void Add(std::string name, Blob bytes) { entries_.push_back({std::move(name), std::move(bytes)}); }
    // The same entries give the same bytes, whatever the order in which they were added.
    std::string Write();

  private:
    struct Entry {
        std::string name;
        Blob bytes;
    };
    std::vector<Entry> entries_;
};
