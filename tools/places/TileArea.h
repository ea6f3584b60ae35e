#pragma once

#include <optional>
#include <string_view>
#include <vector>

// A tile of a map, "4,7", or a rectangle of them, "4-6,7-8".
struct TileArea {
    struct Tile {
        int x = 0;
        int y = 0;
    };
    int left = 0;
    int right = 0;
    int low = 0;
    int high = 0;

    static std::optional<TileArea> Read(std::string_view text);
    // Row by row, from the lower left one on.
    std::vector<Tile> Tiles() const;
};
