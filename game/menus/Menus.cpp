/*
 * Registers the component classes of the menus, each under a string that equals its class name,
 * and lets OlderScreens add its own. The string is what ties a class to the layouts that name it.
 * So Register has to run before a layout with one of these names is built.
 */
#include "game/menus/Menus.h"

#include "game/menus/database/UILuring.h"
#include "game/menus/database/UIMenuDatabase.h"
#include "game/menus/inventory/UIMenuInventory.h"
#include "game/menus/journal/UIMenuJournal.h"
#include "game/menus/older/ManagerCapture.h"
#include "game/menus/older/ManagerEvolution.h"
#include "game/menus/older/OlderScreens.h"
#include "game/menus/popups/UINumberGuessing.h"
#include "game/menus/popups/UIQuestPopup.h"
#include "game/menus/profile/UIMenuProfile.h"
#include "game/menus/shops/OfferWindow.h"
#include "game/menus/shops/UICrafting.h"
#include "game/menus/shops/UILearning.h"
#include "game/menus/shops/UIShop.h"
#include "game/menus/shops/UITrade.h"
#include "game/menus/storage/SlotBox_Storage.h"
#include "game/menus/storage/UIStorage.h"
#include "game/menus/story/UICreation.h"
#include "game/menus/story/UICredits.h"
#include "game/menus/story/UIEpilogue.h"
#include "game/menus/team/UIMenuTeam.h"
#include "game/menus/travel/UIWarpstones.h"

void Menus::Register() {
    // The compiler doesn't compare the string with the type. When a class is renamed, the string
    // stays as it was, and it may only change together with the layouts that use it. A new screen
    // needs a line of its own here, besides its include above.
    ComponentClass::Register<UICreation>("UICreation");
    ComponentClass::Register<UICredits>("UICredits");
    ComponentClass::Register<UIEpilogue>("UIEpilogue");
    ComponentClass::Register<SlotBox_Storage>("SlotBox_Storage");
    ComponentClass::Register<UILuring>("UILuring");
    ComponentClass::Register<UIMenuDatabase>("UIMenuDatabase");
    ComponentClass::Register<UIMenuInventory>("UIMenuInventory");
    ComponentClass::Register<UIMenuJournal>("UIMenuJournal");
    ComponentClass::Register<UIMenuProfile>("UIMenuProfile");
    ComponentClass::Register<UIMenuTeam>("UIMenuTeam");
    ComponentClass::Register<UIStorage>("UIStorage");
    ComponentClass::Register<OfferWindow>("OfferWindow");
    ComponentClass::Register<UICrafting>("UICrafting");
    ComponentClass::Register<UILearning>("UILearning");
    ComponentClass::Register<UINumberGuessing>("UINumberGuessing");
    ComponentClass::Register<UIQuestPopup>("UIQuestPopup");
    ComponentClass::Register<UIShop>("UIShop");
    ComponentClass::Register<UITrade>("UITrade");
    ComponentClass::Register<UIWarpstones>("UIWarpstones");

    // The older scenes
    ComponentClass::Register<ManagerCapture>("ManagerCapture");
    ComponentClass::Register<ManagerEvolution>("ManagerEvolution");
    // Whatever this registers is not listed above, so it would be unknown without the call.
    OlderScreens::Register();
}
