/*
 * Turns a category and an id into a shared bundle and keeps bundles in one registry for the whole
 * program. The named getters fix a category or id and end in RetrieveBundle or
 * RetrieveBundleAsync, which look in the registry first and open what it lacks. RemoveBundle and
 * ReleaseBundles take a bundle out and hand it to ServiceAssetDepot; Reset just drops them all.
 * The registry has no lock of its own, so calls must not overlap on several threads.
 */
#include "game/core/AssetDepot.h"

#include <map>

#include "engine/core/Background.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "game/core/Configuration.h"
#include "game/core/ServiceAssetDepot.h"

namespace {

using AssetDepot::BundlePtr;
using AssetDepot::BundleRetrievalOperationDelegate;

// Registered bundles by category and id. What could not be opened is registered as nothing.
std::map<std::string, std::map<std::string, BundlePtr, std::less<>>, std::less<>> bundles;

// Adds an empty category when the name is new. The reference stays valid while other categories
// are added, as map nodes don't move, but not past Reset.
std::map<std::string, BundlePtr, std::less<>>& Category(std::string_view name) {
    const auto found = bundles.find(name);
    return found != bundles.end() ? found->second : bundles[std::string(name)];
}

// An empty piece leaves no slash behind: "bodies" and "zetta" end in "/bodies/zetta", an empty
// category and "emotes" in "/emotes".
std::string PathOf(std::string_view category, std::string_view id) {
    std::string path = Configuration::PATH_TO_ASSETBUNDLES;
    for (const std::string_view piece : {category, id}) {
        if (!piece.empty()) path.append("/").append(piece);
    }
    return path;
}

BundlePtr Open(std::string_view category, std::string_view id, bool logError) {
    BundlePtr bundle = AssetBundle::Open(category, id);
    if (bundle == nullptr && Configuration::LOG_ERRORS && logError) {
        Log::Error("BUNDLE NOT FOUND: {}", PathOf(category, id));
    }
    return bundle;
}

// Metadata, string folders and everything else that is asked for again and again.
BundlePtr RetrieveKept(std::string_view category, std::string_view id) {
    return AssetDepot::RetrieveBundle(category, id, true, true, false);
}

void RetrieveKeptAsync(std::string_view category, std::string_view id, BundleRetrievalOperationDelegate callback) {
    AssetDepot::RetrieveBundleAsync(category, id, true, std::move(callback));
}

// For "items" the resource path is "migrated/metadata/items"; the fallback is the asset "items" in
// the bundle "metadata", which has no category. `way` goes into the miss line alone.
AssetDepot::Source MetadataSource(std::string_view file, std::string_view way) {
    return {.usesResources = Configuration::ShouldUseResourcesForMetadata(),
            .path = fmt::format("migrated/metadata/{}", file),
            .hint = 4,
            .missLine = fmt::format("[AssetDepot] {} Could not load metadata file from Resources with ID: {}. Using "
                                    "fallback AssetBundle...",
                                    way, file),
            .category = "",
            .id = "metadata",
            .name = std::string(file)};
}

std::string StringsCategory(std::string_view language) {
    return fmt::format("strings/{}", language);
}

}  // namespace

void AssetDepot::Initialize() {}

void AssetDepot::PreloadBundles() {}

void AssetDepot::Reset() {
    bundles.clear();
}

TextAsset AssetDepot::RetrieveMetadataFile(std::string_view file) {
    return Retrieve<TextAsset>(MetadataSource(file, "SYNC"));
}

void AssetDepot::RetrieveMetadataFileAsync(std::string_view file, TextAssetRetrievalOperationDelegate callback) {
    const Source source = MetadataSource(file, "ASYNC");
    if (TextAsset text = LoadFromResources<TextAsset>(source)) return callback(std::move(text));
    // `source` ends with this call, so the name is copied into the lambda. Without a bundle the
    // callback still gets an empty text.
    RetrieveKeptAsync(source.category, source.id, [name = source.name, callback](const BundlePtr& bundle) {
        callback(bundle ? bundle->Load<TextAsset>(name) : TextAsset());
    });
}

BundlePtr AssetDepot::RetrieveBundle(std::string_view category, std::string_view id, bool logError,
                                     bool cacheWhenLoaded, bool forceStopCache) {
    auto& registered = Category(category);
    // A registered bundle is returned at once; the flags matter just for one that has to be
    // opened.
    if (const auto found = registered.find(id); found != registered.end()) return found->second;
    BundlePtr bundle = Open(category, id, logError);
    // forceStopCache outweighs the rest. When it is false, a bundle is kept if the caller wants
    // that or if bundles can't be unloaded at all.
    const bool isKept = !forceStopCache && (cacheWhenLoaded || !Configuration::IsPossibleToUnloadAssetBundles());
    // A miss isn't registered, so the next request tries to open the bundle again.
    if (bundle != nullptr && isKept) registered.emplace(id, bundle);
    return bundle;
}

void AssetDepot::RetrieveBundleAsync(std::string_view category, std::string_view id, bool logError,
                                     BundleRetrievalOperationDelegate callback, uint32_t, bool cacheWhenLoaded) {
    const auto answer = [callback = std::move(callback)](const BundlePtr& bundle) {
        if (callback) callback(bundle);
    };
    const auto& registered = Category(category);
    if (const auto found = registered.find(id); found != registered.end()) return answer(found->second);
    // Opening happens right here, not in the background. Registered and missing bundles are
    // answered before the method returns, a newly opened one by the completion of an empty job.
    BundlePtr bundle = Open(category, id, logError);
    if (bundle == nullptr) return answer(nullptr);
    // The caller's views may be gone when the completion runs, so category and id are captured as
    // strings.
    Background::Run([] {},
                    [=, category = std::string(category), id = std::string(id)] {
                        // The category is looked up again, as a Reset in between would leave
                        // `registered` dangling.
                        if (cacheWhenLoaded) Category(category).emplace(id, bundle);
                        answer(bundle);
                    });
}

