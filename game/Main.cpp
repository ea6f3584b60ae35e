#include "Application.h"
#include "Boot.h"
#include "Cache.h"
#include "Effects.h"
#include "EngineClasses.h"
#include "Foundation.h"
#include "FrontEnd.h"
#include "Gallery.h"
#include "GameTables.h"
#include "MapTour.h"
#include "Overworld.h"
#include "SlotTour.h"
#include "UserInterface.h"

namespace {

// Each room makes its classes known and adds what it has to do during start-up.
void RegisterRooms() {
    RegisterEngineClasses();
    Gallery::Register();
    GameTables::AddToStartup();
    Foundation::Register();
    Effects::Register();
    UserInterface::Register();
    Overworld::Register();
    FrontEnd::Register();
}

}  // namespace

int main(int count, char** words) {
    Options options;
    if (const auto status = options.Read(count, words)) return *status;
    Boot::ChooseEdition(options);
    MapTour::AddSteps();
    SlotTour::AddSteps();
    bool hasBegun = true;
    const int status = Application::Run("Lumoran: Sundermoor", options, [&options, &hasBegun] {
        RegisterRooms();
        hasBegun = Boot::EnterFirstScene(options);
    });
    Cache::Reset();  // no picture may outlive the engine's own tables
    return hasBegun ? status : 1;
}
