/*
 * Loads pictures, sounds, screens, effects and creature skeletons by name. A request becomes a
 * folder and a name, which give both a resource path and a bundle category; resources are tried
 * first where the settings allow, and a bundle serves otherwise. The simple kinds leave this to
 * Retrieve, while screens, previews, effects and skeletons handle their bundle here and choose
 * when it is deleted. The order matters there: the asset is taken out of the bundle before the
 * deletion is scheduled.
 */
#include "game/foundation/assets/AssetDepotArt.h"

#include "engine/core/Numbers.h"
#include "engine/core/Text.h"
#include "game/core/Configuration.h"
#include "game/core/Loader.h"
#include "game/core/Player.h"
#include "game/core/ServiceAssetDepot.h"
#include "game/foundation/assets/BundleAssetPool.h"
#include "game/foundation/assets/Cache.h"
#include "game/foundation/assets/LayoutSources.h"
#include "game/foundation/assets/LoaderSprites.h"
#include "game/foundation/assets/ReadAhead.h"
#include "game/foundation/start/DeveloperTools.h"

namespace {

using AssetDepot::BundlePtr;
using AssetDepot::MonsterSkeletonModelType;
using AssetDepot::Source;

// Frames of the program, not of an effect, before the bundle of a preview or an effect is deleted.
constexpr int FramesToKeepPreviews = 3;
constexpr int FramesToKeepEffects = 6;

// A kind whose files lie in one folder, which is also the category of their bundles. `what` is its name in the log.
Source InFolder(std::string_view folder, std::string_view name, std::string_view what, bool usesResources, int hint) {
    // A portrait named "durez" gives the path migrated/portraits/durez, the category portraits,
    // and durez as both id and name.
    return {.usesResources = usesResources,
            .path = fmt::format("migrated/{}/{}", folder, name),
            .hint = hint,
            .missLine = fmt::format("[AssetDepot] Could not load {} from Resources with name: {}. Using fallback "
                                    "AssetBundle...",
                                    what, name),
            .category = std::string(folder),
            .id = std::string(name),
            .name = std::string(name)};
}

std::shared_ptr<Sound> RetrieveSFX(std::string_view folder, std::string_view name, std::string_view what) {
    return AssetDepot::Retrieve<Sound>(InFolder(folder, name, what, Configuration::ShouldUseResourcesForSFX(), 3));
}

// ---- Effects

using Series = std::vector<SpritePtr>;

// Series of effects are sprites when the effect's name begins with "_", and pictures in plain bytes otherwise.
bool AreSprites(std::string_view effect) {
    return effect.starts_with('_');
}

SpritePtr KeepForCleaning(SpritePtr frame, bool isAsset) {
    // Sprites that are assets and those made from bytes go into separate sets, so that cleaning
    // can tell them apart. An empty frame goes into neither.
    if (frame != nullptr) (isAsset ? Cache::gfxFramesThatAreAssets : Cache::gfxFramesThatAreGenerated).insert(frame);
    return frame;
}

SpritePtr FrameFromResources(std::string_view effect, int number) {
    const std::string path = fmt::format("migrated/gfx/{}/{}", effect, number);
    if (AreSprites(effect)) return ServiceResources::LoadAsset<Sprite>(path, 6);
    return Loader::SpriteFromBytesFile(path, Loader::StandingPivot, 6);
}

SpritePtr FrameFromBundle(std::string_view effect, int number, const BundlePtr& bundle) {
    using Pool = BundleAssetPool::PoolType;
    const std::string name = std::to_string(number);
    // GatherFrames finds the end of a series by asking for one frame too many, so a missing name
    // is the normal way out and not an error.
    if (!bundle->Contains(name)) return nullptr;
    if (AreSprites(effect)) return BundleAssetPool::LoadOrRead<Sprite>(Pool::GFXSprites, bundle, name);
    const TextAsset picture = BundleAssetPool::LoadOrRead<TextAsset>(Pool::GFXTextAssets, bundle, name);
    return Loader::SpriteFromBytes(picture.bytes, fmt::format("gfx/{}/{}", effect, name));
}

// Frames can have a text "order" beside them, "1 2 3 2 3 4": a long series that repeats itself takes little room.
Series InOrder(Series frames, const TextAsset& order) {
    if (!order) return frames;
    Series series;
    for (const std::string& number : Text::Split(order.Text(), ' ')) {
        // Numbers in the text count from 1, the vector from 0. With four frames, "1 2 3 2 3 4"
        // becomes the indexes 0 1 2 1 2 3. A 0 wraps round to the largest size_t and a 5 becomes
        // 4; both fail the check below and are left out.
        const auto index = static_cast<size_t>(Numbers::IntOr(number)) - 1;
        if (index < frames.size()) series.push_back(frames[index]);
    }
    return series;
}

// Up to the first number that has none. `bundle`: none to look among the resources.
Series GatherFrames(std::string_view effect, const BundlePtr& bundle) {
    Series frames;
    // The loop has no other limit than the first missing frame: with 1, 2 and 4 present, the
    // series is 1 and 2.
    for (int number = 1;; ++number) {
        // Frames read ahead come first, whichever source is asked, which saves loading them again.
        // Their key has no "migrated/" in front, unlike the resource path.
        SpritePtr frame = ReadAhead::Find<Sprite>(fmt::format("gfx/{}/{}", effect, number));
        if (frame == nullptr)
            frame = bundle ? FrameFromBundle(effect, number, bundle) : FrameFromResources(effect, number);
        if (frame == nullptr) break;
        frames.push_back(KeepForCleaning(std::move(frame), AreSprites(effect)));
    }
    // Returning here saves the search for an order text, and RetrieveGFX takes an empty series
    // from the resources as a sign to try the bundle.
    if (frames.empty()) return frames;
    return InOrder(std::move(frames),
                   bundle ? bundle->Load<TextAsset>("order")
                          : ServiceResources::LoadAsset<TextAsset>(fmt::format("migrated/gfx/{}/order", effect), 6));
}

// ---- Creatures

constexpr std::string_view ModelNames[] = {"Original_Front", "Original_Back", "Scaled_Front", "Scaled_Back"};

// Bundles of scaled skeletons lie in a category made from side and kind: a cosmic back is in
// monsters-back-cosmic, a plain front in monsters-front. When such a bundle is missing, that is
// logged and the creature comes from the common "monsters" category.
BundlePtr RetrieveSkeletonBundle(const std::string& name, MonsterSkeletonModelType model, bool isCosmic) {
    const bool isBack = model == MonsterSkeletonModelType::Scaled_Back;
    // Scaled backs are asked for whatever the setting says; it decides for the other models.
    if (isBack || Configuration::USE_SCALED_FRONT_MONSTER_SKELETONS) {
        const std::string category = fmt::format("monsters-{}{}", isBack ? "back" : "front", isCosmic ? "-cosmic" : "");
        if (BundlePtr bundle = AssetDepot::RetrieveBundle(category, name, true, false, false)) return bundle;
        Log::Error(
            "[CRITICAL] AssetDepot failed to load SCALED {} monster bundle for {} - falling back to source "
            "files! Cosmic: {}",
            isBack ? "BACK" : "FRONT", name, Numbers::ToText(isCosmic));
    }
    return AssetDepot::RetrieveBundle("monsters", name, true, false, false);
}

}  // namespace

