#include "Menus.h"

#include "ManagerCapture.h"
#include "ManagerEvolution.h"
#include "OfferWindow.h"
#include "UICrafting.h"
#include "UILearning.h"
#include "UINumberGuessing.h"
#include "UIQuestPopup.h"
#include "UIShop.h"
#include "UITrade.h"
#include "UIWarpstones.h"

void Menus::Register() {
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
}
