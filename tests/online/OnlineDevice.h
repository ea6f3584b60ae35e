/*
 * Gives each test an emptied device: SetUp points storage at a scratch folder, reloads the
 * settings and starts a save for slot 1, and TearDown drops the static state that would reach the
 * next test. Pass drives the clock and the routines by hand, so waiting for a store costs no real
 * waiting. KillDuring does the opposite and lets a forked copy run against the real clock until it
 * is killed.
 */
#pragma once

#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <csignal>
#include <functional>

#include "engine/core/Files.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/core/ScratchFolder.h"
#include "engine/core/Settings.h"
#include "engine/core/Time.h"
#include "game/core/Configuration.h"
#include "game/core/GameStrings.h"
#include "game/core/ServiceResources.h"
#include "game/core/Startup.h"
#include "game/online/core/BackendClient.h"
#include "game/online/core/PremiumStore.h"
#include "game/online/core/PurchaseLog.h"
#include "game/save/SaveData.h"
#include "game/save/tables/GameTables.h"
#include "tests/FullDisk.h"

// An entry without a credited field is pending too, but "FALSE" or "yes" is not counted here, and
// neither are entries that aren't objects.
inline int CountPendingPurchases() {
    const Json log = Json::Parse(PurchaseLog::AsText(), "the purchase log");
    return std::count_if(log.begin(), log.end(), [](const Json& entry) {
        return entry.IsObject() && (!entry.Has("credited") || entry["credited"].Text() == "false");
    });
}

// A phone with the game's own tables and nothing stored on it, on which a new game in slot 1 is being played.
class OnlineDevice : public testing::Test {
  protected:
    void SetUp() override {
        // Static, so the tables load once per process and later tests reuse the result.
        static const bool isLoaded = LoadTables();
        ASSERT_TRUE(isLoaded) << "the packs are built by lumoran-tool content";
        Files::SetPersistentFolder(folder_.Path());
        Settings::Reload();
        PurchaseLog::FollowSlots();
        PurchaseLog::SettleInterrupted();
        SaveData::current = std::make_shared<SaveData>(1);
    }
    void TearDown() override {
        PremiumStore::instance = nullptr;
        SaveData::current = nullptr;
        BackendClient::ForgetSession();
        Configuration::PLATFORM = "mobile-android";
    }

    static SaveData& Save() { return *SaveData::current; }
    const std::filesystem::path& Folder() const { return folder_.Path(); }

    static void Pass(double seconds) {
        for (const double end = Time::Now() + seconds; Time::Now() < end;) {
            Time::Advance(0.1);
            Routines::Step();
        }
    }

    // In a process of its own, which is killed some time after `prepare` is done.
    static void KillDuring(const std::function<void()>& prepare, const std::function<void()>& work, int microseconds) {
        int ready[2];
        ASSERT_EQ(pipe(ready), 0);
        const pid_t child = fork();
        ASSERT_GE(child, 0);
        if (child == 0) {
            prepare();
            close(ready[1]);
            work();
            _exit(0);
        }
        // The pipe ends only when both copies of its writing end are closed. If the parent kept
        // its own, the read below would never return.
        close(ready[1]);
        char nothing;
        EXPECT_EQ(read(ready[0], &nothing, 1), 0);
        close(ready[0]);
        usleep(static_cast<useconds_t>(microseconds));
        kill(child, SIGKILL);
        // Waits until the child is really gone, so that it can't write any more while the caller
        // looks at the files.
        waitpid(child, nullptr, 0);
    }

    LogCapture log;

  private:
    static bool LoadTables() {
        GameTables::AddToStartup();
        if (!ServiceResources::MountFolder() || !GameStrings::LoadNow("english")) return false;
        Startup::RunNow();
        return true;
    }

    ScratchFolder folder_;
};
