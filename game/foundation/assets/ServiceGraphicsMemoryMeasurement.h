#pragma once

#include <cstdint>
#include <unordered_set>
#include <vector>

#include "game/foundation/assets/AssetDepotArt.h"
#include "game/save/Party.h"

// A running estimate of the graphics memory that was loaded since the last reset, and of the part of it that lingers.
// Whoever loads pictures may report them here; the pressure is what a developer looks at.
class ServiceGraphicsMemoryMeasurement {
  public:
    static int64_t GetSpriteSize(const SpritePtr& sprite);

    static void ConsiderBodyFrames(const std::vector<SpritePtr>& frames);
    static void ConsiderBodyFrame(const SpritePtr& frame);
    // Equal codes mean the same asset, of which a part lingers each time.
    static void ConsiderGFXFrame(const SpritePtr& frame, int32_t code);
    static void ConsiderSkeleton(const std::shared_ptr<SkeletonData>& skeleton, int32_t code);
    static void ConsiderMap(const AssetDepot::MapResources* map);
    static void ConsiderBattleStart(const Party* enemies);  // none when they aren't known
    static void ConsiderCapturedSequence() { lifetimeEstimatedLingeringBytes += lingeringValueForCapturedSequence; }
    static void ConsiderEvolutionSequence() { lifetimeEstimatedLingeringBytes += lingeringValueForEvolutionSequence; }

    static int32_t GetLifetimeEstimatedMBUsedByGFXFrames() { return Megabytes(lifetimeEstimatedBytesUsedByGFXFrames); }
    static int32_t GetLifetimeEstimatedMBUsedByBodyFrames() {
        return Megabytes(lifetimeEstimatedBytesUsedByBodyFrames);
    }
    static int32_t GetLifetimeEstimatedMBUsedBySkeletons() { return Megabytes(lifetimeEstimatedBytesUsedBySkeletons); }
    static int32_t GetLingeringMB() { return Megabytes(lifetimeEstimatedLingeringBytes); }
    static int32_t GetPressure();
    static void ResetLifetimeCounters();

    static inline int64_t lifetimeEstimatedBytesUsedByGFXFrames = 0;
    static inline int64_t lifetimeEstimatedBytesUsedByBodyFrames = 0;
    static inline int64_t lifetimeEstimatedBytesUsedBySkeletons = 0;
    static inline int64_t lifetimeEstimatedLingeringBytes = 0;
    static inline int64_t lifetimeBodyFrames = 0;  // how many

    static constexpr int64_t lingeringValueForMaps = 419430;
    static constexpr int64_t lingeringValueForBattles = 1048576;
    static constexpr int64_t lingeringValueForBattlesPerEnemyMember = 314572;
    static constexpr int64_t lingeringValueForCapturedSequence = 3145728;
    static constexpr int64_t lingeringValueForEvolutionSequence = 8388608;

  private:
    static int32_t Megabytes(int64_t bytes) { return static_cast<int32_t>(bytes >> 20); }
    static std::unordered_set<int32_t> gfxTextureHashcodes, skeletonHashcodes;
};
