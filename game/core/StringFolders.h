#pragma once

#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "game/core/TextAsset.h"

// The string files of one language as they come from the packs: 40 folders, always in the same order, each with files
// of one text a line.
class StringFolders {
  public:
    static std::span<const std::string_view> Names();

    struct Folder {
        std::string name;
        std::vector<TextAsset> files;
    };
    // All folders of a language from the resource tree; none, with error lines, when one of them is missing or empty.
    static std::vector<Folder> ReadResources(std::string_view stringsFolder);

    // The id of a file, such as "ui/shop", and its lines.
    using File = std::pair<std::string, std::vector<std::string>>;
    // Callable from any thread.
    static std::vector<File> Parse(const Folder& folder);
};
