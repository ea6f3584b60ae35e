#pragma once

#include <string_view>

#include "engine/core/Json.h"
#include "game/core/TextAsset.h"

// Turns files of the content into what the game works with. Pictures and their series are in LoaderSprites.h.
namespace Loader {

// The root as an object; null when there is no text, when it is malformed (one log line), or no object.
Json JSONFromTextAsset(const TextAsset& text);
// The same for a path of the resource tree.
Json JSONFromFile(std::string_view path);

}  // namespace Loader
