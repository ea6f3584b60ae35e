#include "BattleResults.h"

#include "InfoStats_PostBattleCapture.h"
#include "UIHand.h"
#include "UIPostBattle.h"
#include "UIPostBattleCapture.h"
#include "UIPostBattleEvolution.h"

void BattleResults::Register() {
    ComponentClass::Register<InfoStats_PostBattleCapture>("InfoStats_PostBattleCapture");
    ComponentClass::Register<UIHand>("UIHand");
    ComponentClass::Register<UIPostBattle>("UIPostBattle");
    ComponentClass::Register<UIPostBattleCapture>("UIPostBattleCapture");
    ComponentClass::Register<UIPostBattleEvolution>("UIPostBattleEvolution");
}
