#pragma once

#include "game/effects/QuickFX.h"

// Seven fragments of a rock that burst in all directions, never twice the same way.
class fx_map_rock : public QuickFX {
  protected:
    void Execute() override;
};
