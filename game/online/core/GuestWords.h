#pragma once

#include <string>
#include <string_view>

// What is said of a Lumoran that was in a present.
struct GuestWords {
    static std::string WhereTo(bool joinsParty);  // else it lives in the storage
    static std::string Introduce(std::string_view name, bool joinsParty);
};
