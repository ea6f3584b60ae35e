#pragma once

#include <string>
#include <string_view>

#include "engine/core/Json.h"
#include "game/core/AssetPack.h"

// Texts of jointed bodies that were parsed before anyone asked for them. From any thread.
class ParsedSkeletons {
  public:
    // Parses a text and keeps it under the key, unless there is one already.
    static void Preload(const std::string& key, std::string_view text);
    // The text of a body's file: the one that was parsed ahead, which is then forgotten, or else a new one.
    static Json Take(const AssetFile& file);
};
