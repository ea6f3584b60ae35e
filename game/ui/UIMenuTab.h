#pragma once

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"

class ReadAhead;
class UIMenu;

// A screen that the pause menu opens from its home column. It reads its own input until it closes, and then tells the
// menu with one of the OnSubmenu...Closing operations.
class UIMenuTab : public Component {
  public:
    virtual void Initialize(UIMenu& hub) = 0;
    // While the menu slides in: what the page shows first. It is held until the menu has closed.
    virtual void Prefetch(ReadAhead&) const {}
    virtual void Show() = 0;
};
