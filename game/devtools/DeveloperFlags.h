#pragma once

#include <string>
#include <vector>

// The developer's switches of `Configuration` by name, for `--flag NAME`.
struct DeveloperFlags {
    // False, after a line on the terminal that lists the known ones, when a name is unknown.
    static bool TurnOn(const std::vector<std::string>& names);
};
