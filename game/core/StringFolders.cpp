/*
 * Fetches the text files of one language and cuts them into lines. ReadResources goes through a
 * fixed list of folders and gives all of them or none. Parse then takes one such folder and makes
 * an id and a list of lines from each file, using nothing but the folder it is given.
 */
#include "game/core/StringFolders.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "game/core/ServiceResources.h"

namespace {

// The result keeps this order, in which every folder with "patch" in its name stands behind those
// without.
constexpr std::string_view FolderNames[] = {
    "story",
    "npcs",
    "npcs-b",
    "tamers",
    "quests",
    "other",
    "ui",
    "journal",
    "sidequests",
    "sidequest-events",
    "revision",
    "revision-b",
    "items",
    "monsters",
    "skills",
    "age-rating-revisions",
    "ui-patch-1",
    "items-patch-1",
    "npcs-patch-1",
    "terminology-patch-1",
    "terminology-patch-4",
    "ui-patch-4",
    "items-patch-4",
    "tamers-patch-4",
    "npcs-patch-4",
    "items-patch-110",
    "ui-patch-112",
    "other-patch-112",
    "npcs-patch-112",
    "ui-patch-113",
    "items-patch-113",
    "other-patch-113",
    "ui-patch-114",
    "other-patch-114",
    "story-patch-200",
    "npcs-patch-200",
    "other-patch-200",
    "items-patch-200",
    "ui-patch-200",
    "monsters-patch-200",
};

// A text that ends with a line feed has one more, empty line behind it.
std::vector<std::string> SplitLines(std::string_view text) {
    // Splitting at line feeds alone leaves the carriage returns of "A\r\nB" in the lines, so they
    // are removed afterwards, wherever they stand in a line.
    std::vector<std::string> lines = Text::Split(text, '\n');
    if (text.find('\r') != std::string_view::npos) {
        for (std::string& line : lines) std::erase(line, '\r');
    }
    return lines;
}

}  // namespace

std::span<const std::string_view> StringFolders::Names() {
    return FolderNames;
}

std::vector<StringFolders::Folder> StringFolders::ReadResources(std::string_view stringsFolder) {
    std::vector<Folder> folders;
    for (const std::string_view name : FolderNames) {
        const std::string path = fmt::format("migrated/strings/{}/{}", stringsFolder, name);
        // The 4 is the pack from which the search begins on Android phones.
        auto files = ServiceResources::LoadAllAssets<TextAsset>(path, 4);
        if (files.empty()) {
            Log::Error(
                "Failed to load assets in string folder using Resources, for folder: {} - falling back to "
                "Bundles...",
                name);
            Log::Error("Failed to load all strings from Resources for language: {}", stringsFolder);
            // Folders that were read already are dropped too, so an empty result means failure and
            // a partial language is never returned.
            return {};
        }
        folders.push_back({std::string(name), std::move(files)});
    }
    return folders;
}

std::vector<StringFolders::File> StringFolders::Parse(const Folder& folder) {
    std::vector<File> files;
    for (const TextAsset& file : folder.files) {
        // Only the id is put in lower case, the lines keep their capitals: "Shop" in the folder
        // "ui" becomes "ui/shop".
        files.emplace_back(Text::LowerAscii(folder.name + "/" + file.name), SplitLines(Text::WithoutMark(file.Text())));
    }
    return files;
}
