/*
 * Mounts the real packs for as long as an object lives, loads their English texts and runs the
 * startup, with isThere telling whether that worked.
 */
#pragma once

#include "engine/core/Log.h"
#include "game/core/AssetDepot.h"
#include "game/core/DatabaseLanguages.h"
#include "game/core/GameStrings.h"
#include "game/core/ServiceResources.h"
#include "game/core/Startup.h"
#include "game/save/SaveData.h"
#include "game/save/tables/GameTables.h"

// The packs of the game, if they are built.
class WholePack {
  public:
    WholePack() {
        // Static, because the tables may join the startup only once per process, however many
        // objects are made.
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
