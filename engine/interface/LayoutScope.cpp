/*
 * Looks names up through a chain of scopes, the inner one first, and puts what they stand for into
 * texts. Value and PutIn go through FindOrMiss, which notes an unknown name once in the list
 * shared through missing_, while Has asks Find and leaves no note.
 */
#include "engine/interface/LayoutScope.h"

#include <fmt/format.h>

#include <algorithm>

namespace {

// The end of a parameter's name that begins behind a brace; 0 when it is none, so that "{0}" stays a text.
size_t EndOfName(std::string_view text, size_t begin) {
    size_t end = begin;
    const auto isLetter = [&](char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); };
    while (end < text.size() && (isLetter(text[end]) || (end > begin && text[end] >= '0' && text[end] <= '9'))) ++end;
    // For "{a1}" and begin 1 this gives 3, the place of the closing brace.
    return end > begin && end < text.size() && text[end] == '}' ? end : 0;
}

}  // namespace

void LayoutScope::Set(std::string_view name, LayoutValue value) {
    values_.emplace_back(std::string(name), std::move(value));
}

LayoutValue LayoutScope::Number(int number) const {
    return {Json::Parse(fmt::format("{}", number), source_), *this};
}

const LayoutValue* LayoutScope::Find(std::string_view name) const {
    // An inner scope hides the names of the outer ones. Within one scope the first Set of a name
    // counts, as later ones are only appended behind it.
    for (const LayoutScope* at = this; at != nullptr; at = at->outer_)
        for (const auto& [known, value] : at->values_)
            if (known == name) return &value;
    return nullptr;
}

const LayoutValue* LayoutScope::FindOrMiss(std::string_view name) const {
    const LayoutValue* found = Find(name);
    if (found == nullptr && std::ranges::find(*missing_, name) == missing_->end()) missing_->emplace_back(name);
    return found;
}

std::string_view LayoutScope::NameIn(std::string_view text) {
    if (!text.starts_with('{')) return {};
    const size_t end = EndOfName(text, 1);
    // The brace must also be the last character, so "{a}{b}" is no single name.
    return end > 0 && end + 1 == text.size() ? text.substr(1, end - 1) : std::string_view();
}

LayoutValue LayoutScope::Value(std::string_view name) const {
    const LayoutValue* found = FindOrMiss(name);
    return found == nullptr ? LayoutValue() : *found;
}

std::string LayoutScope::PutIn(std::string_view text) const {
    std::string filled;
    while (!text.empty()) {
        const size_t brace = text.find('{');
        const size_t end = brace == text.npos ? 0 : EndOfName(text, brace + 1);
        if (end == 0) {
            // The text up to and including a brace without a name is kept, so that the loop moves
            // on: "{{a}" keeps its first brace and fills in the rest.
            const size_t taken = brace == text.npos ? text.size() : brace + 1;
            filled += text.substr(0, taken);
            text.remove_prefix(taken);
            continue;
        }
        filled += text.substr(0, brace);
        if (const LayoutValue* value = FindOrMiss(text.substr(brace + 1, end - brace - 1))) filled += value->Text();
        text.remove_prefix(end + 1);
    }
    return filled;
}
