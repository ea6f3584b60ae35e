#pragma once

#include "engine/scene/Component.h"
#include "game/battle/rules/InitializationProfile.h"
#include "game/showcase/Showcase.h"

class ManagerBattle;

// Hosts one battle on the showcase's stage, and reports how it ended. The battle goes when the stage is cleared.
class BattleStage : public Component {
  public:
    // The profile gets the present game's party and this stage as its host.
    static ManagerBattle* Open(Showcase& stage, InitializationProfile profile);

    void Destroyed() override;

  private:
    class Host;
    void Close(std::string_view report);

    Ref<ManagerBattle> battle_;
};
