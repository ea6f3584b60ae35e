/*
 * Drives the overworld map with scripted buttons, map loads and story commands, then checks what
 * the hero, camera, dialogue and save show after a stretch of game time. A case usually puts the
 * hero somewhere, starts something, lets Run or Wait carry the frames on and reads the state. A
 * load has to be followed by Wait before the new map's data or entities are read, and a scripted
 * button stays down until it is set to false. SaveData::current and the map are shared by the
 * steps of a case, so later checks see what earlier ones have left.
 */
#include "engine/app/ScreenReader.h"
#include "engine/core/Files.h"
#include "game/core/Maps.h"
#include "game/map/CollisionChecker.h"
#include "game/map/MapGeometry.h"
#include "game/overworld/dialogue/UINotifications.h"
#include "tests/game/overworld/OnTheMap.h"

using ManagerMapTest = OnTheMap;

// Frame times vary on purpose: every third frame lasts 1/45 s, the others 1/65 s, about 0.88 s
// over the 50 frames. The position must follow the elapsed time and not the number of frames,
// within 0.05. Checking from frame 1 also catches a late start or a halt between two tiles.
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
        // runSpeed is the time one tile takes, not a velocity, hence the division: after 2 *
        // runSpeed seconds he should be two tiles from the start.
        ASSERT_NEAR(x, start + MapGeometry::TileSize / Hero().movement->runSpeed * time, 0.05) << frame;
        ASSERT_NEAR(Map().stage->mainVirtualCamera->Shown().Center().x, x, 0.05) << frame;
    }
    Input::ScriptButton("DPAD-RIGHT", false);
    Run(0.5);
    EXPECT_EQ(Hero().animationName, "idle");
    EXPECT_EQ(SaveData::current->playerX, Hero().x);
    EXPECT_EQ(Hero().Rect().Position(), MapGeometry::FeetAt(Hero().x, Hero().y));
}

TEST_F(ManagerMapTest, WideScreensShowNothingBesideAMapThatNearlyFillsThem) {
    constexpr int32_t IceCellar = 35;
    Configuration::PLATFORM = "standalone-win";
    Screen::RequestSize(2560, 1080);
    Map().LoadMap(IceCellar, 10, 2, "up");
    Wait();
    Run(0.1);
    const float width = Map().stage->data->width * MapGeometry::TileSize;
    EXPECT_NEAR(Map().stage->mainVirtualCamera->Shown().Size().x, width, 1);
}

TEST_F(ManagerMapTest, OneSeesTheMapShake) {
    Run(0.1);
    const auto place = [] { return Map().stage->mainVirtualCamera->ToScreen(Hero().Rect().WorldPosition()); };
    const Vec2 before = place();
    float farthest = 0;
    Map().fader.Shake({.strength = 20}, 0.5f);
    for (int frame = 0; frame < 16; ++frame) {
        Run(Frame);
        farthest = std::max(farthest, (place() - before).Length());
    }
    EXPECT_GT(farthest, 5);
    Run(0.3);
    EXPECT_EQ(place(), before);
}

// A scene may slow the hero to a walk, but his pace has to come back when it ends, whether or not
// the script waits for the movement. The free way of 6 tiles allows for one scripted step, four at
// a run and one that may have begun before the button is released.
TEST_F(ManagerMapTest, AfterAnySceneTheHeroRuns) {
    for (const bool waits : {true, false}) {
        PutBeforeFreeWay(6);
        Run(0.1);
        const int32_t x = Hero().x;
        const std::vector<MovementAction> actions{{MovementAction::ChangePace{false}},
                                                  {MovementAction::Steps{"right"}}};
        Map().events.Perform({{EventCommand::MoveEvent{Entity::Player, actions, waits}}});
        Run(Frame);
        EXPECT_FALSE(Hero().movement->runningMode);
        Run(0.5);
        EXPECT_EQ(Hero().x, x + 1);
        Input::ScriptButton("DPAD-RIGHT", true);
        // Time for four tiles at a run: from x + 1 he gets to x + 5. Still walking, he would fall
        // short.
        Run(Hero().movement->runSpeed * 4);
        Input::ScriptButton("DPAD-RIGHT", false);
        Run(0.5);
        EXPECT_GE(Hero().x, x + 5);
    }
    // Where one scene leads to the next, he goes on as the first one has left him.
    const Entity* somebody = PutBeforeSomebody();
    ASSERT_NE(somebody, nullptr);
    Map().events.Perform({{EventCommand::MoveEvent{Entity::Player, {{MovementAction::ChangePace{false}}}, true}}});
    // Queued while the first scene is still being performed, so no gap lies between the two in
    // which the pace could be restored.
    Map().events.Queue(*somebody);
    Run(0.2);
    EXPECT_TRUE(Map().events.IsExecuting(*somebody));
    EXPECT_FALSE(Hero().movement->runningMode);
}

