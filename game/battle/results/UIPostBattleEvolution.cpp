#include "UIPostBattleEvolution.h"

#include "PostBattle.h"

void UIPostBattleEvolution::Declare(Fields<UIPostBattleEvolution>&) {}

void UIPostBattleEvolution::Show(UnitPtr unit, std::function<void()> completion) {
    PostBattle::Evolve(*unit);
    completion();
}
