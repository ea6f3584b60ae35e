/*
 * Watches the hero's pet through walks, scenes, grass and map changes. The cases begin with the
 * pet on the tile to the left of a hero who faces right; then buttons or scripts move somebody,
 * and tile, position and alpha tell whether the pet follows, has made room or is gone. RefreshPet
 * creates or removes it according to SaveData::current->petBody, so that field has to be set
 * first.
 */
#include "game/map/MapGeometry.h"
#include "tests/game/overworld/OnTheMap.h"

class MapPetTest : public OnTheMap {
  protected:
    // The hero has a free way to the right, and a kitten behind him.
    void SetUp() override {
        OnTheMap::SetUp();
        PutBeforeFreeWay(7);
        // One step into the way of 7 leaves 6 free tiles ahead of him and a free one behind, on
        // which the pet can stand.
        Put(Hero().x + 1, Hero().y, "right");
        SaveData::current->petBody = "_pets/kitten";
        Map().pet.RefreshPet();
        Run(0.1);
    }
    static Entity* Pet() { return Map().GetEntityByID(Entity::Pet); }
    static void WalkRight(double seconds) {
        Input::ScriptButton("DPAD-RIGHT", true);
        Run(seconds);
        Input::ScriptButton("DPAD-RIGHT", false);
    }
    // Finds the first entity besides the hero that has no walker, so that it doesn't stir by
    // itself during a test. The map has to hold such a one, as the result is dereferenced at once.
    static Entity& Somebody() {
        const auto& all = Map().entities.All();
        return **std::ranges::find_if(
            all, [](const Ref<Entity>& one) { return one && one->id > Entity::Player && one->walker == nullptr; });
    }
    // The exact position is compared along with the tile, so this is false while the pet is still
    // between two tiles. It fits a hero who faces right.
    static bool StandsBehindHero() {
        return Pet()->x == Hero().x - 1 && Pet()->y == Hero().y &&
               Pet()->Rect().Position() == MapGeometry::FeetAt(Pet()->x, Pet()->y);
    }
};

TEST_F(MapPetTest, FollowsAStepBehindAndHidesWhileAScriptRuns) {
    ASSERT_NE(Pet(), nullptr);
    EXPECT_TRUE(StandsBehindHero());
    const int32_t start = Hero().x;
    WalkRight(0.5);
    Run(1);
    EXPECT_EQ(Hero().x, start + 3);
    EXPECT_TRUE(StandsBehindHero());

    // The wait of 1 s keeps the script open: at 0.8 s the pet is hidden, and by 1.8 s the script
    // is over, so it is visible again behind the tile to which the hero was moved.
    Do("disablepet tweenmoverelative,0,1,0,0.2 wait,1", 0.8);
    EXPECT_EQ(Pet()->GetBodyDisplay()->GetColor().a, 0);
    Run(1);
    EXPECT_EQ(Pet()->GetBodyDisplay()->GetColor().a, 1);
    EXPECT_TRUE(StandsBehindHero());
    WalkRight(0.1);
    Run(1);
    EXPECT_TRUE(StandsBehindHero());
}

TEST_F(MapPetTest, MakesRoomForWhoeverJoinsTheHero) {
    const Entity& somebody = Somebody();
    const int32_t x = Pet()->x, y = Pet()->y;
    Do(fmt::format("joinplayer,{} wait,1", somebody.id), 0.8);
    ASSERT_TRUE(somebody.x == x && somebody.y == y);
    EXPECT_EQ(Pet()->GetBodyDisplay()->GetColor().a, 0);
    Run(1);
    EXPECT_EQ(Pet()->GetBodyDisplay()->GetColor().a, 1);
}

TEST_F(MapPetTest, MakesRoomForWhoeverFadesInWhereItSits) {
    Entity& somebody = Somebody();
    somebody.ChangePosition(Pet()->x, Pet()->y);
    Map().events.Perform(
        {{EventCommand::FadeEvent{.target = somebody.id, .alpha = 1, .duration = 0.4f, .waits = true}}});
    Run(0.3);
    EXPECT_EQ(Pet()->GetBodyDisplay()->GetColor().a, 0);
    Run(1);
    EXPECT_EQ(Pet()->GetBodyDisplay()->GetColor().a, 1);
}

