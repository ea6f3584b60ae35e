#pragma once

#include <string_view>

#include "game/save/creature/Unit.h"
#include "game/ui/parts/FaderLayer.h"

// The older scene of an evolution ("ui-scene-evolution"), which UIPostBattleEvolution has replaced. It only shows one
// that has happened, in English, and ends on black.
class ManagerEvolution : public Registered<ManagerEvolution> {
  public:
    static void Declare(Fields<ManagerEvolution>& fields);

    void Initialize(const UnitPtr& unit, std::string_view preEvolutionID, std::string_view postEvolutionID);
    void CloseButtonPressed();

    Ref<FaderLayer> fader;
    Ref<Object> platform, window, closeButton;
};