// Entering a tile can start a script and also meet whoever sits in the grass there; the script
// goes first. In round one the switch is off, so the page holds, turns it on, and the encounter
// stays in the grass. In round two the page's condition fails and the encounter is used up, which
// leaves GetEncounter null.
TEST_F(ManagerMapTest, NobodyIsMetWhereAScriptBegins) {
    constexpr int32_t Lane = 5, Once = 1900;
    SaveData::current->SetSwitches(true, 1, 13);
    Map().LoadMap(Lane, 1, 7, "right");
    Wait();
    Run(8);  // the banner passes
    const MapData::GrassTile& tile = Map().stage->data->grasses.front();
    const Grass& grass = *Map().encounters.GrassAt(tile.x, tile.y);
    EventPage page{.conditions = {{Once, false}}, .trigger = EventPage::Trigger::Collision};
    page.commands = std::make_shared<const std::vector<EventCommand>>(
        1, EventCommand{EventCommand::ControlSwitches{{Once, true}, true}});
    static const EventScript script{.id = 900, .x = tile.x, .y = tile.y, .pages = {page}};
    Map().entities.CreateEvent(script);
    Map().encounters.SetGrassEncounter(tile.x, tile.y, "embrake");
    for (const bool isMet : {false, true}) {
        Map().player.EntityEnteredTile(Hero(), tile.x, tile.y);
        EXPECT_TRUE(SaveData::current->GetSwitch(Once));
        EXPECT_FALSE(Map().events.IsRunning()) << "it was over at once";
        EXPECT_EQ(grass.GetEncounter() == nullptr, isMet);
    }
}

TEST_F(ManagerMapTest, NobodySettlesInTheGrassWhereTheHeroStands) {
    constexpr int32_t Lane = 5;
    SaveData::current->SetSwitches(true, 1, 13);
    Map().LoadMap(Lane, 1, 7, "right");
    Wait();
    const MapData::GrassTile& tile = Map().stage->data->grasses.front();
    Hero().ChangePosition(tile.x, tile.y);
    // Repeated a hundred times, so that a tile which gets somebody only now and then is still
    // found out. The hero has to stand on it before Begin is called.
    for (int settled = 0; settled < 100; settled++) {
        Map().encounters.Begin();
        ASSERT_EQ(Map().encounters.GrassAt(tile.x, tile.y)->GetEncounter(), nullptr);
    }
}

TEST_F(ManagerMapTest, AButtonPressedBetweenTwoTilesCountsOnTheNextOne) {
    PutBeforeFreeWay(6);
    Run(0.1);
    Input::ScriptButton("DPAD-RIGHT", true);
    // This stops in the middle of a step, where the menu can't open yet. The press is kept until
    // the tile is reached and then goes before the next step: the right button is still down, yet
    // the hero stands exactly on a tile with the menu open.
    Run(0.25);
    Press("MENU");
    EXPECT_FALSE(Map().screens.IsMenuOpen());
    Run(0.2);
    EXPECT_TRUE(Map().screens.IsMenuOpen());
    EXPECT_EQ(Hero().Rect().Position(), MapGeometry::FeetAt(Hero().x, Hero().y));
}

