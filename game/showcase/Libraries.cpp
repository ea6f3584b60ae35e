#include "Libraries.h"

#include <utility>

#include "Battles.h"
#include "BootScreens.h"
#include "DevTools.h"
#include "Effects.h"
#include "EngineClasses.h"
#include "Foundation.h"
#include "FrontEnd.h"
#include "Gallery.h"
#include "GameSteps.h"
#include "GameTables.h"
#include "Log.h"
#include "MapBehindMenus.h"
#include "Menus.h"
#include "Online.h"
#include "Overworld.h"
#include "PhoneServices.h"
#include "Samples.h"
#include "Showcase.h"
#include "TextPage.h"
#include "UserInterface.h"

namespace {

void AddSamples() {
    Samples::AddDialogs();
    Samples::AddBattles();
    Samples::AddWidgets();
    Samples::AddLists();
    Samples::AddShops();
    Samples::AddMenuPages();
    Samples::AddOlder();
    Samples::AddOverworld();
    Samples::AddResults();
    Samples::AddSetPieces();
    Samples::AddFrontEnd();
    Samples::AddSettings();
    Samples::AddOnline();
}

void AddTourSteps() {
    GameSteps::AddShowcase();
    GameSteps::AddMusic();
    GameSteps::AddMap();
    GameSteps::AddDeveloper();
    GameSteps::AddFights();
    GameSteps::AddDeals();
    GameSteps::AddJourney();
    GameSteps::AddPreparations();
    GameSteps::AddCreatures();
    GameSteps::AddSlots();
    GameSteps::AddOnline();
}

// Lower libraries call upper ones through these; one that is left empty would be passed over in silence.
void CheckHooks() {
    const std::pair<const char*, bool> hooks[] = {
        {"showLoadingIndicator", BootScreens::showLoadingIndicator != nullptr},
        {"clearLoadingIndicators", BootScreens::clearLoadingIndicators != nullptr},
        {"setUpMobileAccounts", BootScreens::setUpMobileAccounts != nullptr},
        {"creditPendingPremiumPurchases", BootScreens::creditPendingPremiumPurchases != nullptr},
        {"createTouchOverlays", BootScreens::createTouchOverlays != nullptr},
        {"openDeveloperMenu", BootScreens::openDeveloperMenu != nullptr},
        {"closeDeveloperMenu", BootScreens::closeDeveloperMenu != nullptr},
        {"openDebugBar", BootScreens::openDebugBar != nullptr},
        {"showSaveNotice", BootScreens::showSaveNotice != nullptr},
        {"openTitle", BootScreens::openTitle != nullptr},
        {"startTestBattle", BootScreens::startTestBattle != nullptr},
        {"createCloudShortcut", PhoneServices::createCloudShortcut != nullptr},
        {"considerRating", PhoneServices::considerRating != nullptr},
        {"isDebuggerRunning", MapBehindMenus::isDebuggerRunning != nullptr},
    };
    for (const auto& [name, isFilled] : hooks) {
        if (!isFilled) Log::Error("[Libraries] Nobody has filled the hook {}", name);
    }
}

}  // namespace

void Libraries::Register() {
    static bool isDone = false;
    if (std::exchange(isDone, true)) return;
    RegisterEngineClasses();
    GameTables::AddToStartup();
    Foundation::Register();
    Effects::Register();
    UserInterface::Register();
    Battles::Register();
    Overworld::Register();
    Menus::Register();
    FrontEnd::Register();
    Online::Register();
    DevTools::Register();
    CheckHooks();

    Gallery::Register();
    ComponentClass::Register<Showcase>("Showcase");
    ComponentClass::Register<TextPage>("TextPage");
    AddSamples();
    AddTourSteps();
}
