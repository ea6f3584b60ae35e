/*
 * Finds colours of six hex digits in a text and replaces those that resemble a given one. Each is
 * taken apart into hue, saturation and value, moved by the same difference or ratio as the given
 * colour on its way to the new one, and written back. A replacement is as long as what it
 * replaces, so positions in the text stay valid.
 */
#include "tools/places/Recolor.h"

#include <fmt/format.h>

#include <algorithm>
#include <cctype>
#include <cmath>

#include "engine/core/Color.h"
#include "engine/core/Text.h"

namespace {

constexpr size_t Digits = 6;
constexpr float NearHue = 0.13f;  // of the whole circle
constexpr float Grey = 0.12f;     // saturation below which a colour has no hue to speak of

struct Hsv {
    float hue = 0;
    float saturation = 0;
    float value = 0;
};

Hsv Read(std::string_view digits) {
    const Color color = Color::FromHex(digits).value_or(Color());
    const float high = std::max({color.r, color.g, color.b}), span = high - std::min({color.r, color.g, color.b});
    // Greys have no hue, and would divide by zero below.
    if (span <= 0) return {0, 0, high};
    // Counted in sixths of the circle from red. Reds that lean to blue come out below zero;
    // `Write` and `AreAlike` both bring them round.
    const float sixths = high == color.r   ? (color.g - color.b) / span
                         : high == color.g ? 2 + (color.b - color.r) / span
                                           : 4 + (color.r - color.g) / span;
    return {sixths / 6, span / high, high};
}

std::string Write(Hsv shade) {
    const float saturation = std::min(shade.saturation, 1.0f), value = std::min(shade.value, 1.0f);
    // Red, green and blue are the same curve at the offsets 5, 3 and 1. Pure green has hue 1/3,
    // which gives the places 1, 5 and 3: the first and last take everything away, the middle one
    // nothing, so "00ff00" comes out.
    const auto channel = [&](float offset) {
        const float place = std::fmod(offset + (shade.hue - std::floor(shade.hue)) * 6, 6.0f);
        return std::lround(255 * value * (1 - saturation * std::clamp(std::min(place, 4 - place), 0.0f, 1.0f)));
    };
    return fmt::format("{:02x}{:02x}{:02x}", channel(5), channel(3), channel(1));
}

size_t FindColor(std::string_view text, size_t from) {
    const auto isDigit = [](unsigned char letter) { return std::isxdigit(letter) != 0; };
    // Each round moves `at` past the sign it found, so `continue` searches on from there.
    for (size_t at = from; (at = text.find_first_of("#=,:\"", at)) != text.npos;) {
        const std::string_view rest = text.substr(++at);
        if (rest.size() < Digits || !std::all_of(rest.begin(), rest.begin() + Digits, isDigit)) continue;
        // A letter or digit right behind means a longer word, such as a colour of eight digits,
        // which is left alone.
        if (rest.size() == Digits || !std::isalnum(static_cast<unsigned char>(rest[Digits]))) return at;
    }
    return text.npos;
}

bool AreAlike(Hsv a, Hsv b) {
    // As soon as one has hardly any hue, hues aren't compared: the two are alike if both stay
    // below twice the limit.
    if (a.saturation < Grey || b.saturation < Grey) return a.saturation < 2 * Grey && b.saturation < 2 * Grey;
    // The circle closes at 1: hues 0.95 and 0.03 are 0.08 apart, not 0.92, and so alike.
    return std::abs(std::remainder(a.hue - b.hue, 1.0f)) < NearHue;
}

}  // namespace

std::string Recolor::Apply(std::string text, std::string_view from, std::string_view to) {
    const Hsv before = Read(from), after = Read(to);
    const bool hasHue = before.saturation >= Grey;
    // Goes on behind the colour just handled, so a new colour isn't changed a second time.
    for (size_t at = 0; (at = FindColor(text, at)) != text.npos; at += Digits) {
        const Hsv own = Read(std::string_view(text).substr(at, Digits));
        if (!AreAlike(own, before)) continue;
        // If the old colour has value 0.8 and the new one 0.6, a shade of 0.4 becomes 0.3. A grey
        // one has no hue or saturation to compare with, so those of the new colour are taken as
        // they are. The lower bound lets black be replaced without dividing by zero.
        text.replace(at, Digits,
                     Write({after.hue + (hasHue ? own.hue - before.hue : 0),
                            after.saturation * (hasHue ? own.saturation / before.saturation : 1),
                            after.value * own.value / std::max(before.value, 0.01f)}));
    }
    return text;
}

std::string Recolor::Apply(std::string text, std::string_view changes) {
    // Later changes also see the colours that earlier ones have made. Words without ">" are
    // skipped.
    for (const std::string& change : Text::Split(changes, ' ')) {
        const size_t sign = change.find('>');
        if (sign != change.npos) text = Apply(std::move(text), change.substr(0, sign), change.substr(sign + 1));
    }
    return text;
}

std::string Recolor::FirstColor(std::string_view text) {
    const size_t at = FindColor(text, 0);
    return at == text.npos ? "" : std::string(text.substr(at, Digits));
}
