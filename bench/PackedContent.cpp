#include "PackedContent.h"

#include "EngineClasses.h"
#include "Files.h"
#include "Foundation.h"
#include "FrontEnd.h"
#include "GameStrings.h"
#include "GameTables.h"
#include "Log.h"
#include "Overworld.h"
#include "ServiceResources.h"
#include "Startup.h"
#include "UserInterface.h"

bool PackedContent::Mount() {
    static const bool isMounted = [] {
        Log::SetPrintedLevel(Log::Level::Error);
        RegisterEngineClasses();
        GameTables::AddToStartup();
        Foundation::Register();
        UserInterface::Register();
        Overworld::Register();
        FrontEnd::Register();
        if (ServiceResources::MountFolder()) return true;
        Log::Error("[Bench] There are no packs in {}: \"lumoran-tool content\" makes them",
                   Files::ContentFolder().string());
        return false;
    }();
    return isMounted;
}

bool PackedContent::Load() {
    static const bool isLoaded = [] {
        if (!Mount() || !GameStrings::LoadNow("english")) return false;
        Startup::RunNow();
        return true;
    }();
    return isLoaded;
}