TEST_F(MapPetTest, MakesRoomForWhoeverWalksByInAScene) {
    Entity& somebody = Somebody();
    // From the tile above the pet, two steps down lead onto its tile and off again. The wait of
    // 1.5 s keeps a scene running meanwhile.
    const auto [x, y] = MapGeometry::Next({Pet()->x, Pet()->y}, "up");
    somebody.ChangePosition(x, y);
    Do("wait,1.5", 0.1);
    somebody.movement->AddAction({MovementAction::Steps{"down", 2, MovementAction::Pace::Walk}});
    Run(0.5);
    EXPECT_EQ(Pet()->GetBodyDisplay()->GetColor().a, 0);
    Run(1.5);
    EXPECT_EQ(Pet()->GetBodyDisplay()->GetColor().a, 1);
}

TEST_F(MapPetTest, StaysWhenACompanionComesOutFromBehindTheHeroAndGoesBack) {
    const Entity& companion = Somebody();
    const int32_t x = Hero().x, y = Hero().y;
    // Where he is meant to stand, and how far away he does: two steps are the most.
    const std::pair<std::string, int> places[] = {
        {"", 1}, {fmt::format(",{},{}", x + 2, y), 2}, {fmt::format(",{},{}", x + 5, y), 1}};
    // The third wish, five tiles off, isn't shortened to two but dropped, and the companion takes
    // the tile next to the hero as with no wish at all. A round ends as it began, so the next one
    // starts from the same places.
    for (const auto& [wanted, distance] : places) {
        Do(fmt::format("comeout,{}{}", companion.id, wanted), 0.1);
        EXPECT_TRUE(companion.bodyVisible && Pet()->GetBodyDisplay()->GetColor().a == 1);
        EXPECT_LT(companion.Rect().Position().x, MapGeometry::FeetAt(x + distance, y).x);
        Run(0.5);
        EXPECT_EQ(companion.Rect().Position(), MapGeometry::FeetAt(x + distance, y)) << wanted;
        EXPECT_EQ(companion.directionName, "left");
        Do(fmt::format("goback,{}", companion.id), 0.5);
        EXPECT_TRUE(!companion.bodyVisible && companion.x == x && companion.y == y);
        EXPECT_TRUE(StandsBehindHero());
    }
}

// Behind the hero's head one would hardly see him.
TEST_F(MapPetTest, MakesRoomForACompanionWhenSomebodyStandsBeforeTheHero) {
    Entity& companion = Somebody();
    const int32_t x = Hero().x, y = Hero().y;
    Entity* other = PutBeforeSomebody();
    // It takes somebody else to block the tile ahead. Finding him has moved the hero, who is
    // therefore put back on his old tile below.
    ASSERT_TRUE(other != nullptr && other != &companion);
    other->ChangePosition(x + 1, y);
    Put(x, y, "right");
    Run(0.1);
    Do(fmt::format("comeout,{} wait,1", companion.id), 0.8);
    EXPECT_TRUE(companion.x == x - 1 && companion.y == y);
    EXPECT_EQ(Pet()->GetBodyDisplay()->GetColor().a, 0);
}

TEST_F(MapPetTest, StaysAwayWhereItHidesForAScene) {
    // Looks for somebody on the map whose body the pet then shares. While the map has him,
    // RefreshPet makes no pet, even when he is invisible.
    const auto& all = Map().entities.All();
    const auto host = std::ranges::find_if(all, [](const Ref<Entity>& one) {
        return one && one->eventData && one->eventData->x > 0 && one->bodyName.find("_") == std::string::npos &&
               !one->bodyName.empty() && one->currentEventPage;
    });
    ASSERT_NE(host, all.end());
    SaveData::current->petBody = (*host)->bodyName;
    for (const bool isSeen : {true, false}) {
        (*host)->SetBodyVisible(isSeen);
        Map().pet.RefreshPet();
        EXPECT_EQ(Pet(), nullptr);
    }
}

