#pragma once

#include "engine/core/Log.h"
#include "game/data/DatabaseLanguages.h"
#include "game/data/GameTables.h"
#include "game/foundation/core/AssetDepot.h"
#include "game/foundation/core/GameStrings.h"
#include "game/foundation/core/ServiceResources.h"
#include "game/foundation/core/Startup.h"
#include "game/save/SaveData.h"

// The packs of the game, if they are built.
class WholePack {
  public:
    WholePack() {
        static const bool isAdded = (GameTables::AddToStartup(), true);
        AssetDepot::Reset();
        if (!isAdded || !ServiceResources::MountFolder()) return;
        DatabaseLanguages::Initialize();
        isThere = GameStrings::LoadNow("english");
        if (isThere) Startup::RunNow();
    }
    ~WholePack() {
        SaveData::current = nullptr;
        ServiceResources::Unmount();
        AssetDepot::Reset();
    }
    LogCapture log;
    bool isThere = false;
};
