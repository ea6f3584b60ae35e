#pragma once

// The packs that the content builder makes, for benchmarks of what the game does with them.
class PackedContent {
  public:
    // False when there are none.
    static bool Mount();
    // Every table, with the texts of one language; the first call loads them.
    static bool Load();
};
