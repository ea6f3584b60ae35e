#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "tools/art/Recipe.h"

// Pictures of faces, for those who speak.
namespace PersonPortrait {

struct Picture {
    int width = 0;
    int height = 0;
    float density = 1;
    std::vector<uint32_t> pixels;  // multiplied by alpha
};

// Small, beside the words. Some pictures are placed and cut by their name, "tamers/finn"; theirs make up for it.
Picture Mini(const Recipe& recipe, std::string_view mood, std::string_view file = "");
// Whether small pictures of these names are placed and cut in the same way.
bool AreAlike(std::string_view file, std::string_view other);
// Large, down to the waist, at the edge of the screen. The same holds for its name.
Picture Bust(const Recipe& recipe, std::string_view mood, std::string_view name);
// A face on a disc.
Picture Circle(const Recipe& recipe, std::string_view mood);

constexpr std::string_view Moods[] = {"calm",   "happy",    "laughing", "sad",    "angry", "surprised",
                                      "scared", "thinking", "sly",      "sleepy", "firm"};

}  // namespace PersonPortrait
