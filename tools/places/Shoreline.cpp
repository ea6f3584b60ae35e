/*
 * Rounds the outline of ground that is given in tiles, and answers how deep a place lies inside
 * it. The constructor does the heavy work: it samples the tiles into a finer grid of cells, blurs
 * that, adds the spots, cuts it at one half and measures each cell's distance to the cut. DepthAt
 * and CurvesAt only read the resulting depths, which are positive inside, negative outside and 0
 * at the shoreline. Places and depths are in map units, while the steps between work in cells.
 */
#include "tools/places/Shoreline.h"

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <cstdint>
#include <limits>
#include <unordered_map>

#include "tools/art/MapScale.h"
#include "tools/places/Blur.h"
#include "tools/places/Noise.h"

namespace {

constexpr int CellsPerTile = 16;
// Dividing by this leads from map units to cells, multiplying leads back.
constexpr int CellSize = MapScale::Tile / CellsPerTile;
constexpr int Margin = 2;                         // tiles around the map, so that outlines leave it without a bend
constexpr int CloseReach = 5, FlowingReach = 10;  // cells over which corners are rounded

using Grid = std::vector<float>;

// The squared distance to the nearest place where the grid holds 0, along one line (after Felzenszwalb and
// Huttenlocher: the lower envelope of parabolas).
void Spread(std::vector<float>& line, std::vector<int>& roots, std::vector<float>& borders, std::vector<float>& out) {
    const int count = static_cast<int>(line.size());
    int last = 0;
    roots[0] = 0;
    // No meeting point is as low as this, so the search below stops at the first root at the
    // latest, and `last` never falls below 0.
    borders[0] = -std::numeric_limits<float>::max();
    borders[1] = std::numeric_limits<float>::max();
    for (int i = 1; i < count; i++) {
        // Where the parabolas of i and of the root are equally high. With 0 at both cells 0 and 4
        // that is (16 - 0) / 8 = 2, halfway between them.
        const auto meet = [&](int root) {
            return (line[i] + static_cast<float>(i * i) - line[root] - static_cast<float>(root * root)) /
                   static_cast<float>(2 * (i - root));
        };
        // A root whose stretch would begin at or after this point is hidden by the new parabola,
        // so it is dropped and the one before it is tried.
        float at = meet(roots[last]);
        while (at <= borders[last]) at = meet(roots[--last]);
        roots[++last] = i;
        borders[last] = at;
        borders[last + 1] = std::numeric_limits<float>::max();
    }
    // The borders rise from left to right, so k never has to go back, and the largest number
    // behind the last border stops it there.
    for (int i = 0, k = 0; i < count; i++) {
        while (borders[k + 1] < static_cast<float>(i)) k++;
        const float gap = static_cast<float>(i - roots[k]);
        out[i] = gap * gap + line[roots[k]];
    }
}

// How far each cell lies from the nearest one that is not covered, in cells.
Grid DistanceInside(const std::vector<bool>& covered, int width, int height) {
    // Stands for "no end in sight". A real infinity would not do, as the meeting point of two
    // covered cells would then be infinity minus infinity. On a grid that is covered throughout,
    // this value remains, and its root is about 3162 cells.
    constexpr float Far = 1e7f;
    Grid grid(covered.size());
    for (size_t i = 0; i < grid.size(); i++) grid[i] = covered[i] ? Far : 0;
    const int longest = std::max(width, height);
    // Shared by both passes, hence sized for the longer side. The borders need one entry more than
    // the roots, for the end of the last stretch.
    std::vector<int> roots(longest + 1);
    std::vector<float> borders(longest + 2);
    const auto pass = [&](int count, int length, int step, int next) {
        std::vector<float> line(length), out(length);
        for (int i = 0; i < count; i++) {
            // `next` leads from one line to the following one, `step` from cell to cell within a
            // line.
            float* start = grid.data() + static_cast<ptrdiff_t>(i) * next;
            for (int k = 0; k < length; k++) line[k] = start[static_cast<ptrdiff_t>(k) * step];
            Spread(line, roots, borders, out);
            for (int k = 0; k < length; k++) start[static_cast<ptrdiff_t>(k) * step] = out[k];
        }
    };
    // Rows first, then columns on top of their results. The root has to wait until both are done,
    // because only squares add up: 3 across and 4 down give 9, then 9 + 16 = 25, and at last 5.
    pass(height, width, 1, width);
    pass(width, height, width, 1);
    for (float& value : grid) value = std::sqrt(value);
    return grid;
}

// What each tile counts for in a flowing outline: 1 where the ground lies, 0 elsewhere, and more or less than that
// where the wide blur would wash a narrow path or a small island away.
Grid WeighTiles(int columns, int rows, const Shoreline::Covers& covers) {
    // A tile at a straight edge keeps 0.62 + 0.19 = 0.81 of the ground, which is enough and
    // changes nothing. In a path one tile wide only 0.62 is left, so the first round raises its
    // weight by 0.08 to 1.08.
    constexpr float Shares[] = {0.19f, 0.62f, 0.19f};  // of three neighbouring tiles in the middle of the second
    constexpr float Safe = 0.7f;
    constexpr int Rounds = 8;
    Grid weights;
    for (int i = 0; i < columns * rows; i++) {
        weights.push_back(covers(static_cast<float>(i % columns), static_cast<float>(i / columns)) ? 1.0f : 0.0f);
    }
    const Grid plain = weights;
    for (int round = 0; round < Rounds; round++) {
        // All tiles of a round are judged by the same state, so that their order does not matter.
        const Grid before = weights;
        for (int i = 0; i < columns * rows; i++) {
            float blurred = 0;
            for (int near = 0; near < 9; near++) {
                const int x = std::clamp(i % columns + near % 3 - 1, 0, columns - 1);
                const int y = std::clamp(i / columns + near / 3 - 1, 0, rows - 1);
                blurred += Shares[near % 3] * Shares[near / 3] * before[y * columns + x];
            }
            // Ground is only ever raised and the rest only lowered. A gap of one tile between two
            // wide grounds gets 0.38, more than the 0.3 allowed, and sinks to -0.08.
            weights[i] += plain[i] > 0 ? std::max(Safe - blurred, 0.0f) : std::min(1 - Safe - blurred, 0.0f);
        }
    }
    return weights;
}

}  // namespace

