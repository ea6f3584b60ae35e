#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/core/Ref.h"
#include "engine/tween/Tween.h"

class MapEntities;
class MapFader;
class MapPet;
class MapPlayer;
class MapStage;

// What the hero's companions can do to a map: put out fires, carry him over chasms, freeze water, call thunder and
// smash rocks. The map stands still meanwhile.
class MapPowers {
  public:
    MapPowers(const Ref<MapStage>& stage, MapEntities& entities, MapPlayer& player, MapPet& pet, MapFader& fader)
        : stage_(stage), entities_(entities), player_(player), pet_(pet), fader_(fader) {}

    // The mark takes the fires away for good; beacons go out with them.
    void Power_ClearFire(std::string_view flagToKill, const std::vector<int32_t>& fires,
                         const std::vector<int32_t>& beacons);
    void PerformWindJump(int32_t targetX, int32_t targetY, float height, float duration);
    void Power_WindJump();
    void Power_FreezeWater(int32_t switchID);
    void Power_Thunder();
    void Power_Rock();

    bool IsHoldingMap() const { return pause_.IsRunning(); }
    bool IsWindJumping() const { return jump_.IsRunning(); }
    void LeaveMap() { jump_.Kill(); }

  private:
    void Shake(float duration);
    void Hold(float seconds);
    void Pose(float duration);
    void PlayAtHero(std::string_view effect, float scale, int32_t offsetX, int32_t offsetY);

    const Ref<MapStage>& stage_;
    MapEntities& entities_;
    MapPlayer& player_;
    MapPet& pet_;
    MapFader& fader_;
    Tween pause_, jump_;
};
