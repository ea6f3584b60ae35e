#pragma once

#include <filesystem>
#include <functional>
#include <memory>
#include <string_view>

#include "engine/core/Archive.h"

// Where fonts are found by the names of their files ("NotoSans-Bold.ttf"): among those that the program brings along,
// and otherwise among those of this machine.
class FontFiles {
  public:
    struct Font {
        Blob file;       // empty when there is none
        int number = 0;  // in its file
    };

    // The program's own lie in the folder fonts/ of this archive, which may be none. They hold one font each: the
    // second of a collection is "1-NAME".
    static void Bring(std::function<std::shared_ptr<const Archive>()> findArchive);

    // `number` chooses among the fonts of a collection.
    static bool Has(std::string_view name, int number = 0);
    static Font Read(std::string_view name, int number = 0);

    // A font of this machine, whatever the program brings; empty when it isn't there.
    static std::filesystem::path OnMachine(std::string_view name);
    // Any font of this machine, for want of a better one.
    static std::filesystem::path AnyInstalled();
};
