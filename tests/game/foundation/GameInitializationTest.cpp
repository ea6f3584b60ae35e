/*
 * Drives the start of the game from outside and reads from the log which steps it took, then
 * checks when queued achievements are dealt with. The start has two phases, base and database,
 * each begun by a call and then carried on by Run until its status says it is complete. Time
 * passes only through Run, so the checks between the calls see exact moments of the process.
 */
#include "engine/core/Log.h"
#include "game/foundation/ManagerAchievements.h"
#include "game/foundation/start/GameInitialization.h"
#include "game/save/SaveData.h"
#include "game/showcase/Libraries.h"
#include "tests/game/SmallGame.h"

namespace {

// What the lines of the start say was done, in a row.
std::vector<std::string> StepsIn(const LogCapture& log) {
    constexpr std::string_view Begin = "[GameInitialization] [";
    std::vector<std::string> steps;
    for (const auto& line : log.Lines()) {
        if (line.text.starts_with(Begin)) {
            // From "[GameInitialization] [SFX Init] ..." this takes "SFX Init". If the closing
            // bracket is missing, the count becomes huge and substr takes the rest of the line.
            steps.push_back(line.text.substr(Begin.size(), line.text.find(']', Begin.size()) - Begin.size()));
        }
    }
    return steps;
}

}  // namespace

class GameInitializationTest : public SmallGame {};

// With nothing in the packs at all it still comes to its end, and every step has its turn.
TEST_F(GameInitializationTest, EveryStepHasItsTurnWhateverIsMissing) {
    Libraries::Register();
    // Compared as a whole, so the order counts as much as the names. The zeros in two of the
    // entries come from the empty packs.
    const std::vector<std::string> steps = {"Language Setup",
                                            "SFX Init",
                                            "DatabaseQuests",
                                            "DatabaseSkills",
                                            "DatabaseWarpstones",
                                            "DatabaseMaps",
                                            "DatabaseResolutions",
                                            "DatabaseElements",
                                            "DatabaseRarity",
                                            "DatabaseItems",
                                            "DatabaseMonsters : 0 monsters loaded",
                                            "Queued monster JSON skeleton preloading.",
                                            "DatabaseDistribution",
                                            "DatabaseJournal",
                                            "DatabaseShops",
                                            "DatabaseTrades",
                                            "DatabaseAvatars",
                                            "DatabasePets",
                                            "DatabaseTamers",
                                            "DatabaseCrafters",
                                            "DatabaseDifficulty",
                                            "DatabasePostprocessing",
                                            "DatabaseNameboxes",
                                            "ManagerInput",
                                            "SkeletonGraphic",
                                            "Fonts Preloading",
                                            "GetSystemFontNaked",
                                            "GetSystemFontStroke",
                                            "Resources Fallback Fonts Preloading",
                                            "Spritesheet: previews-avatars 0 sprites"};
    for (const char* edition : {"mobile-android", "console-switch"}) {
        Configuration::PLATFORM = edition;
        Mount({});
        const LogCapture log;
        Object& object = Object::Create("start");
        GameInitialization& start = object.Add<GameInitialization>();
        Object& second = Object::Create("second");
        // A second start gives way to the first: its object is destroyed as soon as the component
        // is added, before any time has passed.
        second.Add<GameInitialization>();
        EXPECT_TRUE(second.IsDestroyed());
        // The first flag turns true when the phase begins, the second when it is complete.
        EXPECT_EQ(start.GetBaseInitializationStatus(), (GameInitialization::Status{false, false}));
        start.BeginBaseInitialization();
        EXPECT_EQ(start.GetBaseInitializationStatus(), (GameInitialization::Status{true, false}));
        Run(0.5);
        EXPECT_EQ(start.GetBaseInitializationStatus(), (GameInitialization::Status{true, true}));
        start.BeginDatabaseInitialization();
        // At most 2000 runs of 0.025 s, which is 50 s of game time, so a start that never
        // completes fails the next assertion instead of looping forever.
        for (int i = 0; i < 2000 && !start.GetDatabaseInitializationStatus().completed; ++i) Run(0.025);
        ASSERT_TRUE(start.GetDatabaseInitializationStatus().completed) << edition;
        EXPECT_EQ(StepsIn(log), steps) << edition;
        // Beginning again after completion must not repeat the work. The short run gives a
        // repeated start time to write lines, and the number of steps stays the same.
        start.BeginDatabaseInitialization();
        Run(0.2);
        EXPECT_EQ(StepsIn(log).size(), steps.size());
        // The first start has to be gone before the next edition, or the new one would be taken
        // for a second and destroyed.
        World::Clear();
    }
}

TEST_F(GameInitializationTest, AchievementsAreLookedForWhenTheBurstIsOver) {
    Mount({});
    Object::Create("pump").Add<ManagerAchievements>();
    SaveData::current = std::make_shared<SaveData>(0);
    Achievements& achievements = SaveData::current->achievements;
    achievements.QueueUnlock(1, false);
    // Ten requests, 0.5 s apart, span 5 s and the queue is still full: a new request puts the
    // check off again.
    for (int i = 0; i < 10; ++i) {
        ManagerAchievements::WantToCheckVariables();
        Run(0.5);
    }
    EXPECT_FALSE(achievements.unlockQueueMap.empty());
    // With the last 0.5 s of the loop this makes 1.55 s without a request, long enough for the
    // check to run and empty the queue.
    Run(1.05);
    EXPECT_TRUE(achievements.unlockQueueMap.empty());
    // The save is static and would otherwise outlive this test.
    SaveData::current = nullptr;
}
