#pragma once

#include <array>
#include <cstdint>

// The maps that have rules of their own in the code.
namespace Maps {

struct Place {
    int32_t map = 0;
    int32_t x = 0;
    int32_t y = 0;
    bool operator==(const Place&) const = default;
};
constexpr Place NewGame{1, 10, 8};
constexpr Place AfterEpilogue{458, 12, 7};

constexpr int32_t CaptureTutorial = 12;
constexpr int32_t Elevator = 115;
constexpr int32_t Sky = 130;
constexpr int32_t FirstLaser = 197, LastLaser = 202;
constexpr int32_t VovisHome = 455;
constexpr int32_t FirstAbyssal = 477, LastAbyssal = 529;
constexpr std::array<int32_t, 3> Dark{481, 501, 502};
constexpr int32_t Last = 530;  // no checkpoint lies beyond it

constexpr bool IsAbyssal(int32_t map) {
    return map >= FirstAbyssal && map <= LastAbyssal;
}

}  // namespace Maps
