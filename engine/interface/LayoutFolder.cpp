/*
 * Finds layouts by file name and parses a file again only when its time of writing has changed.
 */
#include "engine/interface/LayoutFolder.h"

#include "engine/core/Files.h"

Json LayoutFolder::Find(std::string_view name) {
    const std::string fileName = std::string(name) + ending_;
    if (fileName.find("..") != std::string::npos) return {};
    const std::filesystem::path path = folder_ / std::filesystem::path(fileName).relative_path();
    std::error_code missing;
    const auto saved = std::filesystem::last_write_time(path, missing);
    if (missing) return {};

    File& file = files_[fileName];
    if (file.saved == saved) return file.layout;
    // Noted before reading, so a file that fails to parse isn't tried again until it is saved
    // anew.
    file.saved = saved;
    if (const auto text = Files::Read(path))
        if (const Json layout = Json::Parse(*text, fileName)) file.layout = layout;
    return file.layout;
}