LayoutAsset AssetDepot::RetrievePrefabUI(std::string_view name, bool cacheBundle, int deleteBundleAfterFrameCount) {
    // A saved layout wins over resources and bundles.
    if (LayoutAsset saved = LayoutSources::Find("screens", name)) return saved;
    Source source = InFolder("prefabs-ui", name, "UIPrefab", Configuration::ShouldUseResourcesForUIPrefabs(), 4);
    if (LayoutAsset screen = LoadFromResources<LayoutAsset>(source)) return screen;
    const BundlePtr bundle = RetrieveBundle(source.category, source.id, true, cacheBundle, false);
    if (bundle == nullptr) return {};
    LayoutAsset screen = bundle->Load<LayoutAsset>(name);
    // A cached bundle stays, and deleteBundleAfterFrameCount then has no effect. An uncached one
    // is scheduled even when the screen was not in it.
    if (!cacheBundle) ServiceAssetDepot::ScheduleDeletion(bundle, false, deleteBundleAfterFrameCount, false);
    return screen;
}

SpritePtr AssetDepot::RetrievePicture(std::string_view name) {
    return Retrieve<Sprite>(
        InFolder("pictures", name, "picture Sprite", Configuration::ShouldUseResourcesForPictures(), 4));
}

SpritePtr AssetDepot::RetrieveJournalPicture(std::string_view name) {
    return Retrieve<Sprite>(InFolder("pictures-journal", name, "journal picture Sprite",
                                     Configuration::ShouldUseResourcesForJournalPictures(), 4));
}

