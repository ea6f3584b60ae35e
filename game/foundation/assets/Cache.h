#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_set>
#include <utility>
#include <vector>

#include "game/data/DatabaseElements.h"
#include "game/data/DatabaseItems.h"
#include "game/data/DatabaseMonsters.h"
#include "game/data/DatabaseSkills.h"
#include "game/foundation/assets/AssetDepotArt.h"
#include "game/foundation/assets/VFXManifest.h"

// Pictures, frames, sounds, fonts and bodies that were loaded once and are handed out again and again. There is no
// limit and no eviction: the map, the title and the battle clear what they no longer need at moments of their own. What
// is handed out is shared, so whoever still shows it keeps it.
//
// A missing asset is nothing, or an empty list, and is looked for again the next time unless a store says otherwise.
class Cache {
  public:
    using Frames = std::vector<SpritePtr>;
    using FramesPtr = std::shared_ptr<const Frames>;
    template <class Value>
    using ByName = std::map<std::string, Value, std::less<>>;
    using Done = std::function<void()>;

    // ---- Icons. The variant of an element's icon is "circular", "minimal", "stroke", or nothing.
    static SpritePtr GetItemIconSprite(const DatabaseItems::Entry& item);
    static SpritePtr GetItemIconSprite(std::string_view item);
    static SpritePtr GetSkillIconSprite(const DatabaseSkills::Entry& skill);
    static SpritePtr GetSkillIconSprite(int32_t skill);
    static SpritePtr GetElementIconSprite(const DatabaseElements::Entry& element, std::string_view variant = "");
    static SpritePtr GetElementIconSprite(std::string_view element, std::string_view variant = "");
    static SpritePtr GetEffectIconSprite(std::string_view effect);
    // Of the editions that read bundles: fetched once, when an icon is first missing elsewhere.
    static void LoadItemIconsBundle();
    static void LoadSkillIconsBundle();
    static void LoadElementIconsBundle();
    static void LoadEffectIconsBundle();
    static void LoadPostprocessingBeautifyBundle();

    // ---- Pictures of creatures, people and places
    static SpritePtr GetPreview(const DatabaseMonsters::Entry& species);
    static SpritePtr GetPortrait(std::string_view fileName);
    static SpritePtr GetMini(std::string_view fileName);
    static SpritePtr GetJournalPicture(std::string_view fileName);
    static SpritePtr GetBannerSprite(std::string_view name);
    static void ClearPreviews();
    static void ClearPortraits();
    static void ClearMinis();
    static void ClearJournalPictures();
    static void ClearBannerSprites();
    // All of these at once, with emotes and effects, protected or not: the map is left.
    static void ClearPicturesOfTheMap();
    // One that is missing is remembered as missing.
    static SpritePtr RequestHeadIconSprie(std::string_view name);
    static FramesPtr GetEmoteFrames(std::string_view emote);

    // ---- Sounds. Neither `common` nor `grunt`: a skill's.
    static std::shared_ptr<Sound> GetSFXClip(std::string_view fileName, bool common, bool grunt);

    // ---- Looks
    static LookProfile GetPostprocessingProfileBeautify(std::string_view fileName);
    static SkeletonMaterial GetSkeletonGraphicMaterialFromResources();

    // ---- Bodies. A body without left-facing frames borrows the right-facing ones and the other way round; whoever
    // draws them asks below whether they have to be mirrored.
    static FramesPtr GetBodyFrames(std::string_view body, std::string_view direction, std::string_view animation,
                                   bool allowHorizontalMirroring);
    static bool IsBodyMirroredHorizontallyFromRight(std::string_view body, std::string_view animation);
    static bool IsBodyMirroredHorizontallyFromLeft(std::string_view body, std::string_view animation);
    // These three say how many frames they have let go.
    static int ClearNonAvatarPetBodyFrames();
    static int ClearBodyFrames(const std::vector<std::string>& keys);
    static int ClearBodyFramesBeginningWith(std::string_view prefix);
    static LayoutAsset GetSpineBodyPrefab(std::string_view body);
    static void ClearSpineBodyPrefabs();

    // ---- Effects. Found by the folder, loaded by the name.
    static FramesPtr GetGFXFrames(std::string_view name, std::string_view folderPath);
    // Keeps folders that are protected at the moment, unless that is bypassed.
    static void ClearGFX(bool bypassProtectionService);

