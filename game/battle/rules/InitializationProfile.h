#pragma once

#include <memory>
#include <string>

#include "engine/core/Color.h"
#include "game/save/Party.h"
#include "game/save/tables/DatabaseTamers.h"

class BattleHost;

// How a battle is to begin, and what the player may do in it. Whoever starts a battle fills it in; the battle keeps it,
// and story scenes change what is allowed while they go on.
struct InitializationProfile {
    const DatabaseTamers::Entry* tamerData = nullptr;  // none: a wild creature
    // The battle works on these very parties. The player's is that of the game being played.
    std::shared_ptr<Party> playerParty;
    std::shared_ptr<Party> enemyParty;
    std::string background = "pinewoods";
    Color light;                             // what the place is tinted with, so that an evening stays one
    std::string bgm = "battle1";             // empty or "null": no music of its own
    std::shared_ptr<BattleHost> mapManager;  // none: the screen just closes at the end
    bool instantlyShowFirstEnemy = false;
    bool wildBattle = false;
    bool canEscape = true;
    bool canUseItems = true;
    bool canUseParty = true;
    bool canCapture = true;  // wild creatures only
    bool canUseSkills = true;
    bool allowDefeat = false;  // the story goes on after a defeat
    bool hideEnemyLevels = false;
    std::string scene;              // of a scripted battle; see SceneInfo
    bool developer_setter = false;  // for placing bodies: nobody comes and no turn begins
};
