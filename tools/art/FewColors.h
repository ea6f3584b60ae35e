#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

// Draws a picture with at most 255 colours, chosen for it, so that it packs to a third. Pixels are multiplied by alpha;
// what is empty stays empty. Small pictures can do with fewer and pack even better. Where a neighbour's colour is as
// good as can be seen, it is taken again: long runs pack best.
void UseFewColors(std::vector<uint32_t>& pixels, int width, size_t most = 254);

// The same for two pictures of one shape in different colours. Wherever the first one has a certain colour, the second
// one has a certain other, so that it can be kept as nothing but its colours.
void UseFewColors(std::vector<uint32_t>& pixels, std::vector<uint32_t>& dyed, int width);
