/*
 * Finds ways on two scales: the first move towards a goal on the present map, and the next map to
 * enter on the way to a distant one. The constructor takes down which tiles are occupied, which
 * start an event and which lead to another map, and the search on the map relies on these notes.
 * They don't follow later changes, so a finder should be made anew when events move or switches
 * change. The search between maps needs no finder and reads the maps' own data instead.
 */
#include "game/showcase/steps/WayFinder.h"

#include <algorithm>
#include <deque>
#include <map>
#include <queue>

#include "game/core/Loader.h"
#include "game/foundation/assets/AssetDepotArt.h"
#include "game/map/CollisionChecker.h"
#include "game/map/MapGeometry.h"
#include "game/overworld/ManagerMap.h"
#include "game/save/SaveData.h"

namespace {

constexpr std::string_view Directions[] = {"up", "right", "down", "left"};
// A trigger costs as much as 200 moves, so a detour is taken up to about that length, but a
// trigger that blocks the only way is still crossed.
constexpr int32_t StepsWorthATrigger = 200;

bool Hold(const std::vector<SwitchCondition>& conditions) {
    // A list without conditions holds.
    return std::ranges::all_of(conditions, [](auto it) { return SaveData::current->GetSwitch(it.id) == it.value; });
}

// Where commands take the hero without asking him; 0 when he stays.
int32_t DestinationOf(const EventCommand::List& commands) {
    // The first transfer found decides, also one nested in a block or branch. Of a branch, only
    // the side that applies under the present switches is followed.
    if (commands == nullptr) return 0;
    for (const EventCommand& command : *commands) {
        int32_t map = 0;
        if (const auto* transfer = std::get_if<EventCommand::Transfer>(&command.what)) map = transfer->map;
        if (const auto* block = std::get_if<EventCommand::CommandBlock>(&command.what))
            map = DestinationOf(block->actions);
        if (const auto* branch = std::get_if<EventCommand::ConditionalBranch>(&command.what))
            map = DestinationOf(Hold(branch->conditions) ? branch->whenTrue : branch->whenFalse);
        if (map != 0) return map;
    }
    return 0;
}

std::shared_ptr<const MapData> ReadMap(int32_t mapID) {
    const auto files = AssetDepot::RetrieveMap(mapID);
    if (files == nullptr) return nullptr;
    const auto read = Loader::JSONFromTextAsset;
    std::vector<std::string> findings;
    return MapData::Read({read(files->meta), read(files->collisions), read(files->grasses), read(files->grassblocks),
                          Json(), read(files->events)},
                         findings);
}

std::vector<int32_t> MapsBehindDoors(int32_t mapID) {
    static std::map<int32_t, std::shared_ptr<const MapData>> known;
    // Maps are read once and kept until the program ends; one that has no files is remembered as
    // null and not asked for again. Pages are still chosen at every call, because the switches may
    // have changed.
    if (!known.contains(mapID)) known[mapID] = ReadMap(mapID);
    std::vector<int32_t> maps;
    if (known[mapID] == nullptr) return maps;
    for (const EventScript& event : known[mapID]->events) {
        // Only the first page whose conditions hold counts. If that one isn't started by
        // collision, the event is no door, even if a later page would be.
        const auto page = std::ranges::find_if(event.pages, Hold, &EventPage::conditions);
        if (page == event.pages.end() || page->trigger != EventPage::Trigger::Collision) continue;
        if (const int32_t behind = DestinationOf(page->commands)) maps.push_back(behind);
    }
    return maps;
}

}  // namespace

WayFinder::WayFinder(const ManagerMap& map)
    : map_(map), tiles_(static_cast<size_t>(map.stage->data->width) * map.stage->data->height) {
    for (const Ref<Entity>& event : map.entities.All()) {
        if (!event || !event->IsActiveEvent() || !map.stage->data->collisions.Holds(event->x, event->y)) continue;
        // An event reaches sideways along its row: at x 5 with a reach of 1 it covers 4 to 6. A
        // tile taken by one event stays taken when another one covers it too.
        for (int32_t x = event->x - event->reach; x <= event->x + event->reach; ++x) {
            if (!map.stage->data->collisions.Holds(x, event->y)) continue;
            Tile& covered = tiles_[IndexOf(x, event->y)];
            covered.isTaken = covered.isTaken || map.entities.EventCollisionAt(x, event->y);
        }
        Tile& tile = tiles_[IndexOf(event->x, event->y)];
        // Where several collision events share a tile, the first one decides what lies behind it.
        if (event->GetTrigger() != EventPage::Trigger::Collision || tile.startsSomething) continue;
        tile.startsSomething = true;
        tile.mapBehind = DestinationOf(event->currentEventPage->commands);
    }
}

