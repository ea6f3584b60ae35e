#pragma once

#include <cstdint>
#include <vector>

// Draws a picture with at most 255 colours, chosen for it, so that it packs to a third. Pixels are multiplied by alpha;
// what is empty stays empty. Small pictures can do with fewer and pack even better.
void UseFewColors(std::vector<uint32_t>& pixels, size_t most = 254);
