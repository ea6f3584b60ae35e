#pragma once

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"
#include "game/battle/scene/BattleUIStatus.h"

class Battle;
class ManagerBattle;

// One of the components of "ui-battle" among which ManagerBattle shares its work.
class BattlePart : public Component {
  protected:
    ManagerBattle& Manager() const;
    Battle& Rules() const;  // from ManagerBattle::Initialize on
    BattleUIStatus Status() const;
    void SetStatus(BattleUIStatus status) const;

  private:
    mutable Ref<ManagerBattle> manager_;
};
