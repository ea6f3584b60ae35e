/*
 * Collects the art of a map, its effects or a battle background into one struct, from loose
 * resources or from bundles as the configuration says. The tables pair asset names with the
 * members they fill, so that loading and unloading of a map walk the same lists. Maps and
 * backgrounds turn to bundles when the resources fail them; effects don't. A bundle whose assets
 * were taken out is then handed to ScheduleDeletion.
 */
#include "game/core/Configuration.h"
#include "game/core/Maps.h"
#include "game/core/ServiceAssetDepot.h"
#include "game/foundation/assets/AssetDepotArt.h"

namespace {

using AssetDepot::BackgroundResources;
using AssetDepot::BundlePtr;
using AssetDepot::MapResources;
using AssetDepot::MapVFXResources;

// Delay that RetrieveBackground passes on for its bundle; maps and their effects pass 0.
constexpr int FramesToKeepBackgrounds = 5;

// The name is the last part of a resource path and also the asset's name in the data bundle: for
// map 12, "events" is read from "migrated/maps/12/events" or as plain "events".
struct MapText {
    const char* name;
    TextAsset MapResources::*field;
};
constexpr MapText MapTexts[] = {
    {"collisions", &MapResources::collisions},   {"events", &MapResources::events},
    {"grasses", &MapResources::grasses},         {"meta", &MapResources::meta},
    {"grassblocks", &MapResources::grassblocks}, {"sand", &MapResources::sand},
    {"splashes", &MapResources::splashes},       {"tags", &MapResources::tags},
};

struct MapLayer {
    const char* name;
    SpritePtr MapResources::*field;
};
// MapFromBundles keeps its bundles in the order of this table and matches the two by index.
constexpr MapLayer MapLayers[] = {
    {"bottom", &MapResources::bottomLayer}, {"top", &MapResources::topLayer}, {"rt", &MapResources::rtLayer}};

struct EffectLayer {
    const char* name;
    TextAsset MapVFXResources::*field;
};
constexpr EffectLayer EffectLayers[] = {{"prebottom", &MapVFXResources::preBottomVFX},
                                        {"bottom", &MapVFXResources::bottomVFX},
                                        {"pretop", &MapVFXResources::preTopVFX},
                                        {"top", &MapVFXResources::topVFX}};

bool SkipsTop(int32_t mapID) {
    return Configuration::SHOULD_ABYSSAL_MAPS_477_TO_529_IGNORE_TOP_LAYER_LOADING && Maps::IsAbyssal(mapID);
}

// Compares the member pointer and not the name, so only the entry that fills topLayer can be left
// out, wherever it stands in the table.
bool IsLeftOut(const MapLayer& layer, int32_t mapID) {
    return layer.field == &MapResources::topLayer && SkipsTop(mapID);
}

// Gives nothing unless the wanted layers and the events text were found, which sends RetrieveMap
// on to the bundles. Other texts may be missing without failing the map.
std::shared_ptr<MapResources> MapFromResources(int32_t mapID) {
    auto map = std::make_shared<MapResources>();
    map->mapID = mapID;
    // Makes Unload leave this struct as it is.
    map->wasLoadedFromResources = true;
    bool isComplete = true;
    for (const MapLayer& layer : MapLayers) {
        if (IsLeftOut(layer, mapID)) continue;
        (*map).*layer.field =
            ServiceResources::LoadAsset<Sprite>(fmt::format("migrated/maps/{}/{}", mapID, layer.name));
        // Layers that are left out never get here, so an abyssal map without its top can still be
        // complete.
        isComplete = isComplete && (*map).*layer.field != nullptr;
    }
    for (const MapText& text : MapTexts) {
        (*map).*text.field =
            ServiceResources::LoadAsset<TextAsset>(fmt::format("migrated/maps/{}/{}", mapID, text.name));
    }
    return isComplete && map->events ? map : nullptr;
}

// Fetches the bundles first and fills the struct only when none is missing, so a caller gets
// nothing rather than a map with half its bundles.
std::shared_ptr<MapResources> MapFromBundles(int32_t mapID) {
    const auto retrieve = [](const std::string& id) {
        return AssetDepot::RetrieveBundle("maps", id, true, false, true);
    };
    const BundlePtr data = retrieve(fmt::format("{}/data", mapID));
    std::vector<BundlePtr> layers;
    bool isComplete = data != nullptr;
    std::string names = data ? data->Name() : "";
    for (const MapLayer& layer : MapLayers) {
        const bool isWanted = !IsLeftOut(layer, mapID);
        // A layer that is left out still adds an empty entry; without it the later ones would slip
        // out of step with MapLayers.
        layers.push_back(isWanted ? retrieve(fmt::format("{}/textures/{}", mapID, layer.name)) : nullptr);
        isComplete = isComplete && (!isWanted || layers.back() != nullptr);
        // An absent bundle adds just the slash, so the error shows where the gap is: bundles named
        // D, B and R without a top give "D/B//R".
        names += "/" + (layers.back() ? layers.back()->Name() : "");
    }
    if (!isComplete) {
        if (Configuration::LOG_ERRORS) {
            Log::Error("[AssetDepot] Failed to load bundles for map ID {} - {}", mapID, names);
        }
        return nullptr;
    }
    auto map = std::make_shared<MapResources>();
    map->mapID = mapID;
    for (size_t i = 0; i < layers.size(); ++i) {
        // Only a layer left out on purpose can be empty here, as a wanted one that was missing has
        // ended the call above.
        if (layers[i] == nullptr) continue;
        (*map).*MapLayers[i].field = layers[i]->Load<Sprite>(MapLayers[i].name);
        ServiceAssetDepot::ScheduleDeletion(layers[i], false, 0, true);
    }
    for (const MapText& text : MapTexts) (*map).*text.field = data->Load<TextAsset>(text.name);
    ServiceAssetDepot::ScheduleDeletion(data, false, 0, true);
    return map;
}

}  // namespace

