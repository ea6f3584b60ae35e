#pragma once

#include <functional>

#include "Fields.h"
#include "Unit.h"

// The screen after a capture ("ui-post-capture"): it presents the new creature and finds a name and a place for it. It
// needs nothing of the battle and ends on black; whoever spawned it stops the fanfare and destroys it.
class UIPostBattleCapture : public Registered<UIPostBattleCapture> {
  public:
    static void Declare(Fields<UIPostBattleCapture>& fields);

    // Works on a copy of `unit`.
    void Show(const Unit& unit, std::function<void()> completion);
};
