#include "CollisionChecker.h"
#include "EntityMovement.h"
#include "FullPacks.h"
#include "GameLayouts.h"
#include "ManagerMap.h"
#include "MapGeometry.h"
#include "ServiceFootsteps.h"

namespace {

constexpr double Frame = 0.025;
constexpr int32_t Village = 1;

}  // namespace

// The village, with its people.
class ManagerMapTest : public FullPacks {
  protected:
    void SetUp() override {
        FullPacks::SetUp();
        World::SetSceneBuilder(GameLayouts::BuildScene);
        SaveData::current = std::make_shared<SaveData>(0);
        SaveData::current->autoSaveEnabled = false;
        SaveData::current->SetSwitch(1, true);  // the story's beginning is over
        World::Load("SceneMap");
        Wait();
    }
    void TearDown() override {
        World::Clear();
        // His steps are counted for the whole run.
        ServiceFootsteps::stepIndex = 1;
        ServiceFootsteps::skipOne = false;
        FullPacks::TearDown();
    }

    static ManagerMap& Map() { return *ManagerMap::instance; }
    static Entity& Hero() { return *Map().player.Hero(); }
    static void Wait() {
        for (int i = 0; i < 100 && (i == 0 || ManagerMap::IsBusyLoadingMap); ++i) FrameLoop::RunFrame(Frame);
        ASSERT_FALSE(ManagerMap::IsBusyLoadingMap);
    }
    static void Put(int32_t x, int32_t y, std::string_view direction) {
        Hero().ChangePosition(x, y);
        Hero().movement->AddAction(fmt::format("idle,{}", direction));
    }
    static bool IsFree(int32_t x, int32_t y) {
        return Map().data->collisions.At(x, y) == MapData::Free && Map().entities.GetActiveEventsAt(x, y).empty();
    }
    // Where one can walk so far to the right.
    static void PutBeforeFreeWay(int tiles) {
        for (int32_t y = 0; y < Map().data->height; ++y) {
            int free = 0;
            for (int32_t x = 0; x < Map().data->width; ++x) {
                free = IsFree(x, y) ? free + 1 : 0;
                if (free > tiles) return Put(x - tiles, y, "right");
            }
        }
        FAIL() << "there is no such way";
    }
    static Entity* PutBeforeSomebody() {
        for (const Ref<Entity>& entity : Map().entities.All()) {
            if (entity->id <= Entity::Player || !entity->IsActiveEvent() || !entity->bodyVisible) continue;
            if (entity->currentEventPage->trigger != EventPage::Trigger::Action) continue;
            if (!IsFree(entity->x, entity->y - 1)) continue;
            Put(entity->x, entity->y - 1, "up");
            return entity.Get();
        }
        return nullptr;
    }
};

TEST_F(ManagerMapTest, WalksAtAnEvenPaceFromTheFirstFrameOn) {
    PutBeforeFreeWay(6);
    Run(0.1);
    Map().camera.CONSTRAIN_CAMERA = false;
    const float start = Hero().Rect().Position().x;
    double time = 0;
    Input::ScriptButton("DPAD-RIGHT", true);
    for (int frame = 1; frame <= 50; ++frame) {
        const double seconds = frame % 3 == 0 ? 1 / 45.0 : 1 / 65.0;
        time += seconds;
        FrameLoop::RunFrame(seconds);
        const float x = Hero().Rect().Position().x;
        ASSERT_NEAR(x, start + MapGeometry::TileSize / Hero().movement->runSpeed * time, 0.05) << frame;
        ASSERT_NEAR(Map().mainVirtualCamera->Shown().Center().x, x, 0.05) << frame;
    }
    Input::ScriptButton("DPAD-RIGHT", false);
    Run(0.5);
    EXPECT_EQ(Hero().animationName, "idle");
    EXPECT_EQ(SaveData::current->playerX, Hero().x);
    EXPECT_EQ(Hero().Rect().Position(), MapGeometry::FeetAt(Hero().x, Hero().y));
}

TEST_F(ManagerMapTest, AButtonPressedBetweenTwoTilesCountsOnTheNextOne) {
    PutBeforeFreeWay(6);
    Run(0.1);
    Input::ScriptButton("DPAD-RIGHT", true);
    Run(0.25);
    Press("MENU");
    EXPECT_FALSE(Map().screens.IsMenuOpen());
    Run(0.2);
    EXPECT_TRUE(Map().screens.IsMenuOpen());
    EXPECT_EQ(Hero().Rect().Position(), MapGeometry::FeetAt(Hero().x, Hero().y));
}

