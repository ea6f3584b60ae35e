#pragma once

#include <cstddef>
#include <string>

#include "engine/core/Files.h"

// The stories that were replaced, here by those of the cloud or there by those from here, for whoever wants them back:
// each once, exactly as it was, in a folder beside the slots. None ever goes from there by itself: what has become of a
// story may lack something that its player misses.
//
// Nothing is done for a story that a slot holds. False when one can't be kept. The page, from 1 on, is the one it had.
class KeptStories {
  public:
    // Makes the folder when it is missing. Without it no story may be replaced.
    static bool HasFolder();
    static bool Keep(size_t page, const std::string& story);
    // Moves the file, which needs no room.
    static bool Take(size_t page, const Files::Path& file);
};
