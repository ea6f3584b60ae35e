/*
 * Tests whether players can get about on every map, in two stages. First, `Enter`, `Arrive` and
 * `EnterByTables` gather the places where somebody appears and store the usable ones as entries of
 * their maps. Then `Check` floods each map from its entries and looks for ways out, for people out
 * of reach and for furniture that answers in part. `Check` has to come last, since a map without
 * entries is reported and each further entry can bring more tiles within reach. A wrong target is
 * told where it was named, a fault of a map with that map.
 */
#include "tools/places/ReachCheck.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstdlib>
#include <set>
#include <string>
#include <string_view>
#include <utility>

#include "engine/core/Json.h"
#include "engine/core/Numbers.h"
#include "engine/core/Text.h"
#include "tools/places/ReachableTiles.h"
#include "tools/places/WakingPlaces.h"
#include "tools/world/ContentSource.h"

namespace {

// Not who comes by himself, nor a tile that only passes on to somebody.
bool WaitsToBeAsked(const Json& event) {
    // A single command that does more than pass on is enough to make the page count.
    const auto speaks = [](const Json& command) { return !command["TEXT"].Text().starts_with("pass_on,"); };
    const auto waits = [&](const Json& page) {
        // Kept under a name so that begin and end belong to the same list.
        const Json commands = page["COMMANDS"];
        return page["TRIGGER"].Text() == "ACTION" && page["FLAGS"].Text().find("vision") == std::string_view::npos &&
               std::any_of(commands.begin(), commands.end(), speaks);
    };
    const Json pages = event["PAGES"];
    return !event.Has("WALKER") && std::any_of(pages.begin(), pages.end(), waits);
}

// What starts by itself needs nobody to come.
bool HoldsPresent(const Json& part) {
    // The function runs on an event first and then, through the last line, on each of its pages.
    // An automatic page is left out, while the event's other pages still count.
    if (part["TRIGGER"].Text() == "automatic") return false;
    for (const Json& command : part["COMMANDS"]) {
        if (command["TYPE"].Text() != "NATIVE-CALL") continue;
        // One call can hold several commands, one on each line. The comma belongs to the name, so
        // "find," doesn't match a longer command that begins alike, and "rewardfound," needs its
        // own test.
        for (const std::string& line : Text::Split(command["TEXT"].Text(), '\n')) {
            if (line.starts_with("reward,") || line.starts_with("rewardfound,") || line.starts_with("find,"))
                return true;
        }
    }
    const Json pages = part["PAGES"];
    return std::any_of(pages.begin(), pages.end(), HoldsPresent);
}

// Doors in walls open when one pushes against them.
bool CanLeave(const CheckedMap& map, const Maps::Place& from) {
    // Starts afresh for this one place. Flooding from all entries together would hide a corner
    // without a way out behind another entry that has one.
    ReachableTiles tiles(map.source, map.tables);
    tiles.AddFrom(from.x, from.y);
    return std::ranges::any_of(map.exits, [&](const Maps::Place& exit) { return tiles.LeadBefore(exit.x, exit.y); });
}

// From every place where one appears there has to be a way out.
void CheckWays(const CheckedMap& map) {
    // Without entries the loop below has nothing to do, so this is the only finding here.
    if (map.entries.empty())
        map.findings.Fail(map.source.File(), 1, fmt::format("nothing leads to map {}", map.number));
    // Several doors may lead to the same tile; it is tried and reported once.
    std::set<std::pair<int, int>> tried;
    for (const Maps::Place& entry : map.entries) {
        if (!tried.emplace(entry.x, entry.y).second) continue;
        if (map.leavesByItself || CanLeave(map, entry)) continue;
        map.findings.Fail(map.source.File(), map.source.LineOf(entry.y),
                          fmt::format("from tile {},{} nobody can leave map {}", entry.x, entry.y, map.number));
    }
}

// Whoever has something to give or to say has to be within reach.
void CheckPeople(const CheckedMap& map) {
    ReachableTiles tiles(map.source, map.tables);
    for (const Maps::Place& entry : map.entries) tiles.AddFrom(entry.x, entry.y);
    const auto isNear = [&](const Json& event) { return tiles.LeadBefore(event["X"].Int(), event["Y"].Int()); };
    std::set<int> answered;  // lines of events, of which some have several tiles
    for (const Json& event : map.events) {
        // If a line of the script puts one speaker on three tiles, that makes three events with
        // the same line. One within reach answers for the other two.
        if (isNear(event)) answered.insert(map.script.OriginOf(event).line);
    }
    for (const auto& [id, event] : map.events.Members()) {
        if (isNear(event)) continue;
        // Presents are stricter than words: another tile of the same line doesn't excuse them, nor
        // does being fetched.
        if (HoldsPresent(event)) {
            map.Fail(event, "holds something, but nobody can get there");
        } else if (WaitsToBeAsked(event) && !map.fetched.contains(Numbers::IntOr(id)) &&
                   !answered.contains(map.script.OriginOf(event).line)) {
            map.Fail(event, "has something to say, but nobody can get there");
        }
    }
}

// Unlike `WaitsToBeAsked`, this also counts a tile that only passes on, because whoever pushes
// against it does get an answer.
bool Answers(const Json& event) {
    const Json pages = event["PAGES"];
    return std::any_of(pages.begin(), pages.end(), [](const Json& page) {
        return page["TRIGGER"].Text() == "ACTION" && page["COMMANDS"].Size() > 0;
    });
}

// Wide furniture that answers at one tile does so at the others as well. What is deeper, as houses are, has a front.
void CheckFurniture(const CheckedMap& map) {
    ReachableTiles tiles(map.source, map.tables);
    for (const Maps::Place& entry : map.entries) tiles.AddFrom(entry.x, entry.y);
    std::set<std::pair<int, int>> answering;
    for (const Json& event : map.events) {
        if (Answers(event)) answering.emplace(event["X"].Int(), event["Y"].Int());
    }
    for (const auto& placed : map.source.Things()) {
        const ThingBook::Thing* thing = map.scenery.Things().Find(placed.thing);
        // Leaves out unknown things, those one can walk over, flat ones and those deeper than one
        // tile. What remains fills a single row, so only x has to be walked below.
        if (thing == nullptr || !thing->isBlocked || thing->isFlat || thing->deep > 1) continue;
        int silent = 0, answers = 0;
        for (int x = placed.x; x < placed.x + thing->wide; x++) {
            // Only tiles that are blocked and can be approached matter; nobody notices silence at
            // the others.
            if (map.tables.IsFree(x, placed.y) || !tiles.LeadBefore(x, placed.y)) continue;
            ++(answering.contains({x, placed.y}) ? answers : silent);
        }
        // A counter three tiles wide with events on two of them has 2 answers and 1 silent tile,
        // and is reported. Furniture that is silent everywhere is fine.
        if (silent > 0 && answers > 0)
            map.findings.Fail(map.source.File(), placed.line,
                              fmt::format("\"{}\" answers at some of its tiles only", placed.thing));
    }
}

bool HasWarpstoneBeside(const CheckedMap& map, const Maps::Place& place) {
    return std::any_of(map.events.begin(), map.events.end(), [&](const Json& event) {
        // Two tiles to each side and diagonally, so anywhere in a square of 5 by 5 around the
        // place.
        return event["NAME"].Text() == "warpstone" && std::abs(event["X"].Int() - place.x) <= 2 &&
               std::abs(event["Y"].Int() - place.y) <= 2;
    });
}

// Whoever comes round beside a little light looks up to it, and sits down.
bool IsBesideLight(const CheckedMap& map, const Maps::Place& place) {
    const auto isLight = [&](int mostAside, int leastUp) {
        return std::any_of(map.events.begin(), map.events.end(), [&](const Json& event) {
            const int up = event["Y"].Int() - place.y;
            return event["NAME"].Text() == "shrine" && std::abs(event["X"].Int() - place.x) <= mostAside &&
                   up >= leastUp && up <= 1;
        });
    };
    // True if a light is among the nine tiles around the place, but none right above. For place
    // 5,5 a light at 6,6 gives true, one at 5,6 false, and no light near gives false as well.
    return isLight(1, -1) && !isLight(0, 1);
}

}  // namespace

