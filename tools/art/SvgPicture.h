#pragma once

#include <cstdint>
#include <string>
#include <vector>

// A vector drawing as pixels: multiplied by alpha, red lowest, rows from top to bottom.
struct SvgPicture {
    int width = 0;
    int height = 0;
    std::vector<uint32_t> pixels;

    // As large as the drawing says, one of its units to a pixel. Empty, with the reason, when it can't be drawn.
    static SvgPicture Draw(const std::string& svg, std::string& reason);
};