TEST_F(ManagerMapTest, AButtonPressedOnTheWayOutIsForgottenOnTheNextMap) {
    PutBeforeFreeWay(6);
    Run(0.1);
    Input::ScriptButton("DPAD-RIGHT", true);
    Run(0.1);
    Press("MENU");
    Map().LoadMap(2, 5, 2, "up");
    Input::ScriptButton("DPAD-RIGHT", false);
    Wait();
    Run(0.3);
    EXPECT_FALSE(Map().screens.IsMenuOpen());
}

TEST_F(ManagerMapTest, APressEitherTalksOrTurnsThePage) {
    const Entity* somebody = PutBeforeSomebody();
    ASSERT_NE(somebody, nullptr);
    Run(0.1);
    const Dialogue& dialogue = *Map().dialogueManager;
    Press("ACTION");
    ASSERT_TRUE(dialogue.IsWaitingForInput());
    EXPECT_LT(dialogue.contentLabel->VisibleLetters(), dialogue.contentLabel->LetterCount());
    EXPECT_EQ(somebody->directionName, "down");
    const int revision = dialogue.contentLabel->Revision();
    // The second press uncovers the rest of the same page. Letter counts alone would also agree on
    // a new page shown whole; the unchanged revision rules that out.
    Press("ACTION");
    EXPECT_EQ(dialogue.contentLabel->VisibleLetters(), dialogue.contentLabel->LetterCount());
    EXPECT_EQ(dialogue.contentLabel->Revision(), revision);
}

// A box that is fading out is no obstacle: new words bring it back to full alpha within a frame,
// and the hero can act while it is still half visible. Only when the fade is over is the box
// switched off.
TEST_F(ManagerMapTest, TheBoxFadesWithoutHoldingAnybodyUp) {
    Dialogue& dialogue = *Map().dialogueManager;
    dialogue.ShowText({.text = "One."});
    Run(0.5);
    const Object& box = dialogue.contentBox->Owner();
    const auto alpha = [&box] { return box.Get<Group>()->GetAlpha(); };
    dialogue.Dismiss();
    Run(2 * Frame);
    dialogue.ShowText({.text = "Two, after a few steps of the script."});
    Run(Frame);
    EXPECT_EQ(alpha(), 1);
    dialogue.Dismiss();
    Run(4 * Frame);
    EXPECT_TRUE(Map().player.CanAct());
    EXPECT_TRUE(box.IsActive() && alpha() > 0 && alpha() < 1);
    Run(0.2);
    EXPECT_FALSE(box.IsActive());
}

TEST_F(ManagerMapTest, WordsHideNeitherTheHeroNorWhatLiesBeforeHimAtTheLowerEdge) {
    for (const int32_t mapID : {2, 521}) {
        Map().LoadMap(mapID, 5, 2, "down");
        Wait();
        Run(0.1);
        const View& view = *Map().stage->mainVirtualCamera;
        const Bounds before = view.Shown();
        Dialogue& dialogue = *Map().dialogueManager;
        dialogue.ShowText({.text = "The doormat."});
        Run(2);
        // Half a tile below the hero's own point lies the ground before his feet, which the box
        // has to leave free.
        const Vec2 mat = Hero().Rect().WorldPosition() - Vec2{0, MapGeometry::TileSize / 2};
        EXPECT_FALSE(ScreenReader::Covers(dialogue.contentBox->Owner(), view.ToScreen(mat))) << mapID;
        dialogue.Dismiss();
        Run(2);
        EXPECT_NEAR(view.Shown().min.y, before.min.y, 0.5) << mapID;
    }
}

// Tablets show rooms a little smaller.
TEST_F(ManagerMapTest, WhatLiesAroundARoomBeginsAtItsEdge) {
    Screen::RequestSize(1024, 768);
    Map().LoadMap(8, 6, 2, "up");
    Wait();
    const MapStage& stage = *Map().stage;
    ASSERT_TRUE(stage.surroundings->Owner().IsActive());
    ASSERT_LT(stage.deviceContainer->Rect().Scale().x, 1);
    const auto upperRight = [](const Ref<Image>& layer) {
        return layer->Rect().ToWorld().Apply(layer->Rect().LocalBounds().max);
    };
    EXPECT_EQ(upperRight(stage.surroundings), upperRight(stage.bottomLayer));
}

