/*
 * Adds up estimated bytes for body frames, effect frames, skeletons and what lingers, as the
 * loading code reports them. Effect frames and skeletons come with a code: the first report of a
 * code counts as use, and each further one adds to the lingering bytes. Nothing is subtracted when
 * an asset is freed; the sums grow until ResetLifetimeCounters.
 */
#include "game/foundation/assets/ServiceGraphicsMemoryMeasurement.h"

#include "game/core/Configuration.h"

namespace {

constexpr int64_t BytesOfSkeleton = 1179648;
// Half of a skeleton's full estimate.
constexpr int64_t LingeringBytesOfSkeleton = 589824;

}  // namespace

std::unordered_set<int32_t> ServiceGraphicsMemoryMeasurement::gfxTextureHashcodes,
    ServiceGraphicsMemoryMeasurement::skeletonHashcodes;

int64_t ServiceGraphicsMemoryMeasurement::GetSpriteSize(const SpritePtr& sprite) {
    if (sprite == nullptr || sprite->texture == nullptr) return 0;
    return static_cast<int64_t>(sprite->texture->MemoryBytes());
}

void ServiceGraphicsMemoryMeasurement::ConsiderBodyFrames(const std::vector<SpritePtr>& frames) {
    for (const SpritePtr& frame : frames) ConsiderBodyFrame(frame);
}

void ServiceGraphicsMemoryMeasurement::ConsiderBodyFrame(const SpritePtr& frame) {
    if (GetSpriteSize(frame) == 0) return;
    // Body frames have no code, so a frame that is reported twice counts twice in full.
    lifetimeEstimatedBytesUsedByBodyFrames += GetSpriteSize(frame);
    ++lifetimeBodyFrames;
}

void ServiceGraphicsMemoryMeasurement::ConsiderGFXFrame(const SpritePtr& frame, int32_t code) {
    const int64_t size = GetSpriteSize(frame);
    if (size == 0) return;
    if (gfxTextureHashcodes.insert(code).second) {
        // For a texture of 4194304 bytes the first report adds 1048576 here, and each later one
        // 599186 to the lingering bytes.
        lifetimeEstimatedBytesUsedByGFXFrames += size / 4;
    } else {
        lifetimeEstimatedLingeringBytes += size / 7;
    }
}

void ServiceGraphicsMemoryMeasurement::ConsiderSkeleton(const std::shared_ptr<SkeletonData>& skeleton, int32_t code) {
    if (skeleton == nullptr) return;
    if (skeletonHashcodes.insert(code).second) {
        lifetimeEstimatedBytesUsedBySkeletons += BytesOfSkeleton;
    } else {
        lifetimeEstimatedLingeringBytes += LingeringBytesOfSkeleton;
    }
}

void ServiceGraphicsMemoryMeasurement::ConsiderMap(const AssetDepot::MapResources* map) {
    if (map != nullptr) lifetimeEstimatedLingeringBytes += lingeringValueForMaps;
}

void ServiceGraphicsMemoryMeasurement::ConsiderBattleStart(const Party* enemies) {
    lifetimeEstimatedLingeringBytes += lingeringValueForBattles;
    if (enemies == nullptr) return;
    // With three enemies a battle adds 1048576 + 3 * 314572 = 1992292 bytes in all.
    lifetimeEstimatedLingeringBytes +=
        lingeringValueForBattlesPerEnemyMember * static_cast<int64_t>(enemies->units.size());
}

int32_t ServiceGraphicsMemoryMeasurement::GetPressure() {
    // Each part is cut to whole megabytes before the sum, so four parts of just under one megabyte
    // add nothing.
    return Configuration::MEMORY_PS4_BASE_GRAPHIC_PRESSURE + GetLifetimeEstimatedMBUsedByGFXFrames() +
           GetLifetimeEstimatedMBUsedByBodyFrames() + GetLifetimeEstimatedMBUsedBySkeletons() + GetLingeringMB();
}

void ServiceGraphicsMemoryMeasurement::ResetLifetimeCounters() {
    lifetimeEstimatedBytesUsedByGFXFrames = lifetimeEstimatedBytesUsedByBodyFrames = 0;
    lifetimeEstimatedBytesUsedBySkeletons = lifetimeEstimatedLingeringBytes = lifetimeBodyFrames = 0;
    // The codes go with the sums, so that an asset reported after the reset counts as new.
    gfxTextureHashcodes.clear();
    skeletonHashcodes.clear();
}
