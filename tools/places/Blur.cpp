/*
 * Blurs in place with a running sum, so that a wider reach costs hardly more per cell. The same
 * pass serves rows and columns: only the step between cells and the distance between lines change
 * places. Beyond the ends of a line its outermost cell is repeated.
 */
#include "tools/places/Blur.h"

#include <algorithm>
#include <cstddef>

void Blur(std::vector<float>& grid, int width, int height, int reach) {
    std::vector<float> line;
    const auto pass = [&](int count, int length, int step, int next) {
        line.resize(static_cast<size_t>(length));
        for (int i = 0; i < count; i++) {
            float* start = grid.data() + static_cast<ptrdiff_t>(i) * next;
            float sum = 0;
            const auto at = [&](int k) { return start[static_cast<ptrdiff_t>(std::clamp(k, 0, length - 1)) * step]; };
            for (int k = -reach; k <= reach; k++) sum += at(k);
            for (int k = 0; k < length; k++) {
                line[k] = sum / static_cast<float>(2 * reach + 1);
                // Moves the window on by one: a cell enters in front and the last one behind
                // leaves. Both have to be old values, so results wait in `line` until the whole
                // line is done.
                sum += at(k + reach + 1) - at(k - reach);
            }
            for (int k = 0; k < length; k++) start[static_cast<ptrdiff_t>(k) * step] = line[k];
        }
    };
    pass(height, width, 1, width);
    pass(width, height, width, 1);
}
