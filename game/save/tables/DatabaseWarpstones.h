#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/Json.h"
#include "game/core/Table.h"

class SaveData;

// Where the warpstones lead.
class DatabaseWarpstones {
  public:
    class Location {
      public:
        // How the world map is moved and enlarged to show the place.
        struct Viewport {
            Viewport() = default;
            explicit Viewport(const Json& json);
            int32_t x = 0;
            int32_t y = 0;
            float zoom = 0;
        };

        explicit Location(const Json& json);

        int32_t nameLineNumber = 0;
        std::vector<int32_t> switches;
        int32_t mapID = 0;
        int32_t x = 0;
        int32_t y = 0;
        Viewport viewport;
        Viewport viewport_tablet;  // of which only the zoom counts
        std::string graphicName;
        bool hasTabletViewport = false;

        std::string GetLocalizedTitle() const;
        bool IsUnlocked(const SaveData& save) const;
    };
    static const Table<std::string, Location>& data;

    static void Initialize();
};
