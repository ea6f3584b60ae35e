/*
 * Makes the older screens' component classes known to the engine, each under a text that equals
 * its class name.
 */
#include "game/menus/older/OlderScreens.h"

#include "game/menus/older/ManagerAdventure.h"
#include "game/menus/older/ManagerInventory.h"
#include "game/menus/older/ManagerLumopad.h"
#include "game/menus/older/ManagerPlayerCreation.h"
#include "game/menus/older/ManagerPostBattle.h"
#include "game/menus/older/ManagerQuestMenu.h"
#include "game/menus/older/ManagerQuestPopup.h"
#include "game/menus/older/ManagerRewardsPopup.h"
#include "game/menus/older/ManagerShop.h"
#include "game/menus/older/ManagerStarterSelection.h"
#include "game/menus/older/ManagerTrade.h"
#include "game/menus/older/ManagerTutorialCapture.h"
#include "game/menus/older/ManagerWarpMenu.h"

// The type and the text are separate arguments, and the compiler checks just the type: after a
// class is renamed, the old text still compiles and stays the registered name. A further class
// needs its header included above as well as a line here.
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
    // Not an OlderScreen like the class after it, but a plain component; it is registered in the
    // same way.
    ComponentClass::Register<ManagerTutorialCapture>("ManagerTutorialCapture");
    ComponentClass::Register<ManagerWarpMenu>("ManagerWarpMenu");
}
