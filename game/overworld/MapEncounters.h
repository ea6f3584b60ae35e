#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/core/Ref.h"
#include "game/overworld/DistributionMachine.h"
#include "game/overworld/Grass.h"

class BattleHandOff;
class MapEntities;
class MapPlayer;
class MapStage;

// Who is to be met on the present map. In tall grass one can see them: one creature a block sits there, and moves on
// every few seconds. In caves one can't.
class MapEncounters {
  public:
    MapEncounters(const Ref<MapStage>& stage, MapPlayer& player, const MapEntities& entities, BattleHandOff& battles)
        : stage_(stage), player_(player), entities_(entities), battles_(battles) {}

    // That of the present map.
    void CreateGrass();
    void Clear();
    // Creatures settle down for the first time.
    void Begin();
    void UpdateEncounterDistribution();

    Grass* GrassAt(int32_t x, int32_t y) const;
    void SetGrassEncounter(int32_t x, int32_t y, std::string_view species);
    // Takes the wild creature out of this grass, if there is one. True when a battle with it begins.
    bool Meet(Grass& grass);
    void RollInCave();
    bool ExecuteGrassEncounter(const Grass::Encounter& encounter);

    // The lesson in catching goes on: there is one creature, and it is where the lesson says.
    bool isCaptureTutorialSceneActive = false;

  private:
    bool IsMeetingAllowed() const;
    int32_t ComputeLevel(const DatabaseMonsters::Entry& species) const;

    const Ref<MapStage>& stage_;
    MapPlayer& player_;
    const MapEntities& entities_;
    BattleHandOff& battles_;
    std::vector<Ref<Grass>> grasses_;
    DistributionMachine distributionMachine_;
};
