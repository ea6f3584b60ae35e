#include "Battles.h"

#include "BattleResults.h"
#include "ManagerBattle.h"

void Battles::Register() {
    BattleResults::Register();
    ComponentClass::Register<ManagerBattle>("ManagerBattle");
}
