/*
 * Builds JSON text in one growing string, either by direct calls or by walking a whole Json value.
 * Keys, scalars and opening brackets first pass through Separate, which decides from depth_,
 * first_ and afterKey_ whether a comma or a line break is due. Callers give the pieces in the
 * order of the text: a key before each member's value and an End for each Begin.
 */
#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "engine/core/Json.h"
#include "engine/core/Numbers.h"
#include "engine/core/Text.h"

namespace {

constexpr int Indentation = 2;

bool IsPlain(unsigned char letter) {
    return letter >= ' ' && letter < 0x80 && letter != '"' && letter != '\\';
}

void AppendQuoted(std::string& text, std::string_view value) {
    text += '"';
    for (size_t at = 0; at < value.size();) {
        // Saved games are millions of them.
        const std::string_view rest = value.substr(at);
        // Runs of plain letters are copied in one go; quotes, backslashes, control characters and
        // bytes from 0x80 on stop the run and are read letter by letter.
        const auto plain = static_cast<size_t>(std::ranges::find_if_not(rest, IsPlain) - rest.begin());
        text += rest.substr(0, plain);
        at += plain;
        if (at == value.size()) break;
        const Text::Letter letter = Text::ReadLetter(value, at);
        at += letter.length;
        switch (letter.code) {
            case '"':
                text += "\\\"";
                break;
            case '\\':
                text += "\\\\";
                break;
            case '\n':
                text += "\\n";
                break;
            case '\r':
                text += "\\r";
                break;
            case '\t':
                text += "\\t";
                break;
            default:
                if (letter.code < 0x20) {
                    fmt::format_to(std::back_inserter(text), "\\u{:04x}", static_cast<unsigned>(letter.code));
                } else {
                    Text::AppendLetter(text, letter.code);
                }
        }
    }
    text += '"';
}

}  // namespace

JsonWriter& JsonWriter::BeginObject() {
    Open('{');
    return *this;
}

JsonWriter& JsonWriter::EndObject() {
    Close('}');
    return *this;
}

JsonWriter& JsonWriter::BeginArray() {
    Open('[');
    return *this;
}

JsonWriter& JsonWriter::EndArray() {
    Close(']');
    return *this;
}

JsonWriter& JsonWriter::Key(std::string_view key) {
    Separate();
    AppendQuoted(text_, key);
    text_ += readable_ ? ": " : ":";
    afterKey_ = true;
    return *this;
}

JsonWriter& JsonWriter::Value(std::string_view text) {
    Separate();
    AppendQuoted(text_, text);
    return *this;
}

JsonWriter& JsonWriter::Value(int32_t number) {
    return Value(int64_t{number});
}

JsonWriter& JsonWriter::Value(int64_t number) {
    Separate();
    text_ += std::to_string(number);
    return *this;
}

JsonWriter& JsonWriter::Value(float number) {
    Separate();
    // JSON has no form for infinity or NaN, so both become null.
    text_ += std::isfinite(number) ? Numbers::ToText(number) : "null";
    return *this;
}

JsonWriter& JsonWriter::Value(double number) {
    Separate();
    text_ += std::isfinite(number) ? Numbers::ToText(number) : "null";
    return *this;
}

JsonWriter& JsonWriter::Value(bool value) {
    Separate();
    text_ += value ? "true" : "false";
    return *this;
}

JsonWriter& JsonWriter::Value(const Json& value) {
    switch (value.GetKind()) {
        case Json::Kind::Text:
            return Value(value.Text());
        case Json::Kind::Object:
            BeginObject();
            // Key leaves afterKey_ set, so even a nested object follows its name without a comma.
            for (const auto& [key, member] : value.Members()) Key(key).Value(member);
            return EndObject();
        case Json::Kind::Array:
            BeginArray();
            for (const Json& element : value) Value(element);
            return EndArray();
        default:
            Separate();
            // Numbers go out in the text they were read from, so no digits are lost to rounding.
            text_ += value.IsNull() ? "null" : value.Text();
            return *this;
    }
}

// A value after its key needs nothing, since the key already made the separation. Readable output
// of a:1 and an empty list b is "{", two lines indented by 2, and "}".
void JsonWriter::Separate() {
    if (afterKey_) {
        afterKey_ = false;
        return;
    }
    if (!first_) text_ += ',';
    if (readable_ && depth_ > 0) text_.append("\n").append(depth_ * Indentation, ' ');
    first_ = false;
}

void JsonWriter::Open(char bracket) {
    Separate();
    text_ += bracket;
    ++depth_;
    // The first child takes no comma.
    first_ = true;
}

void JsonWriter::Close(char bracket) {
    --depth_;
    // first_ still being true means an empty container, which stays "[]" or "{}" on one line.
    if (readable_ && !first_) text_.append("\n").append(depth_ * Indentation, ' ');
    text_ += bracket;
    first_ = false;
}
