#include "MapEncounters.h"

#include <algorithm>

#include "Algorithms.h"
#include "Configuration.h"
#include "DatabaseMaps.h"
#include "ManagerMap.h"
#include "Opponents.h"
#include "Random.h"
#include "SaveData.h"
#include "Time.h"

namespace {

constexpr int32_t FirstBlock = 1, LastBlock = 8;
constexpr int MostTries = 10;
constexpr float ShortestStay = 3, LongestStay = 7;
constexpr int32_t CaveBlock = 1;
constexpr int32_t CaveChance = 11;  // of a hundred steps
constexpr int32_t TutorialLevel = 6;
constexpr int32_t Skills = 2;

}  // namespace

void MapEncounters::Create(const MapData& data, Object& layer) {
    std::map<int32_t, size_t> known;
    for (const MapData::GrassTile& tile : data.grasses) {
        Grass& grass = Grass::Create(layer, tile);
        grasses_.push_back(&grass);
        if (tile.block < FirstBlock || tile.block > LastBlock) continue;
        const auto [block, isNew] = known.try_emplace(tile.block, blocks_.size());
        if (isNew) blocks_.emplace_back();
        blocks_[block->second].push_back(&grass);
    }
}

void MapEncounters::Clear() {
    for (const Ref<Grass>& grass : grasses_) {
        if (grass) grass->Owner().DetachAndDestroy();
    }
    grasses_.clear();
    blocks_.clear();
}

void MapEncounters::Begin() {
    ResetTimer();
    if (!map_.isCaptureTutorialSceneActive) AssignEncountersRandomly();
}

void MapEncounters::ResetTimer() {
    timer_ = Random::Rules().Float(ShortestStay, LongestStay);
}

void MapEncounters::Update() {
    if (map_.isCaptureTutorialSceneActive || blocks_.empty()) return;
    timer_ -= Time::Delta();
    if (timer_ <= 0) AssignEncountersRandomly();
}

void MapEncounters::ClearAllEncounters() {
    for (const auto& block : blocks_) {
        for (const Ref<Grass>& grass : block) {
            if (!grass->IsAtRest()) grass->RemoveWildEncounter();
        }
    }
}

// Nobody comes as long as there is nobody to stand up to him.
void MapEncounters::AssignEncountersRandomly() {
    ResetTimer();
    ClearAllEncounters();
    if (Configuration::DEBUG_POSTPROCESSING_MODE) return;
    const SaveData& save = *SaveData::current;
    for (const auto& block : blocks_) {
        for (int attempt = 0; attempt < MostTries; ++attempt) {
            Grass& grass = *block[Random::Rules().Int(0, static_cast<int32_t>(block.size()))];
            const auto* species = Algorithms::ComputeWildEncounter(save, grass.blockID, true);
            if (species != nullptr && grass.AssignWildEncounter(species->name)) break;
        }
    }
}

void MapEncounters::SetLook(const std::shared_ptr<Look>& look) {
    for (const Ref<Grass>& grass : grasses_) grass->Owner().Get<Image>()->SetLook(look);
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
    return map_.isCaptureTutorialSceneActive || !SaveData::IsRepellingWildEncounters();
}

bool MapEncounters::Meet(Grass& grass) {
    if (grass.GetEncounter() == nullptr || map_.events.IsRunning()) return false;
    const Grass::Encounter encounter = *grass.GetEncounter();
    grass.RemoveWildEncounter();
    return IsMeetingAllowed() && ExecuteGrassEncounter(encounter);
}

void MapEncounters::RollInCave() {
    if (Configuration::DEBUG_POSTPROCESSING_MODE || map_.player.isPlayerSlidingOnIce || map_.events.IsRunning()) return;
    const SaveData& save = *SaveData::current;
    int32_t& steps = map_.player.stepsTakenInThisMapSinceLastEncounter;
    if (steps < Configuration::RANDOM_CAVE_ENCOUNTER_STEPS_MIN || !DatabaseMaps::GetMap(save.mapID).IsCave()) return;
    if (Random::Rules().Int(0, 100) >= CaveChance) return;
    steps = 0;
    if (!IsMeetingAllowed()) return;
    if (const auto* species = Algorithms::ComputeWildEncounter(save, CaveBlock, true)) ExecuteGrassEncounter({species});
}

bool MapEncounters::ExecuteGrassEncounter(const Grass::Encounter& encounter) {
    map_.player.stepsTakenInThisMapSinceLastEncounter = 0;
    const SaveData& save = *SaveData::current;
    if (save.party.units.empty()) return false;
    const bool isCosmic = Algorithms::ShouldNextWildEncounterBeCosmic(save, encounter.monsterData);
    const auto creature = Unit::Create(encounter.monsterData->name, ComputeLevel(*encounter.monsterData), isCosmic);
    if (creature == nullptr) return false;
    AbyssalRules::EquipWildAbyssalEncounterWithCores(*creature);
    creature->SetupRandomSkills(Skills);
    map_.battles.StartWildBattle(creature);
    return true;
}

int32_t MapEncounters::ComputeLevel(const DatabaseMonsters::Entry& species) const {
    const SaveData& save = *SaveData::current;
    const int32_t level = Opponents::RollWildLevel(species, save);
    const bool isHarder = save.custom.IsActive() && save.custom.GetExtraDifficultyWeight() > 0;
    return map_.isCaptureTutorialSceneActive && !isHarder ? TutorialLevel : level;
}
