#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "game/core/AssetBundle.h"
#include "game/core/ServiceResources.h"
#include "game/core/TextAsset.h"

// Where everyone fetches the game's content by kind and name: first the resource tree, on editions that read it, then
// an asset bundle, then nothing. A miss is one line in the log and an empty answer, never more.
//
// This part needs no window: bundles and texts. Pictures, sounds and bodies follow in AssetDepotArt.h.
namespace AssetDepot {

using BundlePtr = std::shared_ptr<AssetBundle>;
// Called with one bundle or text, or with nothing. It may be called before the call that takes it has returned.
using BundleRetrievalOperationDelegate = std::function<void(BundlePtr)>;
using TextAssetRetrievalOperationDelegate = std::function<void(TextAsset)>;

void Initialize();
void PreloadBundles();
// Forgets all bundles, so that tests can go on with other packs.
void Reset();

// One of the game's tables, by the name of its file: "items". Empty when there is none.
TextAsset RetrieveMetadataFile(std::string_view file);
void RetrieveMetadataFileAsync(std::string_view file, TextAssetRetrievalOperationDelegate callback);

// Bundles stay registered when they are cached, and whoever asks for one again gets the same.
BundlePtr RetrieveBundle(std::string_view category, std::string_view id, bool logError, bool cacheWhenLoaded,
                         bool forceStopCache);
// The bytes of a bundle that lies in a file of its own beside the phone edition; none, with an error line.
Blob RetrieveBundleBytesFromOBB(const std::string& path);
// Answers exactly once, with nothing when there is no such bundle.
void RetrieveBundleAsync(std::string_view category, std::string_view id, bool logError,
                         BundleRetrievalOperationDelegate callback, uint32_t streamingBufferSize = 0,
                         bool cacheWhenLoaded = true);
Routine RetrieveBundleAsyncCoroutine(std::string category, std::string id, BundleRetrievalOperationDelegate callback);
// False when it was not registered.
bool RemoveBundle(std::string_view category, std::string_view id, bool unloadObjectsAsWell, int framesToWait);
// Releases the registered bundles of a category whose ids satisfy the test, at once, and names them.
std::vector<std::string> ReleaseBundles(std::string_view category,
                                        const std::function<bool(std::string_view id)>& test);

BundlePtr RetrieveStringsFolder(std::string_view language, std::string_view folder);
void RetrieveStringsFolderAsync(std::string_view language, std::string_view folder,
                                BundleRetrievalOperationDelegate callback);
BundlePtr RetrieveBodyBundle(std::string_view bodyID);
void RetrieveBodyBundleAsync(std::string_view bodyID, BundleRetrievalOperationDelegate callback);
BundlePtr RetrieveSpineBodyBundle(std::string_view bodyID);  // whoever asks for it schedules its unload
BundlePtr RetrieveVFXCatalogBundle(std::string_view patchID);
BundlePtr RetrieveSpritesheetBundle(std::string_view bundleName);
void RetrieveSpritesheetBundleAsync(std::string_view bundleName, BundleRetrievalOperationDelegate callback);
BundlePtr RetrieveEmotesBundle();
BundlePtr RetrieveItemIconsBundle();
BundlePtr RetrieveElementIconsBundle();
BundlePtr RetrieveSkillIconsBundle();
BundlePtr RetrieveEffectIconsBundle();
BundlePtr RetrievePostProcessingBeautifyBundle();
BundlePtr RetrieveFontsAssetBundle();
void RetrieveFontsAssetBundleAsync(BundleRetrievalOperationDelegate callback);

// Where one asset of some kind is looked for.
struct Source {
    bool usesResources = true;  // the kind's own switch
    std::string path;           // in the resource tree
    int hint = -1;
    std::string missLine;  // logged when the resource tree has nothing
    std::string category;  // of its bundle
    std::string id;
    bool cachesBundle = true;
    std::string name;  // in the bundle
};

template <class T>
AssetHandle<T> LoadFromResources(const Source& source) {
    if (!source.usesResources) return {};
    if (auto asset = ServiceResources::LoadAsset<T>(source.path, source.hint)) return asset;
    Log::Error(source.missLine);
    return {};
}

template <class T>
AssetHandle<T> Retrieve(const Source& source) {
    if (auto asset = LoadFromResources<T>(source)) return asset;
    const BundlePtr bundle = RetrieveBundle(source.category, source.id, true, source.cachesBundle, false);
    return bundle ? bundle->Load<T>(source.name) : AssetHandle<T>{};
}

}  // namespace AssetDepot
