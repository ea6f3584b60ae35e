#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// Numbers as text, with "." as the decimal point whatever the locale.
namespace Numbers {

// Strict: decimal digits with optional sign and blanks around, in the range of the type; anything else is none.
std::optional<int32_t> ParseInt(std::string_view text);
std::optional<int64_t> ParseLong(std::string_view text);
std::optional<double> ParseDouble(std::string_view text);

// Lenient: what a table means by a number written as text. Unreadable text is 0, fractions are cut.
int32_t IntOr(std::string_view text, int32_t otherwise = 0);
float FloatOr(std::string_view text, float otherwise = 0);

// The shortest text that reads back as the same number: 12.5, 3, 0.1.
std::string ToText(float value);
std::string ToText(double value);
std::string ToText(bool value);  // "True", "False"

// Toward zero, clamped to the range; 0 for what is not a number.
int32_t Truncate(double value);

// Rounded to two decimals, which is as exact as descriptions of pictures need to be.
double ToHundredths(float value);

}  // namespace Numbers
