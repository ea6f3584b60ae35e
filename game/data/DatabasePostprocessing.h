#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/Color.h"
#include "engine/core/Json.h"
#include "game/core/Table.h"

// The colours in which the maps are shown.
class DatabasePostprocessing {
  public:
    struct Profile {
        explicit Profile(const Json& json);
        float saturation = 0;
        float contrast = 0;
        float brightness = 0;
        float temperature = 0;
        Color tint;
        std::vector<int32_t> maps;
    };
    static const Table<std::string, Profile>& profiles;
    static inline const Profile* defaultProfile = nullptr;

    static void Initialize();
    // The default one for a map that no profile names.
    static const Profile* GetProfile(int32_t mapID);
};
