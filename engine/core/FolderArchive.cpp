/*
 * Lists a folder's regular files once, with all its subfolders, and hands their relative names to
 * the index in the base class. Later reads join such a name to the folder again and load the file
 * afresh.
 */
#include "engine/core/FolderArchive.h"

#include <cerrno>
#include <cstring>

#include "engine/core/Files.h"
#include "engine/core/Log.h"

namespace {

// Links are left out: they could lead anywhere.
std::vector<std::string> FindNames(const std::filesystem::path& path) {
    // The empty part adds a closing slash where there is none: "content" counts 8, which leaves
    // "a/b.txt" of "content/a/b.txt".
    const size_t begin = (path / "").native().size();
    std::vector<std::string> names;
    std::error_code error;
    for (std::filesystem::recursive_directory_iterator entry(path, error), end; !error && entry != end;
         entry.increment(error)) {
        const bool isFile = !entry->is_symlink(error) && entry->is_regular_file(error);
        if (isFile) names.push_back(entry->path().native().substr(begin));
    }
    if (error) Log::Error("[Archive] The folder {} can't be listed: {}", path.string(), error.message());
    return names;
}

}  // namespace

FolderArchive::FolderArchive(const std::filesystem::path& path) : IndexedArchive(path, FindNames(path)), path_(path) {}

Blob FolderArchive::ReadEntry(const std::string& name, uint32_t, std::string& reason) const {
    auto bytes = Files::Read(path_ / name);
    if (bytes) return Blob::Of(std::move(*bytes));
    reason = std::strerror(errno);
    return {};
}
