#pragma once

#include <filesystem>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/core/Archive.h"

class AssetPack;

// A file of a mounted pack, found but not read yet.
struct AssetFile {
    const AssetPack* pack = nullptr;
    std::string name;       // path in the pack, lower case, with its ending
    size_t pathLength = 0;  // without the ending

    std::string_view Path() const { return std::string_view(name).substr(0, pathLength); }
    std::string_view Ending() const { return std::string_view(name).substr(pathLength); }  // ".png", or nothing
    std::string_view BaseName() const;                                                     // neither folder nor ending
    Blob Read() const;
};

// A container of the game's content that is ready for questions: the base tree, or one of the six packs. Files are
// found by their path without the ending, in the time of one look into a table.
class AssetPack {
  public:
    explicit AssetPack(std::shared_ptr<const Archive> archive);
    AssetPack(const AssetPack&) = delete;
    AssetPack& operator=(const AssetPack&) = delete;
    // None, with one log line, when the container is missing or damaged. From any thread.
    static std::shared_ptr<const AssetPack> Open(const std::filesystem::path& path);

    const std::string& Name() const { return archive_->Name(); }
    const Archive& Files() const { return *archive_; }

    // All files of that path, whatever their endings, in alphabetical order. `path` is in lower case; it may name the
    // ending itself.
    std::span<const AssetFile> Find(std::string_view path) const;
    // All files whose paths begin so, in alphabetical order of their paths.
    std::span<const AssetFile> Below(std::string_view prefix) const;

  private:
    std::shared_ptr<const Archive> archive_;
    std::vector<AssetFile> files_;
    std::unordered_map<std::string_view, uint32_t> table_;  // from a path to the first of its files
};
