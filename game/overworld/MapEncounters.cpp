/*
 * Decides when the hero meets a wild creature, and starts the battle. CreateGrass collects the
 * map's grass tiles, Begin hands them to the distribution machine, and Clear drops both, so they
 * are called in that order. Meet (for grass) and RollInCave (for steps) both end in
 * ExecuteGrassEncounter, which builds the creature and passes it on. While the capture tutorial
 * runs, random distribution stops and repelling is ignored.
 */
#include "game/overworld/MapEncounters.h"

#include <algorithm>

#include "engine/core/Random.h"
#include "game/battle/rules/Opponents.h"
#include "game/core/Configuration.h"
#include "game/data/DatabaseMaps.h"
#include "game/overworld/battles/BattleHandOff.h"
#include "game/overworld/MapEntities.h"
#include "game/overworld/MapPlayer.h"
#include "game/overworld/MapStage.h"
#include "game/save/Algorithms.h"
#include "game/save/SaveData.h"

namespace {

constexpr int32_t CaveBlock = 1;
constexpr int32_t CaveChance = 11;  // of a hundred steps
constexpr int32_t TutorialLevel = 6;
constexpr int32_t Skills = 2;

}  // namespace

void MapEncounters::CreateGrass() {
    for (const MapData::GrassTile& tile : stage_->data->grasses)
        grasses_.push_back(&Grass::Create(*stage_->grassLayer, tile));
}

void MapEncounters::Begin() {
    distributionMachine_.Reset(grasses_, [this](int32_t x, int32_t y) { return entities_.IsSomebodyAt(x, y); });
    // In the tutorial the grass stays without random creatures; SetGrassEncounter can put one on a
    // chosen tile.
    if (!isCaptureTutorialSceneActive) distributionMachine_.AssignEncountersRandomly();
}

void MapEncounters::UpdateEncounterDistribution() {
    if (!isCaptureTutorialSceneActive) distributionMachine_.Update();
}

void MapEncounters::Clear() {
    for (const Ref<Grass>& grass : grasses_) {
        if (grass) grass->Owner().DetachAndDestroy();
    }
    grasses_.clear();
    // Reset gave the old machine these grass tiles, so a blank one replaces it until the next
    // Begin.
    distributionMachine_ = {};
}

Grass* MapEncounters::GrassAt(int32_t x, int32_t y) const {
    const auto found = std::ranges::find_if(
        grasses_, [x, y](const Ref<Grass>& grass) { return grass && grass->x == x && grass->y == y; });
    return found == grasses_.end() ? nullptr : found->Get();
}

void MapEncounters::SetGrassEncounter(int32_t x, int32_t y, std::string_view species) {
    if (Grass* grass = GrassAt(x, y)) grass->AssignWildEncounter(species);
}

bool MapEncounters::IsMeetingAllowed() const {
    return isCaptureTutorialSceneActive || !SaveData::current->IsRepellingWildEncounters();
}

bool MapEncounters::Meet(Grass& grass) {
    if (grass.GetEncounter() == nullptr) return false;
    // Copied, because the next line takes the encounter out of the grass. The creature is gone
    // even if repelling or an empty party then prevents the battle.
    const Grass::Encounter encounter = *grass.GetEncounter();
    grass.RemoveWildEncounter();
    return IsMeetingAllowed() && ExecuteGrassEncounter(encounter);
}

void MapEncounters::RollInCave() {
    if (Configuration::DEBUG_POSTPROCESSING_MODE || player_.IsSlidingOnIce()) return;
    const SaveData& save = *SaveData::current;
    // A reference, so that the reset below reaches the player's own counter.
    int32_t& steps = player_.stepsTakenInThisMapSinceLastEncounter;
    if (steps < Configuration::RANDOM_CAVE_ENCOUNTER_STEPS_MIN || !DatabaseMaps::GetMap(save.mapID).IsCave()) return;
    // Rolls from 0 to 10 go on; 11 and above end here and leave the counter as it is, so the next
    // step can roll again.
    if (Random::Rules().Int(0, 100) >= CaveChance) return;
    // Reset before the check for repelling: a successful roll that is repelled also starts the
    // count anew.
    steps = 0;
    if (!IsMeetingAllowed()) return;
    if (const auto* species = Algorithms::ComputeWildEncounter(save, CaveBlock, true)) ExecuteGrassEncounter({species});
}

bool MapEncounters::ExecuteGrassEncounter(const Grass::Encounter& encounter) {
    player_.stepsTakenInThisMapSinceLastEncounter = 0;
    const SaveData& save = *SaveData::current;
    // With nobody in the party there is no battle, though the step counter has already gone back
    // to 0.
    if (save.party.units.empty()) return false;
    const bool isCosmic = Algorithms::ShouldNextWildEncounterBeCosmic(save, encounter.monsterData);
    const auto creature = Unit::Create(encounter.monsterData->name, ComputeLevel(*encounter.monsterData), isCosmic);
    if (creature == nullptr) return false;
    AbyssalRules::EquipWildAbyssalEncounterWithCores(*creature);
    creature->SetupRandomSkills(Skills);
    battles_.StartWildBattle(creature);
    return true;
}

int32_t MapEncounters::ComputeLevel(const DatabaseMonsters::Entry& species) const {
    const SaveData& save = *SaveData::current;
    const int32_t level = Opponents::RollWildLevel(species, save);
    const bool isHarder = save.custom.IsActive() && save.custom.GetExtraDifficultyWeight() > 0;
    // The tutorial's creature has level 6, unless a custom game with extra difficulty is active;
    // then the rolled level counts there too.
    return isCaptureTutorialSceneActive && !isHarder ? TutorialLevel : level;
}
