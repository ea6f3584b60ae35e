#pragma once

#include "game/data/EffectScripts.h"
#include "game/effects/QuickFX.h"

// An effect that is written as text.
class ScriptedFX : public QuickFX {
  public:
    const EffectScript* script = nullptr;

  protected:
    void Execute() override;

  private:
    void Apply(const EffectScript::Step& step);
};
