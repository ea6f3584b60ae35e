#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/Ref.h"
#include "engine/scene/Object.h"
#include "game/map/script/MovementAction.h"
#include "game/map/script/ScriptRun.h"

class Entity;
class MapEntities;
class MapStage;

// Things that the hero gets on the map. They shine where they lay, fly over his head, and a notice tells what they are.
class MapRewards {
  public:
    MapRewards(const Ref<MapStage>& stage, MapEntities& entities) : stage_(stage), entities_(entities) {}

    struct Reward {
        std::string item;  // also "coins" and "diamonds"
        int32_t quantity = 1;
    };
    // A glowing thing flies to the hero, and is his.
    void Find(Entity& event, const Reward& reward);

    enum class Kind { Received, Found };
    struct Place {
        int32_t x = 0;
        int32_t y = 0;
        bool isShifted = false;  // half a tile to the left
    };
    // A duration of 0 leaves it over his head until rewards are taken away.
    void Give(const ScriptRun& run, Kind kind, Reward reward, const Place& place, float duration);
    void DestroyRewards();
    // A blow at a boulder, and joy over what was in it.
    static inline const std::vector<MovementAction> Mining{
        {MovementAction::Pose::Mine}, {MovementAction::Wait{0.45f}}, {MovementAction::Pose::Victory}};
    void Clear();  // at once

    // What the boulder holds that the event stands for.
    Reward MineOre(const ScriptRun& run) const;

  private:
    Reward Randomize(const ScriptRun& run, Reward reward) const;
    static void Grant(const Reward& reward);
    static void AddIcon(Object& glow, const std::string& item);
    static void Sink(Object& glow, double at);

    const Ref<MapStage>& stage_;
    MapEntities& entities_;
    std::vector<Ref<Object>> specialObjectsToDestroyOnExit_;
};