Shoreline::Shoreline(int columns, int rows, const Covers& covers, float wobble, int seed, Course course,
                     const std::vector<Spot>& spots)
    : width_((columns + 2 * Margin) * CellsPerTile), height_((rows + 2 * Margin) * CellsPerTile) {
    const bool flows = course == Course::Flowing;
    const Grid weights = flows ? WeighTiles(columns, rows, covers) : Grid();
    const auto weightAt = [&](float column, float row) {
        // The weights are fixed for each tile, so the fraction is cut off here. Without flow,
        // `covers` gets the exact place and may tell parts of a tile apart.
        if (flows) return weights[static_cast<int>(row) * columns + static_cast<int>(column)];
        return covers(column, row) ? 1.0f : 0.0f;
    };
    Grid cover(static_cast<size_t>(width_) * height_);
    const auto tileAt = [](float cell, int count) {
        // Cells of the margin take the tile at the map's edge, which carries the ground on
        // outwards. Staying 0.01 below the count keeps the index within the last column or row.
        return std::clamp(cell / CellsPerTile - Margin, 0.0f, static_cast<float>(count) - 0.01f);
    };
    for (int y = 0; y < height_; y++) {
        for (int x = 0; x < width_; x++) {
            const float fx = static_cast<float>(x), fy = static_cast<float>(y);
            const float strayX = (Noise::Wide(fx / 19, fy / 19, seed) - 0.5f) * 2 * wobble / CellSize;
            // Another seed, or x and y would stray by the same amount and the outline would only
            // shift along the diagonal.
            const float strayY = (Noise::Wide(fx / 19, fy / 19, seed + 50) - 0.5f) * 2 * wobble / CellSize;
            cover[static_cast<size_t>(y) * width_ + x] =
                weightAt(tileAt(fx + strayX, columns), tileAt(fy + strayY, rows));
        }
    }
    for (int pass = 0; pass < 2; pass++) Blur(cover, width_, height_, flows ? FlowingReach : CloseReach);
    // After the blur, which would otherwise flatten small spots, and before the cut, so that they
    // become part of the outline.
    for (const Spot& spot : spots) AddSpot(spot, cover, width_);
    std::vector<bool> inside(cover.size()), outside(cover.size());
    for (size_t i = 0; i < cover.size(); i++) {
        inside[i] = cover[i] > 0.5f;
        outside[i] = !inside[i];
    }
    const Grid in = DistanceInside(inside, width_, height_);
    const Grid out = DistanceInside(outside, width_, height_);
    depths_.resize(cover.size());
    for (size_t i = 0; i < cover.size(); i++) {
        // Distances run between the middles of cells, so the two cells beside the cut both have 1.
        // Taking off the half gives 0.5 and -0.5, which puts depth 0 right between them.
        depths_[i] = (inside[i] ? in[i] - 0.5f : 0.5f - out[i]) * CellSize;
    }
    // The distances stem from a grid of plain yes and no, and blurring them a little evens out its
    // steps.
    Blur(depths_, width_, height_, 1);
    Blur(depths_, width_, height_, 1);
}

