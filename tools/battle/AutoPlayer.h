#pragma once

#include "game/battle/rules/Battle.h"

// Plays the player's part of a battle as the opponents play theirs, so that whole battles run by themselves.
class AutoPlayer {
  public:
    explicit AutoPlayer(Battle& battle) : battle_(battle), bot_(battle.GetState(), BattleSide::Player) {}

    // Does what the battle waits for.
    BattleEvents Continue();

  private:
    BattleEvents Act();

    Battle& battle_;
    AIBot bot_;
};
