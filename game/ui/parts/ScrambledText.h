#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "Tween.h"

// A number that rolls in: it is typed digit by digit, with random digits where the rest will stand. For plain ASCII.
// `show` gets what stands there in each frame.
struct ScrambledText {
    static Tween Type(Handled& owner, std::string text, double seconds, std::function<void(std::string_view)> show);
};
