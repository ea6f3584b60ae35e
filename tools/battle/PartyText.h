#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "Party.h"

// Parties as people write them: "grubbo 12, pippo 14", the name of a tamer, or "random" for six of anyone at level 50
// ("random 20" at level 20).
class PartyText {
  public:
    // None when nobody is meant; `problem` then says what can't be read.
    static std::shared_ptr<Party> Read(std::string_view text, std::string& problem);
    static std::shared_ptr<Party> MakeRandom(int32_t count, int32_t level);
    // "GRUBBO 12, PIPPO 14"
    static std::string Describe(const Party& party);
};
