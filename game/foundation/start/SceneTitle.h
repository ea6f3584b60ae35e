/*
 * Leaves the opening to whatever has filled `BootScreens::link`, once its scene starts.
 */
#pragma once

#include "engine/scene/Fields.h"
#include "game/foundation/start/BootScreens.h"

// Opens the title screen.
class SceneTitle : public Registered<SceneTitle> {
  public:
    void Started() override { BootScreens::link->openTitle(); }
};
