#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "game/save/Party.h"

// Parties as people write them: "grubbo 12, pippo 14", the name of a tamer, or "random" for six of anyone at level 50
// ("random 20" at level 20), or "wild" for one who lives on the map. Tamers and wild ones are as strong as they would
// be in the current game.
class PartyText {
  public:
    static constexpr std::string_view Wild = "wild";

    static UnitPtr Make(const std::string& species, int32_t level);
    // None when nobody is meant; `problem` then says what can't be read.
    static std::shared_ptr<Party> Read(std::string_view text, std::string& problem);
    static std::shared_ptr<Party> MakeRandom(int32_t count, int32_t level);
    // "GRUBBO 12, PIPPO 14"
    static std::string Describe(const Party& party);
};