// Takes its strings by value because they must outlive the waits. A registered or missing bundle
// is answered before the first wait, a newly opened one after it.
Routine AssetDepot::RetrieveBundleAsyncCoroutine(std::string category, std::string id,
                                                 BundleRetrievalOperationDelegate callback) {
    if (!Category(category).contains(id)) {
        const BundlePtr bundle = AssetBundle::Open(category, id);
        if (bundle == nullptr) {
            Log::Error("BUNDLE NOT FOUND: {}", PathOf(category, id));
            if (callback) callback(nullptr);
            co_await NextFrame();
            co_return;
        }
        co_await NextFrame();
        Category(category).emplace(id, bundle);
    }
    // No wait lies between finding or adding the entry and this line, so [] meets an existing one.
    // If two requests overlapped, both get the bundle registered first.
    if (callback) callback(Category(category)[id]);
    co_await NextFrame();
}

bool AssetDepot::RemoveBundle(std::string_view category, std::string_view id, bool unloadObjectsAsWell,
                              int framesToWait) {
    const auto found = bundles.find(category);
    if (found == bundles.end()) return false;
    const auto entry = found->second.find(id);
    if (entry == found->second.end()) return false;
    // Scheduled before the erase, which ends the life of `entry`. From then on a request for this
    // id opens the bundle anew.
    ServiceAssetDepot::ScheduleDeletion(entry->second, unloadObjectsAsWell, framesToWait, true);
    found->second.erase(entry);
    return true;
}

// The names come back in the order of the map. The test must not remove bundles of this category
// itself, since the walk still holds its place there.
std::vector<std::string> AssetDepot::ReleaseBundles(std::string_view category,
                                                    const std::function<bool(std::string_view id)>& test) {
    std::vector<std::string> released;
    const auto found = bundles.find(category);
    if (found == bundles.end()) return released;
    std::erase_if(found->second, [&](const auto& entry) {
        if (!test(entry.first)) return false;
        ServiceAssetDepot::ScheduleDeletion(entry.second, true, 0, false);
        released.push_back(entry.first);
        return true;
    });
    return released;
}

BundlePtr AssetDepot::RetrieveStringsFolder(std::string_view language, std::string_view folder) {
    return RetrieveKept(StringsCategory(language), folder);
}

void AssetDepot::RetrieveStringsFolderAsync(std::string_view language, std::string_view folder,
                                            BundleRetrievalOperationDelegate callback) {
    RetrieveKeptAsync(StringsCategory(language), folder, std::move(callback));
}

BundlePtr AssetDepot::RetrieveBodyBundle(std::string_view bodyID) {
    return RetrieveKept("bodies", bodyID);
}

void AssetDepot::RetrieveBodyBundleAsync(std::string_view bodyID, BundleRetrievalOperationDelegate callback) {
    RetrieveKeptAsync("bodies", bodyID, std::move(callback));
}

BundlePtr AssetDepot::RetrieveSpineBodyBundle(std::string_view bodyID) {
    // Without the cache flag this call registers the bundle just where bundles can't be unloaded;
    // elsewhere it leaves nothing in the registry.
    return RetrieveBundle("bodies-spine", bodyID, true, false, false);
}

BundlePtr AssetDepot::RetrieveVFXCatalogBundle(std::string_view patchID) {
    return RetrieveKept("vfx-catalogs", patchID);
}

BundlePtr AssetDepot::RetrieveSpritesheetBundle(std::string_view bundleName) {
    return RetrieveKept("spritesheets", bundleName);
}

void AssetDepot::RetrieveSpritesheetBundleAsync(std::string_view bundleName,
                                                BundleRetrievalOperationDelegate callback) {
    RetrieveKeptAsync("spritesheets", bundleName, std::move(callback));
}

// An empty category stands for a bundle directly in the bundle folder; the icon, font and
// post-processing getters below do the same.
BundlePtr AssetDepot::RetrieveEmotesBundle() {
    return RetrieveKept("", "emotes");
}

BundlePtr AssetDepot::RetrieveItemIconsBundle() {
    return RetrieveKept("", "icons-items");
}

BundlePtr AssetDepot::RetrieveElementIconsBundle() {
    return RetrieveKept("", "icons-elements");
}

BundlePtr AssetDepot::RetrieveSkillIconsBundle() {
    return RetrieveKept("", "icons-skills");
}

BundlePtr AssetDepot::RetrieveEffectIconsBundle() {
    return RetrieveKept("", "icons-effects");
}

BundlePtr AssetDepot::RetrievePostProcessingBeautifyBundle() {
    return RetrieveKept("", "postprocessing-beautify");
}

BundlePtr AssetDepot::RetrieveFontsAssetBundle() {
    return RetrieveKept("", "fonts");
}

void AssetDepot::RetrieveFontsAssetBundleAsync(BundleRetrievalOperationDelegate callback) {
    RetrieveKeptAsync("", "fonts", std::move(callback));
}

// Takes a file path, not a category and an id, and leaves the registry alone.
Blob AssetDepot::RetrieveBundleBytesFromOBB(const std::string& path) {
    const Blob bytes = Files::Map(path);
    if (!bytes) {
        Log::Error(
            "[AssetDepot] [ANDROID] Bundle failed to download! Path: ({}) / Network Error? False HTTP Error? True / "
            "Error: the file can't be read",
            path);
    }
    return bytes;
}
