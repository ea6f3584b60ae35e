#pragma once

#include <set>
#include <string>
#include <vector>

#include "engine/core/Json.h"
#include "tools/art/SpriteSheet.h"
#include "tools/builder/Job.h"
#include "tools/places/MapPainter.h"
#include "tools/places/ThingBook.h"

// What moves on a map by itself, after content/places/life.json: glitter on the water, smoke over roofs, petals. Every
// kind becomes a jointed body that covers the whole map, on the layer where it belongs.
class MapLife {
  public:
    MapLife(const Json& kinds, const ThingBook& things, MapPainter::DetailText details)
        : kinds_(kinds), things_(things), details_(std::move(details)) {}

    // Things that are no part of the ground's picture, since they move.
    static MapPainter::Movers Movers(const Json& kinds);

    // `painter` has painted the map. Its bodies stand in a catalog of its own.
    void Write(const std::string& map, const MapPainter& painter, JobOutput& output);

  private:
    struct Place {
        Vec2 at;  // y up from the map's lower edge
        float phase = 0;
        float size = 1;
        size_t picture = 0;
        float strength = 1;  // of its turns
    };
    std::vector<SpriteSheet::Sprite> Pictures(const Json& kind, const MapPainter& painter) const;
    static std::vector<Place> Places(const Json& kind, size_t pictures, const MapPainter& painter, int seed);
    static std::string Body(const Json& kind, const std::vector<Place>& places, const std::string& name,
                            SpriteSheet& sheet);

    const Json kinds_;
    const ThingBook& things_;
    MapPainter::DetailText details_;
};
