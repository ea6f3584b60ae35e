#pragma once

#include <optional>
#include <span>
#include <string_view>
#include <vector>

#include "game/map/MapGeometry.h"

class Entity;
class MapPet;
class MapPlayer;

// Whoever walks along with the hero unseen. For a scene he comes out from behind him, and afterwards he is gone there.
class MapCompanion {
  public:
    using Tile = MapGeometry::Step;

    MapCompanion(const MapPlayer& player, MapPet& pet) : player_(player), pet_(pet) {}

    // To that tile if it is near and the way is free, or else to one beside the hero.
    void ComeOut(Entity& companion, std::optional<Tile> wanted) const;
    void GoBack(Entity& companion) const;

  private:
    using Directions = std::span<const std::string_view>;
    using Way = std::vector<std::string_view>;

    Way FindWayOut(const Entity& hero, std::optional<Tile> wanted) const;
    // One or two steps, the second in one of the directions of `last`.
    Way FindWay(Tile from, Tile to, Directions first, Directions last, bool mayMovePet) const;

    const MapPlayer& player_;
    MapPet& pet_;
};
