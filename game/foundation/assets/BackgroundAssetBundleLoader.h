#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "engine/core/Routine.h"
#include "game/core/AssetBundle.h"
#include "game/foundation/assets/AssetKinds.h"

// Takes single sprites out of bundles, now or over frames. Used only while
// Configuration::USE_COROUTINE_ASSETBUNDLE_LOADING is on.
class BackgroundAssetBundleLoader {
  public:
    static void Initialize() { isInitialized_ = true; }
    static SpritePtr RequestAsset(const std::shared_ptr<AssetBundle>& bundle, std::string_view path);
    // Answers in a later frame.
    static void ExperimentalLoadAssetAsync(std::shared_ptr<AssetBundle> bundle, std::string path,
                                           std::function<void(SpritePtr)> done);
    // The same in steps that can be watched; `done` is called when the asset has stood ready for a frame.
    static Routine RequestAssetCoroutine(std::shared_ptr<AssetBundle> bundle, std::string path,
                                         std::function<void()> done);

    static SpritePtr latestLoadedAsset;
    static inline bool isCurrentlyLoadingAnAsset = false;

  private:
    static inline bool isInitialized_ = false;
};
