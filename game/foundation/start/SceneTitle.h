#pragma once

#include "BootScreens.h"
#include "Fields.h"

// Opens the title screen.
class SceneTitle : public Registered<SceneTitle> {
  public:
    void Started() override { BootScreens::link->openTitle(); }
};
