/*
 * Gathers the texts of one map in a string file and hands out the addresses that lead to them.
 * Keep sorts what stands below a line by language, into one set for him and one for her, and
 * Number gives each different set a number. Problems are reported to the content source with their
 * file and line.
 */
#include "tools/places/ScriptWords.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/core/Text.h"
#include "tools/world/ContentSource.h"

namespace {

constexpr int WidestText = 122;  // letters that fit into a box beside a face
constexpr std::string_view ForHer = "-she";

// Letters, of which those of Japanese are twice as wide.
int WidthOf(std::string_view text) {
    // In UTF-8, bytes of the form 10xxxxxx only continue a letter and count nothing. "é" begins
    // with 0xc3 and counts 1, "あ" begins with 0xe3 and counts 2.
    int width = 0;
    for (const char byte : text) {
        const auto value = static_cast<uint8_t>(byte);
        if ((value & 0xc0) != 0x80) width += value >= 0xe3 ? 2 : 1;
    }
    return width;
}

std::string_view CodeOf(const ScriptLine& line) {
    const std::string_view verb = line.Verb();
    return verb.ends_with(ForHer) ? verb.substr(0, verb.size() - ForHer.size()) : verb;
}

}  // namespace

ScriptWords::ScriptWords(ContentSource& source, const std::string& name, const std::vector<Language>& languages)
    : source_(source), name_(name), languages_(languages), file_(name, languages) {}

void ScriptWords::Fail(const ScriptLine& line, std::string text) {
    source_.Fail(line.place.file, line.place.line, std::move(text));
}

bool ScriptWords::IsText(const ScriptLine& line) const {
    return std::ranges::find(languages_, CodeOf(line), &Language::code) != languages_.end();
}

std::string ScriptWords::Keep(const ScriptLine& line) {
    Versions his(languages_.size()), hers(languages_.size());
    for (const ScriptLine& text : line.inner) {
        const auto language = std::ranges::find(languages_, CodeOf(text), &Language::code);
        if (language == languages_.end()) {
            Fail(text, fmt::format("\"{}\" is no language", text.Verb()));
            continue;
        }
        if (const std::string problem = text.WhyNotAlone(); !problem.empty())
            source_.FailToRead(text.place.file, text.place.line, problem);
        if (WidthOf(text.Rest()) > WidestText) Fail(text, "is too long for a box");
        (text.Verb().ends_with(ForHer) ? hers : his)[static_cast<size_t>(language - languages_.begin())] = text.Rest();
    }
    std::vector<std::string> missing;
    for (size_t i = 0; i < languages_.size(); i++) {
        // A text for her alone is not enough. Hers may be left out in single languages, where his
        // then takes its place.
        if (his[i].empty()) missing.push_back(languages_[i].id);
        if (hers[i].empty()) hers[i] = his[i];
    }
    if (!missing.empty()) Fail(line, fmt::format("has no text in {}", Text::Join(missing, " and ")));
    std::string address = fmt::format("{}>{}", name_, Number(his));
    if (hers != his) address += fmt::format("+{}", Number(hers));
    addresses_.push_back(address);
    return address;
}

int ScriptWords::Number(const Versions& text) {
    // The size is taken before the new entry goes in, so numbers run from 1 without gaps. A set
    // that is known keeps its number and is not written again.
    const auto [known, isNew] = numbers_.try_emplace(text, static_cast<int>(numbers_.size()) + 1);
    for (size_t i = 0; isNew && i < text.size(); i++) file_.Set(i, known->second, text[i]);
    return known->second;
}
