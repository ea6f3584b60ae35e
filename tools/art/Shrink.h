#pragma once

#include <cstdint>
#include <vector>

// A smaller copy of a picture (pixels multiplied by alpha): each new pixel is the average of the area that it covers.
std::vector<uint32_t> Shrink(const std::vector<uint32_t>& pixels, int width, int height, int newWidth, int newHeight);
