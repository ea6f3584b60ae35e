#pragma once

#include <cstdint>
#include <memory>
#include <string>

class SaveData;

// What keeps a saved story from being gone on with.
struct StoryObstacle {
    // None for an empty slot. Whatever else can't be had comes as a damaged save, so that nobody takes its slot for
    // free.
    static std::shared_ptr<SaveData> Read(int32_t slot);
    // In words for the player; empty when there is nothing. No save at all counts as one that can't be read.
    static std::string Describe(const SaveData* save);
};
