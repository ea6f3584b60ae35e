#include "Battles.h"

#include "ManagerBattle.h"

void Battles::Register() {
    ComponentClass::Register<ManagerBattle>("ManagerBattle");
}
