/*
 * Ties the names used in layouts to the battle's classes and gives the start-up a way to begin a
 * test battle. Register does both in one call and passes on to the result screens, which register
 * themselves. A test battle then goes the way of its layout: the prefab is spawned, its
 * ManagerBattle is found, and Initialize gets the parties and the setting.
 */
#include "game/battle/Battles.h"

#include "game/battle/menus/BattleMenus.h"
#include "game/battle/results/BattleResults.h"
#include "game/battle/scene/BattleExits.h"
#include "game/battle/scene/Battlefield.h"
#include "game/battle/scene/BattleShadow.h"
#include "game/battle/scene/BattleStory.h"
#include "game/battle/scene/BattleThrows.h"
#include "game/battle/scene/CommentLine.h"
#include "game/battle/scene/Fighter.h"
#include "game/battle/scene/FloatingLabels.h"
#include "game/battle/scene/Holder.h"
#include "game/battle/scene/ManagerBattle.h"
#include "game/battle/scene/StatusBox.h"
#include "game/battle/scene/TurnPlayer.h"
#include "game/foundation/start/TestBattle.h"
#include "game/save/SaveData.h"
#include "game/ui/UIPrefabLoader.h"

namespace {

// Each string is the key by which a layout asks for the class. A class can be renamed in C++ while
// its string stays, but a changed string breaks the layouts that still use the former one.
void RegisterScene() {
    ComponentClass::Register<BattleBackground>("BattleBackground");
    ComponentClass::Register<BattleExits>("BattleExits");
    ComponentClass::Register<Battlefield>("Battlefield");
    ComponentClass::Register<BattleShadow>("BattleShadow");
    ComponentClass::Register<BattleStory>("BattleStory");
    ComponentClass::Register<BattleThrows>("BattleThrows");
    ComponentClass::Register<CommentLine>("CommentLine");
    ComponentClass::Register<Fighter>("Fighter");
    ComponentClass::Register<FloatingLabels>("FloatingLabels");
    ComponentClass::Register<Holder>("Holder");
    ComponentClass::Register<ManagerBattle>("ManagerBattle");
    ComponentClass::Register<StatusBox>("StatusBox");
    ComponentClass::Register<ThrowingLumotrap>("ThrowingLumotrap");
    ComponentClass::Register<TurnPlayer>("TurnPlayer");
    ComponentClass::Register<TwitchingArrow>("TwitchingArrow");
    ComponentClass::Register<UIPartyMeter>("UIPartyMeter");
    ComponentClass::Register<UIZurovElementIndicator>("UIZurovElementIndicator");
}

// BattleMenus and the parts that it binds as fields. A new menu needs a line here as well as a
// field there.
void RegisterMenus() {
    ComponentClass::Register<ActionMenu>("ActionMenu");
    ComponentClass::Register<BattleDialogs>("BattleDialogs");
    ComponentClass::Register<BattleInfoScreen>("BattleInfoScreen");
    ComponentClass::Register<BattleMenus>("BattleMenus");
    ComponentClass::Register<CaptureControllerBattle>("CaptureControllerBattle");
    ComponentClass::Register<CaptureMenu>("CaptureMenu");
    ComponentClass::Register<CurtainsBattle>("CurtainsBattle");
    ComponentClass::Register<ItemsControllerBattle>("ItemsControllerBattle");
    ComponentClass::Register<ItemsMenu>("ItemsMenu");
    ComponentClass::Register<SkillsMenu>("SkillsMenu");
    ComponentClass::Register<TeamControllerBattle>("TeamControllerBattle");
    ComponentClass::Register<TeamMenu>("TeamMenu");
}

// With the game's own party, and without a host: nothing follows it.
void StartTestBattle(const TestBattle& test) {
    ManagerBattle* battle = UIPrefabLoader::Spawn<ManagerBattle>("ui-battle");
    if (battle == nullptr) return;
    // The player's side points into the current save and shares its ownership, so a save has to
    // exist by now and the battle works on the real party. The enemy's side gets a Party of its
    // own.
    battle->Initialize({.playerParty = {SaveData::current, &SaveData::current->party},
                        .enemyParty = std::make_shared<Party>(test.enemyParty),
                        .background = "pinewoods",
                        .bgm = "BATTLE_WILD",
                        .instantlyShowFirstEnemy = true,
                        .wildBattle = true,
                        .developer_setter = test.developerSetter});
}

}  // namespace

void Battles::Register() {
    RegisterScene();
    RegisterMenus();
    BattleResults::Register();
    // Nothing starts here. The stage only keeps the function, so the start-up code can begin a
    // battle without knowing the battle's classes.
    TestBattle::stage.Fill({.start = StartTestBattle});
}
