#include "MapTables.h"

#include <functional>

#include "Text.h"

namespace {

constexpr int Free = -1, Blocked = 0;
constexpr int FirstGrass = 96;

}  // namespace

MapTables::MapTables(const MapSource& map, const GroundBook& grounds, const ThingBook& things)
    : map_(map), isFree_(static_cast<size_t>(map.Width()) * map.Height()) {
    for (int y = 0; y < map.Height(); y++) {
        for (int x = 0; x < map.Width(); x++) {
            const auto* ground = grounds.Find(map.At(x, y).ground);
            isFree_[Index(x, y)] = ground && !ground->isBlocked;
        }
    }
    for (int y = 0; y < map.Height(); y++) {
        for (int x = 0; x < map.Width(); x++) {
            if (const auto* thing = things.Find(map.At(x, y).thing)) Block(*thing, x, y);
        }
    }
    for (const auto& placed : map.Things()) {
        if (const auto* thing = things.Find(placed.thing)) Block(*thing, placed.x, placed.y);
    }
}

void MapTables::Block(const ThingBook::Thing& thing, int x, int y) {
    if (!thing.isBlocked) {
        // Bridges and steps lead over what would otherwise be in the way.
        if (thing.text["opens"].Bool()) {
            for (int i = 0; i < thing.wide * thing.deep; i++) {
                const int column = x + i % thing.wide, row = y + i / thing.wide;
                if (map_.Holds(column, row)) isFree_[Index(column, row)] = true;
            }
        }
        return;
    }
    const auto free = Text::Split(thing.free, ' ');
    for (int i = 0; i < thing.wide * thing.deep; i++) {
        const int dx = i % thing.wide, dy = i / thing.wide;
        const bool isLeftFree = std::ranges::find(free, fmt::format("{},{}", dx, dy)) != free.end();
        if (map_.Holds(x + dx, y + dy) && !isLeftFree) isFree_[Index(x + dx, y + dy)] = false;
    }
}

void MapTables::Write(const std::string& folder, JobOutput& output) const {
    const auto write = [&](const char* name, const std::function<int(int x, int y)>& value) {
        JsonWriter out;
        out.BeginObject().Key("DATA").BeginArray();
        for (int y = map_.Height() - 1; y >= 0; y--) {
            for (int x = 0; x < map_.Width(); x++) out.Value(value(x, y));
        }
        out.EndArray().EndObject();
        output.Add(fmt::format("{}{}.json", folder, name), out.Text());
    };
    const auto blockAt = [&](int x, int y) {
        const char sign = map_.At(x, y).ground;
        return sign >= '1' && sign <= '8' ? sign - '0' : 0;
    };
    write("collisions", [&](int x, int y) { return IsFree(x, y) ? Free : Blocked; });
    write("grasses", [&](int x, int y) { return blockAt(x, y) ? FirstGrass : 0; });
    write("grassblocks", blockAt);
    output.Add(folder + "meta.json", fmt::format("{{\"WIDTH\":{},\"HEIGHT\":{}}}", map_.Width(), map_.Height()));
}
