#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/core/Color.h"
#include "engine/core/Ref.h"
#include "engine/core/Vec2.h"

class MapEntities;
class MapPicture;
class MapStage;

// What the story does to the whole map for a while: time stands still in ice, everything glows red or takes on a
// colour, rain falls, and somebody appears or vanishes in a puff. A new map ends all of it.
class MapWorldEffects {
  public:
    MapWorldEffects(const Ref<MapStage>& stage, MapPicture& picture, MapEntities& entities)
        : stage_(stage), picture_(picture), entities_(entities) {}

    using Ids = std::vector<int32_t>;
    void StartTimeFreeze(const Ids& idsToFreeze);
    void StopTimeFreeze();
    void StartEvilRed();
    void StopEvilRed();
    void TintWorld(const Color& color, float duration, const Ids& idsToIgnore);

    enum class Through { Magic, Warpstone };
    static constexpr double SecondsUntilSeen = 0.7;
    void SpawnEntity(int32_t id, float scale, Vec2 offset, Through through = Through::Magic);
    // In the light of another who comes.
    void ShowSoon(int32_t id);
    void VanishEntity(int32_t id, float scale, Vec2 offset);

    // The overlays that the present map's settings name.
    void LoadMapLiquid(int32_t mapID);
    void LoadMapWeather(int32_t mapID);
    // While one looks on.
    void CreateWeather(std::string_view name);

  private:
    const Ref<MapStage>& stage_;
    MapPicture& picture_;
    MapEntities& entities_;
};
