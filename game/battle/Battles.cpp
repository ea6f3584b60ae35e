#include "Battles.h"

#include "BattleExits.h"
#include "Battlefield.h"
#include "BattleMenus.h"
#include "BattleResults.h"
#include "BattleShadow.h"
#include "BattleStory.h"
#include "BattleThrows.h"
#include "CommentLine.h"
#include "Fighter.h"
#include "FloatingLabels.h"
#include "Holder.h"
#include "ManagerBattle.h"
#include "SaveData.h"
#include "StatusBox.h"
#include "TestBattle.h"
#include "TurnPlayer.h"
#include "UIPrefabLoader.h"

namespace {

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
    TestBattle::stage.Fill({.start = StartTestBattle});
}
