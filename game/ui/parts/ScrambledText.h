#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/tween/Tween.h"

// A number that rolls in: it is typed digit by digit, with random digits where the rest will stand. None is higher than
// the one that comes there, so nobody ever reads more than there is. For plain ASCII. `show` gets what stands there in
// each frame.
struct ScrambledText {
    static Tween Type(Handled& owner, std::string text, double seconds, std::function<void(std::string_view)> show);
};
