#pragma once

#include <cstdint>
#include <deque>
#include <initializer_list>
#include <string_view>

#include "engine/core/Ref.h"
#include "game/map/script/MovementAction.h"

class Entity;
class MapEntities;
class MapEvents;
class MapPlayer;
class MapStage;

// The pet that follows the hero: it does what he did a step before, and hides while the story goes on.
class MapPet {
  public:
    MapPet(const Ref<MapStage>& stage, MapEntities& entities, const MapPlayer& player, const MapEvents& events)
        : stage_(stage), entities_(entities), player_(player), events_(events) {}

    // As the save and the map want it: another one, or none.
    void RefreshPet();
    void UpdatePet();
    void DisablePetUntilEventsAreCleared(double seconds = FadeSeconds);
    bool IsAt(int32_t x, int32_t y) const;
    // A scene puts somebody there.
    void MakeRoomAt(int32_t x, int32_t y);
    // Somebody walks there in a scene.
    void MakeRoomOnWay(const Entity& walker, const MovementAction::Steps& steps);
    // Every step that the hero begins.
    void PetConsiderMove(const MovementAction::Steps& steps);

    struct Spot {
        int32_t x = 0;
        int32_t y = 0;
        std::string_view direction = "down";
    };
    Spot ComputePetSpawn(const Entity* hero) const;
    // For somebody who has words with the hero: neither hides the other's face.
    Spot ComputeSpotBeside(const Entity* hero) const;

  private:
    static constexpr double FadeSeconds = 0.4;

    bool IsPetOnMapAlready() const;
    Entity* Pet() const;
    bool IsAcceptable(const Spot& spot) const;
    // The first free one, seen from whoever stands there and looks at the hero.
    Spot FindSpot(const Entity& hero, std::initializer_list<std::string_view> directions) const;
    void Await(const Spot& spot);
    void Create();

    const Ref<MapStage>& stage_;
    MapEntities& entities_;
    const MapPlayer& player_;
    const MapEvents& events_;
    std::deque<MovementAction::Steps> petMovementQueue_;  // of the hero, not followed yet
    bool isPetDisabledUntilEventsAreCleared_ = false;
};
