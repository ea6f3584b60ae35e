/*
 * Searches a map for tiles that look other than they are, and reports them as failures of the
 * map's file. The job paints the map small and runs six searches; each returns tile coordinates,
 * which the job turns into messages at the map's line for that row. Three of them measure paint
 * through Coverage, which samples the alpha of a Paper: Find and FindRoofs on the painter's top
 * layer, FindBare on a paper it paints itself. The others compare grounds, steps and footprints.
 * Tile y counts upwards, pixel rows count downwards.
 */
#include "tools/places/HiddenTiles.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>
#include <set>
#include <string_view>

#include "engine/core/Vec2.h"
#include "tools/art/MapScale.h"
#include "tools/builder/Job.h"
#include "tools/places/MapPainter.h"
#include "tools/places/MapSource.h"
#include "tools/places/MapTables.h"
#include "tools/places/Paper.h"
#include "tools/places/Scenery.h"
#include "tools/world/ContentSource.h"

namespace {

constexpr std::string_view Ways = "=SHI";  // the signs of paths, steps and bridges
// What is seen of the hero from his shoulders up, from the lower left corner of his tile on.
constexpr Bounds SeenOfHero{{14, 40}, {50, 100}};
constexpr Bounds FeetOfHero{{14, 4}, {50, 30}};
constexpr Bounds WholeHero{{14, 4}, {50, 100}};
constexpr Bounds WholeTile{{0, 0}, {MapScale::Tile, MapScale::Tile}};
constexpr float Apart = 4;  // the points at which one looks
// With a point every 4 units SeenOfHero has 9 by 15 of them, so he counts as hidden from 61
// covered points of 135 on.
constexpr float MostHidden = 0.45f;
constexpr float MostHiddenInWoods = 0.8f;  // of all of him, where one only strays
constexpr float LeastSeen = 0.2f;          // of a tile, by the large thing that takes it

// How much of a place on a map is painted over.
class Coverage {
  public:
    // Copies the pixels, so what is painted on the paper afterwards doesn't count. The paper
    // itself has to outlive this object, which still asks it for its measures.
    explicit Coverage(const Paper& paper) : paper_(paper), pixels_(paper.Pixels()) {}

    // `part`: in units from the lower left corner of that tile on.
    float Share(int tileX, int tileY, const Bounds& part) const {
        // The lower bound is sampled, the upper one isn't: FeetOfHero gives 9 columns and 7 rows,
        // 63 points. A part must not be empty, or this would divide zero by zero.
        int covered = 0, all = 0;
        for (float y = part.min.y; y < part.max.y; y += Apart) {
            for (float x = part.min.x; x < part.max.x; x += Apart) {
                covered += IsCovered(tileX * MapScale::Tile + x, tileY * MapScale::Tile + y);
                all++;
            }
        }
        return static_cast<float>(covered) / static_cast<float>(all);
    }

  private:
    bool IsCovered(float x, float y) const {  // y up
        const int column = static_cast<int>(x * paper_.Density()), width = paper_.PixelWidth();
        // Flips y, as the first row of pixels is the top one. On a paper 160 pixels high with a
        // density of 0.25, y 100 falls on row 134.
        const int row = paper_.PixelHeight() - 1 - static_cast<int>(y * paper_.Density());
        // A hero on the topmost tiles reaches beyond the paper; such points count as uncovered.
        // Left and lower edges aren't tested, so callers have to pass tiles of the map and parts
        // that begin at 0 or above. The highest byte is the alpha, and a pixel covers from 128 on.
        return row >= 0 && column < width && pixels_[static_cast<size_t>(row) * width + column] >> 24 > 127;
    }

    const Paper& paper_;
    const std::vector<uint32_t> pixels_;
};

bool IsAWay(const MapSource& map, const MapTables& tables, int x, int y) {
    return tables.IsFree(x, y) && Ways.find(map.At(x, y).ground) != Ways.npos;
}

bool IsByAWay(const MapSource& map, const MapTables& tables, int x, int y) {
    if (IsAWay(map, tables, x, y)) return true;
    constexpr std::pair<int, int> Neighbours[] = {{0, 1}, {0, -1}, {-1, 0}, {1, 0}};
    // The step is tested from the way to this tile, so a way beside it from which nobody can step
    // over doesn't count.
    return std::ranges::any_of(Neighbours, [&](const auto& step) {
        const int toX = x + step.first, toY = y + step.second;
        return IsAWay(map, tables, toX, toY) && tables.CanStep(toX, toY, x, y);
    });
}

}  // namespace

