/*
 * Loads and keeps things that come in sets: spritesheets, effect catalogs, and the resources of
 * maps and battle backgrounds. Sheets and catalogs try Resources first if configured and fall back
 * to bundles. A catalog's manifest names its sheets, whose sprites are then gathered into one
 * shared store by name. Maps and battle backgrounds are held one at a time, and the old one is
 * released before the next is retrieved.
 */
#include "engine/core/Log.h"
#include "game/core/Configuration.h"
#include "game/foundation/assets/Cache.h"

namespace {

constexpr std::string_view Patch = "patch-1";

}  // namespace

// Of two sprites with one name the first counts.
const Cache::Sheet& Cache::GetSpritesheet(std::string_view name) {
    if (const auto found = spritesheets.find(name); found != spritesheets.end()) return found->second;
    Frames sprites;
    if (Configuration::ShouldUseResourcesForSpritesheets()) {
        sprites = ServiceResources::LoadAllAssets<Sprite>(fmt::format("migrated/spritesheets/{}", name));
        if (sprites.empty()) {
            Log::Error(
                "[AssetDepot] Could not load spritesheet sprites from Resources with ID: {}. Using fallback "
                "AssetBundle...",
                name);
        }
    }
    if (sprites.empty()) {
        const AssetDepot::BundlePtr bundle = AssetDepot::RetrieveSpritesheetBundle(name);
        if (bundle != nullptr) sprites = bundle->LoadWithSubAssets<Sprite>(name);
    }
    // Creates the entry even if no sprites were found. The method can thus return a reference in
    // any case, and a missing sheet stays empty until Reset instead of being searched for again.
    Sheet& sheet = spritesheets[std::string(name)];
    for (SpritePtr& sprite : sprites) sheet.try_emplace(sprite->name, sprite);
    return sheet;
}

// A manifest is stored only if it could be read. After a failure the next call tries again, though
// with the same bundle entry.
std::shared_ptr<VFXManifest> Cache::GetVFXManifest(std::string_view patchID) {
    const std::string patch(patchID);
    if (const auto found = vfx_manifests.find(patch); found != vfx_manifests.end()) return found->second;
    std::shared_ptr<VFXManifest> manifest;
    if (Configuration::ShouldUseResourcesForVFX()) {
        const std::string path = fmt::format("migrated/vfx/catalogs/{}/manifest", patch);
        const LayoutAsset asset = ServiceResources::LoadAsset<LayoutAsset>(path, 4);
        // Called for a missing asset too; the message below tells the two failures apart by
        // looking at the asset.
        manifest = VFXManifest::Read(asset, patch);
        if (manifest == nullptr) {
            Log::Error("[Cache] Failed to {} from Resources for ID: {} - falling back to Bundles...",
                       asset ? "retrieve VFXManifest Component from Manifest Object" : "load Manifest Object", patch);
        }
    }
    if (manifest == nullptr) {
        // Asks for the key, not for a bundle: a null bundle is stored as well, so a failed
        // retrieval is not repeated until Reset.
        if (!bundles_vfxCatalogs.contains(patch)) {
            bundles_vfxCatalogs.emplace(patch, AssetDepot::RetrieveVFXCatalogBundle(patch));
        }
        const AssetDepot::BundlePtr& bundle = bundles_vfxCatalogs[patch];
        if (bundle != nullptr) manifest = VFXManifest::Read(bundle->Load<LayoutAsset>("manifest.prefab"), patch);
    }
    if (manifest != nullptr) vfx_manifests.emplace(patch, manifest);
    return manifest;
}

// All catalogs share one set of names. A catalog is tried once.
void Cache::PreloadVFXSpritesheets(std::string_view patchID) {
    const std::string patch(patchID);
    if (std::ranges::find(patchSpritesheetsAlreadyPreloaded, patch) != patchSpritesheetsAlreadyPreloaded.end()) return;
    // Noted before the loading starts, so a catalog that fails is not tried again at each
    // GetVFXCatalogSprite.
    patchSpritesheetsAlreadyPreloaded.push_back(patch);
    const std::shared_ptr<VFXManifest> manifest = GetVFXManifest(patch);
    if (manifest == nullptr) return;

    const auto add = [](const Frames& sprites, std::string_view sheet, std::string_view mode) {
        int added = 0;
        for (const SpritePtr& sprite : sprites) {
            // The name must be new across the catalogs loaded so far. An empty or taken name is
            // logged, and the sprite stored earlier stays.
            if (!sprite->name.empty() && vfxCatalogSprites.try_emplace(sprite->name, sprite).second) {
                ++added;
            } else {
                Log::Error("{}Invalid VFX spritesheet sprite with filename: {} from: {}", mode, sprite->name, sheet);
            }
        }
        // One new sprite is enough for success. Of five sprites with four names taken, one is
        // added, four are logged and the result is true; with all five taken it is false.
        return added > 0;
    };
    for (const std::string& sheet : manifest->spritesheetNames) {
        if (sheet.empty()) continue;
        if (Configuration::ShouldUseResourcesForVFX()) {
            const auto sprites = ServiceResources::LoadAllAssets<Sprite>(
                fmt::format("migrated/vfx/catalogs/{}/spritesheets/{}", patch, sheet));
            if (sprites.empty()) {
                Log::Error(
                    "[AssetDepot] Could not load VFX Spritesheet sprites from Resources with ID: {}. Using "
                    "fallback AssetBundle...",
                    sheet);
            } else if (add(sprites, sheet, "[Resources Mode] ")) {
                // Skips the bundle for this sheet. If Resources gave no sprites, or none that were
                // new, the bundle below gets its turn.
                continue;
            }
        }
        // Uses only a bundle that is already held, such as one GetVFXManifest took for its
        // fallback; none is retrieved at this point.
        const auto bundle = bundles_vfxCatalogs.find(patch);
        if (bundle == bundles_vfxCatalogs.end() || bundle->second == nullptr || !bundle->second->Contains(sheet)) {
            Log::Error("[CACHE] Could not preload VFX spritesheet sprites: {}", sheet);
        } else {
            add(bundle->second->LoadWithSubAssets<Sprite>(sheet), sheet, "");
        }
    }
}

