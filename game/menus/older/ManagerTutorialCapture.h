#pragma once

#include "engine/scene/Fields.h"
#include "game/battle/scene/ManagerBattle.h"

// What is left of an older lesson on capturing: it only remembers its battle.
class ManagerTutorialCapture : public Registered<ManagerTutorialCapture> {
  public:
    void Initialize(ManagerBattle& battle) {
        battleManager = &battle;
        initialized = true;
    }

    Ref<ManagerBattle> battleManager;
    bool initialized = false;
};