// In its own colours, so that water doesn't end while one reads.
TEST_F(ManagerMapTest, WhatLiesBelowAMapContinuesIt) {
    const MapStage& stage = *Map().stage;
    const Rectangle& map = stage.bottomLayer->Rect();
    // Starts at the map's lower left corner and moves down from row to row. A row must begin
    // exactly where the one before it ended, so neither gap nor overlap can pass.
    Vec2 edge = map.ToWorld().Apply(map.LocalBounds().min);
    for (const Object* row : stage.edgeBelow->Children()) {
        const Bounds drawn = row->Rect().LocalBounds();
        // A negative y scale mirrors the row and swaps its ends: local y from 0 to 8 at scale -1
        // becomes 0 to -8, so the upper edge is drawn.min.y and not drawn.max.y.
        const bool isTurned = row->Rect().Scale().y < 0;
        EXPECT_EQ(row->Rect().ToWorld().Apply({drawn.min.x, isTurned ? drawn.min.y : drawn.max.y}), edge);
        edge = row->Rect().ToWorld().Apply({drawn.min.x, isTurned ? drawn.max.y : drawn.min.y});
        const SpritePtr& picture = row->Get<Image>()->GetSprite();
        ASSERT_NE(picture, nullptr);
        EXPECT_EQ(picture->texture, stage.bottomLayer->GetSprite()->texture);
        EXPECT_GT(picture->pixels.min.y, stage.bottomLayer->GetSprite()->pixels.max.y);
    }
}

TEST_F(ManagerMapTest, AMapThatIsNotThereIsNeverEntered) {
    const int32_t x = Hero().x;
    {
        const LogCapture log;
        Map().LoadMap(987, 1, 1, "down");
        Wait();
        EXPECT_TRUE(log.Contains("Map 987 can't be entered"));
    }
    Run(0.1);
    EXPECT_NE(UINotifications::instance->label->GetText().find("install it again"), std::string::npos);
    EXPECT_EQ(SaveData::current->mapID, Village);
    EXPECT_EQ(Hero().x, x);
    PutBeforeFreeWay(2);
    Input::ScriptButton("DPAD-RIGHT", true);
    Run(0.3);
    EXPECT_GT(SaveData::current->playerX, 0);
}

TEST_F(ManagerMapTest, NoticesLeaveInSightWhatTheHeroHoldsUp) {
    constexpr int32_t Maze = 520;
    constexpr float HisFind = 156;
    Map().LoadMap(Maze, 20, 21, "down");
    Wait();
    const Object& notice = *UINotifications::instance->notificationBox;
    const Vec2 corner = notice.Rect().Position();
    // The last place is the one where the map was entered. It belongs at the end, because the
    // check after the loop expects the notice back in the corner noted there.
    for (const auto& [x, y] : {std::pair(2, 38), {1, 37}, {3, 37}, {20, 21}}) {
        Put(x, y, "down");
        Run(0.1);
        UINotifications::instance->Clear();
        UINotifications::Add({"A disc", 3, "info"});
        Run(0.3);
        const Vec2 find = Hero().Rect().WorldPosition() + Vec2{0, HisFind};
        EXPECT_TRUE(notice.IsActive());
        EXPECT_FALSE(ScreenReader::Covers(notice, Map().stage->mainVirtualCamera->ToScreen(find))) << x << " " << y;
    }
    EXPECT_EQ(notice.Rect().Position(), corner);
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
    // One entity for each event of the map and one for the hero. Somebody from an overtaken load
    // would raise the number.
    EXPECT_EQ(Map().entities.All().size(), Map().stage->data->events.size() + 1);
}

