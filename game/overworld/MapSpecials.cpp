/*
 * Sets up the maps that need more than their data and scripts, when SpecialMapLoad is called with
 * the map's id. Its checks are independent, so several can apply to one load. Scenes are hung into
 * the stage's specialLayer, and MapStage::ClearLayers removes them from there. A vision is looked
 * up in a table and by two switches, and lays one shimmer over the picture and the entities. The
 * entities have to be there already, as the fall and the visions look them up.
 */
#include "game/overworld/MapSpecials.h"

#include <algorithm>

#include "engine/core/Text.h"
#include "engine/graphics/Look.h"
#include "game/core/Configuration.h"
#include "game/core/Maps.h"
#include "game/core/ServiceResources.h"
#include "game/core/Switches.h"
#include "game/foundation/assets/AssetKinds.h"
#include "game/overworld/MapCamera.h"
#include "game/overworld/MapEncounters.h"
#include "game/overworld/MapEntities.h"
#include "game/overworld/MapPicture.h"
#include "game/overworld/MapStage.h"
#include "game/overworld/scenes/SpecialSkyfall.h"
#include "game/save/Algorithms.h"
#include "game/save/SaveData.h"
#include "game/ui/screen/ViewportLoader.h"

namespace {

constexpr float VisionNoise = 0.6f;

struct Vision {
    int32_t map;
    int32_t protectedEntity;
    bool isAlways;
};
constexpr Vision Visions[] = {{19, 7, false}, {20, 27, false},  {207, 17, false}, {233, 1, true},
                              {234, 1, true}, {240, 11, false}, {257, 13, false}};
// Null means no vision at present. Map 233 is one whatever the switches say; map 19 only while
// VisionsBegun is set and VisionsOver is not. The result points into the static table, so it stays
// valid.
const Vision* FindVision(int32_t mapID) {
    const SaveData& save = *SaveData::current;
    const auto vision = std::ranges::find(Visions, mapID, &Vision::map);
    if (vision == std::end(Visions)) return nullptr;
    const bool isShown =
        vision->isAlways || (save.GetSwitch(Switches::VisionsBegun) && !save.GetSwitch(Switches::VisionsOver));
    return isShown ? vision : nullptr;
}

// The events that carry the shields of wind, from the first one on.
constexpr int32_t FirstWind = 2;
// The order is the link to the events: the first goes with event 2, the sixth with event 7.
constexpr Ref<Image> SpecialSkyfall::*Winds[] = {&SpecialSkyfall::voviWind,  &SpecialSkyfall::noraWind,
                                                 &SpecialSkyfall::rossWind,  &SpecialSkyfall::leoWind,
                                                 &SpecialSkyfall::lydiaWind, &SpecialSkyfall::playerWind};

constexpr int32_t TutorialX = 10, TutorialY = 7, TutorialBlock = 1;
constexpr const char* TutorialSpecies = "whiffet";

}  // namespace

void MapSpecials::SpecialMapLoad(int32_t mapID) {
    if (encounters_.isCaptureTutorialSceneActive) PrepareCaptureTutorial();
    if (mapID == Maps::Elevator && !Configuration::DEBUG_POSTPROCESSING_MODE) LoadElevator();
    if (mapID == Maps::Sky && !Configuration::DEBUG_POSTPROCESSING_MODE) LoadSkyfall();
    if (std::ranges::find(Maps::Dark, mapID) != std::end(Maps::Dark)) camera_.ActivateDarkness();
    if (const Vision* vision = FindVision(mapID)) StartVisionEffect(vision->protectedEntity);
}

bool MapSpecials::IsVision(int32_t mapID) const {
    return FindVision(mapID) != nullptr;
}

void MapSpecials::LoadElevator() {
    if (Object* shaft = ViewportLoader::Create("elevatorscroll")) shaft->SetParent(stage_->specialLayer.Get());
}

void MapSpecials::LoadSkyfall() {
    const auto layout = ServiceResources::LoadAsset<LayoutAsset>("prefabs/skyfall/PREFAB");
    const Object* root = layout ? layout.Build(stage_->specialLayer.Get()) : nullptr;
    auto* skyfall = root != nullptr ? root->Get<SpecialSkyfall>() : nullptr;
    if (skyfall == nullptr) return Log::Error("[ManagerMap] There is no sky to fall through");
    int32_t id = FirstWind;
    for (const auto wind : Winds) {
        // The id counts on even where an event is missing, so the winds after it keep their own
        // carriers.
        if (const Entity* carrier = entities_.GetEntityByID(id++)) skyfall->*wind = carrier->bodyDisplay;
    }
}

// Somebody sits in the grass who lets himself be caught.
void MapSpecials::PrepareCaptureTutorial() {
    SaveData& save = *SaveData::current;
    save.party.RestoreAllUnits(false);
    const Custom& custom = save.custom;
    const bool isRandom = custom.IsActive() && (custom.ShouldRandomizeMonsterDistributions() ||
                                                custom.ShouldRandomizeMonsterEncountersCompletely());
    const auto* species = isRandom ? Algorithms::ComputeWildEncounter(save, TutorialBlock, true) : nullptr;
    // Without randomized monsters, or when no encounter is computed, the creature is "whiffet".
    encounters_.SetGrassEncounter(TutorialX, TutorialY,
                                  species != nullptr ? Text::LowerAscii(species->name) : TutorialSpecies);
}

void MapSpecials::StartVisionEffect(int32_t protectedEntityID) {
    const auto shimmer = std::make_shared<Look>(Look::Kind::Noise);
    shimmer->values[0] = VisionNoise;
    picture_.Cover(shimmer);
    for (const Ref<Entity>& entity : entities_.All()) {
        // Events that are not active stay as they are; the hero is taken in regardless.
        if (entity->id != Entity::Player && !entity->IsActiveEvent()) continue;
        entity->bodyDisplay->SetLook(shimmer);
        entity->HoldAnimation();
        // On map 19 event 7 alone is not silenced, though it shimmers and stands still like the
        // others.
        entity->isSilenced = entity->id != protectedEntityID;
    }
    entities_.Hero()->SetBodyVisible(false);
}
