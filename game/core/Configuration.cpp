/*
 * Answers what follows from the edition the program runs as, and decides when memory is given
 * back. The predicates look at PLATFORM at the moment they are asked, so they follow whatever it
 * holds then. UnloadUnusedAssetsIfPossible weighs allocated bytes and the counts of maps and
 * battles, then hands over to GCCollectIfPossible, which keeps a pause between two collections.
 * Post-processing and the service addresses come from the device's settings instead.
 */
#include "game/core/Configuration.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/core/Background.h"
#include "engine/core/Files.h"
#include "engine/core/Heap.h"
#include "engine/core/Log.h"
#include "engine/core/Settings.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "game/core/DatabaseLanguages.h"
#include "game/core/GameStrings.h"
#include "game/core/GameWindow.h"

namespace {

// Has 64 bits because GiB * 3 below is 3,221,225,472, more than an int32_t can hold.
constexpr int64_t GiB = int64_t{1} << 30;
constexpr double SecondsBetweenCollections = 5;
constexpr std::string_view PostProcessingKey = "postprocessing_enabled";

template <class List>
bool Contains(const List& list, std::string_view text) {
    return std::find(std::begin(list), std::end(list), text) != std::end(list);
}

}  // namespace

std::string Configuration::PLATFORM = "mobile-android";
std::string Configuration::PATH_TO_ASSETBUNDLES;
std::string Configuration::API_URL_VOUCHER_REDEEM_FUNCTION;
std::string Configuration::URL_APPLE_APPSTORE;
std::string Configuration::URL_GOOGLE_PLAYSTORE;
std::string Configuration::URL_COMMUNITY;

// The ids must be in lower case: IsLanguageSupportedAndAllowed lowers what it is given before it
// looks here.
const std::vector<std::string> Configuration::SUPPORTED_LANGUAGES = {
    "english",           "french",  "italian",  "german", "spanish", "spanish-latam",     "portuguese",
    "portuguese-brazil", "russian", "japanese", "korean", "thai",    "chinese-simplified"};

const std::vector<std::string> Configuration::NONSTANDARD_LANGUAGES = {"russian", "japanese", "korean", "thai",
                                                                       "chinese-simplified"};

const std::map<std::string_view, float> Configuration::AUDIO_MAP_ADJUSTMENTS = {
    {"tobren/cave", 0.67f},          {"tobren/dungeon", 0.46f},
    {"tobren/sad", 0.69f},           {"marlo/dragon", 0.46f},
    {"tobren/dragon", 0.41f},        {"marlo/battle-final", 0.39f},
    {"rudo/interior", 0.44f},        {"marlo/battle-penultimate", 0.46f},
    {"rudo/friend", 0.45f},          {"old/wind", 0.92f},
    {"rudo/cheerful", 0.49f},        {"marlo/battle-wild", 0.5f},
    {"corwen/pinewoods", 0.72f},     {"rudo/victory", 0.49f},
    {"corwen/amelie", 0.84f},        {"rudo/grandmaster", 0.47f},
    {"corwen/amelie-anthem", 0.73f}, {"marlo/ghost", 0.52f},
    {"corwen/guild", 0.74f},         {"marlo/battle-tamer", 0.5f},
    {"tobren/outpost", 0.46f},       {"marlo/outlands", 0.53f},
    {"tobren/orphanage", 0.53f},     {"tobren/palmaya", 0.62f},
};

// In bytes; GiB * 3 / 2 is 1,610,612,736. An entry does two things: it sets the threshold and
// makes IsPossibleToUnloadAssetBundles true for that edition.
const std::map<std::string_view, int64_t> Configuration::MemoryAllocationThresholdsForUnusedResourceUnload = {
    {"console-ps4", GiB * 3 / 2},    {"console-xbox-one", GiB * 3 / 2}, {"standalone-win", GiB * 3 / 2},
    {"standalone-osx", GiB * 3 / 2}, {"console-switch", GiB},
};

void Configuration::ReadAddresses() {
    // The present value goes along as the fallback, so an address that the settings don't name
    // stays as it was.
    API_URL_VOUCHER_REDEEM_FUNCTION = Settings::GetText("voucher-address", API_URL_VOUCHER_REDEEM_FUNCTION);
    URL_APPLE_APPSTORE = Settings::GetText("apple-store-address", URL_APPLE_APPSTORE);
    URL_GOOGLE_PLAYSTORE = Settings::GetText("google-store-address", URL_GOOGLE_PLAYSTORE);
    URL_COMMUNITY = Settings::GetText("community-address", URL_COMMUNITY);
}

bool Configuration::IsSystemPlatformMobile() {
    // Compares beginnings, unlike IsGameplayPlatformMobile: an id such as "mobile-ios-x" would
    // count here but not there.
    return PLATFORM.starts_with("mobile-ios") || PLATFORM.starts_with("mobile-android");
}

bool Configuration::ShouldForceUnloadOnMapTransition() {
    return IsGameplayPlatformMobile() || PLATFORM == "console-switch" || PLATFORM == "console-xbox-one";
}

bool Configuration::IsPossibleToUnloadAssetBundles() {
    return IsGameplayPlatformMobile() || MemoryAllocationThresholdsForUnusedResourceUnload.contains(PLATFORM);
}

