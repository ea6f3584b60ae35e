#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

class SaveData;

// The compiled-in configuration of the whole program: the edition, what follows from it, the build's identity, and the
// tuning constants of the game's rules. Everyone asks its predicates instead of comparing platform strings.
class Configuration {
  public:
    enum class ShaderComponent { SkyCloud, Ghost, Burn, WaterAndBackground, Gold };
    enum class MemoryUsageMode { Regular, Conservative };

    // The edition: "mobile-android", "mobile-ios", "standalone-win", "standalone-osx", "console-ps4",
    // "console-xbox-one" or "console-switch". Another one is chosen before start-up only.
    static std::string PLATFORM;

    static constexpr int32_t VERSION_BUILD_NUMBER = 61;
    static constexpr std::string_view VERSION_BUILD_DATE = "2022-06-16-00-00";
    static constexpr std::string_view VERSION_DESCRIPTION = "June 16th 2022. Abyssal Fixes.";
    static const std::vector<std::string> SUPPORTED_LANGUAGES;
    static const std::vector<std::string> NONSTANDARD_LANGUAGES;
    static constexpr bool ASIAN_BUILD = false;
    static std::string PATH_TO_ASSETBUNDLES;  // set by the base initialization
    // Addresses of the maker's own services. The device's settings can name others; an empty one is never opened.
    static std::string API_URL_VOUCHER_REDEEM_FUNCTION;
    static std::string URL_APPLE_APPSTORE;
    static std::string URL_GOOGLE_PLAYSTORE;
    static std::string URL_COMMUNITY;
    static void ReadAddresses();

    // Sound
    static constexpr float MASTER_VOLUME_GENERAL = 0.5f;
    static constexpr float MASTER_VOLUME_TITLE = 0.35f;
    static constexpr float MASTER_VOLUME_PROLOGUE = 0.66f;
    // Listener volumes that make loud and quiet tracks sound alike, by music id.
    static const std::map<std::string_view, float> AUDIO_MAP_ADJUSTMENTS;

    // Memory and assets
    static const std::map<std::string_view, int64_t> MemoryAllocationThresholdsForUnusedResourceUnload;
    static constexpr int32_t MEMORY_MAPS_ALLOWED_BEFORE_UNLOAD = 400;
    static constexpr int32_t MEMORY_BATTLES_ALLOWED_BEFORE_UNLOAD = 200;
    static constexpr int32_t MEMORY_PS4_BASE_GRAPHIC_PRESSURE = 400;
    static inline MemoryUsageMode MEMORY_USAGE_MODE = MemoryUsageMode::Regular;
    static constexpr bool MEMORY_UNLOAD_BODY_FRAMES = true;
    static constexpr bool MEMORY_DESTROY_BODY_FRAMES = true;
    static constexpr bool USE_SCALED_FRONT_MONSTER_SKELETONS = true;
    static constexpr bool USE_SCALED_BACK_MONSTER_SKELETONS = true;
    static inline bool SHOULD_ABYSSAL_MAPS_477_TO_529_IGNORE_TOP_LAYER_LOADING = true;
    static inline bool USE_COROUTINE_ASSETBUNDLE_LOADING = false;
    static inline bool USE_BUNDLEASSET_POOL = false;
    static constexpr bool LOG_ERRORS = true;
    static constexpr bool MeasureCacheGFXLoading = true;
    static inline bool AllowAssetPackLoadingHints = true;
    static inline bool UseCachedAssetPackAssetNames = true;
    static inline bool LogAssetPackBehavior = false;
    static constexpr bool PRELOAD_MONSTER_PREVIEWS_ON_INITIALIZATION = false;
    static inline bool IS_LOADING_SHADER_COMPONENT_AT_RUNTIME = false;

