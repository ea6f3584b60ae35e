#pragma once

#include <string>

// What is said of a Lumoran that was in a present.
struct GuestWords {
    static std::string WhereTo(bool joinsParty);  // else it lives in the storage
};
