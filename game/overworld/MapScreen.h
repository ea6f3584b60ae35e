#pragma once

#include <string>

#include "engine/scene/Component.h"

class ManagerMap;

// A screen that opens over the map: a shop, the storage, a quest's popup. Libraries above this one derive theirs from
// it and make it the root of a template or a viewport; the map finds it by that name. It closes by asking the map:
//
//     map.screens.Close(*this);
class MapScreen : public Component {
  public:
    enum class CloseReason { Requested, MapLoad };

    // `subject`: what it is about, such as the shop's name. Empty for screens that need none. It may close at once.
    virtual void Show(ManagerMap& map, const std::string& subject) = 0;
    // The input of this frame. Only the newest open screen gets it.
    virtual void UpdateControl() {}
    // Called once, when the map has let go of it. It may open another screen, unless a map is being loaded.
    virtual void Closed(CloseReason reason) { (void)reason; }

    // Whether it switches the map's frame off altogether, play time included. Asked every frame.
    virtual bool StopsPlaytime() const { return false; }
};