    // Rules of the game. Times are seconds.
    static constexpr int32_t GAME_GRANDMASTER_REPUTATION = 600;
    static constexpr float ORE_MINING_NOTIFICATION_DURATION = 1.35f;
    static constexpr float ORE_MINING_WAIT_AFTER_NOTIFICATION = 1.3f;
    static constexpr float LOOT_NOTIFICATION_DURATION = 2;
    static constexpr float LOOT_WAIT_AFTER_NOTIFICATION = 2;
    static constexpr float BANNER_GLOBAL_WAIT = 6.5f;
    static constexpr int32_t MINING_RESPAWN_MINIMUM_SECONDS = 900;
    static constexpr int32_t MINING_RESPAWN_MAXIMUM_SECONDS = 1200;
    static constexpr int32_t MINING_RESPAWN_MINIMUM_SECONDS_ULTRA = 600;
    static constexpr int32_t MINING_RESPAWN_MAXIMUM_SECONDS_ULTRA = 900;
    static constexpr int32_t MINING_RESPAWN_MINIMUM_SECONDS_HEALING = 900;
    static constexpr int32_t MINING_RESPAWN_MAXIMUM_SECONDS_HEALING = 1200;
    static constexpr int32_t MINING_RESPAWN_RECALCULATION_SECONDS = 1800;
    static constexpr int32_t REMATCH_MINIMUM_SECONDS = 900;
    static constexpr int32_t REMATCH_MAXIMUM_SECONDS = 1200;
    static constexpr int32_t REMATCH_MINIMUM_SECONDS_CHALLENGER_BADGE = 480;
    static constexpr int32_t REMATCH_MAXIMUM_SECONDS_CHALLENGER_BADGE = 720;
    static constexpr int32_t RANDOM_CAVE_ENCOUNTER_STEPS_MIN = 22;
    static constexpr int32_t STORAGE_BOX_LIMIT = 15;
    static constexpr int32_t STORAGE_BOX_CAPACITY = 60;
    static constexpr int32_t SECONDS_TO_ADD_PER_LURE = 900;
    static constexpr float WEIGHT_MULTIPLIER_WHILE_LURING = 15;
    static constexpr int32_t FRIENDSHIP_POINTS_FOR_NORMAL_RELEASE = 1;
    static constexpr int32_t FRIENDSHIP_POINTS_FOR_COSMIC_RELEASE = 100;
    static constexpr int32_t HARMONY_INCREASE_ON_VICTORY = 1;
    static constexpr int32_t HARMONY_DECREASE_ON_DEFEAT = -5;
    static constexpr float SAFE_AREA_CONTAINER_CHECK_TIMER_INTERVAL = 0;  // every frame
    static constexpr bool USE_LEGACY_STAT_PERCENTAGE_MODIFIERS = false;

    // For developers
    static inline bool DEBUG_DISPLAY_SAFE_AREA_MARGINS = false;
    static inline bool DEBUGGING_AUTHENTICATED_MOBILE_ACCOUNT = false;
    static inline bool AUTO_ENABLE_DEBUGGER_ALWAYS = false;
    static inline bool AUTO_ENABLE_DEBUGGER_WHEN_DEBUG_BUILD = false;
    static inline bool GODMODE = false;
    static inline bool DEBUG_REMATCHER = false;
    static inline bool DEBUG_ALLOW_SHORTCUTS = false;
    static inline bool DEBUG_ALLOW_LEVEL_UP_CHEAT = false;
    static inline bool DEBUG_USE_DIFFICULTY_BAR = false;
    static inline bool DEBUG_USE_DIALOGUE_TARGET_SCANNER = false;
    static inline bool DEBUG_RECOLOR_ALL_LOCALIZED_STRINGS = false;
    static inline bool DEBUG_POSTPROCESSING_MODE = false;
    static inline bool DEBUG_FORCE_VOVI_UNAVAILABLE = false;
    static inline bool BETA_BUILD = false;
    static inline bool WRITE_LOGS = false;

    // How much has happened since unused assets were last released
    static inline int32_t UnusedResourcesUnloadCount = 0;
    static inline int32_t MapsVisitedSinceLastUnload = 0;
    static inline int32_t BattlesCompletedSinceLastUnload = 0;

    static bool IsGameplayPlatformMobile() { return PLATFORM == "mobile-ios" || PLATFORM == "mobile-android"; }
    static bool IsSystemPlatformMobile();
    static bool IsGameplayPlatformStandalone() { return PLATFORM.starts_with("standalone"); }
    static bool IsSystemPlatformStandalone() { return IsGameplayPlatformStandalone(); }
    static const std::string& GetGameplayPlatform() { return PLATFORM; }
    static const std::string& GetSystemPlatform() { return PLATFORM; }
    static bool IsCustomModePossibleOnThisPlatform() { return !IsGameplayPlatformMobile(); }
    static bool ShouldForceUnloadOnMapTransition();
    static bool ShouldResizeQuickFXParentContainerBasedOnChildAnimationFirstFrame() {
        return IsGameplayPlatformMobile();
    }
    static bool IsPossibleToUnloadAssetBundles();
    static int32_t GetDesiredFrameRate() { return PLATFORM == "mobile-android" ? 40 : 60; }
    static bool IsShaderComponentSupportedFromAssetBundles(ShaderComponent component);
    static bool ShouldOnlyLoadHalfOfTheBodySprites() { return MEMORY_USAGE_MODE == MemoryUsageMode::Conservative; }
    static int32_t GetNumberOfSkeletonAnimationsAllowedToBePreloaded() { return 400; }
    static bool ShouldCreateEntity(const SaveData* save, int32_t mapID, int32_t entityID);
    static bool IsMapAllowedToGiveGoldenLumotrapsOnMobile(int32_t mapID);

