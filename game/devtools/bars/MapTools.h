#pragma once

#include "engine/core/Ref.h"
#include "game/overworld/MapDeveloperHooks.h"

class UITextInput;

// What developers can do on the map with keys: those of the console, the chords of DEBUG_ALLOW_SHORTCUTS, and the
// stepping from map to map of DEBUG_POSTPROCESSING_MODE.
class MapTools : public MapDeveloperHooks {
  public:
    void Update(ManagerMap& map) override;
    void MapLoaded() override;
    bool IsHoldingHero() const override;
    bool AreCollisionsOn() const override;
    bool AreEventsLoaded() const override;

  private:
    void UpdateDeveloperConsole();
    void UpdateChords(ManagerMap& map);
    void UpdateGradingKeys();
    void AskForMap();

    bool ignoreNextDeveloperConsoleUpdateInput_ = false;
    float debugTeleport_ = 0;          // seconds that its chord has been held
    int32_t debugWantToTeleport_ = 0;  // a map for the next frame
    Ref<UITextInput> debugTextInput_;
};