TEST_F(MapPetTest, SinksIntoTallGrassLikeTheHeroAndWalksOutOfIt) {
    constexpr int32_t RustleLane = 5, HasBeenThere = 1303;
    SaveData::current->SetSwitch(HasBeenThere, true);
    Map().LoadMap(RustleLane, 4, 7, "down");
    Wait();
    const auto isGrass = [](int32_t x, int32_t y) { return Map().encounters.GrassAt(x, y) != nullptr; };
    const auto& grasses = Map().stage->data->grasses;
    // The hero goes on the last grass tile of a row and the pet on the grass to his left, while
    // the tile to the right is free of grass, for the pet to come out on.
    const auto edge = std::ranges::find_if(grasses, [&isGrass](const MapData::GrassTile& it) {
        return isGrass(it.x - 1, it.y) && !isGrass(it.x + 1, it.y);
    });
    ASSERT_NE(edge, grasses.end());
    Put(edge->x, edge->y, "right");
    Map().player.WasPlaced();
    Do("disablepet wait,0.1", 1);
    ASSERT_TRUE(StandsBehindHero());
    const auto covered = Pet()->GetBodyDisplay()->GetLook();
    EXPECT_TRUE(covered != nullptr && covered == Hero().GetBodyDisplay()->GetLook());
    Pet()->ChangePosition(edge->x + 1, edge->y);
    Map().player.EntityEnteredTile(*Pet(), edge->x + 1, edge->y);
    EXPECT_EQ(Pet()->GetBodyDisplay()->GetLook(), nullptr);
}

TEST_F(MapPetTest, BreathesFromPictureToPicture) {
    const auto frames = Cache::GetBodyFrames("_pets/kitten", "right", "idle", true);
    ASSERT_NE(frames, nullptr);
    for (int i = 0; i < 20; ++i) {
        const int32_t shown = Pet()->animatedImage->frameIndex;
        EXPECT_TRUE(shown >= 0 && shown < static_cast<int32_t>(frames->size())) << shown;
        Run(0.05);
    }
}

TEST_F(MapPetTest, KeepsUpWithAHeroWhoTurnsToAndFro) {
    for (int turn = 0; turn < 8; ++turn) {
        Input::ScriptButton(turn % 2 == 0 ? "DPAD-RIGHT" : "DPAD-LEFT", true);
        Run(0.1);
        Input::ScriptButton(turn % 2 == 0 ? "DPAD-RIGHT" : "DPAD-LEFT", false);
        Run(0.1);
    }
    // Steps not yet taken must not pile up over the eight turns; one may still be waiting.
    EXPECT_LE(Pet()->movement->movementQueue.size(), 1u);
}

TEST_F(MapPetTest, ComesAlongToTheNextMapUntilItIsSentAway) {
    Map().LoadMap(Village, 10, 8, "down");
    Wait();
    ASSERT_NE(Pet(), nullptr);
    EXPECT_EQ(std::abs(Pet()->x - 10) + std::abs(Pet()->y - 8), 1);
    SaveData::current->petBody.clear();
    Map().pet.RefreshPet();
    EXPECT_EQ(Pet(), nullptr);
}

TEST_F(MapPetTest, ComesAlongWhenAScriptThatHidItLeadsElsewhere) {
    Map().events.Perform({{EventCommand::NativeCall{{VerbLine("disablepet")}}},
                          {EventCommand::NativeCall{{VerbLine("wait,0.1")}}},
                          {EventCommand::Transfer{.map = Village, .x = 10, .y = 8, .direction = "down"}}});
    Wait();
    Run(1);
    ASSERT_NE(Pet(), nullptr);
    EXPECT_EQ(std::abs(Pet()->x - 10) + std::abs(Pet()->y - 8), 1);
    // The script ended on another map, yet its hiding of the pet must not carry over.
    EXPECT_EQ(Pet()->GetBodyDisplay()->GetColor().a, 1);
}

TEST_F(MapPetTest, IsChosenInTheEvening) {
    SaveData::current->petBody.clear();
    Map().pet.RefreshPet();
    Do("tint_world,244,186,190,0");
    SaveData::current->petBody = "_pets/kitten";
    Map().pet.RefreshPet();
    EXPECT_EQ(Pet()->GetBodyDisplay()->GetColor(), Hero().GetBodyDisplay()->GetColor());
    // Guards the comparison above, which two untinted figures would pass as well.
    EXPECT_NE(Pet()->GetBodyDisplay()->GetColor(), Color());
}