    // Whether a kind of asset is looked up under "migrated/" before the asset bundles.
    static bool ShouldUseResourcesForGFXAnimations() { return IsGameplayPlatformMobile(); }
    static bool ShouldUseResourcesForBodyFrames() { return IsGameplayPlatformMobile(); }
    static bool ShouldUseResourcesForUIPrefabs() { return IsGameplayPlatformMobile(); }
    static bool ShouldUseResourcesForMonsterSkeletons() { return IsGameplayPlatformMobile(); }
    static bool ShouldUseResourcesForBattleBackgrounds() { return IsGameplayPlatformMobile(); }
    static bool ShouldUseResourcesForPortraits() { return IsGameplayPlatformMobile(); }
    static bool ShouldUseResourcesForIcons() { return IsGameplayPlatformMobile(); }
    static bool ShouldUseResourcesForEmotes() { return IsGameplayPlatformMobile(); }
    static bool ShouldUseResourcesForMaps() { return IsGameplayPlatformMobile(); }
    static bool ShouldUseResourcesForVFX() { return IsGameplayPlatformMobile(); }
    static bool ShouldUseResourcesForSpineBodies() { return IsGameplayPlatformMobile(); }
    static bool ShouldUseResourcesForBGM() { return IsGameplayPlatformMobile(); }
    static bool ShouldUseResourcesForSFX() { return IsGameplayPlatformMobile(); }
    static bool ShouldUseResourcesForBanners() { return IsGameplayPlatformMobile(); }
    static bool ShouldUseResourcesForPictures() { return IsGameplayPlatformMobile(); }
    static bool ShouldUseResourcesForJournalPictures() { return IsGameplayPlatformMobile(); }
    static bool ShouldUseResourcesForPreviews() { return IsGameplayPlatformMobile(); }
    static bool ShouldUseResourcesForPostProcessingBeautifyProfiles() { return IsGameplayPlatformMobile(); }
    static bool ShouldUseResourcesForMetadata() { return IsGameplayPlatformMobile(); }
    static bool ShouldUseResourcesForSpritesheets() { return IsGameplayPlatformMobile(); }
    static bool ShouldUseResourcesForStrings() { return IsGameplayPlatformMobile(); }
    static bool ShouldUseResourcesForFonts() { return IsGameplayPlatformMobile(); }

    // Whether a player may choose the language in this build; capitals and blanks around the id don't matter.
    static bool IsLanguageSupportedAndAllowed(std::string_view language);
    // False for languages whose labels need fonts of their own.
    static bool IsLanguageStandard();

    // The counter of frames and memory on the screen, which measures for us while it is shown.
    class MemoryCounter {
      public:
        virtual ~MemoryCounter() = default;
        virtual int64_t TotalBytes() const = 0;
        virtual int64_t AllocatedBytes() const = 0;
        virtual void SetExtraText(const std::string& text) = 0;
    };
    static inline MemoryCounter* memoryCounter = nullptr;
    static int64_t GetTotalMemory() { return memoryCounter ? memoryCounter->TotalBytes() : 0; }
    static int64_t GetAllocatedMemory() { return memoryCounter ? memoryCounter->AllocatedBytes() : 0; }
    static int64_t GetAllocationThreshold();
    static int32_t GetTotalSystemRAM() { return systemMemoryMegabytes; }
    static int32_t GetRecommendedRAM() { return 0; }   // no requirement
    static int32_t GetSystemOSVersion() { return 0; }  // no requirement
    static inline int32_t systemMemoryMegabytes = 0;   // told by the program's start; 0 when unknown

    // Assets are shared and go with their last user. What is left to collect is what the packs take in memory, and
    // pictures that were unpacked and not shown.
    static void GCCollectIfPossible();
    static void UnloadUnusedAssetsIfPossible(bool forced);
    // Logs how many textures of each size are loaded.
    static void PollTextures();
    // Live effects that are being tracked, as the effects count them.
    static inline int32_t trackedComponentsCount = 0;

    // A choice of this device, kept in its settings; on unless switched off.
    static bool IsPostProcessingEnabled();
    static void EnablePostProcessing();
    static void DisablePostProcessing();

    static std::string GetDisplayVersionString(int32_t buildNumber);
};