HiddenTiles::Tiles HiddenTiles::Find(const MapSource& map, const Scenery& scenery, const Paper& top) {
    // Such maps are left to FindRoofs, which in turn skips the others, so at most one of the two
    // finds something.
    if (map.Setting("layers") == "one") return {};
    const MapTables tables(map, scenery.Grounds(), scenery.Things());
    const std::vector<MapSource::Stand> standing = map.Standing(scenery.Grounds(), scenery.Things());
    const Coverage covered(top);
    // On or beside a way it is enough that his upper part is hidden. Elsewhere the whole of him
    // has to be covered by more than 0.8 as well, which takes 173 of 216 points.
    const auto isHidden = [&](int x, int y) {
        return covered.Share(x, y, SeenOfHero) > MostHidden &&
               (IsByAWay(map, tables, x, y) || covered.Share(x, y, WholeHero) > MostHiddenInWoods);
    };
    // A thing with something in `free` has room for somebody within its footprint, which goes from
    // its tile `wide` to the right and `deep` upwards. Its whole footprint is left out, not just
    // the free part.
    const auto isInside = [&](int x, int y) {
        return std::ranges::any_of(standing, [&](const MapSource::Stand& stand) {
            return !stand.thing->free.empty() && x >= stand.x && x < stand.x + stand.thing->wide && y >= stand.y &&
                   y < stand.y + stand.thing->deep;
        });
    };
    Tiles hidden;
    for (int y = 0; y < map.Height(); y++) {
        for (int x = 0; x < map.Width(); x++) {
            // The sampling of pixels comes last, so it runs just for tiles that passed the two
            // cheaper tests.
            if (tables.IsFree(x, y) && !isInside(x, y) && isHidden(x, y)) hidden.emplace_back(x, y);
        }
    }
    return hidden;
}

HiddenTiles::Tiles HiddenTiles::FindRoofs(const MapSource& map, const Scenery& scenery, const Paper& top) {
    if (map.Setting("layers") != "one") return {};
    const MapTables tables(map, scenery.Grounds(), scenery.Things());
    const Coverage covered(top);
    Tiles roofs;
    for (int y = 0; y < map.Height(); y++) {
        for (int x = 0; x < map.Width(); x++) {
            // His feet are measured here, not his shoulders: paint of the top layer where he puts
            // them is what he would seem to stand on. It takes 29 of 63 points.
            if (tables.IsFree(x, y) && covered.Share(x, y, FeetOfHero) > MostHidden) roofs.emplace_back(x, y);
        }
    }
    return roofs;
}

HiddenTiles::Tiles HiddenTiles::FindOverlaid(const MapSource& map, const Scenery& scenery, const MapPainter& painter) {
    Tiles overlaid;
    for (int y = 0; y < map.Height(); y++) {
        for (int x = 0; x < map.Width(); x++) {
            // Compares addresses, not names, so the painter has to be built on the grounds of this
            // same scenery; with another book each tile would differ. A sign without a ground
            // gives null and is listed, too.
            if (&painter.ShownOn(x, y) != scenery.Grounds().Find(map.At(x, y).ground)) overlaid.emplace_back(x, y);
        }
    }
    return overlaid;
}

HiddenTiles::Tiles HiddenTiles::FindBare(const MapSource& map, const Scenery& scenery, float density) {
    // The things get a paper of their own, without any ground, so that whatever is covered on it
    // comes from a blocking thing. `density` has to be that of the scenery's pictures, as it turns
    // their height from pixels into units below.
    Paper things(map.Width() * MapScale::Tile, map.Height() * MapScale::Tile, density);
    for (const auto& [thing, x, y] : map.Standing(scenery.Grounds(), scenery.Things())) {
        if (!thing->isBlocked) continue;
        const ThingBook::Picture& picture = scenery.Things().Look(*thing, 0);
        // The map's y goes up and the paper's goes down, so both the tile and the foot within it
        // are flipped.
        const Vec2 foot = Vec2{static_cast<float>(x), static_cast<float>(map.Height() - y)} * MapScale::Tile +
                          Vec2{thing->foot.x, -thing->foot.y};
        // Lay gets the upper left corner, while the picture's corner is its lower left one, so its
        // height is taken off: 40 pixels at a density of 0.25 are 160 units.
        things.Lay(picture.pixels, picture.width, picture.height,
                   foot + Vec2{picture.corner.x, -picture.corner.y - static_cast<float>(picture.height) / density});
    }
    // Comes after the last thing is laid, as it copies the pixels. A tile may thus also be covered
    // by a neighbour's picture.
    const Coverage covered(things);
    const MapTables tables(map, scenery.Grounds(), scenery.Things());
    Tiles bare;
    for (const auto& [thing, left, low] : map.Standing(scenery.Grounds(), scenery.Things())) {
        // Things one tile deep are passed over.
        for (int i = 0; i < thing->wide * thing->deep && thing->isBlocked && thing->deep > 1; i++) {
            // Counts through the footprint row by row: for a thing 3 wide, i = 4 is one tile to
            // the right and one up.
            const int x = left + i % thing->wide, y = low + i / thing->wide;
            const auto* ground = scenery.Grounds().Find(map.At(x, y).ground);
            // The ground itself must be one to walk on, so that it is the thing that closes the
            // tile. Holds also keeps the sampling below on the paper, for things that reach over
            // the edge of the map.
            if (map.Holds(x, y) && ground && !ground->isBlocked && !tables.IsFree(x, y) &&
                covered.Share(x, y, WholeTile) < LeastSeen)
                bare.emplace_back(x, y);
        }
    }
    return bare;
}

