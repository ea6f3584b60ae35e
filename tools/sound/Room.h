#pragma once

#include <array>
#include <cstddef>
#include <vector>

// What comes back from the walls of a room.
class Room {
  public:
    // `size` 0..1 is how long it rings on, `softness` 0..1 how much the walls swallow of high tones.
    Room(int rate, float size, float softness);

    // Left and right, without the sound itself.
    std::array<float, 2> Step(float left, float right);

  private:
    // A long way between two walls.
    struct Way {
        std::vector<float> line;
        size_t at = 0;
        float dulled = 0;
    };
    // A rough wall, which scatters what it throws back.
    struct Wall {
        std::vector<float> line;
        size_t at = 0;
    };
    struct Side {
        std::array<Way, 8> ways;
        std::array<Wall, 4> walls;
    };
    float StepSide(Side& side, float input) const;

    std::array<Side, 2> sides_;
    float return_;
    float softness_;
};
