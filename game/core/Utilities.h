#pragma once

#include <concepts>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Json.h"

// Small operations that tables, screens and battles share. Those for screens are in UIUtilities.h.
namespace Utilities {

// As long as the list; from the first missing element on everything is 0.
std::vector<int32_t> JsonArrayToIntArray(const Json& array);
// These two end before the first missing element.
std::vector<int32_t> JsonArrayToIntList(const Json& array);
std::vector<std::string> JsonArrayToStringList(const Json& array);

// The gate of every record that depends on the story: all on-switches are set in the save, and none of the
// off-switches.
template <class Save>
bool AreSwitchesActive(const Save& save, std::span<const int32_t> onSwitches, std::span<const int32_t> offSwitches) {
    for (const int32_t id : onSwitches) {
        if (!save.GetSwitch(id)) return false;
    }
    for (const int32_t id : offSwitches) {
        if (save.GetSwitch(id)) return false;
    }
    return true;
}

// Times something by a name of one's own and logs how long it took. Ending one that doesn't run does nothing.
void StartStopwatch(const std::string& id);
void EndStopwatch(const std::string& id);

}  // namespace Utilities

namespace HxUtils {

using Utilities::JsonArrayToIntArray;
using Utilities::JsonArrayToStringList;

}  // namespace HxUtils