TEST_F(ManagerMapTest, AWarpstoneTakesHeroAndPetAndBringsThemBackToSight) {
    const auto pet = [] { return Map().GetEntityByID(Entity::Pet); };
    SaveData::current->petBody = "_pets/kitten";
    Map().pet.RefreshPet();
    const DatabaseWarpstones::Location* destination = nullptr;
    for (const auto& [name, place] : DatabaseWarpstones::data) {
        if (place.mapID != Village && destination == nullptr) destination = &place;
    }
    ASSERT_NE(destination, nullptr);
    Map().WarpTriggered(*destination);
    Press("MENU");
    Run(0.6);
    EXPECT_FALSE(Hero().bodyVisible || pet()->bodyVisible);
    EXPECT_FALSE(Map().screens.IsMenuOpen());
    Run(1.5);
    Wait();
    // The button is held just after the arrival. It must not move the hero, for his x is compared
    // with the destination below.
    Input::ScriptButton("DPAD-RIGHT", true);
    Run(0.5);
    Input::ScriptButton("DPAD-RIGHT", false);
    Run(1);
    EXPECT_EQ(SaveData::current->mapID, destination->mapID);
    EXPECT_EQ(Hero().x, destination->x);
    EXPECT_TRUE(Hero().bodyVisible && pet()->bodyVisible);
}

// It isn't day until the hero is seen.
TEST_F(ManagerMapTest, AWarpstoneLeadsStraightIntoTheEvening) {
    constexpr int32_t ZephralHasLanded = 104;
    SaveData::current->SetSwitch(ZephralHasLanded, true);
    Map().WarpTriggered(*DatabaseWarpstones::data.Find("kite-cliffs"));
    Run(2);
    Wait();
    Run(0.1);
    // An untinted shade has its green at 1, so a value below 0.9 while the hero is still hidden
    // means that the evening has set in before he appears.
    EXPECT_LT(Map().stage->bottomLayer->GetShade().g, 0.9f);
    EXPECT_FALSE(Hero().bodyVisible);
}

TEST_F(ManagerMapTest, WhoeverIsNamedAboveTheWordsSpeaks) {
    constexpr int32_t Vovi = 2;
    // Shows one line under the given name and reads the speaker while the words are up, since
    // Speaker() is null once the script is over. The half second after Dismiss lets the script end
    // before the next call.
    const auto speakerOf = [](std::string name) {
        Map().events.Perform({{EventCommand::ShowMessage{std::move(name), "npcs/workshop>1", "left", ""}}});
        Run(0.1);
        const Entity* speaker = Map().events.Speaker();
        Map().dialogueManager->Dismiss();
        Run(0.5);
        return speaker;
    };
    ASSERT_TRUE(Map().GetEntityByID(Vovi)->bodyVisible);
    EXPECT_EQ(speakerOf("Vovi"), Map().GetEntityByID(Vovi));
    EXPECT_EQ(speakerOf("Somebody far away"), &Hero());  // whose script it is
    EXPECT_EQ(Map().events.Speaker(), nullptr);
}

// A vision names the one who may be spoken to. With the pet named, a press before somebody does
// nothing; with his own id it starts the talk.
TEST_F(ManagerMapTest, InAVisionOnlyOneSpeaks) {
    const Entity* somebody = PutBeforeSomebody();
    ASSERT_NE(somebody, nullptr);
    Map().specials.StartVisionEffect(Entity::Pet);
    Run(0.1);
    Press("ACTION");
    EXPECT_FALSE(Map().dialogueManager->IsWaitingForInput());
    EXPECT_FALSE(Hero().bodyVisible);
    Map().specials.StartVisionEffect(somebody->id);
    Press("ACTION");
    EXPECT_TRUE(Map().dialogueManager->IsWaitingForInput());
}

