#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Json.h"
#include "game/map/script/EventScript.h"
#include "game/map/TileGrid.h"

// All that a map is but its pictures: where one can walk, where tall grass grows, and who acts on it. It is read and
// checked as a whole, by the game as by the builder of its content.
class MapData {
  public:
    // The texts of one map. Only `tags` may be missing.
    struct Texts {
        Json meta, collisions, grasses, grassblocks, tags, events;
    };
    struct GrassTile {
        int32_t x = 0;
        int32_t y = 0;
        int32_t type = 0;   // which pictures it shows
        int32_t block = 0;  // who lives there
    };

    // None when nobody could walk on it. What is wrong is told, and what else is wrong is left out of the map.
    static std::shared_ptr<const MapData> Read(const Texts& texts, std::vector<std::string>& findings);

    static constexpr int32_t Free = -1;
    static constexpr int32_t Blocked = 0;

    int32_t width = 0;
    int32_t height = 0;
    TileGrid collisions;  // Free, Blocked, or a number that says from which sides a tile can be entered
    TileGrid tags;
    std::vector<GrassTile> grasses;  // from the upper left
    std::vector<EventScript> events;

  private:
    bool ReadGrid(const Json& text, const char* name, TileGrid& grid, std::vector<std::string>& findings) const;
    void ReadGrasses(const Texts& texts, std::vector<std::string>& findings);
};
