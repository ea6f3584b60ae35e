#pragma once

#include <string_view>

#include "engine/scene/Image.h"
#include "game/save/creature/Unit.h"

// The older scene of an evolution ("ui-scene-evolution"), which UIPostBattleEvolution has replaced. It only shows one
// that has happened, in English, and ends on black.
class ManagerEvolution : public Registered<ManagerEvolution> {
  public:
    static void Declare(Fields<ManagerEvolution>& fields);

    void Initialize(const UnitPtr& unit, std::string_view preEvolutionID, std::string_view postEvolutionID);
    void CloseButtonPressed();

    Ref<Image> fader;
    Ref<Object> platform, window, closeButton;
};