SpritePtr Cache::GetVFXCatalogSprite(std::string_view name) {
    // Does the work once; later calls return at the check of the preloaded list.
    PreloadVFXSpritesheets(Patch);
    if (const auto found = vfxCatalogSprites.find(name); found != vfxCatalogSprites.end()) return found->second;
    const std::string patch(Patch);
    if (!bundles_vfxCatalogs.contains(patch)) {
        bundles_vfxCatalogs.emplace(patch, AssetDepot::RetrieveVFXCatalogBundle(patch));
    }
    const AssetDepot::BundlePtr& bundle = bundles_vfxCatalogs[patch];
    // For a sprite that is in none of the preloaded sheets. If found, it joins the shared names,
    // so the next request is answered from the store.
    SpritePtr sprite = bundle ? bundle->Load<Sprite>(name) : nullptr;
    if (sprite != nullptr) vfxCatalogSprites.emplace(name, sprite);
    return sprite;
}

// The present map goes first, so that two are never held at once, and with it the backdrop of its battles.
std::shared_ptr<AssetDepot::MapResources> Cache::GetMapResources(int32_t mapID) {
    ClearPreviouslyLoadedMapResources();
    loadedBattleBackground = {};
    // The id is not compared with that of the held map: asking for the same map again unloads it
    // and retrieves it anew.
    previouslyLoadedMapResources = AssetDepot::RetrieveMap(mapID);
    return previouslyLoadedMapResources;
}

void Cache::ClearPreviouslyLoadedMapResources() {
    // Unloading acts on the shared object, so whoever still holds the pointer has a map that was
    // unloaded.
    if (previouslyLoadedMapResources != nullptr) previouslyLoadedMapResources->Unload();
    previouslyLoadedMapResources = nullptr;
}

std::shared_ptr<AssetDepot::MapVFXResources> Cache::GetMapVFXResources(int32_t mapID) {
    if (const auto found = mapVFXResources.find(mapID); found != mapVFXResources.end()) return found->second;
    const std::shared_ptr<AssetDepot::MapVFXResources> map = AssetDepot::RetrieveMapVFX(mapID);
    // The layers are parsed only if the four texts are all present; otherwise the parsed fields
    // are left as they came.
    if (map->preBottomVFX && map->bottomVFX && map->preTopVFX && map->topVFX) {
        const auto parse = [](const TextAsset& text) { return Json::Parse(text.bytes, text.name); };
        const Json layers[] = {parse(map->preBottomVFX), parse(map->bottomVFX), parse(map->preTopVFX),
                               parse(map->topVFX)};
        // All or nothing: if one layer is not a JSON object, none of the four parsed fields is
        // set.
        if (std::ranges::all_of(layers, [](const Json& layer) { return layer.IsObject(); })) {
            map->parsedPreBottomJSON = layers[0];
            map->parsedBottomJSON = layers[1];
            map->parsedPreTopJSON = layers[2];
            map->parsedTopJSON = layers[3];
        } else {
            Log::Error("Could not parse a VFX JSON: map {}", mapID);
        }
    }
    // Stored even if parsing failed, so the error is logged once per map and not at each request.
    return mapVFXResources.emplace(mapID, map).first->second;
}

std::pair<std::shared_ptr<Cache::BattleBackgroundResources>, bool> Cache::GetBattleBackgroundResources(
    std::string_view name) {
    auto& [heldName, held] = loadedBattleBackground;
    // The flag in the pair tells whether this call loaded the background. The first request for a
    // name gives true, a repeat gives false, and a failed load gives null with false.
    if (held != nullptr && heldName == name) return {held, false};
    // Lets go of the old background before the new one is retrieved, so the Cache does not hold
    // both.
    held = nullptr;
    held = AssetDepot::RetrieveBackground(name);
    // The name is kept after a failure too, but the null check above makes the next request load
    // again.
    heldName = name;
    return {held, held != nullptr};
}
