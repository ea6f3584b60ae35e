#pragma once

#include "game/core/UpwardLink.h"
#include "game/save/Party.h"

// A fight in place of the title, for those who work on battles.
struct TestBattle {
    Party playerParty;
    Party enemyParty;
    bool developerSetter = false;

    struct Stage {
        UpwardCall<void(const TestBattle& battle)> start;
    };
    static UpwardLink<Stage> stage;
};
inline UpwardLink<TestBattle::Stage> TestBattle::stage{"TestBattle"};
