#pragma once

#include <cstdint>
#include <string>

// What players call the place where a map lies, as its banner does.
struct PlaceNames {
    static std::string Of(int32_t map);  // empty where nobody has named it
};
