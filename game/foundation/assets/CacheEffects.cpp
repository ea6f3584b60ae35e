/*
 * Keeps the frames of graphic effects by folder path and shares them between callers. A folder is
 * loaded at its first request. Clearing drops unprotected folders, has EffectTracking switch off
 * what showed them, and only then empties the bundle pools.
 */
#include "game/core/Configuration.h"
#include "game/foundation/assets/BundleAssetPool.h"
#include "game/foundation/assets/Cache.h"
#include "game/foundation/assets/EffectTracking.h"

namespace {

// Played so often that it is never let go.
constexpr std::string_view protectedGFX[] = {"gfx/_normal_summon_lightning"};

bool IsPermanent(std::string_view folder) {
    return std::ranges::find(protectedGFX, folder) != std::end(protectedGFX);
}

}  // namespace

Cache::FramesPtr Cache::GetGFXFrames(std::string_view name, std::string_view folderPath) {
    StartMeasure();
    auto found = gfxFrames.find(folderPath);
    if (found == gfxFrames.end()) {
        // The result is stored even if it holds no frames, so the folder is not loaded again until
        // cleared.
        found = gfxFrames.emplace(folderPath, std::make_shared<const Frames>(AssetDepot::RetrieveGFX(name))).first;
    }
    StopAndReportMeasure(fmt::format("[Cache] [Measurement] Took [ms]ms. to retrieve GFX ({})", name));
    return found->second;
}

void Cache::ClearGFX(bool bypassProtectionService) {
    std::vector<std::string> removed;
    for (const auto& [folder, frames] : gfxFrames) {
        // The bypass lifts only EffectTracking's protection; a permanent folder stays either way.
        const bool isKept =
            IsPermanent(folder) || (!bypassProtectionService && EffectTracking::link->isProtected(folder));
        if (!isKept) removed.push_back(folder);
    }
    gfxFramesThatAreAssets.clear();
    gfxFramesThatAreGenerated.clear();
    // Erasing inside the loop above would invalidate its iterator, hence the copied names.
    for (const std::string& folder : removed) {
        gfxFrames.erase(folder);
        EffectTracking::link->disableTracked(folder);
    }
    EffectTracking::link->forgetAllTracked();
    if (Configuration::USE_BUNDLEASSET_POOL) {
        BundleAssetPool::Clear(BundleAssetPool::PoolType::GFXSprites);
        BundleAssetPool::Clear(BundleAssetPool::PoolType::GFXTextAssets);
    }
}
