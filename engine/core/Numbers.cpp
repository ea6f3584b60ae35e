/*
 * Turns text into numbers and back with std::from_chars and std::to_chars, which ignore the
 * locale. The strict readers share ParseWhole, which accepts a text only if it is used up to its
 * end; IntOr and FloatOr put a fallback on top.
 */
#include "engine/core/Numbers.h"

#include <charconv>
#include <cmath>
#include <limits>

namespace {

// Without blanks around and without the plus sign, which std::from_chars refuses.
std::string_view Strip(std::string_view text) {
    constexpr std::string_view Blanks = " \t\n\v\f\r";
    const size_t begin = text.find_first_not_of(Blanks);
    if (begin == std::string_view::npos) return {};
    text = text.substr(begin, text.find_last_not_of(Blanks) - begin + 1);
    // "+5" becomes "5", but "+-5" keeps its plus and is refused; without that test it would read
    // as -5.
    if (text.size() > 1 && text[0] == '+' && text[1] != '-') text.remove_prefix(1);
    return text;
}

template <class Number>
std::optional<Number> ParseWhole(std::string_view text) {
    text = Strip(text);
    Number value{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    // Empty text and values out of range give an error, while "12abc" stops early at "a"; all of
    // them are none.
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return value;
}

// Plain digits for the sizes that people read, powers of ten beyond.
template <class Number>
std::string Shortest(Number value) {
    // Also gives negative zero as "0", without its sign.
    if (value == 0) return "0";
    const Number size = std::fabs(value);
    // The bounds also keep fixed notation within the buffer, where 1e300 would need 301 digits.
    // 1e15 itself is written as "1e+15".
    const bool isPlain = size >= Number(1e-5) && size < Number(1e15);
    char buffer[64];
    const auto result = std::to_chars(buffer, buffer + sizeof buffer, value,
                                      isPlain ? std::chars_format::fixed : std::chars_format::general);
    return std::string(buffer, result.ptr);
}

}  // namespace

std::optional<int32_t> Numbers::ParseInt(std::string_view text) {
    return ParseWhole<int32_t>(text);
}

std::optional<int64_t> Numbers::ParseLong(std::string_view text) {
    return ParseWhole<int64_t>(text);
}

std::optional<double> Numbers::ParseDouble(std::string_view text) {
    const auto value = ParseWhole<double>(text);
    // "inf" and "nan" are no numbers to a table.
    return value && std::isfinite(*value) ? value : std::nullopt;
}

int32_t Numbers::IntOr(std::string_view text, int32_t otherwise) {
    // "3.7" fails here and is cut to 3 below; "3000000000" is too large for an int32_t and ends as
    // 2147483647.
    if (const auto whole = ParseInt(text)) return *whole;
    const auto value = ParseDouble(text);
    return value ? Truncate(*value) : otherwise;
}

float Numbers::FloatOr(std::string_view text, float otherwise) {
    // Read directly as a float, so the value is rounded once and not first to a double.
    const auto value = ParseWhole<float>(text);
    return value && std::isfinite(*value) ? *value : otherwise;
}

std::string Numbers::ToText(float value) {
    return Shortest(value);
}

std::string Numbers::ToText(double value) {
    return Shortest(value);
}

std::string Numbers::ToText(bool value) {
    return value ? "True" : "False";
}

int32_t Numbers::Truncate(double value) {
    using Limits = std::numeric_limits<int32_t>;
    if (std::isnan(value)) return 0;
    // Casting a double outside the range of int32_t is undefined, so the limits are dealt with
    // before the cast.
    if (value >= Limits::max()) return Limits::max();
    if (value <= Limits::min()) return Limits::min();
    return static_cast<int32_t>(value);
}

double Numbers::ToHundredths(float value) {
    // 12.346 becomes 1234.6, then 1235, then 12.35. The result is a double, since a float would
    // bring back stray digits when widened.
    return std::round(static_cast<double>(value) * 100) / 100;
}
