#pragma once

#include <functional>
#include <vector>

#include "game/menus/EventScreen.h"
#include "game/ui/lists/OSAUIWarpstones.h"
#include "game/ui/parts/FaderLayer.h"
#include "game/ui/screen/ServiceMobile.h"

// The world map, and the list of warpstones that the player has found. The map follows the cursor; choosing a place
// takes the hero there.
class UIWarpstones : public Registered<UIWarpstones, EventScreen> {
  public:
    static void Declare(Fields<UIWarpstones>& fields);

    void Open(const std::string& subject) override;
    void UpdateControl() override;

    enum class Status { None, Browsing, Transitioning, Warping, Finished };
    Status currentStatus = Status::None;
    int32_t cursorIndex = -1;  // -1 in an empty list

    Ref<Object> content, worldmap;
    Ref<OSAUIWarpstones> osa_warpstones;
    std::vector<Ref<Object>> slots;  // markers, named as their destinations, each with "bar/label"
    std::vector<SpritePtr> slotSprites;
    Ref<FaderLayer> fader;

  private:
    void RequestClose(MapScreens& screens) override { screens.WarpRequestsClose(*this); }
    using Action = std::function<void()>;
    void SuitPhone();
    void LoadLocations();
    Object* FindMarker(std::string_view id) const;
    SpritePtr FindRowSprite(std::string_view name) const;
    void RefreshCursor(Action onRefreshEnd = nullptr);
    DatabaseWarpstones::Location::Viewport ViewportOf(const DatabaseWarpstones::Location& location) const;
    void TapRow(int32_t row);
    void TriggerActionOnCursor();
    void Hide(Status after, Action done);

    float _worldmapScalingMultiplier = 1;
    const ServiceMobile::ResolutionProfile* resolutionProfile = nullptr;  // phones only
};
