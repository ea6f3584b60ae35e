#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "engine/core/Log.h"
#include "game/core/AssetBundle.h"
#include "game/core/Configuration.h"
#include "game/foundation/assets/AssetKinds.h"

// Frames of bodies and effects that are taken out of their bundle all at once and handed out by name. Costs memory for
// fewer reads; used only while Configuration::USE_BUNDLEASSET_POOL is on.
class BundleAssetPool {
  public:
    enum class PoolType { BodySprites, GFXSprites, BodyTextAssets, GFXTextAssets };
    using BundlePtr = std::shared_ptr<AssetBundle>;

    // By the asset's full name. Nothing when the pool or the bundle has no such asset.
    template <class T>
    static AssetHandle<T> Load(PoolType type, const BundlePtr& bundle, std::string_view path);
    // From the pool while it is on, else, or when it has nothing, from the bundle.
    template <class T>
    static AssetHandle<T> LoadOrRead(PoolType type, const BundlePtr& bundle, std::string_view path) {
        if (Configuration::USE_BUNDLEASSET_POOL) {
            if (auto asset = Load<T>(type, bundle, path)) return asset;
        }
        return bundle->Load<T>(path);
    }
    static void Clear(PoolType type);
    static void PrintDebugInfo();

  private:
    static constexpr int PoolCount = 4;
    template <class T>
    using Mapping = std::map<std::string, AssetHandle<T>, std::less<>>;
    template <class T>
    using Pool = std::map<BundlePtr, Mapping<T>>;
    template <class T>
    static Pool<T>& PoolOf(PoolType type) {
        static std::map<PoolType, Pool<T>> pools;
        return pools[type];
    }
    template <class T>
    static void AddMapping(Pool<T>& pool, const BundlePtr& bundle);
};

template <class T>
void BundleAssetPool::AddMapping(Pool<T>& pool, const BundlePtr& bundle) {
    const std::vector<std::string> names = bundle->AllAssetNames();
    const auto assets = names.empty() ? std::vector<AssetHandle<T>>() : bundle->LoadAll<T>();
    if (names.size() != assets.size()) {
        Log::Error("[BundleSpritePool] Incorrect lengths for bundle [{}] - {} vs {}", bundle->Name(), names.size(),
                   assets.size());
        return;
    }
    if (names.empty()) return;
    Mapping<T>& mapping = pool[bundle];
    for (size_t i = 0; i < names.size(); ++i) {
        if (mapping.try_emplace(names[i], assets[i]).second) continue;
        Log::Error("[BundleSpritePool] Duplicate path when creating mapping for [{}] - path: {}", bundle->Name(),
                   names[i]);
    }
}

template <class T>
AssetHandle<T> BundleAssetPool::Load(PoolType type, const BundlePtr& bundle, std::string_view path) {
    if (bundle == nullptr) return {};
    const auto number = static_cast<int>(type);
    if (number < 0 || number >= PoolCount) {
        Log::Error("[BundleSpritePool] No pool for bundle {} - asking for path: {} / type: {}", bundle->Name(), path,
                   number);
        return {};
    }
    Pool<T>& pool = PoolOf<T>(type);
    if (!pool.contains(bundle)) AddMapping<T>(pool, bundle);
    const auto mapping = pool.find(bundle);
    if (mapping == pool.end()) {
        Log::Error("[BundleSpritePool] No mapping for bundle {} - asking for path: {}", bundle->Name(), path);
        return {};
    }
    const auto found = mapping->second.find(path);
    return found == mapping->second.end() ? AssetHandle<T>{} : found->second;
}
