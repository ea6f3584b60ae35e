#include "UIPostBattle.h"

void UIPostBattle::Declare(Fields<UIPostBattle>&) {}

void UIPostBattle::Show(BattleRewards& rewards, std::function<void()> completion) {
    results_.emplace(rewards);
    completion();
}

std::vector<UnitPtr> UIPostBattle::GetEvolving() const {
    return results_ ? results_->GetEvolving() : std::vector<UnitPtr>();
}
