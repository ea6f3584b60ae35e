#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "engine/core/Routine.h"
#include "game/core/Maps.h"
#include "game/foundation/assets/AssetDepotArt.h"
#include "game/map/MapData.h"

class ManagerMap;

// Brings the hero to another map. The new one is fetched and checked first; only when it is whole the old one goes and
// the game remembers the new place. The work is spread over frames, so that none is long.
class MapLoader {
  public:
    explicit MapLoader(ManagerMap& map) : map_(map) {}

    enum class Fallback { None, Checkpoint, NewGame };
    struct Request {
        int32_t mapID = 0;
        int32_t x = 0;
        int32_t y = 0;
        std::string direction;
        Fallback fallback = Fallback::None;  // what this place is, when the one that was asked for failed
        bool isWarp = false;                 // he comes out of a warpstone
        bool wasDamaged = false;             // the place that was asked for; the player is told on his arrival
    };
    // While one is under way, the latest other one follows.
    void Load(Request request);
    // The auto-save of an arrival is older than what happens there. This writes another once the hero is free.
    Routine SaveOnceQuiet() const;
    // The nearest tile of that map from which one can walk on; none when there is no such map.
    static std::optional<Maps::Place> FindFreePlace(Maps::Place wanted);

  private:
    struct Content {
        std::shared_ptr<AssetDepot::MapResources> resources;
        std::shared_ptr<const MapData> data;
    };
    Routine LoadAll();
    Routine LoadMapInternal(Request request);
    static Content Fetch(int32_t mapID);
    bool CanStand(const MapData& data, const Request& request) const;
    void FallBack(const Request& failed);
    void Stay();

    void RecordPlace(const Request& request) const;
    void GrantEverything() const;
    void SaveIfPossible() const;
    void LeaveMap();
    void FreeMemory() const;
    void EnterMap(const Content& content, const Request& request);
    void FinishMap(const Request& request);
    void ChooseLanguage() const;

    ManagerMap& map_;
    std::optional<Request> waiting_;
    std::shared_ptr<AssetDepot::MapResources> currentMapResources_;
};
