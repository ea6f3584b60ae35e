#pragma once

#include <filesystem>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Routine.h"
#include "game/core/AssetKind.h"
#include "game/core/AssetPack.h"

class AssetPackRequest;

// The one reader of the game's content: the base tree, which is always there, and the six packs "resources_1" to
// "resources_6", which hold everything below "migrated/". On Android phones the packs are delivered after the program
// has started and mounted then; elsewhere they are a part of the program and mounted when first asked for.
//
// Requests are paths without ending ("migrated/metadata/items") and are looked up in the packs' own tables: they never
// become paths of the machine.
class ServiceResources {
  public:
    enum class Status { Unknown, MountingPlayAssetPacks, Ready, ErrorMountingPlayAssetPacks };
    enum class Error {
        None,
        PackDownloadRequestFailed,
        BundleLoadRequestFailed,
        NotAllBundlesWereLoaded,
        MountException
    };
    static constexpr int CountOfPacks = 6;

    // Mounts the content of a folder in one go, for tools, tests and whoever has no screen to show meanwhile. False,
    // with error lines, when something is missing; the rest can be used all the same.
    static bool MountFolder(const std::filesystem::path& folder);
    static bool MountFolder();  // the program's own
    // The same with containers that are open already; packs in their order, missing ones may be none.
    static void Mount(std::shared_ptr<const Archive> base, const std::vector<std::shared_ptr<const Archive>>& packs);
    static void Unmount();

    struct AndroidAssetPackData {
        std::string name;
        std::shared_ptr<AssetPackRequest> packDownloadRequest;
    };
    // Mounts delivered packs one after another, while frames go on; progress and result are asked for below.
    static void StartMountingInBackground(std::vector<AndroidAssetPackData> packs);
    static Status GetStatus();
    static Error GetLatestError();
    static std::string_view NameOf(Error error);
    static int CountMountedAssetPacks();
    static bool AreResourcesAvailable();  // whether this edition reads its content as resources at all

    // One asset, or nothing. `resourcePackLocationHint`: the pack, counted from 1, from which on it is looked for on
    // Android phones.
    template <class T>
    static AssetHandle<T> LoadAsset(std::string_view path, int resourcePackLocationHint = -1) {
        AssetHandle<T> found{};
        Search(path, AssetKind<T>::Endings, AssetKind<T>::Name, resourcePackLocationHint,
               [&found](const AssetFile& file) {
                   found = AssetKind<T>::Read(file);
                   return static_cast<bool>(found);
               });
        return found;
    }
    // All assets of a folder of texts, or everything that one file holds.
    template <class T>
    static std::vector<AssetHandle<T>> LoadAllAssets(std::string_view path, int resourcePackLocationHint = -1) {
        std::vector<AssetHandle<T>> all;
        const std::span<const AssetFile> group = FindGroup(path);
        for (const AssetFile& file : group) ReadAllAssets<T>(file, all);
        if (!group.empty()) return all;
        Search(path, AssetKind<T>::Endings, AssetKind<T>::Name, resourcePackLocationHint,
               [&all](const AssetFile& file) {
                   ReadAllAssets<T>(file, all);
                   return !all.empty();
               });
        return all;
    }

    // The mounted packs in their order, none for those that are missing.
    static const std::vector<std::shared_ptr<const AssetPack>>& Packs();
    // The one that holds scenes and the interface; none when it is missing.
    static std::shared_ptr<const AssetPack> BasePack();

  private:
    static Routine MountAssetPackResources(std::vector<AndroidAssetPackData> packs);
    static void Fail(Error error);
    // Offers the files that answer to a request, in their order, until one is taken.
    static void Search(std::string_view path, std::span<const std::string_view> endings, std::string_view kind,
                       int hint, const std::function<bool(const AssetFile&)>& take);
    // The files of one folder of one language's texts; empty when the path is no such folder.
    static std::span<const AssetFile> FindGroup(std::string_view path);
};
