/*
 * Parses the head of an HTTP request, line by line, and gives nothing as soon as one line doesn't
 * fit. The first line must be method, path and version; the others are headers, stored under names
 * in small letters. The content length is read last, when all headers are known, and is 0 without
 * such a header.
 */
#include "tools/service/WebRequest.h"

#include <algorithm>

#include "engine/core/Numbers.h"
#include "engine/core/Text.h"

namespace {

constexpr std::string_view LineEnd = "\r\n";

bool IsVisible(unsigned char letter) {
    return letter > ' ' && letter < 0x7f;
}

bool IsWord(std::string_view text) {
    return !text.empty() && std::ranges::all_of(text, IsVisible);
}

bool IsHeaderValue(std::string_view text) {
    // Unsigned, because bytes from 0x80 on are allowed here and would be negative as a signed
    // char. Control characters other than the tab are refused, a lone line feed among them; an
    // empty value passes.
    return std::ranges::all_of(text, [](unsigned char letter) { return letter >= ' ' || letter == '\t'; });
}

std::string_view WithoutBlanks(std::string_view text) {
    const size_t begin = text.find_first_not_of(" \t");
    return begin == std::string_view::npos ? "" : text.substr(begin, text.find_last_not_of(" \t") + 1 - begin);
}

bool ReadFirstLine(std::string_view line, WebRequest& request) {
    const std::vector<std::string> words = Text::Split(line, ' ');
    if (words.size() != 3 || !std::ranges::all_of(words, IsWord) || !words[2].starts_with("HTTP/1.")) return false;
    request.method = words[0];
    request.path = words[1];
    return true;
}

// A name that comes twice would leave open which one counts.
bool ReadHeader(std::string_view line, WebRequest& request) {
    const size_t colon = line.find(':');
    // A blank before the colon or at the start of the line is refused here.
    if (colon == std::string_view::npos || !IsWord(line.substr(0, colon))) return false;
    const std::string_view value = WithoutBlanks(line.substr(colon + 1));
    // emplace doesn't replace, and reports false for a name that is there already; "Host" and
    // "host" are the same.
    return IsHeaderValue(value) && request.headers.emplace(Text::LowerAscii(line.substr(0, colon)), value).second;
}

bool ReadLength(WebRequest& request) {
    const std::string_view written = request.Header("content-length");
    // Digits alone: a sign or a blank is refused, whatever ParseInt makes of it.
    const bool isNumber = std::ranges::all_of(written, [](char digit) { return digit >= '0' && digit <= '9'; });
    const auto length = Numbers::ParseInt(written);
    if (request.Has("content-length") && (!isNumber || !length)) return false;
    request.length = static_cast<size_t>(length.value_or(0));
    return true;
}

}  // namespace

std::optional<WebRequest> WebRequest::Read(std::string_view head) {
    WebRequest request;
    size_t end = head.find(LineEnd);
    // Without a line end, end is npos and the whole head is this line; the loop is then skipped.
    if (!ReadFirstLine(head.substr(0, end), request)) return std::nullopt;
    while (end != std::string_view::npos) {
        head.remove_prefix(end + LineEnd.size());
        end = head.find(LineEnd);
        if (!ReadHeader(head.substr(0, end), request)) return std::nullopt;
    }
    return ReadLength(request) ? std::optional(std::move(request)) : std::nullopt;
}

std::string_view WebRequest::Header(std::string_view name) const {
    const auto header = headers.find(name);
    return header == headers.end() ? std::string_view() : header->second;
}