SpritePtr AssetDepot::RetrieveBanner(std::string_view name) {
    return Retrieve<Sprite>(
        InFolder("banners", name, "banner Sprite", Configuration::ShouldUseResourcesForBanners(), -1));
}

SpritePtr AssetDepot::RetrievePreview(std::string_view name) {
    Source source = InFolder("previews", name, "preview Sprite", Configuration::ShouldUseResourcesForPreviews(), 4);
    if (SpritePtr sprite = LoadFromResources<Sprite>(source)) return sprite;
    const BundlePtr bundle = RetrieveBundle(source.category, source.id, true, false, false);
    if (bundle == nullptr) return nullptr;
    SpritePtr sprite = bundle->Load<Sprite>(name);
    ServiceAssetDepot::ScheduleDeletion(bundle, false, FramesToKeepPreviews, false);
    return sprite;
}

SpritePtr AssetDepot::RetrievePortrait(std::string_view name) {
    return Retrieve<Sprite>(
        InFolder("portraits", name, "portrait Sprite", Configuration::ShouldUseResourcesForPortraits(), 3));
}

SpritePtr AssetDepot::RetrieveMini(std::string_view fileName) {
    constexpr std::string_view Tamers = "tamers/";
    const bool isTamer = fileName.starts_with(Tamers);
    // The prefix just chooses the folder, so "tamers/rudo" is looked for as rudo in minis-tamers.
    const std::string name = isTamer ? Text::Replace(fileName, Tamers, "") : std::string(fileName);
    return Retrieve<Sprite>(InFolder(isTamer ? "minis-tamers" : "minis-common", name, "mini Sprite",
                                     Configuration::ShouldUseResourcesForPortraits(), 3));
}

std::shared_ptr<Sound> AssetDepot::RetrieveBGM(std::string_view id) {
    const std::vector<std::string> parts = Text::Split(id, '/');
    // "rudo/cheerful" splits into two parts and is looked up as cheerful in bgm/rudo; a text
    // without a "/" has one part and ends here.
    if (parts.size() != 2) return nullptr;
    Source source = InFolder("bgm/" + parts[0], parts[1], "BGM", Configuration::ShouldUseResourcesForBGM(), 3);
    // InFolder's own line would name just the second part, so the full ID is put in.
    source.missLine = fmt::format(
        "[AssetDepot] Could not load BGM from Resources with ID: {}. Using fallback "
        "AssetBundle...",
        id);
    return Retrieve<Sound>(source);
}

std::shared_ptr<Sound> AssetDepot::RetrieveCommonSFX(std::string_view name) {
    return RetrieveSFX("sfx-common", name, "common SFX");
}

std::shared_ptr<Sound> AssetDepot::RetrieveSkillSFX(std::string_view name) {
    return RetrieveSFX("sfx-skills", name, "skill SFX");
}

