/*
 * Decides where each exit of the maze leads. TakeAbyssalMagicMazeExit adds the exit to the path
 * kept in SaveData, and FindDestination looks for a known sequence in it before falling back to
 * the table of exits. Leaving for another map clears the visits.
 */
#include <algorithm>
#include <array>
#include <span>

#include "game/save/SaveData.h"

// The maze of map 520. Its twelve exits lead back into it, unless one takes the right ones in a row.

namespace {

using Destination = SaveData::MazeDestination;

constexpr int32_t Maze = 520;
constexpr int32_t ExitsOnASide = 3;

// Exit n stands at index n - 1, three exits to a side. Exit 8 is the one row that leads out of the
// maze.
constexpr std::array<Destination, 12> BehindExits = {{{Maze, 8, 1, "up"},
                                                      {Maze, 20, 1, "up"},
                                                      {Maze, 31, 1, "up"},
                                                      {Maze, 1, 30, "right"},
                                                      {Maze, 1, 20, "right"},
                                                      {Maze, 1, 10, "right"},
                                                      {Maze, 31, 39, "down"},
                                                      {517, 10, 15, "down"},
                                                      {Maze, 8, 39, "down"},
                                                      {Maze, 39, 10, "left"},
                                                      {Maze, 39, 20, "left"},
                                                      {Maze, 39, 30, "left"}}};
constexpr Destination WayOut = BehindExits[7];

constexpr int32_t AbyssalMagicMazeSequenceToNoxalynx[] = {5, 2, 5, 11, 2};
constexpr int32_t AbyssalMagicMazeSequenceToPrismel[] = {9, 4, 12, 3};
constexpr int32_t AbyssalMagicMazeSequenceToLab[] = {10, 3, 12, 6, 1};

bool IsExit(int32_t number) {
    return number >= 1 && number <= static_cast<int32_t>(BehindExits.size());
}

bool IsOnSameSide(int32_t exit, int32_t other) {
    // Exits 4, 5 and 6 all give 1. The range checks matter because division rounds towards 0:
    // number 0 would otherwise share a side with exit 1.
    return IsExit(exit) && IsExit(other) && (exit - 1) / ExitsOnASide == (other - 1) / ExitsOnASide;
}

// Whether the pattern was walked anywhere on the way.
template <class Agree = std::equal_to<>>
bool Contains(const std::vector<int32_t>& path, std::span<const int32_t> pattern, Agree agree = {}) {
    // The pattern has to be walked without a gap, but wrong exits before it do no harm.
    return std::search(path.begin(), path.end(), pattern.begin(), pattern.end(), agree) != path.end();
}

Destination FindDestination(const std::vector<int32_t>& path) {
    // Here only the sides count: 4, 1, 6, 12, 3 fits 5, 2, 5, 11, 2. The other two sequences need
    // the exact exits.
    if (Contains(path, AbyssalMagicMazeSequenceToNoxalynx, IsOnSameSide)) return {526, 10, 1, "up"};
    if (Contains(path, AbyssalMagicMazeSequenceToPrismel)) return {524, 12, 1, "up"};
    if (Contains(path, AbyssalMagicMazeSequenceToLab)) return {521, 11, 1, "up"};
    // The path can't be empty, as the caller has just added to it. A number outside 1 to 12 leads
    // out.
    return IsExit(path.back()) ? BehindExits[path.back() - 1] : WayOut;
}

}  // namespace

Destination SaveData::TakeAbyssalMagicMazeExit(int32_t exit) {
    temp_abyssalMagicMazePathSoFar.push_back(exit);
    const Destination destination = FindDestination(temp_abyssalMagicMazePathSoFar);
    // A finished sequence left in the path would match again at every later exit.
    if (destination.mapID != Maze) ClearAbyssalMagicMazeVisits();
    return destination;
}
