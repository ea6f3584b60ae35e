/*
 * Gathers the texts of all sources into string files, keyed by folder and name, and writes them
 * out at the end. Nothing is written earlier because several sources may add lines to the same
 * file. Folders that the game knows but no source fills get a placeholder file. The speakers'
 * names are read a second time for a table of their own, as the string files keep only the names
 * that are shown.
 */
#include "tools/world/TextFolders.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>
#include <set>

#include "engine/core/Numbers.h"
#include "engine/core/Text.h"
#include "game/core/StringFolders.h"
#include "tools/world/ContentSource.h"
#include "tools/world/StringFile.h"
#include "tools/world/TextBlocks.h"

namespace {

constexpr const char* Placeholder = "placeholder";
constexpr int LongestFile = 9999;

// Events name their speakers in the first language; the game finds the line of the name and shows its translation.
// Whoever is shown under another one has both: "Trashman | Sweeper".
constexpr const char* Speakers = "ui-patch-112/nameboxes";
constexpr std::string_view ShownAs = " | ";

using StringFiles = std::map<std::string, StringFile>;

void ReadSource(ContentSource& source, const std::string& name, const std::string& folder,
                const std::vector<Language>& languages, StringFiles& files) {
    for (const TextBlock& block : ReadTextBlocks(source, name, languages)) {
        int line = Numbers::IntOr(block.key);
        // Lines count from 1 to 9999. A text outside that range is reported and left out, and the
        // rest of the source is still read.
        if (line < 1 || line > LongestFile) {
            source.Fail(name, block.line, fmt::format("\"{}\" is no line number", block.key));
            continue;
        }
        std::string id = folder + '/' + block.section;
        // Finds the file if an earlier block made it, and makes it otherwise. It refers to
        // `languages` instead of copying them, so they must outlive `files`.
        StringFile& file = files.try_emplace(id, id, languages).first->second;
        for (size_t i = 0; i < languages.size(); i++) {
            std::string_view text = block.texts[i];
            // "Trashman | Sweeper" has the mark at 8; with its 3 characters, 11 are cut off and
            // "Sweeper" is left. In other files the mark is ordinary text.
            if (const size_t shown = text.find(ShownAs); id == Speakers && shown != text.npos)
                text.remove_prefix(shown + ShownAs.size());
            file.Set(i, line, text);
        }
    }
}

void WriteSpeakers(ContentSource& source, const std::vector<Language>& languages) {
    StringFile names(Speakers, languages);
    for (const TextBlock& block : ReadTextBlocks(source, fmt::format("texts/{}.txt", Speakers), languages)) {
        const std::string& name = block.texts[0];
        // Keeps the part in front of the mark, here "Trashman", at the same line number as in the
        // string file. Without a mark, find() gives npos and the whole name stays.
        names.Set(0, Numbers::IntOr(block.key), std::string_view(name).substr(0, name.find(ShownAs)));
    }
    source.Output().Add("migrated/metadata/nameboxes.txt", names.Whole(0));
}

}  // namespace

void TextFolders::Make(ContentSource& source) {
    std::vector<Language> languages = ReadLanguages(source);
    StringFiles files;
    // The game gives a language up when one of them is empty.
    const std::span<const std::string_view> known = StringFolders::Names();
    // Starts with every folder that the game knows; each one that has a source is struck out
    // below.
    std::set<std::string_view> empty(known.begin(), known.end());
    for (const std::string& name : source.List("texts", ".txt")) {
        // The part after "texts": "ui" in "texts/ui/menu.txt".
        std::string folder = Text::Split(name, '/')[1];
        if (!std::ranges::count(known, folder)) {
            source.Fail(name, 0, fmt::format("the game reads no string folder \"{}\"", folder));
            continue;
        }
        empty.erase(folder);
        ReadSource(source, name, folder, languages, files);
    }
    for (std::string_view folder : empty) {
        std::string id = std::string(folder) + '/' + Placeholder;
        StringFile& file = files.try_emplace(id, id, languages).first->second;
        // Every language needs the line, since each has its own copy of the folder.
        for (size_t i = 0; i < languages.size(); i++) file.Set(i, 1, "-");
    }
    for (const auto& [id, file] : files) file.Write(source.Output());
    if (files.contains(Speakers)) WriteSpeakers(source, languages);
}