std::shared_ptr<Sound> AssetDepot::RetrieveGruntSFX(std::string_view name) {
    return RetrieveSFX("sfx-grunts", name, "grunt SFX");
}

std::vector<SpritePtr> AssetDepot::RetrieveGFX(std::string_view name) {
    if (Configuration::ShouldUseResourcesForGFXAnimations()) {
        Series frames = GatherFrames(name, nullptr);
        if (!frames.empty()) return frames;
        Log::Error("[Loader] Could not load GFX frames from Resources with name: {} -- falling back to AssetBundle...",
                   name);
    }
    const BundlePtr bundle = RetrieveBundle("gfx", name, true, false, false);
    if (bundle == nullptr) return {};
    Series frames = GatherFrames(name, bundle);
    // Comes after GatherFrames, which still reads frames and the order text from the bundle.
    ServiceAssetDepot::ScheduleDeletion(bundle, false, FramesToKeepEffects, false);
    return frames;
}

std::shared_ptr<SkeletonData> AssetDepot::RetrieveMonsterSkeleton(std::string_view species,
                                                                  MonsterSkeletonModelType model, bool isCosmic,
                                                                  bool isPlayerOwned) {
    DeveloperTools::link->tellConsole(
        fmt::format("Retrieving monster skeleton [{}]... Cosmic: {}", species, Numbers::ToText(isCosmic)));
    std::string name(species);
    // The name is settled first, because the asset name, the path, the bundle and the later log
    // lines all derive from it. A vezizev of the player can thus appear as a durez; one that is
    // not the player's keeps its own look.
    if (isPlayerOwned && Text::EqualsIgnoringCase(name, "vezizev")) {
        const std::optional<Player> player = Player::Current();
        if (player && player->isVezizevShownAsDurez) name = "durez";
    }
    const std::string assetName = name + "_SkeletonData";
    // ModelNames is indexed by the enum's value, so both must keep the same order. The name is
    // only for the log.
    const std::string_view modelName = ModelNames[static_cast<size_t>(model)];
    if (Configuration::ShouldUseResourcesForMonsterSkeletons()) {
        const bool isBack = model == MonsterSkeletonModelType::Scaled_Back;
        // A cosmic durez from behind is looked for as
        // migrated/monsters-back-cosmic/durez/durez_SkeletonData.
        const std::string path = fmt::format("migrated/monsters-{}{}/{}/{}", isBack ? "back" : "front",
                                             isCosmic ? "-cosmic" : "", name, assetName);
        if (auto data = ServiceResources::LoadAsset<SkeletonData>(path, 2)) return data;
        Log::Error(
            "[AssetDepot] Failed to load Monster Skeleton from Resources ({} / cosmic: {} / model: {}) - will "
            "fallback to Bundle...",
            name, Numbers::ToText(isCosmic), modelName);
    }
    if (const BundlePtr bundle = RetrieveSkeletonBundle(name, model, isCosmic)) {
        auto data = bundle->Load<SkeletonData>(assetName);
        // Comes before the null check, so that the bundle is let go of even if it lacks the
        // skeleton.
        ServiceAssetDepot::ScheduleDeletion(bundle, false, 0, false);
        if (data != nullptr) return data;
    }
    Log::Error("Failed to load skeleton for {} of model {} -- cosmic: {}", name, modelName, Numbers::ToText(isCosmic));
    return nullptr;
}

void AssetDepot::ReleaseNonAvatarPetBodies(bool) {
    if (!Configuration::IsPossibleToUnloadAssetBundles()) return;
    const auto isReleased = [](std::string_view id) {
        // An id with either text stays: "_avatars" anywhere in it, or "_pets" followed by a slash.
        return id.find("_avatars") == id.npos && id.find("_pets/") == id.npos;
    };
    // ReleaseBundles gives back ids, and Cache forgets the same ones; otherwise it would hold on
    // to bundles that the depot has let go of.
    for (const std::string& id : ReleaseBundles("bodies", isReleased)) Cache::bodyBundles.erase(id);
}
