/*
 * Makes the world's files in memory from the source content, mounts them as packs and runs the
 * game's startup on them, once for each platform name in the list at the end. The fixture sets the
 * platform before it mounts, and unmounts after the test, so each run has packs of its own. The
 * test then reads the captured log and checks how full the tables are.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/core/Log.h"
#include "game/core/AssetDepot.h"
#include "game/core/Configuration.h"
#include "game/core/GameStrings.h"
#include "game/core/MemoryArchive.h"
#include "game/core/ServiceResources.h"
#include "game/core/Startup.h"
#include "game/data/DatabaseMonsters.h"
#include "game/save/SaveData.h"
#include "game/save/tables/DatabaseRewardsCollection.h"
#include "game/save/tables/DatabaseTamers.h"
#include "game/save/tables/GameTables.h"
#include "tests/tools/SourceContent.h"
#include "tools/builder/Job.h"
#include "tools/checks/HourOfPlay.h"
#include "tools/world/WorldJobs.h"

namespace {

// Our own world as the game finds it in its packs.
MemoryArchive::FileMap MakeWorld() {
    // Cut off by its length alone, without a look at what it holds, so each added job has to put
    // its files below this folder: "migrated/a/b.txt" is kept as "a/b.txt".
    constexpr std::string_view Folder = "migrated/";
    JobList jobs(Content, Content);
    AddWorldJobs(jobs);
    MemoryArchive::FileMap files;
    for (const Job& job : jobs.Jobs()) {
        JobOutput output;
        job.make(output);
        for (JobOutput::File& file : output.Files()) files[file.name.substr(Folder.size())] = std::move(file.bytes);
    }
    return files;
}

}  // namespace

class BasePackTest : public testing::TestWithParam<const char*> {
  protected:
    void SetUp() override {
        Configuration::PLATFORM = GetParam();
        ServiceResources::Mount(nullptr, MemoryArchive::Packs(MakeWorld()));
        AssetDepot::Reset();
    }
    void TearDown() override {
        ServiceResources::Unmount();
        AssetDepot::Reset();
        // The platform is shared by the whole process, so whichever test comes next must not
        // inherit this one's parameter.
        Configuration::PLATFORM = "mobile-android";
    }
};

TEST_P(BasePackTest, LoadsWithoutAnErrorLine) {
    const LogCapture log;
    ASSERT_TRUE(GameStrings::LoadNow("english"));
    // The test's body runs once for each platform, but a static is initialised once in a process,
    // so the tables are added to the startup a single time.
    static const bool isAdded = (GameTables::AddToStartup(), true);
    ASSERT_TRUE(isAdded);
    Startup::RunNow();
    // The rules find whatever they ask the tables for.
    EXPECT_GT(HourOfPlay::Play([](std::string_view) {})->ownedMonsters.size(), 10u);
    for (const LogCapture::Line& line : log.Lines()) EXPECT_EQ(line.level, Log::Level::Info) << line.text;
    EXPECT_GE(DatabaseMonsters::data.size(), 427u);
    EXPECT_GE(DatabaseMonsters::cachedTier3Entries.size(), 30u);
    EXPECT_GE(DatabaseSkills::data.size(), 200u);
    EXPECT_GE(DatabaseItems::data.size(), 100u);
    EXPECT_GE(DatabaseTamers::data.size(), 4u);
    EXPECT_EQ(DatabaseRewardsCollection::rewards.size(), 14u);
}

INSTANTIATE_TEST_SUITE_P(Editions, BasePackTest, testing::Values("mobile-android", "standalone-win"));
