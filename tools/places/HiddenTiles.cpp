#include "tools/places/HiddenTiles.h"

#include <fmt/format.h>

#include <algorithm>
#include <string_view>

#include "engine/core/Vec2.h"
#include "tools/builder/Job.h"
#include "tools/places/MapPainter.h"
#include "tools/places/MapSource.h"
#include "tools/places/MapTables.h"
#include "tools/places/Paper.h"
#include "tools/places/Scenery.h"
#include "tools/places/Shoreline.h"
#include "tools/world/ContentSource.h"

namespace {

constexpr std::string_view Ways = "=SHI";  // the signs of paths, steps and bridges
// What is seen of the hero from his shoulders up, from the lower left corner of his tile on.
constexpr Bounds SeenOfHero{{14, 40}, {50, 100}};
constexpr float Apart = 4;  // the points at which one looks
constexpr float MostHidden = 0.45f;

bool IsAWay(const MapSource& map, const MapTables& tables, int x, int y) {
    return tables.IsFree(x, y) && Ways.find(map.At(x, y).ground) != Ways.npos;
}

bool IsByAWay(const MapSource& map, const MapTables& tables, int x, int y) {
    if (IsAWay(map, tables, x, y)) return true;
    constexpr std::pair<int, int> neighbours[] = {{0, 1}, {0, -1}, {-1, 0}, {1, 0}};
    return std::ranges::any_of(neighbours, [&](const auto& step) {
        const int toX = x + step.first, toY = y + step.second;
        return IsAWay(map, tables, toX, toY) && tables.CanStep(toX, toY, x, y);
    });
}

}  // namespace

std::vector<std::pair<int, int>> HiddenTiles::Find(const MapSource& map, const Scenery& scenery, const Paper& top) {
    const MapTables tables(map, scenery.Grounds(), scenery.Things());
    const std::vector<MapSource::Stand> standing = map.Standing(scenery.Grounds(), scenery.Things());
    const std::vector<uint32_t> pixels = top.Pixels();
    const int width = top.PixelWidth();
    const auto isCovered = [&](float x, float y) {  // in units of the map, y up
        const int column = static_cast<int>(x * top.Density());
        const int row = top.PixelHeight() - 1 - static_cast<int>(y * top.Density());
        return row >= 0 && column < width && pixels[static_cast<size_t>(row) * width + column] >> 24 > 127;
    };
    const auto isHidden = [&](int tileX, int tileY) {
        const Vec2 corner = Vec2{static_cast<float>(tileX), static_cast<float>(tileY)} * Shoreline::Tile;
        int covered = 0, all = 0;
        for (float y = SeenOfHero.min.y; y < SeenOfHero.max.y; y += Apart) {
            for (float x = SeenOfHero.min.x; x < SeenOfHero.max.x; x += Apart) {
                covered += isCovered(corner.x + x, corner.y + y);
                all++;
            }
        }
        return static_cast<float>(covered) > MostHidden * static_cast<float>(all);
    };
    const auto isInside = [&](int x, int y) {
        return std::ranges::any_of(standing, [&](const MapSource::Stand& stand) {
            return !stand.thing->free.empty() && x >= stand.x && x < stand.x + stand.thing->wide && y >= stand.y &&
                   y < stand.y + stand.thing->deep;
        });
    };
    std::vector<std::pair<int, int>> hidden;
    for (int y = 0; y < map.Height(); y++) {
        for (int x = 0; x < map.Width(); x++) {
            if (tables.IsFree(x, y) && IsByAWay(map, tables, x, y) && !isInside(x, y) && isHidden(x, y))
                hidden.emplace_back(x, y);
        }
    }
    return hidden;
}

void AddHiddenTilesJob(JobList& jobs, const std::string& number) {
    constexpr float Small = 0.25f;
    const std::string file = "maps/" + number + "/map.txt";
    JobOutput unheard;
    ContentSource source(jobs.Content(), unheard);
    const MapSource map(source, file);
    jobs.Add({.name = "hidden tiles of map " + number,
              .sources = {file, "places/parts.json", "art/creatures/outlines.json"},
              .settings = Scenery(source, map, Small).Fingerprint(source, map),
              .make = [file, content = jobs.Content()](JobOutput& output) {
                  ContentSource own(content, output);
                  const MapSource painted(own, file);
                  if (painted.Width() == 0) return;
                  const Scenery scenery(own, painted, Small);
                  MapPainter painter(painted, scenery.Grounds(), scenery.Things(), Small, scenery.Details(own));
                  painter.Paint();
                  for (const auto& [x, y] : HiddenTiles::Find(painted, scenery, painter.Top())) {
                      output.Fail("content/" + file, painted.LineOf(y),
                                  fmt::format("at {},{}, by a path, something taller hides the hero", x, y));
                  }
              }});
}