// Row by row: on a map 20 wide, x 3 and y 2 give 43. The tile must lie on the map, which callers
// check with Holds.
size_t WayFinder::IndexOf(int32_t x, int32_t y) const {
    return static_cast<size_t>(y) * map_.stage->data->width + x;
}

int32_t WayFinder::MapBehind(int32_t x, int32_t y) const {
    return map_.stage->data->collisions.Holds(x, y) ? tiles_[IndexOf(x, y)].mapBehind : 0;
}

// A blocked move ends where it began, which is how callers recognise it; the tile it was aimed at
// is still told. On ice the end lies further on: from x 4 to the right with a slide of 3, the move
// goes to 5 and ends at 8.
WayFinder::Move WayFinder::Try(int32_t x, int32_t y, std::string_view direction) const {
    const MapGeometry::Step step = MapGeometry::StepTowards(direction);
    Move move{x, y, x + step.x, y + step.y, x, y, direction};
    const TileGrid& walls = map_.stage->data->collisions;
    // The check for the map's edge has to come first, since the ones after it look up the tile.
    if (!walls.Holds(move.toX, move.toY) || tiles_[IndexOf(move.toX, move.toY)].isTaken ||
        !CollisionChecker::Verify(direction, walls.At(move.toX, move.toY), move.toX, move.toY) ||
        !map_.player.UnderwaterLaserCollisionCheck(direction, x, y))
        return move;
    const int32_t slide = map_.player.CountIce(direction, move.toX, move.toY);
    move.endX = move.toX + step.x * slide;
    move.endY = move.toY + step.y * slide;
    return move;
}

// A search by rising cost from the hero's tile. Every place carries the first move of its way, so
// the answer is known at once without walking back. None is returned when no move meets the goal.
std::optional<WayFinder::Move> WayFinder::FirstMove(int32_t x, int32_t y, const Goal& isLast) const {
    struct Place {
        int32_t cost, order, x, y;
        std::optional<Move> first;
        // Turned round, because the queue gives out its largest element first. Among equal costs
        // the place that was added earlier wins, which keeps the result the same from run to run.
        bool operator<(const Place& other) const { return std::tie(cost, order) > std::tie(other.cost, other.order); }
    };
    std::priority_queue<Place> open;
    std::vector<bool> isSeen(tiles_.size());
    int32_t order = 0;
    if (map_.stage->data->collisions.Holds(x, y)) open.push({0, 0, x, y, std::nullopt});
    while (!open.empty()) {
        const Place place = open.top();
        open.pop();
        // A tile can wait in the queue several times at different costs. The first one taken out
        // is the cheapest, so later ones are dropped.
        if (isSeen[IndexOf(place.x, place.y)]) continue;
        isSeen[IndexOf(place.x, place.y)] = true;
        for (const std::string_view direction : Directions) {
            const Move move = Try(place.x, place.y, direction);
            // The goal is asked before the move is judged, so a blocked move can meet it too, such
            // as one against an occupied tile. At the starting place there is no first move yet,
            // and this one is it.
            if (isLast(move)) return place.first.value_or(move);
            // A door can thus be a goal, but no way leads on through it, since the hero would
            // leave the map.
            if ((move.endX == move.x && move.endY == move.y) || MapBehind(move.toX, move.toY) != 0) continue;
            // A slide costs as much as a single step, however far it goes.
            const int32_t cost = tiles_[IndexOf(move.toX, move.toY)].startsSomething ? StepsWorthATrigger : 1;
            open.push({place.cost + cost, ++order, move.endX, move.endY, place.first.value_or(move)});
        }
    }
    return std::nullopt;
}

// A breadth-first search, so the way passes through as few maps as possible. If doors lead from 1
// to 2 and from 2 to 5, going from 1 to 5 gives 2. The result is 0 when there is no way, and also
// when both maps are the same.
int32_t WayFinder::NextMap(int32_t from, int32_t to) {
    std::map<int32_t, int32_t> firstOnTheWay{{from, 0}};
    for (std::deque<int32_t> open{from}; !open.empty(); open.pop_front()) {
        const int32_t map = open.front();
        for (const int32_t next : MapsBehindDoors(map)) {
            // A map next to the start is its own first map; those further on inherit it from the
            // map before. One that is already noted keeps its shorter way.
            if (!firstOnTheWay.try_emplace(next, map == from ? next : firstOnTheWay[map]).second) continue;
            if (next == to) return firstOnTheWay[next];
            open.push_back(next);
        }
    }
    return 0;
}
