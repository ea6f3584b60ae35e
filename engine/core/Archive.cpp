/*
 * Serves a folder as it stands and hands any other path, even a missing one, to the zip reader.
 */
#include "engine/core/Archive.h"

#include "engine/core/FolderArchive.h"
#include "engine/core/ZipArchive.h"

std::shared_ptr<Archive> Archive::Open(const std::filesystem::path& path) {
    std::error_code error;
    if (std::filesystem::is_directory(path, error)) return std::make_shared<FolderArchive>(path);
    return ZipArchive::Open(path);
}
