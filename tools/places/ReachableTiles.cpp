/*
 * Marks the tiles one can walk to, by flooding the map from a start in steps to the four sides
 * that the tables allow. Each further start adds to the same marks, and `LeadBefore` asks them
 * about a tile's neighbours.
 */
#include "tools/places/ReachableTiles.h"

#include <utility>

#include "tools/places/MapTables.h"

ReachableTiles::ReachableTiles(const MapSource& map, const MapTables& tables)
    : map_(map), tables_(tables), isReached_(static_cast<size_t>(map.Width()) * map.Height()) {}

void ReachableTiles::AddFrom(int x, int y) {
    std::vector<std::pair<int, int>> open;
    const auto reach = [&](int toX, int toY) {
        // Tiles are marked as they are put on the list, so none is put there twice and the loop
        // ends.
        if (Holds(toX, toY)) return;
        isReached_[Index(toX, toY)] = true;
        open.emplace_back(toX, toY);
    };
    reach(x, y);
    while (!open.empty()) {
        const auto [fromX, fromY] = open.back();
        open.pop_back();
        for (const auto& [dx, dy] : {std::pair{1, 0}, {-1, 0}, {0, 1}, {0, -1}}) {
            if (tables_.CanStep(fromX, fromY, fromX + dx, fromY + dy)) reach(fromX + dx, fromY + dy);
        }
    }
}

bool ReachableTiles::LeadBefore(int x, int y) const {
    return Holds(x + 1, y) || Holds(x - 1, y) || Holds(x, y + 1) || Holds(x, y - 1);
}
