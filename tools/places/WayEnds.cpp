#include "tools/places/WayEnds.h"

#include <algorithm>

#include "tools/places/Noise.h"

namespace {

constexpr int Widest = 3;  // tiles; what is wider is a place and no way
constexpr int Spots = 7;

struct Step {
    int x, y;
};

// From the middle of the end on: those that follow lie farther out, nearer to the middle, and are smaller.
void Strew(Vec2 middle, Step ahead, float width, int seed, std::vector<Shoreline::Spot>& spots) {
    const Vec2 on{static_cast<float>(ahead.x), static_cast<float>(-ahead.y)}, across{on.y, on.x};
    for (int i = 0; i < Spots; i++) {
        const float part = static_cast<float>(i) / Spots;
        // In the middle, to one side, to the other.
        const float side =
            static_cast<float>((i + 1) % 3 - 1) * (0.5f + 0.5f * Noise::At(i, 0, seed)) * (1 - 0.5f * part);
        const float radius = (15 + 9 * Noise::At(i, 1, seed)) * (1.25f - part);
        const float far = -6 + 92 * part + 10 * Noise::At(i, 2, seed);
        spots.push_back({middle + on * far + across * (side * (width / 2 - 14)), radius});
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
    const auto isOpen = [&](int x, int y) {
        const auto* ground = grounds.Find(map.At(x, y).ground);
        return map.Holds(x, y) && ground && !ground->isBlocked && !isWay(x, y) && !isBuilt(x, y);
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
                while (width <= Widest && isWay(at(width).x, at(width).y) &&
                       isOpen(at(width).x + ahead.x, at(width).y + ahead.y) &&
                       isWay(at(width).x - ahead.x, at(width).y - ahead.y))
                    width++;
                if (width == 0 || width > Widest || isWay(at(width).x, at(width).y)) continue;
                // A bend goes on to one side.
                const auto goesOn = [&](Step side) {
                    return isWay(side.x - ahead.x, side.y - ahead.y) || isWay(side.x + ahead.x, side.y + ahead.y);
                };
                if (goesOn(at(-1)) || goesOn(at(width))) continue;
                const float half = static_cast<float>(width) / 2;
                const Vec2 middle{(x + (across.x ? half : 0.5f) + 0.5f * ahead.x) * Shoreline::Tile,
                                  (map.Height() - (y + (across.y ? half : 0.5f) + 0.5f * ahead.y)) * Shoreline::Tile};
                Strew(middle, ahead, static_cast<float>(width) * Shoreline::Tile, x * 31 + y, spots);
            }
        }
    }
    return spots;
}