TEST_F(ManagerMapTest, WhoeverIsPutBehindTheHeroIsNeverSeenInFrontOfHim) {
    Entity* other = PutBeforeSomebody();
    ASSERT_NE(other, nullptr);
    // The higher index among siblings counts as in front. A smaller y lies nearer to the viewer,
    // so whoever stands there needs the higher index.
    const auto isInFront = [other] { return other->Owner().Index() > Hero().Owner().Index(); };
    other->ChangePosition(Hero().x, Hero().y - 1);
    Run(0.1);
    ASSERT_TRUE(isInFront());
    // As when a step ends on a tile where a scene begins.
    Tween::After(Hero(), 0, [other] { other->ChangePosition(Hero().x, Hero().y + 1); });
    while (other->y < Hero().y) FrameLoop::RunFrame(Frame);
    // Looked at in the very frame in which the callback moved him: the loop stops there, so
    // sorting one frame late would fail.
    EXPECT_FALSE(isInFront());
}

// Held for 0.25 s, the button starts the slide, and the ice does the rest. Tiles x + 1 to x + 3
// are frozen, so the hero stops on x + 4, the first tile that isn't, still facing right.
TEST_F(ManagerMapTest, OnIceTheHeroSlidesToItsEnd) {
    PutBeforeFreeWay(6);
    Run(0.1);
    const std::shared_ptr<const MapData> before = Map().stage->data;
    const auto frozen = std::make_shared<MapData>(*before);
    const int32_t x = Hero().x, y = Hero().y;
    for (int32_t i = 1; i <= 3; ++i) frozen->tags.Set(x + i, y, 6);
    Map().stage->data = frozen;
    constexpr int32_t Seen = 1900;
    EventPage page{.trigger = EventPage::Trigger::Action};
    page.commands = std::make_shared<const std::vector<EventCommand>>(
        1, EventCommand{EventCommand::ControlSwitches{{Seen, true}, false}});
    static const EventScript script{.id = 900, .x = x + 1, .y = y, .pages = {page}};
    Map().entities.CreateEvent(script);
    Entity& watcher = *Map().GetEntityByID(script.id);
    watcher.directionName = "up";
    watcher.visionActivation = true;
    Input::ScriptButton("DPAD-RIGHT", true);
    Run(0.25);
    Input::ScriptButton("DPAD-RIGHT", false);
    EXPECT_TRUE(Map().player.IsSlidingOnIce());
    Run(0.5);
    EXPECT_FALSE(SaveData::current->GetSwitch(Seen)) << "he was past at once";
    EXPECT_FALSE(Map().player.IsSlidingOnIce());
    EXPECT_EQ(Hero().x, x + 4);
    EXPECT_EQ(Hero().directionName, "right");
    EXPECT_EQ(SaveData::current->playerX, x + 4);
    EXPECT_EQ(Hero().Rect().Position(), MapGeometry::FeetAt(x + 4, y));
    // The hero now stands three tiles beside the watcher, and at this width he is noticed. So the
    // watcher's script does work, and he was missed before because he slid past.
    watcher.visionWidth = 7;
    Run(0.1);
    EXPECT_TRUE(SaveData::current->GetSwitch(Seen));
    Map().stage->data = before;
}

// Places are tried in order: the saved one, then the checkpoint, then Maps::NewGame. One fails
// when its map is missing or when he can't stand on its tile, as with -1, 500 or the corner 0, 0.
// Row four has two bad tiles in Village and so leads to NewGame.
TEST_F(ManagerMapTest, TheHeroIsNeverPutWhereHeCannotStand) {
    struct Row {
        Maps::Place saved, checkpoint, reached;
    };
    constexpr Maps::Place Home{2, 5, 2};
    constexpr Row Rows[] = {{{Village, 500, 500}, Home, Home},
                            {{Village, 0, 0}, Home, Home},
                            {{987, 1, 1}, Home, Home},
                            {{Village, -1, 8}, {Village, -5, 900}, Maps::NewGame},
                            {{987, 1, 1}, {987, 1, 1}, Maps::NewGame}};
    SaveData& save = *SaveData::current;
    const LogCapture log;
    for (const auto& [saved, checkpoint, reached] : Rows) {
        std::tie(save.mapID, save.playerX, save.playerY) = std::tie(saved.map, saved.x, saved.y);
        std::tie(save.checkpointMapID, save.checkpointX, save.checkpointY) =
            std::tie(checkpoint.map, checkpoint.x, checkpoint.y);
        World::Load("SceneMap");
        Wait();
        EXPECT_EQ((Maps::Place{save.mapID, Hero().x, Hero().y}), reached) << saved.map << " " << saved.x;
        Run(0.1);
        const bool isTold = UINotifications::instance->label->GetText().find("damaged") != std::string::npos;
        EXPECT_EQ(isTold, saved.map == 987) << saved.map << " " << saved.x;
    }
    // The last row has left its checkpoint on map 987, so a tile off the map falls through to
    // NewGame here, too.
    Map().LoadMap(2, 50, 50, "up");
    Wait();
    EXPECT_EQ((Maps::Place{save.mapID, save.playerX, save.playerY}), Maps::NewGame);

    Map().battles.StartWildBattle(Unit::Create("pippo", 5, false));
    Map().LoadMap(987, 1, 1, "up");
    Wait();
    EXPECT_FALSE(Map().IsHeld());
}

