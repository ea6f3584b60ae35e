/*
 * Works out for each tile whether it is free, how high it lies and which tag it has, and writes
 * the game's tables from that. Grounds come first, then the things on them block or open tiles,
 * and marks come last, so that they overrule both. Heights aren't written themselves: CanStep
 * compares them, and EntryCode makes of it the sides from which a tile can be entered.
 */
#include "tools/places/MapTables.h"

#include <fmt/format.h>

#include <functional>

#include "engine/core/Numbers.h"
#include "engine/core/Text.h"

namespace {

constexpr int Free = -1, Blocked = 0;
constexpr int FirstGrass = 96;
constexpr int Ice = 6;    // as a tag
constexpr int Ramp = -1;  // as a height: leads to all others

// The game's codes for tiles that can only be entered from some sides: up 1, down 2, left 4, right 8.
constexpr int EntryCodes[16] = {Blocked, 481, 545, 485, 512, 609, 640, 613, 514, 642, 673, 677, 516, 646, 644, Free};

}  // namespace

MapTables::MapTables(const MapSource& map, const GroundBook& grounds, const ThingBook& things)
    : map_(map),
      isFree_(static_cast<size_t>(map.Width()) * map.Height()),
      heights_(isFree_.size()),
      tags_(isFree_.size()) {
    for (int y = 0; y < map.Height(); y++) {
        for (int x = 0; x < map.Width(); x++) {
            const auto [sign, thing, under] = map.At(x, y);
            const auto* ground = grounds.Find(sign);
            isFree_[Index(x, y)] = ground && !ground->isBlocked;
            tags_[Index(x, y)] = ground ? ground->tag : 0;
            int& height = heights_[Index(x, y)];
            // Several grounds may cover a tile. The highest counts, so 1 and 2 give 2, but a ramp
            // beats them and then stays.
            for (const auto& other : grounds.All()) {
                if (!other.Covers(sign, under) || height == Ramp) continue;
                height = other.isRamp ? Ramp : std::max(height, other.height);
            }
        }
    }
    for (const auto& [thing, x, y] : map.Standing(grounds, things)) Block(*thing, x, y);
    for (const MapSource::Mark& mark : map.Marks()) Apply(mark);
}

void MapTables::Apply(const MapSource::Mark& mark) {
    constexpr std::string_view Tag = "tag-";
    for (const auto [x, y] : mark.area.Tiles()) {
        if (!map_.Holds(x, y)) continue;
        if (mark.what.starts_with(Tag))
            tags_[Index(x, y)] = Numbers::IntOr(mark.what.substr(Tag.size()));
        else
            isFree_[Index(x, y)] = mark.what == "free";
    }
}

// Only the goal has to be free; the start isn't asked. Both have to be equally high, unless one of
// them is a ramp.
bool MapTables::CanStep(int x, int y, int toX, int toY) const {
    if (!IsFree(toX, toY)) return false;
    const int from = heights_[Index(x, y)], to = heights_[Index(toX, toY)];
    return from == to || from == Ramp || to == Ramp;
}

bool MapTables::IsOnSlide(int x, int y) const {
    // Free means that no free neighbour is kept out, so the step from the ice onto this tile needs
    // no check below.
    if (!map_.Holds(x, y) || EntryCode(x, y) != Free) return false;
    constexpr std::pair<int, int> Directions[] = {{0, 1}, {0, -1}, {-1, 0}, {1, 0}};
    return std::ranges::any_of(Directions, [&](const auto& step) {
        // For a step to the right onto 5,5 the ice is 4,5, and one has to be able to come onto it
        // from 3,5.
        const int iceX = x - step.first, iceY = y - step.second;
        const int fromX = iceX - step.first, fromY = iceY - step.second;
        return IsFree(fromX, fromY) && CanStep(fromX, fromY, iceX, iceY) && tags_[Index(iceX, iceY)] == Ice;
    });
}

int MapTables::EntryCode(int x, int y) const {
    if (!IsFree(x, y)) return Blocked;
    int sides = 0;
    const std::pair<int, int> neighbours[] = {{x, y + 1}, {x, y - 1}, {x - 1, y}, {x + 1, y}};
    for (int i = 0; i < 4; i++) {
        const auto [nextX, nextY] = neighbours[i];
        // A side from which nobody can come counts as open, so that it doesn't spoil Free. If only
        // the tile at y - 1 is free but lower, bit 2 is missing: 1 + 4 + 8 is 13, which gives 646.
        // The neighbours have to keep the order of these bits.
        if (!map_.Holds(nextX, nextY) || !IsFree(nextX, nextY) || CanStep(nextX, nextY, x, y)) sides |= 1 << i;
    }
    return EntryCodes[sides];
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
    // Tiles named here, like "1,0", stay as they were, which needn't be free.
    const auto free = Text::Split(thing.free, ' ');
    for (int i = 0; i < thing.wide * thing.deep; i++) {
        // Counted from the lower left corner: in a thing 3 wide, i 4 is one to the right and one
        // up.
        const int dx = i % thing.wide, dy = i / thing.wide;
        const bool isLeftFree = std::ranges::find(free, fmt::format("{},{}", dx, dy)) != free.end();
        if (map_.Holds(x + dx, y + dy) && !isLeftFree) isFree_[Index(x + dx, y + dy)] = false;
    }
}

void MapTables::Write(const std::string& folder, int grass, JobOutput& output) const {
    const auto write = [&](const char* name, const std::function<int(int x, int y)>& value) {
        JsonWriter out;
        out.BeginObject().Key("DATA").BeginArray();
        // The top row goes first, though y counts upwards.
        for (int y = map_.Height() - 1; y >= 0; y--) {
            for (int x = 0; x < map_.Width(); x++) out.Value(value(x, y));
        }
        out.EndArray().EndObject();
        output.Add(fmt::format("{}{}.json", folder, name), out.Text());
    };
    const auto blockAt = [&](int x, int y) {
        // Nobody hides where a rock stands in the grass.
        const char sign = map_.At(x, y).ground;
        return sign >= '1' && sign <= '8' && IsFree(x, y) ? sign - '0' : 0;
    };
    write("collisions", [&](int x, int y) { return EntryCode(x, y); });
    // Grass 1 gives 96 and grass 3 gives 98, whatever the tile's digit is; the digit itself goes
    // to "grassblocks".
    write("grasses", [&](int x, int y) { return blockAt(x, y) ? FirstGrass + grass - 1 : 0; });
    write("grassblocks", blockAt);
    write("tags", [&](int x, int y) { return tags_[Index(x, y)]; });
    output.Add(folder + "meta.json", fmt::format("{{\"WIDTH\":{},\"HEIGHT\":{}}}", map_.Width(), map_.Height()));
}
