#pragma once

#include "BattleUIStatus.h"
#include "Fields.h"
#include "Object.h"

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
