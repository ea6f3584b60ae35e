#include "tools/world/TextFolders.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>
#include <set>

#include "engine/core/Numbers.h"
#include "engine/core/Text.h"
#include "tools/world/ContentSource.h"
#include "tools/world/StringFile.h"
#include "tools/world/TextBlocks.h"

namespace {

// The game loads all these folders, and gives a language up when one of them is empty.
// clang-format off
constexpr const char* FOLDERS[] = {
    "story", "npcs", "npcs-b", "tamers", "quests", "other", "ui", "journal", "sidequests", "sidequest-events",
    "revision", "revision-b", "items", "monsters", "skills", "age-rating-revisions", "ui-patch-1", "items-patch-1",
    "npcs-patch-1", "terminology-patch-1", "terminology-patch-4", "ui-patch-4", "items-patch-4", "tamers-patch-4",
    "npcs-patch-4", "items-patch-110", "ui-patch-112", "other-patch-112", "npcs-patch-112", "ui-patch-113",
    "items-patch-113", "other-patch-113", "ui-patch-114", "other-patch-114", "story-patch-200", "npcs-patch-200",
    "other-patch-200", "items-patch-200", "ui-patch-200", "monsters-patch-200"
};
// clang-format on
constexpr const char* PLACEHOLDER = "placeholder";
constexpr int LONGEST_FILE = 9999;

// Events name their speakers in the first language; the game finds the line of the name and shows its translation.
// Whoever is shown under another one has both: "Trashman | Sweeper".
constexpr const char* SPEAKERS = "ui-patch-112/nameboxes";
constexpr std::string_view SHOWN_AS = " | ";

using StringFiles = std::map<std::string, StringFile>;

void ReadSource(ContentSource& source, const std::string& name, const std::string& folder,
                const std::vector<Language>& languages, StringFiles& files) {
    for (const TextBlock& block : ReadTextBlocks(source, name, languages)) {
        int line = Numbers::IntOr(block.key);
        if (line < 1 || line > LONGEST_FILE) {
            source.Fail(name, block.line, fmt::format("\"{}\" is no line number", block.key));
            continue;
        }
        std::string id = folder + '/' + block.section;
        StringFile& file = files.try_emplace(id, id, languages).first->second;
        for (size_t i = 0; i < languages.size(); i++) {
            std::string_view text = block.texts[i];
            if (const size_t shown = text.find(SHOWN_AS); id == SPEAKERS && shown != text.npos)
                text.remove_prefix(shown + SHOWN_AS.size());
            file.Set(i, line, text);
        }
    }
}

void WriteSpeakers(ContentSource& source, const std::vector<Language>& languages) {
    StringFile names(SPEAKERS, languages);
    for (const TextBlock& block : ReadTextBlocks(source, fmt::format("texts/{}.txt", SPEAKERS), languages)) {
        const std::string& name = block.texts[0];
        names.Set(0, Numbers::IntOr(block.key), std::string_view(name).substr(0, name.find(SHOWN_AS)));
    }
    source.Output().Add("migrated/metadata/nameboxes.txt", names.Whole(0));
}

}  // namespace

void TextFolders::Make(ContentSource& source) {
    std::vector<Language> languages = ReadLanguages(source);
    StringFiles files;
    std::set<std::string_view> empty(std::begin(FOLDERS), std::end(FOLDERS));
    for (const std::string& name : source.List("texts", ".txt")) {
        std::string folder = Text::Split(name, '/')[1];
        if (!std::ranges::count(FOLDERS, folder)) {
            source.Fail(name, 0, fmt::format("the game reads no string folder \"{}\"", folder));
            continue;
        }
        empty.erase(folder);
        ReadSource(source, name, folder, languages, files);
    }
    for (std::string_view folder : empty) {
        std::string id = std::string(folder) + '/' + PLACEHOLDER;
        StringFile& file = files.try_emplace(id, id, languages).first->second;
        for (size_t i = 0; i < languages.size(); i++) file.Set(i, 1, "-");
    }
    for (const auto& [id, file] : files) file.Write(source.Output());
    if (files.contains(SPEAKERS)) WriteSpeakers(source, languages);
}