// Half as strong at its edge as the ground itself is, and gone at one and a half times its radius.
void Shoreline::AddSpot(const Spot& spot, std::vector<float>& cover, int width) {
    const Vec2 middle = spot.place / CellSize + Vec2{Margin * CellsPerTile, Margin * CellsPerTile};
    const float radius = spot.radius / CellSize;
    const int reach = static_cast<int>(1.5f * radius) + 1, height = static_cast<int>(cover.size()) / width;
    for (int y = static_cast<int>(middle.y) - reach; y <= static_cast<int>(middle.y) + reach; y++) {
        for (int x = static_cast<int>(middle.x) - reach; x <= static_cast<int>(middle.x) + reach; x++) {
            // A spot may lie partly or wholly beyond the grid.
            if (x < 0 || y < 0 || x >= width || y >= height) continue;
            const float far = (Vec2{static_cast<float>(x), static_cast<float>(y)} - middle).Length() / radius;
            // Full strength up to half the radius. It adds to what is there: where the cover is
            // 0.3 already, the cut moves out from one radius to 1.3.
            cover[static_cast<size_t>(y) * width + x] += std::clamp(1.5f - far, 0.0f, 1.0f);
        }
    }
}

float Shoreline::DepthAt(Vec2 place) const {
    // A cell's value belongs to its middle, hence the half. Place 0 comes to 31.5, halfway between
    // cells 31 and 32.
    const float x = place.x / CellSize + Margin * CellsPerTile - 0.5f;
    const float y = place.y / CellSize + Margin * CellsPerTile - 0.5f;
    // Leaves room for the neighbour to the right. Together with the clamped shares below, a place
    // outside the grid gets the value at its border.
    const int left = std::clamp(static_cast<int>(x), 0, width_ - 2);
    const int top = std::clamp(static_cast<int>(y), 0, height_ - 2);
    const float across = std::clamp(x - static_cast<float>(left), 0.0f, 1.0f);
    const float down = std::clamp(y - static_cast<float>(top), 0.0f, 1.0f);
    const float above = Cell(left, top) * (1 - across) + Cell(left + 1, top) * across;
    const float below = Cell(left, top + 1) * (1 - across) + Cell(left + 1, top + 1) * across;
    return above * (1 - down) + below * down;
}

