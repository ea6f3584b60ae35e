#pragma once

#include <cstdint>
#include <map>
#include <string>

class SaveData;

// A save keeps a creature's health and experience in two bytes each. In the custom game mode, which can go on without a
// level cap, they outgrow that: then the save holds the largest value that fits, and the true one among the variables
// of the story, where older builds leave it alone.
namespace WideValues {

using Variables = std::map<std::string, int32_t>;

// What has to be written beside the story's own variables; nothing in ordinary games.
Variables Collect(const SaveData& save);
// Gives the creatures of a game that was just read their true values, and takes them out of its variables.
void Restore(SaveData& save);

}  // namespace WideValues
