/*
 * Empties and counts the pools. Sprites and texts have separate stores for each PoolType, so
 * clearing a type has to empty both of them.
 */
#include "game/foundation/assets/BundleAssetPool.h"

void BundleAssetPool::Clear(PoolType type) {
    PoolOf<Sprite>(type).clear();
    PoolOf<TextAsset>(type).clear();
}

void BundleAssetPool::PrintDebugInfo() {
    Log::Info(
        "[BundleAssetPool] INFO:\nBodySpriteBundles: {}\nGFXSpriteBundles: {}\nBodyTextAssetBundles: "
        "{}\nGFXTextAssetBundles: {}",
        PoolOf<Sprite>(PoolType::BodySprites).size(), PoolOf<Sprite>(PoolType::GFXSprites).size(),
        PoolOf<TextAsset>(PoolType::BodyTextAssets).size(), PoolOf<TextAsset>(PoolType::GFXTextAssets).size());
}
