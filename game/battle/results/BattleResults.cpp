/*
 * Ties component names to their classes, so that a layout can ask for one by its text. A string
 * here has to match the layouts, whatever the class is called, and another component of these
 * screens needs its own line.
 */
#include "game/battle/results/BattleResults.h"

#include "game/battle/results/UIHand.h"
#include "game/battle/results/UIPostBattle.h"
#include "game/battle/results/UIPostBattleCapture.h"
#include "game/battle/results/UIPostBattleEvolution.h"

void BattleResults::Register() {
    ComponentClass::Register<InfoStats_PostBattleCapture>("InfoStats_PostBattleCapture");
    ComponentClass::Register<InfoLevelUp>("InfoLevelUp");
    ComponentClass::Register<InfoStats_PostBattleEvolution>("InfoStats_PostBattleEvolution");
    ComponentClass::Register<SlotTeam>("SlotTeam");
    ComponentClass::Register<UIHand>("UIHand");
    ComponentClass::Register<UIPostBattle>("UIPostBattle");
    ComponentClass::Register<UIPostBattleCapture>("UIPostBattleCapture");
    ComponentClass::Register<UIPostBattleEvolution>("UIPostBattleEvolution");
}
