/*
 * Tells whether a tile is frozen water by finding its rectangle in a fixed table and asking the
 * current save for that rectangle's switch.
 */
#include "game/save/FrozenBridges.h"

#include <algorithm>
#include <iterator>

#include "game/save/SaveData.h"

namespace {

// A rectangle of tiles, borders included.
struct Bridge {
    int32_t map;
    int32_t left, right;
    int32_t bottom, top;
    int32_t frozenBy;
};
constexpr Bridge Bridges[] = {
    {181, 17, 24, 10, 12, 308}, {182, 7, 8, 9, 12, 647},  {182, 14, 21, 5, 6, 648},   {182, 14, 19, 20, 22, 649},
    {214, 37, 38, 13, 17, 309}, {214, 2, 3, 13, 17, 645}, {235, 12, 14, 10, 13, 646}, {242, 18, 20, 5, 8, 643},
    {251, 5, 7, 16, 19, 641},   {272, 16, 18, 6, 9, 639}, {272, 6, 12, 2, 3, 640},    {346, 6, 14, 6, 7, 635},
    {347, 12, 14, 6, 12, 636},  {372, 6, 7, 4, 8, 637},   {372, 13, 14, 4, 8, 638},
};

}  // namespace

bool FrozenBridges::HasBridge(int32_t mapID, int32_t x, int32_t y) {
    // Only the first match is asked for its switch, so rectangles of one map must not overlap. On
    // map 182, tile (15, 6) depends on switch 648, while (15, 7) lies in no rectangle.
    const auto found = std::ranges::find_if(Bridges, [=](const Bridge& bridge) {
        return bridge.map == mapID && x >= bridge.left && x <= bridge.right && y >= bridge.bottom && y <= bridge.top;
    });
    return found != std::end(Bridges) && SaveData::current && SaveData::current->GetSwitch(found->frozenBy);
}
