/*
 * Holds the shared state of the Cache and serves pictures, emotes, sounds and look profiles from
 * it. A typical getter looks in its store first, loads on a miss and keeps what it got, so later
 * calls are cheap. The static fields defined here are also used by the Cache's methods for
 * effects, fonts, icons and sheets. Reset empties them together, while the smaller Clear methods
 * drop single groups.
 */
#include "engine/core/Log.h"
#include "engine/core/Stopwatch.h"
#include "engine/core/Text.h"
#include "game/core/Configuration.h"
#include "game/core/Player.h"
#include "game/foundation/assets/Cache.h"
#include "game/foundation/assets/LoaderSprites.h"

namespace {

constexpr int MostCachedEmoteFrames = 100;
constexpr int32_t Durez = 380;
constexpr int32_t Vezizev = 381;

// One stopwatch serves all measurements, so a second StartMeasure before the first report would
// restart the first one's time.
Stopwatch measurementStopwatch;

// What is stored, or else what `load` gives, which is stored unless it is nothing.
template <class Store, class Load>
auto FindOrLoad(Store& store, std::string_view name, Load load) {
    // The return type is deduced from both returns, so `load` must give exactly the value type of
    // the store, or this does not compile.
    if (const auto found = store.find(name); found != store.end()) return found->second;
    auto loaded = load(name);
    // A miss is not remembered; the next call for that name loads again.
    if (loaded) store.emplace(name, loaded);
    return loaded;
}

template <class Load>
Cache::Frames GatherEmote(Load load) {
    Cache::Frames frames;
    for (int number = 1; number <= MostCachedEmoteFrames; ++number) {
        SpritePtr frame = load(number);
        // Frames are numbered from 1 without gaps, and the first missing number ends the search.
        // With pictures 1, 2 and 4 the result has two frames. At most 100 are taken.
        if (frame == nullptr) break;
        frames.push_back(std::move(frame));
    }
    return frames;
}

}  // namespace

// These fields live as long as the program. One that is added here also needs a line in Reset, or
// its content survives it.
Cache::ByName<Cache::ByName<Cache::FramesPtr>> Cache::grasses;
Cache::ByName<Cache::FramesPtr> Cache::emotes;
Cache::ByName<Cache::FramesPtr> Cache::gfxFrames;
SpritePtr Cache::parallaxSprite;
SpritePtr Cache::pictureSprite;
Cache::ByName<AssetDepot::BundlePtr> Cache::bodyBundles;
Cache::FrameSet Cache::bodyFramesThatAreAssets;
Cache::FrameSet Cache::bodyFramesThatAreGenerated;
Cache::FrameSet Cache::gfxFramesThatAreAssets;
Cache::FrameSet Cache::gfxFramesThatAreGenerated;
Cache::ByName<SpritePtr> Cache::itemIcons, Cache::skillIcons, Cache::elementIcons, Cache::effectIcons;
AssetDepot::BundlePtr Cache::bundle_itemIcons, Cache::bundle_skillIcons, Cache::bundle_elementIcons,
    Cache::bundle_effectIcons;
Cache::ByName<SpritePtr> Cache::previews, Cache::portraits, Cache::minis, Cache::journalPictures, Cache::banners,
    Cache::headIcons;
AssetDepot::BundlePtr Cache::bundle_emotes, Cache::bundle_postprocessingBeautify;
Cache::ByName<LookProfile> Cache::postprocessingBeautifyProfiles;
Cache::ByName<std::shared_ptr<Sound>> Cache::sfxClipsCOMMON, Cache::sfxClipsSKILLS, Cache::sfxClipsGRUNTS;
SkeletonMaterial Cache::material_SkeletonGraphic;
Cache::ByName<Cache::FramesPtr> Cache::bodyFrames;
std::unordered_set<std::string> Cache::horizontallyMirroredBodiesFromRight;
std::unordered_set<std::string> Cache::horizontallyMirroredBodiesFromLeft;
Cache::ByName<LayoutAsset> Cache::spineBodies;
Cache::ByName<Cache::Sheet> Cache::spritesheets;
Cache::ByName<std::shared_ptr<VFXManifest>> Cache::vfx_manifests;
Cache::ByName<AssetDepot::BundlePtr> Cache::bundles_vfxCatalogs;
Cache::Sheet Cache::vfxCatalogSprites;
std::vector<std::string> Cache::patchSpritesheetsAlreadyPreloaded;
std::shared_ptr<AssetDepot::MapResources> Cache::previouslyLoadedMapResources;
std::map<int32_t, std::shared_ptr<AssetDepot::MapVFXResources>> Cache::mapVFXResources;
std::pair<std::string, std::shared_ptr<Cache::BattleBackgroundResources>> Cache::loadedBattleBackground;
AssetDepot::BundlePtr Cache::bundle_fonts;
Cache::ByName<std::shared_ptr<FontAsset>> Cache::fonts, Cache::tmpFontsFromResources;
std::shared_ptr<FontAsset> Cache::FONT_naked, Cache::FONT_stroke;
std::pair<std::shared_ptr<FontAsset>, std::shared_ptr<FontAsset>> Cache::outlinedFont;

