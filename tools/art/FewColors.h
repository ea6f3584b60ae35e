#pragma once

#include <cstdint>
#include <vector>

// Draws a picture with at most 255 colours, chosen for it, so that it packs to a third. Pixels are multiplied by alpha;
// what is empty stays empty. Small pictures can do with fewer and pack even better. Where a neighbour's colour is as
// good as can be seen, it is taken again: long runs pack best.
void UseFewColors(std::vector<uint32_t>& pixels, int width, size_t most = 254);
