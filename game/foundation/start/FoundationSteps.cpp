/*
 * Registers the foundation's share of the start-up work under the steps of `Startup`, which calls
 * it back when that step is run. A plain step is over when its function returns, while a waiting
 * step gets a `Done` and is over when that is called, so each path through such a function has to
 * reach it. Bundle and skeleton steps do real work on three platforms and call `done` at once on
 * the others. Values in `Configuration` and `GameStrings` carry results from one step to another.
 * One stopwatch spans several steps: the language step starts it, the bundles ping it and
 * `FinishSounds` kills it.
 */
#include "game/foundation/start/FoundationSteps.h"

#include "engine/audio/AudioSource.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/Window.h"
#include "game/core/AssetDepot.h"
#include "game/core/Configuration.h"
#include "game/core/GameStrings.h"
#include "game/core/ServiceAssetDepot.h"
#include "game/core/ServiceResources.h"
#include "game/core/Startup.h"
#include "game/foundation/assets/BackgroundAssetBundleLoader.h"
#include "game/foundation/assets/Cache.h"
#include "game/foundation/assets/ServiceSpineJSONPreloader.h"
#include "game/foundation/audio/SFX.h"
#include "game/foundation/input/ManagerInput.h"

namespace {

using Done = Startup::Done;
using Step = Startup::Step;

// A lower bound for going on, not a limit on loading: 30 or more finished skeletons end the wait.
constexpr int SkeletonsToWaitFor = 30;
constexpr int SkeletonThreads = 2;
constexpr std::string_view AvatarSheet = "previews-avatars";

// These three hold their bundles ready and know their creatures' movements ahead.
bool PreparesAhead() {
    // The match is exact, so a platform spelled in another way counts as one that prepares
    // nothing.
    const std::string& platform = Configuration::PLATFORM;
    return platform == "standalone-win" || platform == "standalone-osx" || platform == "console-ps4";
}

void SetUpBase() {
    // For the platform "standalone-win" this gives the folder standalone-win inside the content
    // folder. It is set before `AssetDepot::Initialize`, so the path is in place by the time the
    // depot starts.
    Configuration::PATH_TO_ASSETBUNDLES = (Files::ContentFolder() / Configuration::PLATFORM).string();
    Configuration::systemMemoryMegabytes = Screen::SystemMemoryMegabytes();
    GameStrings::systemLanguage = Screen::SystemLanguage();
    Time::SetTargetRate(Configuration::GetDesiredFrameRate());
    AssetDepot::Initialize();
}

void SetUpLanguage(Done done) {
    // Started before the language is set up, so that the time this takes is measured too.
    Startup::StartStopwatch();
    // `done` is moved into the call, so it is the language setup that ends this step.
    GameStrings::SetupLanguage(GameStrings::GuessSystemLanguage(), std::move(done), true);
}

void RetrieveScreenBundle(std::string_view id, std::string_view message, uint32_t bufferSize, const Done& done) {
    // Without this call the start-up would wait for a bundle that was never asked for.
    if (!PreparesAhead()) return done();
    // The callback can run after this function has returned, so it holds its own copy of `done`.
    // `message` is copied as a view only, and its characters must live until then, as string
    // literals do. The bundle is ignored, so the step ends alike whatever arrives.
    AssetDepot::RetrieveBundleAsync(
        "prefabs-ui", id, true,
        [done, message](const AssetDepot::BundlePtr&) {
            Startup::PingStopwatch(message);
            done();
        },
        bufferSize);
}

// Grants one more load a frame until enough are there, or none can follow.
Routine PreloadSkeletons(Done done) {
    if (PreparesAhead()) {
        ServiceSpineJSONPreloader::PreloadFrontMonsterSkeletons(0, SkeletonThreads);
        // The condition has a side effect: each time it is tested it first allows a load, then
        // counts. `HasEnded` keeps a short list from blocking the start: with 12 skeletons loaded
        // and none to come, 12 is below 30, yet the wait is over.
        co_await Until([] {
            ServiceSpineJSONPreloader::AllowOneMoreLoad();
            return ServiceSpineJSONPreloader::GetLoadedSkeletonCount() >= SkeletonsToWaitFor ||
                   ServiceSpineJSONPreloader::HasEnded();
        });
        co_await NextFrame();
    }
    // Outside the condition, so platforms that skip the preloading end the step as well.
    done();
}

void FetchMaterial() {
    Log::Info("Material - SkeletonGraphic: {}", Cache::GetSkeletonGraphicMaterialFromResources().name);
}

void TellFont(std::string_view kind, const std::shared_ptr<FontAsset>& font) {
    // A font that could not be had is logged with an empty name instead of being dereferenced.
    Log::Info("Retrieved {} font: {}", kind, font ? font->Name() : "");
}

void SetMasterVolume() {
    AudioSource::SetListenerVolume(Configuration::MASTER_VOLUME_GENERAL);
}

void FinishSounds() {
    Log::Info("[AudioListener] Volume BEFORE ---> {}", Numbers::ToText(AudioSource::ListenerVolume()));
    // Repeats what the `FirstVolume` step did; the logged values before and after tell whether the
    // volume had changed in between.
    SetMasterVolume();
    Log::Info("[AudioListener] Volume AFTER ---> {}", Numbers::ToText(AudioSource::ListenerVolume()));
    const size_t count = Cache::GetSpritesheet(AvatarSheet).size();
    Startup::PingStopwatch(fmt::format("Spritesheet: {} {} sprites", AvatarSheet, count));
    // Killed only after the last ping above.
    Startup::KillStopwatch();
    ServiceAssetDepot::Initialize();
}

// The little lantern.
void SetWindowIcon() {
    // Returns before the picture is loaded and decoded, which would be of no use without a
    // display.
    if (!Window::HasDisplay()) return;
    const TextAsset icon = ServiceResources::LoadAsset<TextAsset>("ui/saving.png");
    // If the asset is missing, the window keeps the icon it has.
    if (icon) Window::SetIcon(Bitmap::Decode(icon.bytes, icon.name));
}

}  // namespace