void ReachCheck::Enter(const Maps::Place& place, const char* why, ScriptLine::Place from) {
    const auto map = maps_.find(place.map);
    if (map == maps_.end()) {
        // Only an existing map with a free tile gets an entry. The floods started in `Check` rely
        // on that, as `AddFrom` needs a free tile.
        findings_.Fail(from.file, from.line, fmt::format("there is no map {}, but {}", place.map, why));
    } else if (!map->second.tables.IsFree(place.x, place.y)) {
        findings_.Fail(from.file, from.line,
                       fmt::format("tile {},{} of map {} is not free, but {}", place.x, place.y, place.map, why));
    } else {
        map->second.entries.push_back(place);
    }
}

void ReachCheck::Arrive(const Maps::Place& place, const char* why, ScriptLine::Place from) {
    Enter(place, why, from);
    const auto map = maps_.find(place.map);
    // Looked at even if `Enter` has refused the tile, so one place can bring two findings.
    if (map != maps_.end() && FindWakingPlaces(map->second.events).contains({place.x, place.y}))
        findings_.Fail(
            from.file, from.line,
            fmt::format("at {},{} of map {} one hears that one has lost, but {}", place.x, place.y, place.map, why));
}

void ReachCheck::EnterByTables(ContentSource& content) {
    Enter(Maps::NewGame, "a new game begins", {"maps/1/map.txt", 1});
    constexpr std::string_view Stones = "data/warpstones.json", Checkpoints = "data/checkpoints.json";
    const Json stones = content.ReadJson(Stones);
    for (const Json& stone : stones) {
        const Maps::Place place{stone["map"].Int(), stone["x"].Int(), stone["y"].Int()};
        Arrive(place, "a warpstone leads there", {Stones, stone.Line()});
        if (const auto map = maps_.find(place.map); map != maps_.end() && !HasWarpstoneBeside(map->second, place))
            findings_.Fail(Stones, stone.Line(), fmt::format("no warpstone stands beside {},{}", place.x, place.y));
    }
    const Json points = content.ReadJson(Checkpoints);
    for (const auto& [number, map] : maps_) {
        // Each map needs its own key in the table, even if another map's points lead to it.
        if (!points.Has(std::to_string(number)))
            findings_.Fail(Checkpoints, 1, fmt::format("map {} has no checkpoint", number));
    }
    for (const auto& [number, list] : points.Members()) {
        for (const Json& point : list) {
            // A point under "7" lies on map 7, unless it names another map itself.
            const int map = point["override_map_target"].Int(Numbers::IntOr(number));
            const Maps::Place place{map, point["coords"][0].Int(), point["coords"][1].Int()};
            // Not `Arrive`: this is where one comes after losing, so hearing of it here is right.
            Enter(place, "one wakes up there", {Checkpoints, point.Line()});
            if (const auto found = maps_.find(map); found != maps_.end() && IsBesideLight(found->second, place))
                findings_.Fail(Checkpoints, point.Line(),
                               fmt::format("the little light isn't right above {},{}", place.x, place.y));
        }
    }
}

void ReachCheck::Check() {
    for (const auto& [number, map] : maps_) {
        CheckWays(map);
        CheckPeople(map);
        CheckFurniture(map);
    }
}
