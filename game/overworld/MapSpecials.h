#pragma once

#include <cstdint>

#include "engine/core/Ref.h"

class MapCamera;
class MapEncounters;
class MapEntities;
class MapPicture;
class MapStage;

// Maps on which something happens that no script of theirs tells: the first creature to be caught, the lift, the fall
// from the sky, places in the dark, and visions, where everything shimmers and stands still.
class MapSpecials {
  public:
    MapSpecials(const Ref<MapStage>& stage, MapPicture& picture, MapEntities& entities, MapEncounters& encounters,
                MapCamera& camera)
        : stage_(stage), picture_(picture), entities_(entities), encounters_(encounters), camera_(camera) {}

    void SpecialMapLoad(int32_t mapID);
    // Whether the map is shown as somebody remembers it.
    bool IsVision(int32_t mapID) const;
    // Nobody but the protected event does anything, and the hero only watches.
    void StartVisionEffect(int32_t protectedEntityID);

  private:
    void LoadElevator();
    void LoadSkyfall();
    void PrepareCaptureTutorial();

    const Ref<MapStage>& stage_;
    MapPicture& picture_;
    MapEntities& entities_;
    MapEncounters& encounters_;
    MapCamera& camera_;
};
