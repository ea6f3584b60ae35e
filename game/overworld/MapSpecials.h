#pragma once

#include <cstdint>

class ManagerMap;

// Maps on which something happens that no script of theirs tells: the first creature to be caught, the lift, the fall
// from the sky, places in the dark, and visions, where everything shimmers and stands still.
class MapSpecials {
  public:
    explicit MapSpecials(ManagerMap& map) : map_(map) {}

    void SpecialMapLoad(int32_t mapID);
    // Whether the map is shown as somebody remembers it.
    bool IsVision(int32_t mapID) const;
    // Nobody but the protected event does anything, and the hero only watches.
    void StartVisionEffect(int32_t protectedEntityID);

  private:
    void LoadElevator();
    void LoadSkyfall();
    void PrepareCaptureTutorial();

    ManagerMap& map_;
};
