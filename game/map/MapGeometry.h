#pragma once

#include <cstdint>
#include <string_view>

#include "engine/core/Vec2.h"

// Where things stand on a map: tiles are counted from the lower left corner, y grows upwards, and directions are words,
// as saves and scripts write them.
struct MapGeometry {
    static constexpr float TileSize = 64;
    // So much bare ground hangs on below a map's picture, to go on with where one sees past its lower edge.
    static constexpr int32_t GroundBelow = 48;

    struct Step {
        int32_t x = 0;
        int32_t y = 0;
        bool operator==(const Step&) const = default;
    };
    // One tile towards a direction; none for any other word.
    static constexpr Step StepTowards(std::string_view direction) {
        if (direction == "down") return {0, -1};
        if (direction == "up") return {0, 1};
        if (direction == "left") return {-1, 0};
        if (direction == "right") return {1, 0};
        return {};
    }
    // The tile beside another.
    static constexpr Step Next(Step tile, std::string_view direction) {
        const Step step = StepTowards(direction);
        return {tile.x + step.x, tile.y + step.y};
    }
    // Walkers' steps are written as keys of a number pad.
    static constexpr std::string_view DirectionOfKey(std::string_view key) {
        if (key == "2") return "down";
        if (key == "4") return "left";
        if (key == "6") return "right";
        if (key == "8") return "up";
        return "";
    }
    // From one tile towards another; sideways comes first. Nothing on the same tile.
    static constexpr std::string_view DirectionTo(int32_t fromX, int32_t fromY, int32_t toX, int32_t toY) {
        if (toX != fromX) return toX < fromX ? "left" : "right";
        if (toY != fromY) return toY < fromY ? "down" : "up";
        return "";
    }

    // Where somebody on a tile has his feet, and where its tall grass grows.
    static constexpr Vec2 FeetAt(int32_t x, int32_t y) { return {x * TileSize + TileSize / 2, y * TileSize - 16}; }
    static constexpr Vec2 GrassAt(int32_t x, int32_t y) { return {x * TileSize + TileSize / 2, y * TileSize}; }
};
