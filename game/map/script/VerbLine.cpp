/*
 * Splits text into lines and fields and reads a field as text or as a number, with an empty result
 * where the field is missing.
 */
#include "game/map/script/VerbLine.h"

#include "engine/core/Numbers.h"
#include "engine/core/Text.h"

namespace {

constexpr size_t ShortestLine = 2;

}  // namespace

VerbLine::VerbLine(std::string_view line) : fields_(Text::Split(line, ',')) {}

std::vector<VerbLine> VerbLine::ReadAll(std::string_view text) {
    std::vector<VerbLine> lines;
    for (const std::string& line : Text::Split(Text::LowerAscii(Text::Trim(text)), '\n')) {
        if (Text::Trim(line).size() >= ShortestLine) lines.emplace_back(line);
    }
    return lines;
}

const std::string& VerbLine::Text(size_t field) const {
    // The method returns a reference, so the empty text has to outlive the call.
    static const std::string nothing;
    return Has(field) ? fields_[field] : nothing;
}

std::optional<int32_t> VerbLine::Int(size_t field) const {
    return Has(field) ? Numbers::ParseInt(fields_[field]) : std::nullopt;
}

std::optional<float> VerbLine::Float(size_t field) const {
    const auto number = Has(field) ? Numbers::ParseDouble(fields_[field]) : std::nullopt;
    return number ? std::optional(static_cast<float>(*number)) : std::nullopt;
}

std::vector<int32_t> VerbLine::IntsFrom(size_t field) const {
    std::vector<int32_t> numbers;
    for (; Has(field); ++field) {
        if (const auto number = Int(field)) numbers.push_back(*number);
    }
    return numbers;
}

// The field asked for becomes the verb of the new line: From(2) of "anim,5,up" has the verb "up".
// Past the end, the line is that of an empty text.
VerbLine VerbLine::From(size_t field) const {
    VerbLine rest("");
    if (Has(field)) rest.fields_.assign(fields_.begin() + static_cast<std::ptrdiff_t>(field), fields_.end());
    return rest;
}

std::string VerbLine::AsWritten() const {
    // The leading colons are needed because inside the class Text means the method.
    return ::Text::Join(fields_, ",");
}
