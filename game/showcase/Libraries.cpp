/*
 * Brings the engine, the game's libraries, the samples and the tour steps together in one fixed
 * sequence. Register is the only way in and does its work once per run of the program.
 */
#include "game/showcase/Libraries.h"

#include <string_view>
#include <utility>

#include "engine/core/Log.h"
#include "engine/gallery/Gallery.h"
#include "engine/interface/EngineClasses.h"
#include "game/battle/Battles.h"
#include "game/core/UpwardLink.h"
#include "game/devtools/DevTools.h"
#include "game/effects/Effects.h"
#include "game/foundation/Foundation.h"
#include "game/frontend/FrontEnd.h"
#include "game/menus/Menus.h"
#include "game/online/Online.h"
#include "game/overworld/Overworld.h"
#include "game/save/tables/GameTables.h"
#include "game/showcase/samples/Samples.h"
#include "game/showcase/Showcase.h"
#include "game/showcase/steps/GameSteps.h"
#include "game/showcase/TextPage.h"
#include "game/ui/UserInterface.h"

namespace {

// A group of samples is known to the showcase only if it is called here; the same goes for the
// steps below.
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

// Each unfilled link is logged as an error, but the start goes on.
void CheckLinks() {
    for (const std::string_view name : UnfilledLinks::Names()) {
        Log::Error("[Libraries] Nobody has filled the link {}", name);
    }
}

}  // namespace

void Libraries::Register() {
    static bool isDone = false;
    // The mark is set before the work begins, so a call from within one of the registrations
    // returns at once as well.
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
    // This has to come after the game's libraries: checked earlier, links that a later library
    // fills would be reported as missing.
    CheckLinks();

    Gallery::Register();
    ComponentClass::Register<Showcase>("Showcase");
    ComponentClass::Register<TextPage>("TextPage");
    AddSamples();
    AddTourSteps();
}
