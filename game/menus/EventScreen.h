#pragma once

#include <string>

#include "engine/scene/Fields.h"
#include "game/foundation/assets/ReadAhead.h"
#include "game/overworld/MapScreen.h"
#include "game/overworld/MapScreens.h"

// A screen that somebody on the map opens for the player: a shop, a trade, the warpstones. It also works without a map,
// as on the stage for templates, and then merely hides when it closes.
class EventScreen : public MapScreen {
  public:
    void Show(ManagerMap& map, const std::string& subject) final;
    // `subject`: the id of the shop, trade or quest. With an unknown one it logs that and closes again.
    virtual void Open(const std::string& subject) = 0;
    void Closed(CloseReason reason) override;

  protected:
    void Close();
    virtual void RequestClose(MapScreens& screens) { screens.Close(*this); }
    void CloseAsUnknown(std::string_view kind, std::string_view id);

    Ref<ManagerMap> mapManager;
    ReadAhead upcoming_;  // what it shows once it has slid in
};