// Marching squares: each square of four cells is crossed by no, one or two pieces of the curve, which are then linked.
std::vector<std::vector<Vec2>> Shoreline::CurvesAt(float depth) const {
    // A crossing lies on the edge between a cell and its right (0) or lower (1) neighbour.
    const auto edgeOf = [&](int x, int y, int way) { return (static_cast<int64_t>(y) * width_ + x) * 2 + way; };
    // The grid's border counts as outside, so that all curves close.
    const auto value = [&](int x, int y) {
        const bool isBorder = x == 0 || y == 0 || x == width_ - 1 || y == height_ - 1;
        return isBorder ? -1.0f : Cell(x, y) - depth;
    };
    // Leads from each crossing to the one that follows it. An edge is shared by two squares: the
    // curve enters through it in one and leaves through it in the other, so each edge is a key
    // only once.
    std::unordered_map<int64_t, int64_t> next;
    for (int y = 0; y + 1 < height_; y++) {
        for (int x = 0; x + 1 < width_; x++) {
            const bool a = value(x, y) > 0, b = value(x + 1, y) > 0, c = value(x + 1, y + 1) > 0,
                       d = value(x, y + 1) > 0;
            if (a == b && b == c && c == d) continue;
            const int64_t top = edgeOf(x, y, 0), right = edgeOf(x + 1, y, 1), bottom = edgeOf(x, y + 1, 0),
                          left = edgeOf(x, y, 1);
            // Walks with the inside on the left hand.
            const int kind = a | b << 1 | c << 2 | d << 3;
            // One bit for each corner inside: 1 upper left, 2 upper right, 4 lower right, 8 lower
            // left. With 3 the upper two are inside, and the walk from left to right has them on
            // its left. Outer outlines and holes thus run in opposite directions.
            switch (kind) {
                case 1:
                    next[left] = top;
                    break;
                case 2:
                    next[top] = right;
                    break;
                case 3:
                    next[left] = right;
                    break;
                case 4:
                    next[right] = bottom;
                    break;
                // Only two opposite corners are inside. Each is cut off by itself, here as in 10,
                // so that cells touching at a corner are not joined.
                case 5:
                    next[left] = top, next[right] = bottom;
                    break;
                case 6:
                    next[top] = bottom;
                    break;
                case 7:
                    next[left] = bottom;
                    break;
                case 8:
                    next[bottom] = left;
                    break;
                case 9:
                    next[bottom] = top;
                    break;
                case 10:
                    next[top] = right, next[bottom] = left;
                    break;
                case 11:
                    next[bottom] = right;
                    break;
                case 12:
                    next[right] = left;
                    break;
                case 13:
                    next[right] = top;
                    break;
                // Only 14 gets here, as 0 and 15 have been skipped above.
                default:
                    next[top] = left;
                    break;
            }
        }
    }
    const auto placeOf = [&](int64_t edge) {
        // Takes apart what edgeOf has put together.
        const int x = static_cast<int>(edge / 2 % width_), y = static_cast<int>(edge / 2 / width_);
        const bool isDown = edge % 2;
        const float from = value(x, y), to = isDown ? value(x, y + 1) : value(x + 1, y);
        // The point where the value reaches 0 on a straight line between the two cells: from 3 to
        // -1 it lies at 3 / 4 of the way.
        const float part = from == to ? 0.5f : from / (from - to);
        const float px = static_cast<float>(x) + (isDown ? 0 : part), py = static_cast<float>(y) + (isDown ? part : 0);
        return Vec2{(px + 0.5f - Margin * CellsPerTile) * CellSize, (py + 0.5f - Margin * CellsPerTile) * CellSize};
    };
    std::vector<std::vector<Vec2>> curves;
    while (!next.empty()) {
        std::vector<Vec2> curve;
        // The curves are closed, so it does not matter where one begins. Links are erased as they
        // are followed, and the walk ends when it comes back to its first edge.
        int64_t edge = next.begin()->first;
        for (auto found = next.find(edge); found != next.end(); found = next.find(edge)) {
            curve.push_back(placeOf(edge));
            edge = found->second;
            next.erase(found);
        }
        if (curve.size() > 3) curves.push_back(std::move(curve));
    }
    // The order must not depend on the table's own.
    std::sort(curves.begin(), curves.end(), [](const auto& one, const auto& other) {
        const auto least = [](const std::vector<Vec2>& curve) {
            const auto smaller = [](Vec2 a, Vec2 b) { return a.y != b.y ? a.y < b.y : a.x < b.x; };
            return *std::min_element(curve.begin(), curve.end(), smaller);
        };
        // Curves share no crossing, so their uppermost points, and the leftmost among those, can
        // rank them.
        const Vec2 a = least(one), b = least(other);
        return a.y != b.y ? a.y < b.y : a.x < b.x;
    });
    return curves;
}
