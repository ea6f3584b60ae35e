#pragma once

#include <vector>

#include "game/data/DatabaseMonsters.h"

class Custom;

// The nine species from which a new hero chooses a first companion, one an element. The rules of a custom game can put
// others of the same elements in their places, always the same ones for the same seed.
class StarterOptions {
  public:
    explicit StarterOptions(const Custom& rules);

    DatabaseMonsters::List starters;
    bool isRandomized = false;

  private:
    void Randomize(const Custom& rules);
};
