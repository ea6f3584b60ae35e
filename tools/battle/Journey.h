#pragma once

#include <cstdint>
#include <filesystem>
#include <string>
#include <vector>

#include "game/battle/rules/InitializationProfile.h"
#include "game/save/tables/DatabaseTamers.h"

// The games that a tour has kept with its step `chronicle`: one before each battle against a tamer, in that order.
struct Journey {
    struct Meeting {
        const DatabaseTamers::Entry* tamer = nullptr;
        std::string game;
    };

    // Tells what can't be read; empty when all went well.
    std::string Read(const std::filesystem::path& folder);

    // Makes it `SaveData::current`. As in a custom story in which everybody, the party too, is so many levels stronger.
    static bool Resume(const std::string& game, int32_t harder = 0);
    // The current game's party meets that tamer.
    static InitializationProfile Meet(const DatabaseTamers::Entry& tamer);

    std::vector<Meeting> meetings;
};