HiddenTiles::Tiles HiddenTiles::FindClosedGrass(const MapSource& map, const Scenery& scenery) {
    constexpr std::string_view Grass = "12345678";
    const MapTables tables(map, scenery.Grounds(), scenery.Things());
    // Takes in each patch that is met, open or not; the open ones are sorted out at the end.
    std::map<char, std::pair<int, int>> closed;
    std::set<char> open;
    for (int y = 0; y < map.Height(); y++) {
        for (int x = 0; x < map.Width(); x++) {
            const char patch = map.At(x, y).ground;
            if (Grass.find(patch) == Grass.npos) continue;
            // A patch is a sign, wherever its tiles lie. try_emplace keeps the first one met,
            // which is the leftmost of its lowest row.
            closed.try_emplace(patch, x, y);
            for (const auto& [fromX, fromY] : {std::pair{x + 1, y}, {x - 1, y}, {x, y + 1}, {x, y - 1}}) {
                // One neighbour from which somebody can step in opens the whole patch. Grass with
                // another sign counts as outside, too.
                if (map.Holds(fromX, fromY) && map.At(fromX, fromY).ground != patch && tables.IsFree(fromX, fromY) &&
                    tables.CanStep(fromX, fromY, x, y))
                    open.insert(patch);
            }
        }
    }
    Tiles tiles;
    for (const auto& [patch, tile] : closed) {
        if (!open.contains(patch)) tiles.push_back(tile);
    }
    return tiles;
}

HiddenTiles::Tiles HiddenTiles::FindShared(const MapSource& map, const Scenery& scenery) {
    std::set<std::pair<int, int>> taken;
    Tiles shared;
    for (const auto& [thing, left, low] : map.Standing(scenery.Grounds(), scenery.Things())) {
        for (int i = 0; i < thing->wide * thing->deep && thing->isBlocked; i++) {
            const std::pair tile{left + i % thing->wide, low + i / thing->wide};
            // insert tells whether the tile was new. A third thing on the same tile lists it once
            // more.
            if (!taken.insert(tile).second) shared.push_back(tile);
        }
    }
    return shared;
}

void AddHiddenTilesJob(JobList& jobs, const std::string& number) {
    constexpr float Small = 0.25f;
    const std::string file = "maps/" + number + "/map.txt";
    // Takes whatever reading the map has to say at this point and is then dropped. This first
    // reading serves the job's fingerprint; `make` reads the map again with the output that
    // counts.
    JobOutput unheard;
    ContentSource source(jobs.Content(), unheard);
    const MapSource map(source, file);
    jobs.Add({.name = "hidden tiles of map " + number,
              .sources = {file, "places/parts.json", "art/creatures/outlines.json"},
              .settings = Scenery(source, map, Small).Fingerprint(source, map),
              .make = [file, content = jobs.Content()](JobOutput& output) {
                  ContentSource own(content, output);
                  const MapSource painted(own, file);
                  // A map without tiles leaves nothing to paint or to search.
                  if (painted.Width() == 0) return;
                  const Scenery scenery(own, painted, Small);
                  // Gets the scenery's own grounds, on which FindOverlaid relies, and the same
                  // density as the scenery.
                  MapPainter painter(painted, scenery.Grounds(), scenery.Things(), Small, scenery.Details(own));
                  // Has to come before the searches, which look at what was painted.
                  painter.Paint();
                  for (const auto& [x, y] : HiddenTiles::Find(painted, scenery, painter.Top())) {
                      output.Fail("content/" + file, painted.LineOf(y),
                                  fmt::format("at {},{} something taller hides the hero", x, y));
                  }
                  for (const auto& [x, y] : HiddenTiles::FindRoofs(painted, scenery, painter.Top())) {
                      output.Fail("content/" + file, painted.LineOf(y),
                                  fmt::format("at {},{} the hero would stand on top of what is in front of him", x, y));
                  }
                  for (const auto& [x, y] : HiddenTiles::FindOverlaid(painted, scenery, painter)) {
                      output.Fail("content/" + file, painted.LineOf(y),
                                  fmt::format("the ground of {},{} lies under {}", x, y, painter.ShownOn(x, y).name));
                  }
                  // Passes the density with which the scenery above was made, as FindBare needs.
                  for (const auto& [x, y] : HiddenTiles::FindBare(painted, scenery, Small)) {
                      output.Fail("content/" + file, painted.LineOf(y),
                                  fmt::format("nobody can go to {},{}, but nothing is to be seen there", x, y));
                  }
                  for (const auto& [x, y] : HiddenTiles::FindClosedGrass(painted, scenery)) {
                      output.Fail("content/" + file, painted.LineOf(y),
                                  fmt::format("nobody can step into the tall grass at {},{}", x, y));
                  }
                  for (const auto& [x, y] : HiddenTiles::FindShared(painted, scenery)) {
                      output.Fail("content/" + file, painted.LineOf(y),
                                  fmt::format("on {},{} one thing stands inside another", x, y));
                  }
              }});
}
