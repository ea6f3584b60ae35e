/*
 * Turns the text of an outline into a grid of signed distances, so that a lookup needs no walk
 * along the curve. The constructor reads the corners, rounds them into a closed line of short
 * edges and measures the distance from every grid point to it. At then blends the four samples
 * around a place, for four places at once, and takes the slopes from the same samples.
 */
#include "tools/art/Outline.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/core/Numbers.h"
#include "engine/core/Text.h"

namespace {

constexpr int CellsAlong = 110;
constexpr int StepsBetweenPoints = 10;

struct Corner {
    Vec2 place;
    bool isSharp = false;
};

// "0.5,1!" becomes a sharp corner at (0.5, 1). Pieces that are not two values around a comma are
// dropped, and so are the empty ones between double spaces.
std::vector<Corner> ReadCorners(std::string_view points) {
    std::vector<Corner> corners;
    for (std::string& piece : Text::Split(points, ' ')) {
        if (piece.empty()) continue;
        const bool isSharp = piece.back() == '!';
        if (isSharp) piece.pop_back();
        const auto numbers = Text::Split(piece, ',');
        if (numbers.size() == 2)
            corners.push_back({{Numbers::FloatOr(numbers[0]), Numbers::FloatOr(numbers[1])}, isSharp});
    }
    return corners;
}

// A corner is round because the curve leaves it in the direction of its neighbours; a sharp one is left straight for
// the next point.
std::vector<Vec2> Smooth(const std::vector<Corner>& corners) {
    std::vector<Vec2> line;
    const size_t count = corners.size();
    for (size_t i = 0; i < count; i++) {
        const Corner& a = corners[i];
        // The indices wrap around, so the last corner leads back to the first.
        const Corner& b = corners[(i + 1) % count];
        const Vec2 before = corners[(i + count - 1) % count].place;
        const Vec2 after = corners[(i + 2) % count].place;
        // Between two sharp corners both directions lie along the edge, which keeps it straight.
        const Vec2 leave = a.isSharp ? (b.place - a.place) * 0.5f : (b.place - before) * 0.5f;
        const Vec2 arrive = b.isSharp ? (b.place - a.place) * 0.5f : (after - a.place) * 0.5f;
        // Stops short of t = 1, because that place is the first point of the next stretch; four
        // corners give 40 points.
        for (int step = 0; step < StepsBetweenPoints; step++) {
            const float t = static_cast<float>(step) / StepsBetweenPoints;
            const float t2 = t * t;
            const float t3 = t2 * t;
            line.push_back(a.place * (2 * t3 - 3 * t2 + 1) + leave * (t3 - 2 * t2 + t) + b.place * (3 * t2 - 2 * t3) +
                           arrive * (t3 - t2));
        }
    }
    return line;
}

float SignedDistance(const std::vector<Vec2>& line, Vec2 place) {
    float nearest = std::numeric_limits<float>::max();
    bool isInside = false;
    // j trails i by one and starts at the last point, so the closing edge is measured too.
    for (size_t i = 0, j = line.size() - 1; i < line.size(); j = i++) {
        const Vec2 edge = line[j] - line[i];
        const Vec2 from = place - line[i];
        const float length = edge.x * edge.x + edge.y * edge.y;
        // The nearest place on the edge, held between its ends. An edge without length counts as
        // its one point.
        const float t = length > 0 ? std::clamp((from.x * edge.x + from.y * edge.y) / length, 0.0f, 1.0f) : 0;
        const Vec2 gap = from - edge * t;
        nearest = std::min(nearest, gap.x * gap.x + gap.y * gap.y);
        // Counts the edges that a ray toward greater x crosses; an odd number means inside. Since
        // only one side of the comparison includes equality, a ray through a shared point of two
        // edges doesn't count a single crossing twice.
        if ((line[i].y > place.y) != (line[j].y > place.y) &&
            place.x < (line[j].x - line[i].x) * (place.y - line[i].y) / (line[j].y - line[i].y) + line[i].x) {
            isInside = !isInside;
        }
    }
    return isInside ? std::sqrt(nearest) : -std::sqrt(nearest);
}

}  // namespace

Outline::Outline(std::string_view points) {
    const std::vector<Vec2> line = Smooth(ReadCorners(points));
    if (line.empty()) {
        // Two by two samples are the smallest grid that At can blend; all are -1, so every place
        // is outside.
        cells_ = {-1, -1, -1, -1};
        columns_ = rows_ = 2;
        return;
    }
    box_ = {line[0], line[0]};
    for (const Vec2 point : line) {
        box_.min = {std::min(box_.min.x, point.x), std::min(box_.min.y, point.y)};
        box_.max = {std::max(box_.max.x, point.x), std::max(box_.max.y, point.y)};
    }
    cellSize_ = std::max(box_.Size().x, box_.Size().y) / CellsAlong;
    // One more for the cell that the division cuts off, and one because n cells need n + 1
    // samples. A box of 110 by 55.5 has cells of size 1, 112 columns and 57 rows, whose last
    // samples lie at 111 and 56.
    columns_ = static_cast<int>(box_.Size().x / cellSize_) + 2;
    rows_ = static_cast<int>(box_.Size().y / cellSize_) + 2;
    cells_.resize(static_cast<size_t>(columns_) * rows_);
    for (int row = 0; row < rows_; row++) {
        for (int column = 0; column < columns_; column++) {
            const float depth =
                SignedDistance(line, box_.min + Vec2{static_cast<float>(column), static_cast<float>(row)} * cellSize_);
            cells_[static_cast<size_t>(row) * columns_ + column] = depth;
            deepest_ = std::max(deepest_, depth);
        }
    }
}

Outline::Depths Outline::At(Four placeX, Four placeY) const {
    const Four cellX = (placeX - box_.min.x) / cellSize_, cellY = (placeY - box_.min.y) / cellSize_;
    // The last column and row are left out, because the blend also reads the sample to the right
    // and the one above.
    const FourInts isInBox = (cellX >= 0) & (cellY >= 0) & (cellX < static_cast<float>(columns_ - 1)) &
                             (cellY < static_cast<float>(rows_ - 1));
    const Four outside = Four{} - 1;
    if (!IsAny(isInBox)) return {outside, Four{}, Four{}};
    // Lanes outside the box read cell 0, so that no index leaves the grid; their distance is
    // replaced by -1 at the end, but their slopes carry no meaning.
    const FourInts column = __builtin_convertvector(isInBox ? cellX : Four{}, FourInts);
    const FourInts row = __builtin_convertvector(isInBox ? cellY : Four{}, FourInts);
    const Four x = cellX - __builtin_convertvector(column, Four), y = cellY - __builtin_convertvector(row, Four);
    Four a, b, c, d;
    for (int i = 0; i < 4; i++) {
        const float* cell = &cells_[static_cast<size_t>(row[i]) * columns_ + column[i]];
        a[i] = cell[0];
        b[i] = cell[1];
        c[i] = cell[columns_];
        d[i] = cell[columns_ + 1];
    }
    // A cell position of 3.25 takes three quarters of column 3 and one quarter of column 4.
    const Four distance = (a * (1 - x) + b * x) * (1 - y) + (c * (1 - x) + d * x) * y;
    return {isInBox ? distance : outside, ((b - a) * (1 - y) + (d - c) * y) / cellSize_,
            ((c - a) * (1 - x) + (d - b) * x) / cellSize_};
}
