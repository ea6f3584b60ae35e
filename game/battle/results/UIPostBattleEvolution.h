#pragma once

#include <functional>

#include "Fields.h"
#include "Unit.h"

// The scene in which one creature evolves ("ui-post-evolution"), unless the player stops it. It begins and ends on
// black; whoever spawned it destroys it.
class UIPostBattleEvolution : public Registered<UIPostBattleEvolution> {
  public:
    static void Declare(Fields<UIPostBattleEvolution>& fields);

    // `completion` runs once, whether it evolved or not.
    void Show(UnitPtr unit, std::function<void()> completion);
};
