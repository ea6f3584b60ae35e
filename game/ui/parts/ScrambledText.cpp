/*
 * Tweens the count of settled characters from 0 to the text's length, and draws the rest anew at
 * each step.
 */
#include "game/ui/parts/ScrambledText.h"

#include <algorithm>

#include "engine/core/Random.h"

Tween ScrambledText::Type(Handled& owner, std::string text, double seconds,
                          std::function<void(std::string_view)> show) {
    const auto length = static_cast<float>(text.size());
    const auto type = [text = std::move(text), show = std::move(show)](float typed) {
        std::string shown = text;
        for (auto i = static_cast<size_t>(typed); i < shown.size(); ++i) {
            // The limit is 7 for a '7'. Other characters are clamped: a comma gives 0, a letter 9,
            // so they too roll as digits.
            const int highest = std::clamp(shown[i] - '0', 0, 9);
            shown[i] = static_cast<char>('0' + Random::Presentation().Int(0, highest + 1));
        }
        show(shown);
    };
    return Tween::Value(
        owner, [] { return 0.0f; }, type, length, seconds);
}
