#pragma once

#include <string>

class SaveData;

// What keeps a saved story from being gone on with.
struct StoryObstacle {
    // In words for the player; empty when there is nothing. No save at all counts as one that can't be read.
    static std::string Describe(const SaveData* save);
};
