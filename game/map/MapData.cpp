/*
 * Turns the texts of a map into one MapData, adding each problem to the findings. Bad sizes,
 * collisions or events give up the whole map, while bad tags or grasses are merely left out.
 */
#include "game/map/MapData.h"

#include <fmt/format.h>

#include "game/map/script/EventScriptReader.h"

namespace {

constexpr int32_t LargestSide = 1000;
constexpr int32_t BeforeFirstGrass = 95;

}  // namespace

std::shared_ptr<const MapData> MapData::Read(const Texts& texts, std::vector<std::string>& findings) {
    auto map = std::make_shared<MapData>();
    map->width = texts.meta["WIDTH"].Int();
    map->height = texts.meta["HEIGHT"].Int();
    const auto isSide = [](int32_t tiles) { return tiles > 0 && tiles <= LargestSide; };
    // Checked before the grids are made, as their size and the expected count of numbers come from
    // these two.
    if (!isSide(map->width) || !isSide(map->height)) {
        findings.push_back(fmt::format("a map can't have {} x {} tiles", map->width, map->height));
        return nullptr;
    }
    map->collisions = TileGrid(map->width, map->height, Blocked, Blocked);
    map->tags = TileGrid(map->width, map->height, 0, 0);
    if (!map->ReadGrid(texts.collisions, "collisions", map->collisions, findings)) return nullptr;
    if (texts.tags) map->ReadGrid(texts.tags, "tags", map->tags, findings);
    map->ReadGrasses(texts, findings);
    // Its doors are among them.
    if (!texts.events.IsObject()) {
        findings.push_back("it has no events");
        return nullptr;
    }
    map->events = EventScriptReader(findings).ReadAll(texts.events);
    return map;
}

// Rows are written from the top.
bool MapData::ReadGrid(const Json& text, const char* name, TileGrid& grid, std::vector<std::string>& findings) const {
    const Json data = text["DATA"];
    const size_t count = static_cast<size_t>(width) * height;
    // Checked before anything is written, so a failed grid keeps its initial values and y can't
    // fall below 0 in the loop. With 3 x 2 tiles the first number goes to (0, 1) and the fourth to
    // (0, 0).
    if (data.Size() != count) {
        findings.push_back(fmt::format("\"{}\" has {} numbers for {} tiles", name, data.Size(), count));
        return false;
    }
    int32_t x = 0, y = height - 1;
    for (const Json& value : data) {
        grid.Set(x, y, value.Int());
        if (++x == width) {
            x = 0;
            --y;
        }
    }
    return true;
}

void MapData::ReadGrasses(const Texts& texts, std::vector<std::string>& findings) {
    TileGrid types(width, height, 0, 0), blocks = types;
    if (!ReadGrid(texts.grasses, "grasses", types, findings)) return;
    if (!ReadGrid(texts.grassblocks, "grassblocks", blocks, findings)) return;
    for (int32_t y = height - 1; y >= 0; --y) {
        for (int32_t x = 0; x < width; ++x) {
            // Numbers up to 95 mean no grass; 96 becomes type 1, 97 type 2. The block is read only
            // where grass grows.
            const int32_t type = types.At(x, y) - BeforeFirstGrass;
            if (type > 0) grasses.push_back({x, y, type, blocks.At(x, y)});
        }
    }
}
