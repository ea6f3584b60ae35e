#pragma once

#include <memory>
#include <string>

#include "game/save/SaveData.h"
#include "tests/world/SmallWorld.h"

// A game in which every record holds something, for tests of what becomes of it.
class FullGame {
  public:
    // The tables that it needs. Load the world afterwards.
    static void Prepare(SmallWorld& world);
    static std::shared_ptr<SaveData> Make(int32_t slot = 1);

    static std::string Write(const SaveData& save);
    // With its error flags, if the bytes are damaged.
    static std::shared_ptr<SaveData> Read(std::string_view bytes);
};
