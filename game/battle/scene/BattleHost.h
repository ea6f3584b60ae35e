#pragma once

#include "game/battle/rules/BattleEnd.h"

// Whoever started a battle and takes over again when it is over: the map, or a stage that only shows battles. The
// battle calls exactly one of the two, once. After a capture its own object is gone by then; otherwise the host
// destroys it.
class BattleHost {
  public:
    virtual ~BattleHost() = default;

    // Back to where the battle began.
    virtual void ExecuteBattleExit() = 0;
    // After a defeat that counts. The party gets that share of its strength back, 0..1.
    virtual void ExecuteBattleCheckpointLoad(const BattleEnd::Checkpoint& checkpoint, float restoredShare) = 0;
};
