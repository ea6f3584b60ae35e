#pragma once

#include <cstdint>
#include <string_view>

#include "engine/interface/AnimatedImage.h"
#include "game/data/DatabaseMonsters.h"
#include "game/map/MapData.h"

// A tile of tall grass, which the map's picture shows at rest. It parts when the hero steps into it, and somebody looks
// out while a wild creature sits in it.
class Grass : public Component {
  public:
    struct Encounter {
        const DatabaseMonsters::Entry* monsterData = nullptr;
    };

    static Grass& Create(Object& layer, const MapData::GrassTile& tile);

    // False for a species that there is not; then nobody new sits here.
    bool AssignWildEncounter(std::string_view species);
    void RemoveWildEncounter();
    const Encounter* GetEncounter() const { return currentEncounter_.monsterData ? &currentEncounter_ : nullptr; }
    void Step();
    bool IsAtRest() const { return isAtRest_ && GetEncounter() == nullptr; }  // upright, and nobody in it

    int32_t x = 0;
    int32_t y = 0;
    int32_t grassID = 0;
    int32_t blockID = 0;

  private:
    void Play(std::string_view animation, float speed, bool endless);

    Ref<AnimatedImage> animator_;
    Encounter currentEncounter_;
    bool isAtRest_ = true;
};