// Where every new story begins, and where one goes on whose own place is gone.
TEST_F(ManagerMapTest, WithoutTheFirstMapTheGameSaysSoAndLeadsToTheTitle) {
    const LogCapture log;
    // The list begins without any files, and the real archives join from number 2 on, so what the
    // first pack holds can't be found.
    std::vector<std::shared_ptr<const Archive>> packs = MemoryArchive::Packs({});
    for (int i = 2; i <= ServiceResources::CountOfPacks; ++i)
        packs.push_back(Archive::Open(Files::ContentFolder() / fmt::format("resources_{}.zip", i)));
    ServiceResources::Mount(Archive::Open(Files::ContentFolder() / "base.zip"), packs);
    // Without this, a map read earlier could still come from the cache and hide that its pack is
    // gone.
    Cache::Reset();
    World::Load("SceneMap");
    Run(1);
    const auto shown = World::Collect<UIConfirmation>();
    ASSERT_EQ(shown.size(), 1u);
    EXPECT_NE(shown[0]->boxLabel->GetText().find("install it again"), std::string::npos);
    Press("ACTION");
    Run(0.5);
    EXPECT_EQ(SaveData::current, nullptr);
    EXPECT_FALSE(ManagerMap::instance);
}

TEST_F(ManagerMapTest, WhatWasBegunOnOneMapEndsWithIt) {
    const Entity* somebody = PutBeforeSomebody();
    ASSERT_NE(somebody, nullptr);
    const int32_t id = somebody->id;
    Do(fmt::format("dark,0 bloom,5 tint_world,20,20,60,2 gfx,fx_map_heal,10,8,1,1,0,0,1.5 power_clearfire,x,{},0", id));
    Map().LoadMap(Village, 10, 8, "down");
    Wait();
    Run(1.5);
    EXPECT_EQ(Map().stage->bottomLayer->GetShade(), Color());
    EXPECT_EQ(Map().stage->gfxLayer->ChildCount(), 0);
    EXPECT_FALSE(Map().dialogueManager->bg->IsEnabled());
    EXPECT_EQ(Map().stage->mainVirtualCamera->bloom.intensity, 0);
    EXPECT_NE(Map().GetEntityByID(id), nullptr);
}

