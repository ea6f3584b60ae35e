#pragma once

#include <string>

#include "engine/core/Json.h"

// The settings of a full-screen look, as the post-processing reads them. What could not be found is an empty one.
struct LookProfile {
    std::string name;
    Json values;
    explicit operator bool() const { return values.IsObject(); }
};