void FoundationSteps::AddToStartup() {
    // `GameInitialization` runs this step by itself on creation, ahead of its two routines, which
    // cover the ranges from `Base` to `FirstVolume` and from `LanguageSetup` on.
    Startup::Add(Step::Services, "", [] {
        Configuration::ReadAddresses();
        if (Configuration::USE_COROUTINE_ASSETBUNDLE_LOADING) BackgroundAssetBundleLoader::Initialize();
    });
    Startup::Add(Step::Base, "", SetUpBase);
    Startup::Add(Step::FirstVolume, "", [] {
        SetMasterVolume();
        SetWindowIcon();
    });
    Startup::AddWaiting(Step::LanguageSetup, "Language Setup", SetUpLanguage);
    Startup::AddWaiting(Step::TitleBundle, "", [](const Done& done) {
        RetrieveScreenBundle("ui-title", "UI-Title Bundle Retrieved", 512, done);
    });
    Startup::AddWaiting(Step::DataBundle, "", [](const Done& done) {
        RetrieveScreenBundle("ui-data", "UI-DATA Bundle Retrieved", 256, done);
    });
    Startup::Add(Step::SoundEffects, "SFX Init", SFX::Initialize);
    // `PreloadSkeletons` takes `done` by value, so the routine still owns a copy after this lambda
    // and its reference are gone.
    Startup::AddWaiting(Step::SkeletonPreloading, "Queued monster JSON skeleton preloading.",
                        [](const Done& done) { Routines::Start(PreloadSkeletons(done)); });
    Startup::Add(Step::Input, "ManagerInput", ManagerInput::Initialize);
    Startup::Add(Step::SkeletonMaterial, "SkeletonGraphic", FetchMaterial);
    Startup::AddWaiting(Step::Fonts, "Fonts Preloading", Cache::PreloadFontsBundleAsync);
    Startup::Add(Step::NakedFont, "GetSystemFontNaked", [] { TellFont("naked", Cache::GetSystemFontNaked()); });
    Startup::Add(Step::StrokeFont, "GetSystemFontStroke", [] { TellFont("stroke", Cache::GetSystemFontStroke()); });
    Startup::AddWaiting(Step::FallbackFonts, "Resources Fallback Fonts Preloading",
                        Cache::InsertFallbackTMPFontsFromResourcesAsync);
    Startup::Add(Step::MasterVolume, "", FinishSounds);
}
