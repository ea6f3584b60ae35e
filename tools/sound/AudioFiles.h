#pragma once

#include <string>
#include <string_view>

#include "Loudness.h"

// Recordings as files in memory.
namespace AudioFiles {

enum class Form { Plain, Packed };  // packed: four bits a sample

std::string WriteWav(const Recording& recording, Form form = Form::Plain);
// Compressed, for what is played while it is read. `quality` from 0 to 1.
std::string WriteOgg(const Recording& recording, float quality);
// Empty when the bytes are no sound.
Recording Read(std::string_view bytes);

}  // namespace AudioFiles
