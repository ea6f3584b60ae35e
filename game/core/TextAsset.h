#pragma once

#include <string>
#include <string_view>

#include "engine/core/Bytes.h"

// A file of the game's content as it stands there: a table, a map's script, a picture that is decoded later. Cheap to
// copy. What could not be found is an empty one.
struct TextAsset {
    std::string name;  // without folder and ending
    Blob bytes;

    explicit operator bool() const { return static_cast<bool>(bytes); }
    std::string_view Text() const { return bytes.view; }
};
