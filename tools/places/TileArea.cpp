/*
 * Reads a tile or a rectangle of tiles from text and lists the tiles in it; both ends of a range
 * belong to it.
 */
#include "tools/places/TileArea.h"

#include "engine/core/Numbers.h"

namespace {

bool ReadRange(std::string_view text, int& from, int& to) {
    const size_t dash = text.find('-');
    from = Numbers::IntOr(text.substr(0, dash), -1);
    to = dash == text.npos ? from : Numbers::IntOr(text.substr(dash + 1), -1);
    // The fallback -1 makes an unreadable number fail here, and a range that runs backwards, like
    // "6-4", fails as well.
    return from >= 0 && to >= from;
}

}  // namespace

std::optional<TileArea> TileArea::Read(std::string_view text) {
    TileArea area;
    const size_t comma = text.find(',');
    if (comma == text.npos || !ReadRange(text.substr(0, comma), area.left, area.right) ||
        !ReadRange(text.substr(comma + 1), area.low, area.high)) {
        return std::nullopt;
    }
    return area;
}

std::vector<TileArea::Tile> TileArea::Tiles() const {
    std::vector<Tile> tiles;
    for (int y = low; y <= high; y++) {
        for (int x = left; x <= right; x++) tiles.push_back({x, y});
    }
    return tiles;
}