bool Configuration::IsShaderComponentSupportedFromAssetBundles(ShaderComponent component) {
    // The range check relies on SkyCloud being the first and Gold the last of the enum. A
    // component added outside them would count as unknown and so be supported on Android.
    const bool isKnown = component >= ShaderComponent::SkyCloud && component <= ShaderComponent::Gold;
    return PLATFORM != "mobile-android" || !isKnown;
}

// Every event entity of a map takes part in every edition.
bool Configuration::ShouldCreateEntity(const SaveData*, int32_t, int32_t) {
    return true;
}

bool Configuration::IsMapAllowedToGiveGoldenLumotrapsOnMobile(int32_t mapID) {
    return mapID == 54 || mapID == 264 || mapID == 321 || mapID == 470 || mapID == 471;
}

bool Configuration::IsLanguageSupportedAndAllowed(std::string_view language) {
    const std::string id = Text::Lower(Text::Trim(language));
    // " Thai " becomes "thai" and is in the list, yet it is refused as long as ASIAN_BUILD is
    // false.
    const bool isAsianOnly = id == "thai" || id == "chinese-traditional";
    return Contains(SUPPORTED_LANGUAGES, id) && (ASIAN_BUILD || !isAsianOnly);
}

bool Configuration::IsLanguageStandard() {
    const DatabaseLanguages::Entry* language = GameStrings::GetCurrentLanguage();
    // Without a current language the answer is true, so labels keep the ordinary fonts until one
    // is known.
    return language == nullptr || !Contains(NONSTANDARD_LANGUAGES, language->id);
}

int64_t Configuration::GetAllocationThreshold() {
    const auto found = MemoryAllocationThresholdsForUnusedResourceUnload.find(PLATFORM);
    // Editions that the table leaves out, the mobile ones among them, get 1 GiB.
    return found == MemoryAllocationThresholdsForUnusedResourceUnload.end() ? GiB : found->second;
}

// Some screens ask for it at every press of a button.
void Configuration::GCCollectIfPossible() {
    // Kept between calls. Starting at 5 rather than 0 means that nothing is collected in the first
    // five seconds of the clock; after that, calls within five seconds of the last collection
    // return at once.
    static double next = SecondsBetweenCollections;
    if (Time::Now() < next) return;
    next = Time::Now() + SecondsBetweenCollections;
    GameWindow::link->putAwayUnshownPictures();
    // Takes some milliseconds, so a worker does it.
    Background::Discard({nullptr, [](const void*) { Files::ForgetMapped(); }});
    Heap::UseSmallPages();
}

void Configuration::UnloadUnusedAssetsIfPossible(bool forced) {
    // Mobile editions are due at every call. Without a memory counter GetAllocatedMemory gives 0,
    // so elsewhere only `forced`, 400 maps or 200 battles can make it due.
    const bool isDue = IsGameplayPlatformMobile() || forced || GetAllocatedMemory() >= GetAllocationThreshold() ||
                       MapsVisitedSinceLastUnload >= MEMORY_MAPS_ALLOWED_BEFORE_UNLOAD ||
                       BattlesCompletedSinceLastUnload >= MEMORY_BATTLES_ALLOWED_BEFORE_UNLOAD;
    if (isDue) {
        ++UnusedResourcesUnloadCount;
        // Both counts start again whichever condition was met, so a forced unload also puts off
        // the next one by maps or battles.
        MapsVisitedSinceLastUnload = 0;
        BattlesCompletedSinceLastUnload = 0;
    }
    // Called whether or not an unload was due; its own pause decides if anything happens.
    GCCollectIfPossible();
    if (memoryCounter != nullptr) {
        // Comes after the reset, so the display shows a pressure of 0 right after an unload that
        // was due.
        memoryCounter->SetExtraText(fmt::format(
            "Total Unloads: {}\nMap Pressure: {}\nBattle Pressure: {}\nTracked GFX: {}", UnusedResourcesUnloadCount,
            MapsVisitedSinceLastUnload, BattlesCompletedSinceLastUnload, trackedComponentsCount));
    }
}

bool Configuration::IsPostProcessingEnabled() {
    return Settings::GetBool(PostProcessingKey, true);
}

void Configuration::EnablePostProcessing() {
    // Removing the key brings back the default of IsPostProcessingEnabled, which is true. Thus
    // only the choice to switch it off is ever stored here.
    Settings::Remove(PostProcessingKey);
}

void Configuration::DisablePostProcessing() {
    Settings::SetBool(PostProcessingKey, false);
}

std::string Configuration::GetDisplayVersionString(int32_t buildNumber) {
    // Build 9 gives "1.0.0 (9)" and build 61 gives "1.0.1 (61)".
    return fmt::format("{} ({})", buildNumber > 9 ? "1.0.1" : "1.0.0", buildNumber);
}

void Configuration::PollTextures() {
    const auto sizes = GameWindow::link->listTextureSizes();
    Log::Info("POLL: {} textures:", sizes.size());
    for (auto size = sizes.begin(); size != sizes.end(); ++size) {
        // A size that came earlier has been logged already. At its first appearance, counting from
        // there to the end finds them all: 64x64, 32x32, 64x64 logs 2 and then 1.
        if (std::find(sizes.begin(), size, *size) != size) continue;
        Log::Info("{}x{} -> {}", size->first, size->second, std::count(size, sizes.end(), *size));
    }
}
