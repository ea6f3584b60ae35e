#pragma once

#include "Fields.h"
#include "Object.h"

class UIMenu;

// A screen that the pause menu opens from its home column. It reads its own input until it closes, and then tells the
// menu with one of the OnSubmenu...Closing operations.
class UIMenuTab : public Component {
  public:
    virtual void Initialize(UIMenu& hub) = 0;
    virtual void Show() = 0;
};
