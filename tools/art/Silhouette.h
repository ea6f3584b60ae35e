#pragma once

#include <bitset>
#include <filesystem>
#include <vector>

#include "tools/art/CreatureArt.h"

// A creature in black, as large as its square allows: what a player knows it by at a glance.
class Silhouette {
  public:
    static constexpr int Size = 104;

    // Two species of different families, and how much of the area that either covers is covered by both.
    struct Pair {
        const CreatureArt::Creature* one;
        const CreatureArt::Creature* other;
        float shared;
    };

    // Each creature's picture in a square of that size, pixels multiplied by alpha.
    static std::vector<std::vector<uint32_t>> DrawAll(const CreatureArt& art);
    // Pairs of which players could take one for the other, the closest first. First stages are met side by side all the
    // time, and are held to more.
    static std::vector<Pair> FindClose(const CreatureArt& art, const std::vector<std::vector<uint32_t>>& pictures);

  private:
    explicit Silhouette(const std::vector<uint32_t>& picture);
    float Shared(const Silhouette& other) const;

    std::bitset<static_cast<size_t>(Size) * Size> covered_;
};
