/*
 * Turns names into set flags: a table leads from each name to the address of its bool in
 * Configuration, and TurnOn writes true through it. A flag that isn't in the table can't be
 * reached by name.
 */
#include "game/devtools/DeveloperFlags.h"

#include <fmt/format.h>

#include <cstdio>
#include <map>

#include "game/core/Configuration.h"

bool DeveloperFlags::TurnOn(const std::vector<std::string>& names) {
    // Built at the first call and kept. As a sorted map it also prints the known names in
    // alphabetical order.
    static const std::map<std::string, bool*> flags{
        {"DEBUG_DISPLAY_SAFE_AREA_MARGINS", &Configuration::DEBUG_DISPLAY_SAFE_AREA_MARGINS},
        {"DEBUGGING_AUTHENTICATED_MOBILE_ACCOUNT", &Configuration::DEBUGGING_AUTHENTICATED_MOBILE_ACCOUNT},
        {"AUTO_ENABLE_DEBUGGER_ALWAYS", &Configuration::AUTO_ENABLE_DEBUGGER_ALWAYS},
        {"AUTO_ENABLE_DEBUGGER_WHEN_DEBUG_BUILD", &Configuration::AUTO_ENABLE_DEBUGGER_WHEN_DEBUG_BUILD},
        {"GODMODE", &Configuration::GODMODE},
        {"DEBUG_REMATCHER", &Configuration::DEBUG_REMATCHER},
        {"DEBUG_ALLOW_SHORTCUTS", &Configuration::DEBUG_ALLOW_SHORTCUTS},
        {"DEBUG_ALLOW_LEVEL_UP_CHEAT", &Configuration::DEBUG_ALLOW_LEVEL_UP_CHEAT},
        {"DEBUG_USE_DIFFICULTY_BAR", &Configuration::DEBUG_USE_DIFFICULTY_BAR},
        {"DEBUG_USE_DIALOGUE_TARGET_SCANNER", &Configuration::DEBUG_USE_DIALOGUE_TARGET_SCANNER},
        {"DEBUG_RECOLOR_ALL_LOCALIZED_STRINGS", &Configuration::DEBUG_RECOLOR_ALL_LOCALIZED_STRINGS},
        {"DEBUG_POSTPROCESSING_MODE", &Configuration::DEBUG_POSTPROCESSING_MODE},
        {"DEBUG_FORCE_VOVI_UNAVAILABLE", &Configuration::DEBUG_FORCE_VOVI_UNAVAILABLE},
        {"BETA_BUILD", &Configuration::BETA_BUILD},
        {"WRITE_LOGS", &Configuration::WRITE_LOGS},
    };
    // Names take effect one by one. Given GODMODE, an unknown name and WRITE_LOGS, the first is
    // on, the second prints the list and ends the call, and the third is never looked at. An empty
    // list counts as success.
    for (const std::string& name : names) {
        if (const auto found = flags.find(name); found != flags.end()) {
            *found->second = true;
            continue;
        }
        fmt::print(stderr, "There is no flag {}. These are known:\n", name);
        for (const auto& [known, flag] : flags) fmt::print(stderr, "  {}\n", known);
        return false;
    }
    return true;
}
