#include "OlderScreens.h"

#include "ManagerAdventure.h"
#include "ManagerInventory.h"
#include "ManagerLumopad.h"
#include "ManagerPlayerCreation.h"
#include "ManagerPostBattle.h"
#include "ManagerQuestMenu.h"
#include "ManagerQuestPopup.h"
#include "ManagerRewardsPopup.h"
#include "ManagerShop.h"
#include "ManagerStarterSelection.h"
#include "ManagerTrade.h"
#include "ManagerTutorialCapture.h"
#include "ManagerWarpMenu.h"

void OlderScreens::Register() {
    ComponentClass::Register<ManagerAdventure>("ManagerAdventure");
    ComponentClass::Register<ManagerInventory>("ManagerInventory");
    ComponentClass::Register<ManagerLumopad>("ManagerLumopad");
    ComponentClass::Register<ManagerPlayerCreation>("ManagerPlayerCreation");
    ComponentClass::Register<ManagerPostBattle>("ManagerPostBattle");
    ComponentClass::Register<ManagerQuestMenu>("ManagerQuestMenu");
    ComponentClass::Register<ManagerQuestPopup>("ManagerQuestPopup");
    ComponentClass::Register<ManagerRewardsPopup>("ManagerRewardsPopup");
    ComponentClass::Register<ManagerShop>("ManagerShop");
    ComponentClass::Register<ManagerStarterSelection>("ManagerStarterSelection");
    ComponentClass::Register<ManagerTrade>("ManagerTrade");
    ComponentClass::Register<ManagerTutorialCapture>("ManagerTutorialCapture");
    ComponentClass::Register<ManagerWarpMenu>("ManagerWarpMenu");
}
