#include "PackedContent.h"

#include "Files.h"
#include "GameStrings.h"
#include "Libraries.h"
#include "Log.h"
#include "ServiceResources.h"
#include "Startup.h"

bool PackedContent::Mount() {
    static const bool isMounted = [] {
        Libraries::Register();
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
