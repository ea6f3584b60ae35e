#pragma once

#include <functional>
#include <set>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/Json.h"
#include "tools/world/ItemBook.h"
#include "tools/world/SpeciesBook.h"

// Collects what people on the maps hand out, sell, make, play and lead to, and tells which items, skills, tunes and
// maps no player would ever meet. Species have their own ways: SpeciesSources.
class WaysIn {
  public:
    WaysIn(ContentSource& source, const SpeciesBook& species);

    // Of one map, as the game gets them.
    void AddEvents(int map, const Json& events);

    struct Stray {
        std::string file;
        int line = 0;
        std::string text;
    };
    std::vector<Stray> Missing(const std::set<int>& maps) const;

  private:
    void AddCommands(int map, const Json& commands);
    void AddVerb(int map, std::string_view line);
    void AddTrade(std::string_view id);
    void AddTunes(const Json& records);
    void FindItems(std::vector<Stray>& strays) const;
    void FindSkills(std::vector<Stray>& strays) const;
    void FindTunes(std::vector<Stray>& strays) const;
    void FindMaps(const std::set<int>& maps, std::vector<Stray>& strays) const;

    ContentSource& source_;
    const ItemBook allItems_;
    const SpeciesBook& allSpecies_;
    const Json tamers_, trades_, shops_, crafters_, quests_;
    std::set<std::string, std::less<>> items_;
    std::set<std::string, std::less<>> tunes_;
    std::set<std::pair<int, int>> doors_;  // from one map to another
};
