/*
 * Loads single sprites from bundles at once, in the background, or as a routine that waits for the
 * background load. The routine reports through static members, so its requests have to follow one
 * another.
 */
#include "game/foundation/assets/BackgroundAssetBundleLoader.h"

#include "engine/core/Background.h"
#include "engine/core/Log.h"

SpritePtr BackgroundAssetBundleLoader::latestLoadedAsset;

SpritePtr BackgroundAssetBundleLoader::RequestAsset(const std::shared_ptr<AssetBundle>& bundle, std::string_view path) {
    if (isInitialized_) return bundle->Load<Sprite>(path);
    Log::Error("[BackgroundAssetBundleLoader] Not initialized!");
    return nullptr;
}

void BackgroundAssetBundleLoader::ExperimentalLoadAssetAsync(std::shared_ptr<AssetBundle> bundle, std::string path,
                                                             std::function<void(SpritePtr)> done) {
    // The task holds its own copies of bundle and path, which keeps both alive until it has run.
    Background::Run([bundle, path] { return bundle->Load<Sprite>(path); }, std::move(done));
}

Routine BackgroundAssetBundleLoader::RequestAssetCoroutine(std::shared_ptr<AssetBundle> bundle, std::string path,
                                                           std::function<void()> done) {
    latestLoadedAsset = nullptr;
    isCurrentlyLoadingAnAsset = true;
    const auto isLoaded = std::make_shared<bool>(false);
    ExperimentalLoadAssetAsync(bundle, path, [isLoaded](SpritePtr sprite) {
        latestLoadedAsset = std::move(sprite);
        *isLoaded = true;
    });
    // Waits for the flag and not for the sprite, so a load that gives null ends too.
    co_await Until([&isLoaded] { return *isLoaded; });
    co_await NextFrame();
    // Cleared before the callback, which may therefore start the next request.
    isCurrentlyLoadingAnAsset = false;
    if (done) done();
}