SpritePtr Cache::GetPreview(const DatabaseMonsters::Entry& species) {
    // The player is only looked up for species 381; for others the optional stays empty and the
    // branch below is skipped.
    const std::optional<Player> player = species.uniqueID == Vezizev ? Player::Current() : std::nullopt;
    if (player && player->isVezizevShownAsDurez) {
        const DatabaseMonsters::Entry* durez = DatabaseMonsters::GetEntry(Durez);
        // The inner call looks up species 380 and stores its preview under that species' own name,
        // so both previews can be held side by side. If it gives null, the species' own preview is
        // used after all.
        if (SpritePtr preview = durez ? GetPreview(*durez) : nullptr) return preview;
        Log::Error("[CACHE] Tried to get Durez preview for Vezizev but got null sprite instead!");
    }
    // The lowered name is the key as well as what is loaded, so the case of the species name does
    // not matter.
    SpritePtr preview = FindOrLoad(previews, Text::LowerAscii(species.name), AssetDepot::RetrievePreview);
    if (preview == nullptr) Log::Error("Could not retrieve preview for {}", species.name);
    return preview;
}

SpritePtr Cache::GetPortrait(std::string_view fileName) {
    SpritePtr portrait = FindOrLoad(portraits, fileName, AssetDepot::RetrievePortrait);
    if (portrait == nullptr) Log::Error("Could not retrieve full portrait for {}", fileName);
    return portrait;
}

SpritePtr Cache::GetMini(std::string_view fileName) {
    SpritePtr mini = FindOrLoad(minis, fileName, AssetDepot::RetrieveMini);
    if (mini == nullptr) Log::Error("Could not retrieve mini portrait for {}", fileName);
    return mini;
}

SpritePtr Cache::GetJournalPicture(std::string_view fileName) {
    return FindOrLoad(journalPictures, fileName, AssetDepot::RetrieveJournalPicture);
}

SpritePtr Cache::GetBannerSprite(std::string_view name) {
    return FindOrLoad(banners, name, AssetDepot::RetrieveBanner);
}

SpritePtr Cache::RequestHeadIconSprie(std::string_view name) {
    if (const auto found = headIcons.find(name); found != headIcons.end()) return found->second;
    // Unlike FindOrLoad this stores whatever the loader returns, without a check for null. The
    // entry then stays until Reset, as ClearPicturesOfTheMap leaves head icons alone.
    return headIcons.emplace(name, Loader::SpriteFromFile(fmt::format("headicons/{}", name))).first->second;
}

Cache::FramesPtr Cache::GetEmoteFrames(std::string_view emote) {
    // The key keeps the case of the request while the folder is lowered, so "Happy" and "happy"
    // load the same pictures into two entries.
    if (const auto found = emotes.find(emote); found != emotes.end()) return found->second;
    const std::string folder = Text::LowerAscii(emote);
    Frames frames;
    if (Configuration::ShouldUseResourcesForEmotes()) {
        frames = GatherEmote([&](int number) {
            return ServiceResources::LoadAsset<Sprite>(fmt::format("migrated/emotes/{}/{}", folder, number), 4);
        });
        if (frames.empty()) {
            Log::Error(
                "[AssetDepot] Could not load emote animation Sprites from Resources with name: {}. Using "
                "fallback AssetBundle...",
                emote);
        }
    }
    // Reached with frames only if Resources supplied at least one; the two sources are never mixed
    // within an emote.
    if (frames.empty()) {
        if (bundle_emotes == nullptr) bundle_emotes = AssetDepot::RetrieveEmotesBundle();
        if (bundle_emotes == nullptr) {
            Log::Error("[Cache] Could not load Emotes bundle!");
            // Nothing is stored, so a later call tries to get the bundle again.
            return nullptr;
        }
        frames = GatherEmote([&](int number) {
            return bundle_emotes->Load<Sprite>(fmt::format("assets/raw/emotes/{}/{}.png", folder, number));
        });
    }
    // An emote without pictures is stored as an empty list. Callers thus have two cases to handle:
    // null for a missing bundle, and a valid pointer to no frames.
    return emotes.emplace(emote, std::make_shared<const Frames>(std::move(frames))).first->second;
}

std::shared_ptr<Sound> Cache::GetSFXClip(std::string_view fileName, bool common, bool grunt) {
    if (fileName.empty()) return nullptr;
    const std::string name = Text::LowerAscii(fileName);
    // Grunt wins over common if both are set. Each group has its own store, so one name can stand
    // for different sounds.
    if (grunt) return FindOrLoad(sfxClipsGRUNTS, name, AssetDepot::RetrieveGruntSFX);
    if (!common) return FindOrLoad(sfxClipsSKILLS, name, AssetDepot::RetrieveSkillSFX);
    // Only the common group renames: a request for "Explosion" is lowered to "explosion" and then
    // loaded and stored as "p1-explosion".
    return FindOrLoad(sfxClipsCOMMON, name == "explosion" ? "p1-explosion" : name, AssetDepot::RetrieveCommonSFX);
}

