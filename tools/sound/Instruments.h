#pragma once

#include <optional>
#include <string_view>

// What the sound font can play, by the names that scores use.
namespace Instruments {

// The number of its program, or Score::Drums.
std::optional<int> Find(std::string_view name);
// The key of a drum, by its letter; -1 when there is none.
int FindDrum(std::string_view letter);

}  // namespace Instruments
