#pragma once

#include <utility>

#include "EngineClasses.h"
#include "Foundation.h"
#include "FrontEnd.h"
#include "GameTables.h"
#include "Overworld.h"
#include "UserInterface.h"

// Every room makes its classes known and adds its steps to the start-up once in a program.
inline void RegisterRooms() {
    static bool isDone = false;
    if (std::exchange(isDone, true)) return;
    RegisterEngineClasses();
    GameTables::AddToStartup();
    Foundation::Register();
    UserInterface::Register();
    Overworld::Register();
    FrontEnd::Register();
}