// Lets go of layers and texts that came from bundles. The map's number stays.
void AssetDepot::MapResources::Unload() {
    if (wasLoadedFromResources) return;
    for (const MapLayer& layer : MapLayers) this->*layer.field = nullptr;
    for (const MapText& text : MapTexts) this->*text.field = {};
}

std::shared_ptr<MapResources> AssetDepot::RetrieveMap(int32_t mapID) {
    if (Configuration::ShouldUseResourcesForMaps()) {
        if (auto map = MapFromResources(mapID)) return map;
        Log::Error("[AssetDepot] Failed to load Map ID ({}) from Resources. Falling back to Bundle...", mapID);
    }
    return MapFromBundles(mapID);
}

// The answer is never null: without a bundle the members are simply left unfilled, so callers have
// to look at each effect.
std::shared_ptr<MapVFXResources> AssetDepot::RetrieveMapVFX(int32_t mapID) {
    auto effects = std::make_shared<MapVFXResources>();
    if (Configuration::ShouldUseResourcesForVFX()) {
        for (const EffectLayer& layer : EffectLayers) {
            const std::string path = fmt::format("migrated/vfx/containers/{}/{}", mapID, layer.name);
            (*effects).*layer.field = ServiceResources::LoadAsset<TextAsset>(path, 4);
        }
        return effects;
    }
    const BundlePtr bundle = RetrieveBundle("vfx-maps", std::to_string(mapID), false, false, false);
    if (bundle == nullptr) return effects;
    for (const EffectLayer& layer : EffectLayers) {
        (*effects).*layer.field = bundle->Load<TextAsset>(fmt::format("{}.json", layer.name));
    }
    ServiceAssetDepot::ScheduleDeletion(bundle, false, 0, false);
    return effects;
}

std::shared_ptr<BackgroundResources> AssetDepot::RetrieveBackground(std::string_view backgroundID) {
    auto background = std::make_shared<BackgroundResources>();
    if (Configuration::ShouldUseResourcesForBattleBackgrounds()) {
        const auto load = [&](const char* layer) {
            return ServiceResources::LoadAsset<SkeletonData>(
                fmt::format("migrated/backgrounds/{}/{}", backgroundID, layer), 5);
        };
        *background = {load("sky"), load("ground"), load("cover")};
        // One of the three is enough. A background with only a sky is returned as it is, and
        // bundles are tried when all three are missing.
        if (background->sky || background->ground || background->cover) return background;
        Log::Error("[AssetDepot] Failed to load BattleBackground ID ({}) from Resources. Falling back to Bundle...",
                   backgroundID);
    }
    const BundlePtr bundle = RetrieveBundle("backgrounds", backgroundID, true, false, false);
    // Here the caller does get null, unlike with RetrieveMapVFX.
    if (bundle == nullptr) return nullptr;
    const auto load = [&](const char* layer) { return bundle->Load<SkeletonData>(layer); };
    *background = {load("sky"), load("ground"), load("cover")};
    ServiceAssetDepot::ScheduleDeletion(bundle, false, FramesToKeepBackgrounds, false);
    return background;
}