// Half a village once stayed in daylight: every picture that lies on the map takes part, but for lights and people.
TEST_F(ManagerMapTest, WhatChangesTheMapLeavesNoPartOfItOut) {
    // Runs a check over the graphics that make up the map's picture. Lights are left out by their
    // look, people and effects by the layer they hang in, and disabled graphics altogether. The
    // lower bound on the count keeps a nearly empty walk from passing.
    const auto forEachPart = [](const auto& check) {
        size_t count = 0;
        for (const Graphic* part : Map().stage->zoomContainer->Collect<Graphic>()) {
            const Look* look = part->GetLook().get();
            const bool isLight = look != nullptr && (look->additive || look->kind == Look::Kind::Blend);
            const auto isIn = [part](const Ref<Object>& layer) { return part->Owner().IsWithin(*layer); };
            if (isLight || !part->IsEnabled() || isIn(Map().stage->bottomEntities) || isIn(Map().stage->topEntities) ||
                isIn(Map().stage->superTopEntities) || isIn(Map().stage->emotesLayer) || isIn(Map().stage->gfxLayer))
                continue;
            EXPECT_TRUE(check(*part)) << part->Owner().Name() << " in " << part->Owner().Parent()->Name();
            ++count;
        }
        EXPECT_GT(count, 10u);
    };
    const auto wears = [](Look::Kind kind) {
        return [kind](const Graphic& part) { return part.GetLook() && part.GetLook()->kind == kind; };
    };
    // A red of 90 out of 255 is about 0.35, under the limit of 0.5 in the check.
    Do("tint_world,90,80,150,0.1 weather,rain", 0.3);
    forEachPart([](const Graphic& part) { return part.GetShade().r < 0.5f; });
    Do("start_time_freeze");
    forEachPart(wears(Look::Kind::Ice));
    // One look gives way to the next within a single script, so ending the first must not take off
    // the second.
    Do("stop_time_freeze start_evil_red");
    forEachPart(wears(Look::Kind::Plasma));
    Do("stop_evil_red tint_world,255,255,255,0");
    forEachPart([](const Graphic& part) { return part.GetShade() == Color() && !part.GetLook(); });
    Map().specials.StartVisionEffect(1);
    Run(0.1);
    forEachPart(wears(Look::Kind::Noise));
}

TEST_F(ManagerMapTest, AQuestionWithoutWordsCanBeAnswered) {
    EventCommand::ShowChoices question;
    question.answers.push_back({"ui/generic>2", {}});
    question.answers[0].actions = std::make_shared<std::vector<EventCommand>>(
        1, EventCommand{EventCommand::ControlSwitches{{1900, true}, false}});
    question.answers.push_back({"ui/generic>3", {}});
    Map().events.Perform({{question}});
    Run(0.2);
    ASSERT_TRUE(Map().dialogueManager->IsShowingChoices());
    Press("ACTION");
    Run(0.2);
    EXPECT_TRUE(SaveData::current->GetSwitch(1900));
    EXPECT_FALSE(Map().events.IsRunning());
}

// Orders given to a frozen hero must not show: he is told to run left, electrified and released
// again, yet keeps the ice and the same sprite. On thawing he gets back his own look, the very
// object and not merely one of its kind.
TEST_F(ManagerMapTest, TheFrozenStandStillAndThawAsTheyWere) {
    const auto own = std::make_shared<Look>(Look::Kind::Hologram);
    Hero().bodyDisplay->SetLook(own);
    Do("freeze_entities,0 anim,0,run,left electrify_entities,0 unelectrify_entities,0");
    EXPECT_EQ(Hero().bodyDisplay->GetLook()->kind, Look::Kind::Ice);
    const SpritePtr frozen = Hero().bodyDisplay->GetSprite();
    for (int frame = 0; frame < 12; ++frame) {
        Run(Frame);
        ASSERT_EQ(Hero().bodyDisplay->GetSprite(), frozen);
    }
    Do("unfreeze_entities,0");
    EXPECT_EQ(Hero().bodyDisplay->GetLook(), own);
    EXPECT_TRUE(Hero().animatedImage->IsEnabled());
}

// Wait covers the loading of the strings as well as that of the map. A further map in the same
// language must not load them again, which the unchanged updateFlag shows.
TEST_F(ManagerMapTest, EventsStartOnceTheStorysLanguageIsThere) {
    SaveData::current->languageID = "spanish";
    World::Load("SceneMap");
    Wait();
    EXPECT_FALSE(GameStrings::IsLoading());
    EXPECT_EQ(GameStrings::GenericYES(), "Sí");
    const int32_t told = GameStrings::updateFlag;
    Map().LoadMap(2, 5, 2, "up");
    Wait();
    EXPECT_EQ(GameStrings::updateFlag, told);
}
