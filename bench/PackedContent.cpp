/*
 * Mounts the game's packs and loads its tables and texts for a benchmark process. Both functions
 * keep their first result in a static, so a failure is remembered and not tried again.
 */
#include "bench/PackedContent.h"

#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "game/core/GameStrings.h"
#include "game/core/ServiceResources.h"
#include "game/core/Startup.h"
#include "game/showcase/Libraries.h"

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
        // The start-up step runs last, and not at all without packs or texts.
        if (!Mount() || !GameStrings::LoadNow("english")) return false;
        Startup::RunNow();
        return true;
    }();
    return isLoaded;
}