    // ---- Sheets, catalogs and sets
    using Sheet = ByName<SpritePtr>;
    static const Sheet& GetSpritesheet(std::string_view sheet);
    static std::shared_ptr<VFXManifest> GetVFXManifest(std::string_view patchID);
    static void PreloadVFXSpritesheets(std::string_view patchID);
    static SpritePtr GetVFXCatalogSprite(std::string_view name);
    // Only the map that was last asked for is held.
    static std::shared_ptr<AssetDepot::MapResources> GetMapResources(int32_t mapID);
    static void ClearPreviouslyLoadedMapResources();
    static std::shared_ptr<AssetDepot::MapVFXResources> GetMapVFXResources(int32_t mapID);
    using BattleBackgroundResources = AssetDepot::BackgroundResources;
    // Only one background is held. The flag says whether it had to be loaded.
    static std::pair<std::shared_ptr<BattleBackgroundResources>, bool> GetBattleBackgroundResources(
        std::string_view name);

    // ---- Fonts
    static void PreloadFontsBundleAsync(Done callback);
    static bool AreFontsPreloaded() { return areFontsPreloaded; }  // as far as they can be had
    static std::shared_ptr<FontAsset> GetSystemFontNaked();        // plain letters, in the present language
    static std::shared_ptr<FontAsset> GetSystemFontStroke();
    // The second one with a stroke in all languages, also where both are the same font: light letters need it.
    static std::shared_ptr<FontAsset> GetOutlinedSystemFont();
    static void InsertFallbackTMPFontsFromResourcesAsync(Done callback);
    static std::shared_ptr<FontAsset> GetTMPFontFromResources(std::string_view path);
    static std::shared_ptr<FontAsset> GetRawFontFromResources(std::string_view path);
    static std::shared_ptr<FontAsset> GetFont(std::string_view filePath);

    // Times one load; "[ms]" in the message becomes what it took.
    static void StartMeasure();
    static void StopAndReportMeasure(std::string_view message);

    // ---- Stores that others fill or read as well
    // Frames of the tall grass, by its id and "regular", "step", "splash" or "shake".
    static ByName<ByName<FramesPtr>> grasses;
    static ByName<FramesPtr> emotes;
    static ByName<FramesPtr> gfxFrames;
    static SpritePtr parallaxSprite;  // of the present map
    static SpritePtr pictureSprite;
    static ByName<AssetDepot::BundlePtr> bodyBundles;  // nothing: it could not be had
    // Where loaded frames came from. Whoever clears them takes them out here.
    using FrameSet = std::unordered_set<SpritePtr>;
    static FrameSet bodyFramesThatAreAssets;
    static FrameSet bodyFramesThatAreGenerated;
    static FrameSet gfxFramesThatAreAssets;
    static FrameSet gfxFramesThatAreGenerated;
    static inline bool superVerboseActivity = false;  // tells of every body

    // Lets everything go, between tests.
    static void Reset();

  private:
    // Those of the given side, for the other one. Empty when there are none either.
    static FramesPtr BorrowBodyFrames(const std::string& body, std::string_view side, std::string_view animation);
    static int Release(const SpritePtr& frame);

    static ByName<SpritePtr> itemIcons, skillIcons, elementIcons, effectIcons;
    static AssetDepot::BundlePtr bundle_itemIcons, bundle_skillIcons, bundle_elementIcons, bundle_effectIcons;
    static ByName<SpritePtr> previews, portraits, minis, journalPictures, banners, headIcons;
    static AssetDepot::BundlePtr bundle_emotes, bundle_postprocessingBeautify;
    static ByName<LookProfile> postprocessingBeautifyProfiles;
    static ByName<std::shared_ptr<Sound>> sfxClipsCOMMON, sfxClipsSKILLS, sfxClipsGRUNTS;
    static SkeletonMaterial material_SkeletonGraphic;
    static ByName<FramesPtr> bodyFrames;  // by "body/direction/animation"
    static std::unordered_set<std::string> horizontallyMirroredBodiesFromRight;
    static std::unordered_set<std::string> horizontallyMirroredBodiesFromLeft;
    static ByName<LayoutAsset> spineBodies;
    static ByName<Sheet> spritesheets;
    static ByName<std::shared_ptr<VFXManifest>> vfx_manifests;
    static ByName<AssetDepot::BundlePtr> bundles_vfxCatalogs;
    static Sheet vfxCatalogSprites;
    static std::vector<std::string> patchSpritesheetsAlreadyPreloaded;
    static std::shared_ptr<AssetDepot::MapResources> previouslyLoadedMapResources;
    static std::map<int32_t, std::shared_ptr<AssetDepot::MapVFXResources>> mapVFXResources;
    static std::pair<std::string, std::shared_ptr<BattleBackgroundResources>> loadedBattleBackground;
    static AssetDepot::BundlePtr bundle_fonts;
    static ByName<std::shared_ptr<FontAsset>> fonts, tmpFontsFromResources;
    static std::shared_ptr<FontAsset> FONT_naked, FONT_stroke;
    static std::pair<std::shared_ptr<FontAsset>, std::shared_ptr<FontAsset>> outlinedFont;  // of which one
    static inline bool areFontsPreloaded = false;
};
