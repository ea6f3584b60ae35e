#pragma once

#include <string>

#include "Component.h"
#include "VerbLine.h"

class ManagerMap;

// A screen or a scene that opens over the map: a shop, a quest's picture, the beginning of the story. Rooms above this
// one derive theirs from it and give them a template; the map finds it by the template's name. It closes by asking the
// map:
//
//     map.screens.Close(*this);
class MapScreen : public Component {
  public:
    // `subject`: what it is about, such as the shop's name. Empty for screens that need none.
    virtual void Show(ManagerMap& map, const std::string& subject) = 0;
    // Whether the map stands still meanwhile.
    virtual bool IsBlocking() const { return true; }
    // The map's input of this frame, while it stands still for this screen.
    virtual void UpdateControl() {}
    // A step of a scene that a script leads: "creation,zoom,1,1.5".
    virtual void Perform(const VerbLine& step) { (void)step; }
};
