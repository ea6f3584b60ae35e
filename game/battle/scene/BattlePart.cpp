/*
 * Gives a battle component its ManagerBattle, sought among its parents on first use and then kept,
 * so a part must lie beneath one.
 */
#include "game/battle/scene/BattlePart.h"

#include "game/battle/scene/ManagerBattle.h"

ManagerBattle& BattlePart::Manager() const {
    if (!manager_) manager_ = Owner().GetInParents<ManagerBattle>();
    return *manager_;
}

Battle& BattlePart::Rules() const {
    return *Manager().GetBattle();
}

BattleUIStatus BattlePart::Status() const {
    return Manager().currentUIStatus;
}

void BattlePart::SetStatus(BattleUIStatus status) const {
    Manager().currentUIStatus = status;
}
