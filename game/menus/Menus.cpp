#include "Menus.h"

#include "ManagerCapture.h"
#include "ManagerEvolution.h"
#include "OfferWindow.h"
#include "OlderScreens.h"
#include "SlotBox_Storage.h"
#include "UICrafting.h"
#include "UICreation.h"
#include "UICredits.h"
#include "UIEpilogue.h"
#include "UILearning.h"
#include "UILuring.h"
#include "UIMenuDatabase.h"
#include "UIMenuInventory.h"
#include "UIMenuJournal.h"
#include "UIMenuProfile.h"
#include "UIMenuTeam.h"
#include "UINumberGuessing.h"
#include "UIQuestPopup.h"
#include "UIShop.h"
#include "UIStorage.h"
#include "UITrade.h"
#include "UIWarpstones.h"

void Menus::Register() {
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
    OlderScreens::Register();
}
