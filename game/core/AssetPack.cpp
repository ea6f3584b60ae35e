/*
 * Sorts an archive's files by path and answers questions about paths with spans into that list.
 * The constructor does all the sorting and indexing, and nothing changes afterwards, so the spans
 * last as long as the pack. Find goes through the table, Below through the sorted list.
 */
#include "game/core/AssetPack.h"

#include <algorithm>

namespace {

// A dot counts only in the last part of the path and not as its first letter after a slash:
// "a.b/c" and "a/.x" have no ending.
size_t LengthWithoutEnding(std::string_view name) {
    const size_t folder = name.rfind('/');
    const size_t dot = name.rfind('.');
    const bool hasEnding = dot != std::string_view::npos && (folder == std::string_view::npos || dot > folder + 1);
    return hasEnding ? dot : name.size();
}

}  // namespace

std::string_view AssetFile::BaseName() const {
    const std::string_view path = Path();
    return path.substr(path.rfind('/') + 1);
}

Blob AssetFile::Read() const {
    return pack->Files().Read(name);
}

std::shared_ptr<const AssetPack> AssetPack::Open(const std::filesystem::path& path) {
    std::shared_ptr<const Archive> archive = Archive::Open(path);
    return archive ? std::make_shared<const AssetPack>(std::move(archive)) : nullptr;
}

AssetPack::AssetPack(std::shared_ptr<const Archive> archive) : archive_(std::move(archive)) {
    std::vector<std::string> names = archive_->List();
    files_.reserve(names.size());
    for (std::string& name : names) {
        const size_t length = LengthWithoutEnding(name);
        files_.push_back({this, std::move(name), length});
    }
    // Must be finished before the table is filled: its keys are views into these names, and equal
    // paths have to stand side by side.
    std::ranges::stable_sort(files_, {}, &AssetFile::Path);
    table_.reserve(files_.size());
    // try_emplace keeps the first index of equal paths, from which Find counts on.
    for (uint32_t i = 0; i < files_.size(); ++i) table_.try_emplace(files_[i].Path(), i);
}

std::span<const AssetFile> AssetPack::Find(std::string_view path) const {
    const auto found = table_.find(path);
    if (found != table_.end()) {
        const size_t first = found->second;
        size_t end = first + 1;
        while (end < files_.size() && files_[end].Path() == path) ++end;
        return {&files_[first], end - first};
    }
    // "a/1.png" isn't a key, so its ending is cut, "a/1" is found and the file with the full name
    // is picked from that group.
    const size_t length = LengthWithoutEnding(path);
    if (length == path.size()) return {};
    for (const AssetFile& file : Find(path.substr(0, length))) {
        if (file.name == path) return {&file, 1};
    }
    return {};
}

std::span<const AssetFile> AssetPack::Below(std::string_view prefix) const {
    const auto begin = std::ranges::lower_bound(files_, prefix, {}, &AssetFile::Path);
    const auto end =
        std::find_if_not(begin, files_.end(), [&](const AssetFile& file) { return file.Path().starts_with(prefix); });
    return {begin, end};
}
