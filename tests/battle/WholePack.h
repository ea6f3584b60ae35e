#pragma once

#include "AssetDepot.h"
#include "DatabaseLanguages.h"
#include "GameStrings.h"
#include "GameTables.h"
#include "Log.h"
#include "SaveData.h"
#include "ServiceResources.h"
#include "Startup.h"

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