TEST_F(ManagerMapTest, APressEitherTalksOrTurnsThePage) {
    const Entity* somebody = PutBeforeSomebody();
    ASSERT_NE(somebody, nullptr);
    Run(0.1);
    const Dialogue& dialogue = *Map().dialogue;
    Press("ACTION");
    ASSERT_TRUE(dialogue.IsWaitingForInput());
    EXPECT_LT(dialogue.contentLabel->VisibleLetters(), dialogue.contentLabel->LetterCount());
    EXPECT_EQ(somebody->directionName, "down");
    const int revision = dialogue.contentLabel->Revision();
    Press("ACTION");
    EXPECT_EQ(dialogue.contentLabel->VisibleLetters(), dialogue.contentLabel->LetterCount());
    EXPECT_EQ(dialogue.contentLabel->Revision(), revision);
}

TEST_F(ManagerMapTest, AMapThatIsNotThereIsNeverEntered) {
    const int32_t x = Hero().x;
    {
        const LogCapture log;
        Map().LoadMap(987, 1, 1, "down");
        Wait();
        EXPECT_TRUE(log.Contains("Map 987 can't be entered"));
    }
    EXPECT_EQ(SaveData::current->mapID, Village);
    EXPECT_EQ(Hero().x, x);
    PutBeforeFreeWay(2);
    Input::ScriptButton("DPAD-RIGHT", true);
    Run(0.3);
    EXPECT_GT(SaveData::current->playerX, 0);
}

// Two requests at once: the last one counts, and nobody is left behind.
TEST_F(ManagerMapTest, TheLastWishCounts) {
    Map().LoadMap(2, 5, 2, "UP");
    Run(Frame);
    Map().LoadMap(8, 6, 2, "up");
    Map().LoadMap(Village, 10, 8, "left");
    Wait();
    EXPECT_EQ(SaveData::current->mapID, Village);
    EXPECT_EQ(Hero().directionName, "left");
    EXPECT_EQ(Map().entities.All().size(), Map().data->events.size() + 1);
}

TEST_F(ManagerMapTest, AWarpstoneTakesTheHeroAndBringsHimBackToSight) {
    const DatabaseWarpstones::Location* destination = nullptr;
    for (const auto& [name, place] : DatabaseWarpstones::data) {
        if (place.mapID != Village && destination == nullptr) destination = &place;
    }
    ASSERT_NE(destination, nullptr);
    Map().WarpTriggered(*destination);
    Press("MENU");
    Run(0.6);
    EXPECT_FALSE(Hero().bodyVisible);
    EXPECT_FALSE(Map().screens.IsMenuOpen());
    Run(2.5);
    Wait();
    Run(1);
    EXPECT_EQ(SaveData::current->mapID, destination->mapID);
    EXPECT_EQ(Hero().x, destination->x);
    EXPECT_TRUE(Hero().bodyVisible);
}

TEST_F(ManagerMapTest, InAVisionOnlyOneSpeaks) {
    const Entity* somebody = PutBeforeSomebody();
    ASSERT_NE(somebody, nullptr);
    Map().specials.StartVisionEffect(Entity::Pet);
    Run(0.1);
    Press("ACTION");
    EXPECT_FALSE(Map().dialogue->IsWaitingForInput());
    EXPECT_FALSE(Hero().bodyVisible);
    Map().specials.StartVisionEffect(somebody->id);
    Press("ACTION");
    EXPECT_TRUE(Map().dialogue->IsWaitingForInput());
}

TEST_F(ManagerMapTest, OnIceTheHeroSlidesToItsEnd) {
    PutBeforeFreeWay(6);
    Run(0.1);
    const std::shared_ptr<const MapData> before = Map().data;
    const auto frozen = std::make_shared<MapData>(*before);
    const int32_t x = Hero().x, y = Hero().y;
    for (int32_t i = 1; i <= 3; ++i) frozen->tags.Set(x + i, y, 6);
    Map().data = frozen;
    Input::ScriptButton("DPAD-RIGHT", true);
    Run(0.25);
    Input::ScriptButton("DPAD-RIGHT", false);
    EXPECT_TRUE(Map().player.isPlayerSlidingOnIce);
    Run(0.5);
    EXPECT_FALSE(Map().player.isPlayerSlidingOnIce);
    EXPECT_EQ(Hero().x, x + 4);
    EXPECT_EQ(Hero().directionName, "right");
    EXPECT_EQ(SaveData::current->playerX, x + 4);
    EXPECT_EQ(Hero().Rect().Position(), MapGeometry::FeetAt(x + 4, y));
    Map().data = before;
}
