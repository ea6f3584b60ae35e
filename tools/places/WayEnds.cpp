#include "tools/places/WayEnds.h"

#include <algorithm>

#include "tools/art/MapScale.h"
#include "tools/places/Noise.h"

namespace {

constexpr int WidestWay = 3;  // tiles; what is wider is a place and no way
constexpr int RoomAhead = 2;  // tiles ahead of the end and one to either side where nothing else may lie
constexpr int Spots = 3;

struct Step {
    int x, y;
};

// Each lies farther out than the last, on the other side, and is smaller. None covers the middle of a tile.
void Strew(Vec2 middle, Step ahead, int seed, std::vector<Shoreline::Spot>& spots) {
    const Vec2 on{static_cast<float>(ahead.x), static_cast<float>(-ahead.y)}, across{on.y, on.x};
    float side = Noise::At(0, 0, seed) < 0.5f ? -1 : 1;
    for (int i = 0; i < Spots; i++, side = -side) {
        const float far = 22 + 25 * static_cast<float>(i) + 5 * Noise::At(i, 1, seed);
        const float radius = 10 - static_cast<float>(i) + Noise::At(i, 2, seed);
        spots.push_back({middle + on * far + across * (side * (14 + 5 * Noise::At(i, 3, seed))), radius});
    }
}

}  // namespace

std::vector<Shoreline::Spot> WayEnds::Find(const MapSource& map, const GroundBook& grounds, const ThingBook& things,
                                           const GroundBook::Ground& way) {
    // Trees may stand there, but nothing that is built.
    const auto isBuilt = [&](int x, int y) {
        return std::ranges::any_of(map.Things(), [&](const MapSource::Placed& placed) {
            const auto* thing = things.Find(placed.thing);
            return thing && thing->isBlocked && x >= placed.x && x < placed.x + thing->wide && y >= placed.y &&
                   y < placed.y + thing->deep;
        });
    };
    const auto isWay = [&](int x, int y) { return way.Covers(map.At(x, y).ground); };
    // The way's own tile without the way: no other height, no water, no paving and no tall grass.
    const auto goesOnBelow = [&](Step end, int x, int y) {
        const char below = map.At(end.x, end.y).ground, there = map.At(x, y).ground;
        return map.Holds(x, y) && !isWay(x, y) && !isBuilt(x, y) &&
               std::ranges::all_of(grounds.All(), [&](const GroundBook::Ground& ground) {
                   return &ground == &way || &ground == &grounds.Base(map) ||
                          ground.Covers(below) == ground.Covers(there);
               });
    };
    std::vector<Shoreline::Spot> spots;
    for (const Step ahead : {Step{0, 1}, Step{0, -1}, Step{1, 0}, Step{-1, 0}}) {
        const Step across{ahead.y != 0, ahead.x != 0};
        for (int y = 0; y < map.Height(); y++) {
            for (int x = 0; x < map.Width(); x++) {
                if (!isWay(x, y) || isWay(x - across.x, y - across.y)) continue;
                int width = 0;
                const auto at = [&](int i) { return Step{x + across.x * i, y + across.y * i}; };
                // So far it leads here, and no farther.
                while (width <= WidestWay && isWay(at(width).x, at(width).y) &&
                       !isWay(at(width).x + ahead.x, at(width).y + ahead.y) &&
                       isWay(at(width).x - ahead.x, at(width).y - ahead.y))
                    width++;
                if (width == 0 || width > WidestWay || isWay(at(width).x, at(width).y)) continue;
                // A bend goes on to one side.
                const auto goesOn = [&](Step side) {
                    return isWay(side.x - ahead.x, side.y - ahead.y) || isWay(side.x + ahead.x, side.y + ahead.y);
                };
                if (goesOn(at(-1)) || goesOn(at(width))) continue;
                const auto isOpen = [&] {
                    for (int i = 0; i < (width + 2) * RoomAhead; i++) {
                        const Step side = at(i % (width + 2) - 1);
                        const int far = i / (width + 2) + 1;
                        if (!goesOnBelow({x, y}, side.x + ahead.x * far, side.y + ahead.y * far)) return false;
                    }
                    return true;
                };
                if (!isOpen()) continue;
                const float half = static_cast<float>(width) / 2;
                const Vec2 middle{(x + (across.x ? half : 0.5f) + 0.5f * ahead.x) * MapScale::Tile,
                                  (map.Height() - (y + (across.y ? half : 0.5f) + 0.5f * ahead.y)) * MapScale::Tile};
                Strew(middle, ahead, x * 31 + y, spots);
            }
        }
    }
    return spots;
}
