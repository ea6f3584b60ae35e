#include "Libraries.h"

#include <string_view>
#include <utility>

#include "Battles.h"
#include "DevTools.h"
#include "Effects.h"
#include "EngineClasses.h"
#include "Foundation.h"
#include "FrontEnd.h"
#include "Gallery.h"
#include "GameSteps.h"
#include "GameTables.h"
#include "Log.h"
#include "Menus.h"
#include "Online.h"
#include "Overworld.h"
#include "Samples.h"
#include "Showcase.h"
#include "TextPage.h"
#include "UpwardLink.h"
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

void CheckLinks() {
    for (const std::string_view name : UnfilledLinks::names) {
        Log::Error("[Libraries] Nobody has filled the link {}", name);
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
    CheckLinks();

    Gallery::Register();
    ComponentClass::Register<Showcase>("Showcase");
    ComponentClass::Register<TextPage>("TextPage");
    AddSamples();
    AddTourSteps();
}
