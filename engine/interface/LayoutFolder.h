#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>

#include "engine/core/Json.h"

// The layout files of one folder. A file that has been saved meanwhile is read again, so that a change shows the next
// time its screen is opened; while it can't be read, the last good version stays.
class LayoutFolder {
  public:
    explicit LayoutFolder(std::filesystem::path folder, std::string_view ending = ".ui.json")
        : folder_(std::move(folder)), ending_(ending) {}

    // Null when there is no such file.
    Json Find(std::string_view name);

  private:
    struct File {
        std::filesystem::file_time_type saved;
        Json layout;
    };
    std::filesystem::path folder_;
    std::string ending_;
    std::unordered_map<std::string, File> files_;
};
