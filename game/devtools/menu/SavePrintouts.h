#pragma once

#include <deque>
#include <string>

class SaveData;

// What the developer's menu tells about a game. Empty where there is nothing to tell.
namespace SavePrintouts {

using Texts = std::deque<std::string>;
enum class Uniques { None, Allowed };

// One draw for each block of grass of the present map.
std::string Encounters(const SaveData& save, Uniques uniques);
Texts EncounterWeights(const SaveData& save, Uniques uniques);  // a text for each block
std::string Lures(SaveData& save);

}  // namespace SavePrintouts
