#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string_view>
#include <vector>

class ManagerMap;

// Finds the hero's way as a player sees it: round walls and people, down ledges, over ice, and from door to door.
class WayFinder {
  public:
    // A step from a tile, or a push against what stands on the next one.
    struct Move {
        int32_t x = 0, y = 0;        // where it begins
        int32_t toX = 0, toY = 0;    // the next tile
        int32_t endX = 0, endY = 0;  // where he comes to rest: behind ice, or where he began when the way is barred
        std::string_view direction;
    };
    using Goal = std::function<bool(const Move& move)>;

    explicit WayFinder(const ManagerMap& map);

    // The first move of the shortest way from a tile that ends with a wanted move; none when there is no such way. No
    // way leads through a door, and none over a tile that starts something if there is another.
    std::optional<Move> FirstMove(int32_t x, int32_t y, const Goal& isLast) const;
    // Where the door on a tile leads now; 0 when there is none.
    int32_t MapBehind(int32_t x, int32_t y) const;

    // The map to enter next on the way with the fewest doors, as the story's switches stand; 0 when none leads there.
    static int32_t NextMap(int32_t from, int32_t to);

  private:
    struct Tile {
        bool isTaken = false;
        bool startsSomething = false;
        int32_t mapBehind = 0;
    };
    Move Try(int32_t x, int32_t y, std::string_view direction) const;
    size_t IndexOf(int32_t x, int32_t y) const;

    const ManagerMap& map_;
    std::vector<Tile> tiles_;
};
