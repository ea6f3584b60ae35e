#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/Color.h"
#include "engine/core/Json.h"
#include "game/core/Table.h"
#include "game/data/SwitchGate.h"

// The settings of each map that its layers don't carry: music, weather, who stands where, where one wakes up again.
class DatabaseMaps {
  public:
    class Entry {
      public:
        // Music instead of the map's own while its switches hold. Whoever reads them takes the last.
        struct SmartAutoBGM : SwitchGate {
            explicit SmartAutoBGM(const Json& json);
            std::string file;
        };
        // Whether the game is saved on entry.
        struct Autosave : SwitchGate {
            using DisableCase = SwitchGate;

            Autosave() = default;
            explicit Autosave(const Json& json);
            bool possible = true;
            std::vector<DisableCase> disableCases;

            bool IsPossible(const StorySwitches& story) const;
        };
        struct Reposition : SwitchGate {
            explicit Reposition(const Json& json);
            int32_t entity = 0;
            int32_t x = 0;
            int32_t y = 0;
            std::string direction;
        };
        struct HeadIcon : SwitchGate {
            explicit HeadIcon(const Json& json);
            int32_t entity = 0;
            std::string icon;
            int32_t offsetX = 0;
            int32_t offsetY = 0;
        };
        // What the screen's fader stays like on entry.
        struct AutoFade : SwitchGate {
            explicit AutoFade(const Json& json);
            Color color;
        };
        struct Checkpoint : SwitchGate {
            Checkpoint(const Json& json, int32_t ownMap);
            int32_t x = 0;
            int32_t y = 0;
            int32_t targetMapID = 0;
        };

        int32_t id = 0;
        // Names of files and templates; each may be empty.
        std::string parallax;
        std::string autobgm;
        std::string background;  // of battles
        std::string liquid;
        std::string weather;
        int32_t place = 0;  // the line of its name among those of places ("other/banners"); 0: none
        // The lowest ones, below a room: the camera leaves them out. Below 0, it shows so many more, all dark, and
        // nobody who stands at the lower edge is hidden by words.
        int32_t darkRows = 0;
        bool arePetsAllowed = true;
        bool checkpointAllowed = true;
        Autosave autosave;
        std::vector<SmartAutoBGM> smartAutoBGMs;
        std::vector<Reposition> repositions;
        std::vector<HeadIcon> headIcons;
        std::vector<AutoFade> autoFades;
        std::vector<Checkpoint> checkpoints;

        // Both: the first one whose switches hold, or none.
        const Reposition* GetActiveRepositionData(int32_t entity, const StorySwitches& story) const;
        const Checkpoint* GetActiveCheckpoint(const StorySwitches& story) const;
        bool IsCave() const;
    };
    static const Table<int32_t, Entry>& data;

    static void Initialize();
    // A map that the table lacks gets a record with the usual settings.
    static const Entry& GetMap(int32_t mapID);
};
