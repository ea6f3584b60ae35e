#pragma once

#include <set>
#include <string_view>
#include <utility>
#include <vector>

#include "tools/world/SpeciesBook.h"

// Collects the ways in which a player comes by species, to tell which ones can't be had.
class SpeciesSources {
  public:
    // `switches`: those that the story can turn on.
    SpeciesSources(const SpeciesBook& book, std::set<int32_t> switches) : book_(book), switches_(std::move(switches)) {}

    // A block of grass brings the earlier stages of those in it, and the rare ones who visit its map once their
    // switches are on.
    void AddGrass(int map, const Json& names);
    // A line of a map's script: a battle in which one may catch, a trade, a gift.
    void AddVerb(std::string_view line, const Json& tamers, const Json& trades);
    void AddTrade(const Json& trade);

    std::vector<const Species*> Missing() const;

  private:
    enum class Stages { FromThisOn, All };
    void Add(std::string_view id, Stages stages);

    const SpeciesBook& book_;
    std::set<int32_t> switches_;
    std::set<const Species*> had_;
};
