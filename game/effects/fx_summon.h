#pragma once

#include "game/effects/QuickFX.h"

// The light in which a creature enters the battlefield; phones have a lighter one.
class fx_summon : public QuickFX {
  public:
    static const char* Folder();  // of its frames on this edition

  protected:
    void Execute() override;
};
