#pragma once

#include <algorithm>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "game/core/AssetKind.h"
#include "game/core/AssetPack.h"

// A group of assets that belong together and are known by a category and an id: the frames of one body, one screen, all
// texts of a folder. The editions that don't read "migrated/" paths get everything this way. A bundle stores nothing:
// it is another view of the mounted packs.
//
// Its assets answer to their full name ("assets/raw/bodies/zetta/down/idle/1.png"), to their path in the bundle and to
// their file's name, with or without ending, in any case.
class AssetBundle {
  public:
    // None when no mounted pack holds anything of it.
    static std::shared_ptr<AssetBundle> Open(std::string_view category, std::string_view id);

    const std::string& Name() const { return name_; }
    bool Contains(std::string_view name) const { return FindFile(name, {}) != nullptr; }
    std::vector<std::string> AllAssetNames() const;

    // The bytes of a file, whatever its kind.
    Blob Read(std::string_view name) const {
        const AssetFile* file = FindFile(name, {});
        return file ? file->Read() : Blob();
    }
    template <class T>
    AssetHandle<T> Load(std::string_view name) const {
        const AssetFile* file = FindFile(name, AssetKind<T>::Endings);
        return file ? AssetKind<T>::Read(*file) : AssetHandle<T>{};
    }
    // An asset with everything inside it, such as the sprites of a sheet.
    template <class T>
    std::vector<AssetHandle<T>> LoadWithSubAssets(std::string_view name) const {
        std::vector<AssetHandle<T>> all;
        if (const AssetFile* file = FindFile(name, AssetKind<T>::Endings)) ReadAllAssets<T>(*file, all);
        return all;
    }
    template <class T>
    std::vector<AssetHandle<T>> LoadAll() const {
        std::vector<AssetHandle<T>> all;
        for (const AssetFile* file : files_) {
            if (HasEnding(*file, AssetKind<T>::Endings)) ReadAllAssets<T>(*file, all);
        }
        return all;
    }

    // From here on it holds nothing. What was loaded from it stays.
    void Unload() {
        files_.clear();
        packs_.clear();
    }

  private:
    using Endings = std::span<const std::string_view>;
    static bool HasEnding(const AssetFile& file, Endings endings) {
        return endings.empty() || std::ranges::find(endings, file.Ending()) != endings.end();
    }
    const AssetFile* FindFile(std::string_view name, Endings endings) const;

    std::string name_;
    std::string folder_;                                   // in the packs
    std::vector<std::shared_ptr<const AssetPack>> packs_;  // that hold the files
    std::vector<const AssetFile*> files_;                  // in the order of their paths
};
