#pragma once

#include <string>
#include <string_view>

#include "tools/sound/Loudness.h"

// Recordings as files in memory.
namespace AudioFiles {

// For short sounds, which are read whole: without any loss, or with four bits a sample.
std::string WriteExact(const Recording& recording);
std::string WritePacked(const Recording& recording);
// Compressed, for what is played while it is read. `quality` from 0 to 1.
std::string WriteOgg(const Recording& recording, float quality);
// Empty when the bytes are no sound.
Recording Read(std::string_view bytes);

}  // namespace AudioFiles
