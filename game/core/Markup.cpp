#include "game/core/Markup.h"

#include <algorithm>

#include "engine/core/Text.h"

namespace {

// U+FEFF: labels drop it, and no tag or placeholder begins with it.
constexpr std::string_view Breaker = "\xEF\xBB\xBF";

}  // namespace

std::string Markup::Escape(std::string_view text) {
    // Nearly every name is free of all of them.
    const auto isHarmless = [](char letter) { return letter != '<' && letter != '[' && letter != Breaker.front(); };
    if (std::ranges::all_of(text, isHarmless)) return std::string(text);
    std::string escaped;
    for (const char letter : Unescape(text)) {
        escaped += letter;
        if (letter == '<' || letter == '[') escaped += Breaker;
    }
    return escaped;
}

std::string Markup::Unescape(std::string_view text) {
    return Text::Replace(text, Breaker, "");
}