LookProfile Cache::GetPostprocessingProfileBeautify(std::string_view fileName) {
    // An empty profile counts as nothing for FindOrLoad, so it is returned but not stored.
    return FindOrLoad(postprocessingBeautifyProfiles, fileName, [](std::string_view name) {
        if (Configuration::ShouldUseResourcesForPostProcessingBeautifyProfiles()) {
            const std::string path = fmt::format("migrated/postprocessing-beautify/{}", name);
            if (LookProfile profile = ServiceResources::LoadAsset<LookProfile>(path, 4)) return profile;
            Log::Error(
                "[AssetDepot] Could not load Beautify Postprocessing Profile from Resources with name: {}. "
                "Using fallback AssetBundle...",
                name);
        }
        LoadPostprocessingBeautifyBundle();
        return bundle_postprocessingBeautify ? bundle_postprocessingBeautify->Load<LookProfile>(name) : LookProfile();
    });
}

SkeletonMaterial Cache::GetSkeletonGraphicMaterialFromResources() {
    if (!material_SkeletonGraphic) {
        material_SkeletonGraphic = ServiceResources::LoadAsset<SkeletonMaterial>("materials/SkeletonGraphicDefault");
    }
    return material_SkeletonGraphic;
}

void Cache::StartMeasure() {
    if (Configuration::MeasureCacheGFXLoading) measurementStopwatch.Restart();
}

void Cache::StopAndReportMeasure(std::string_view message) {
    if (!Configuration::MeasureCacheGFXLoading) return;
    // The caller's text carries the placeholder: after 12 milliseconds "Took [ms]ms." becomes
    // "Took 12ms."
    Log::Warning(Text::Replace(message, "[ms]", std::to_string(measurementStopwatch.Milliseconds())));
}

// References handed out by GetSpritesheet point into a store emptied here and must not be used
// afterwards. The fonts have to be preloaded again.
void Cache::Reset() {
    // The pointers in one braced list must have the same type, hence a separate loop for each type
    // of store.
    for (auto* store : {&itemIcons, &skillIcons, &elementIcons, &effectIcons, &previews, &portraits, &minis,
                        &journalPictures, &banners, &headIcons, &vfxCatalogSprites}) {
        store->clear();
    }
    for (auto* store : {&emotes, &gfxFrames, &bodyFrames}) store->clear();
    for (auto* store : {&sfxClipsCOMMON, &sfxClipsSKILLS, &sfxClipsGRUNTS}) store->clear();
    for (auto* set :
         {&bodyFramesThatAreAssets, &bodyFramesThatAreGenerated, &gfxFramesThatAreAssets, &gfxFramesThatAreGenerated}) {
        set->clear();
    }
    for (auto* set : {&horizontallyMirroredBodiesFromRight, &horizontallyMirroredBodiesFromLeft}) set->clear();
    for (auto* slot : {&bundle_itemIcons, &bundle_skillIcons, &bundle_elementIcons, &bundle_effectIcons, &bundle_emotes,
                       &bundle_postprocessingBeautify, &bundle_fonts}) {
        *slot = nullptr;
    }
    bodyBundles.clear();
    bundles_vfxCatalogs.clear();
    grasses.clear();
    postprocessingBeautifyProfiles.clear();
    spineBodies.clear();
    spritesheets.clear();
    vfx_manifests.clear();
    patchSpritesheetsAlreadyPreloaded.clear();
    mapVFXResources.clear();
    material_SkeletonGraphic = {};
    parallaxSprite = pictureSprite = nullptr;
    previouslyLoadedMapResources = nullptr;
    loadedBattleBackground = {};
    fonts.clear();
    tmpFontsFromResources.clear();
    FONT_naked = FONT_stroke = nullptr;
    outlinedFont = {};
    areFontsPreloaded = false;
}

void Cache::ClearPreviews() {
    previews.clear();
}

void Cache::ClearPortraits() {
    portraits.clear();
}

void Cache::ClearMinis() {
    minis.clear();
}

void Cache::ClearJournalPictures() {
    journalPictures.clear();
}

void Cache::ClearBannerSprites() {
    banners.clear();
}

void Cache::ClearPicturesOfTheMap() {
    // The emotes bundle itself stays, so emotes can be gathered again without retrieving it.
    emotes.clear();
    ClearBannerSprites();
    ClearPortraits();
    ClearMinis();
    // Passing true overrides EffectTracking's protection, so only the permanent folders keep their
    // frames.
    ClearGFX(true);
    ClearPreviews();
    ClearJournalPictures();
}
