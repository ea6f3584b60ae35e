#pragma once

#include <string>
#include <vector>

#include "engine/scene/Fields.h"
#include "game/battle/rules/BattleSide.h"
#include "game/data/BattleStatus.h"

// The lasting effects of both creatures in words, those in the background too, for whoever looks with a debugger.
class Holder : public Registered<Holder> {
  public:
    static inline Ref<Holder> instance;

    void Record(BattleSide side, const BattleStatus& status);
    std::vector<std::string> playerUnit, enemyUnit;

    void Created() override { instance = this; }
};
