/*
 * Adds the echo of a room to a stream of samples. On each side, eight delays side by side feed
 * their echoes back into themselves, and four more in a row blur the sum. The delay lines carry
 * everything from one call of Step to the next, so samples must come in order.
 */
#include "tools/sound/Room.h"

#include <cstdint>

namespace {

// Lengths that have no common measure, in samples at 44100 a second, so that no tone rings out of the others.
constexpr std::array<int, 8> Ways{1116, 1188, 1277, 1356, 1422, 1491, 1557, 1617};
constexpr std::array<int, 4> Walls{556, 441, 341, 225};
constexpr int RightIsLonger = 23;
constexpr float InputLevel = 0.03f;

}  // namespace

// A size of 0 to 1 returns 0.7 to 0.98 of each echo, less than all, so that it dies away.
Room::Room(int rate, float size, float softness) : return_(0.7f + 0.28f * size), softness_(softness * 0.6f) {
    const auto length = [&](int samples, size_t side) {
        // At 32000 a second, the first way is 809 samples long on the left and, with 23 more, 826
        // on the right.
        return static_cast<size_t>((samples + RightIsLonger * static_cast<int>(side)) * static_cast<int64_t>(rate) /
                                   44100);
    };
    for (size_t side = 0; side < sides_.size(); side++) {
        for (size_t i = 0; i < Ways.size(); i++) sides_[side].ways[i].line.resize(length(Ways[i], side));
        for (size_t i = 0; i < Walls.size(); i++) sides_[side].walls[i].line.resize(length(Walls[i], side));
    }
}

float Room::StepSide(Side& side, float input) const {
    float sum = 0;
    for (Way& way : side.ways) {
        float& place = way.line[way.at];
        sum += place;
        way.dulled = place * (1 - softness_) + way.dulled * softness_;
        place = input + way.dulled * return_;
        if (++way.at == way.line.size()) way.at = 0;
    }
    for (Wall& wall : side.walls) {
        float& place = wall.line[wall.at];
        const float before = place;
        place = sum + before * 0.5f;
        sum = before - sum;
        if (++wall.at == wall.line.size()) wall.at = 0;
    }
    return sum;
}

std::array<float, 2> Room::Step(float left, float right) {
    const float input = (left + right) * InputLevel;
    return {StepSide(sides_[0], input), StepSide(sides_[1], input)};
}
