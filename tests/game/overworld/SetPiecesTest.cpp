/*
 * Plays the story's scenes on the loaded map and checks how they start, overlap, time their
 * motions and go away again. A test sends script lines through Do or Open, runs game time and then
 * reads the scene's own objects, so the expected numbers are positions, scales and colours at a
 * given moment. References to a scene hold only until it is killed or a map load clears it; where
 * a test outlives its scene it keeps a Ref, which turns false.
 */
#include "game/core/Configuration.h"
#include "game/menus/story/UICreation.h"
#include "game/menus/story/UICredits.h"
#include "game/overworld/dialogue/Dialogue.h"
#include "game/overworld/dialogue/DialogueTargetScanner.h"
#include "game/overworld/events/VerbTable.h"
#include "game/overworld/scenes/ControllerPrologue.h"
#include "game/overworld/scenes/ControllerZurovAirshipBattle.h"
#include "game/overworld/scenes/ControllerZurovAirshipHit.h"
#include "game/overworld/scenes/ControllerZurovFinalBattle.h"
#include "game/overworld/scenes/EntityLeavesGenerator.h"
#include "game/overworld/scenes/ManagerDragonfall.h"
#include "game/overworld/scenes/ManagerGenericPopup.h"
#include "game/overworld/scenes/SpecialElevatorScroll.h"
#include "game/overworld/scenes/SpecialSkyfall.h"
#include "game/overworld/scenes/UIShipPalmaya.h"
#include "game/ui/screen/AutoShaderComponentSetup.h"
#include "tests/game/overworld/OnTheMap.h"

// The story's set pieces, led by lines as a map's script leads them.
class SetPiecesTest : public OnTheMap {
  protected:
    // The scene is looked up by the text before the first comma, so the first line must name the
    // scene that is wanted and must have opened it within two frames. The cast is unchecked: Scene
    // has to be the type registered under that name.
    template <class Scene>
    static Scene& Open(std::string_view lines) {
        Do(lines, 2 * Frame);
        return static_cast<Scene&>(*Map().scenes.Find(lines.substr(0, lines.find(','))));
    }
    static size_t CountScenes() { return Map().Owner().Collect<StoryScene>().size(); }
    static void Enter(int32_t map, int32_t x, int32_t y) {
        Map().LoadMap(map, x, y, "down");
        Wait();
    }
};

TEST_F(SetPiecesTest, AMapLoadEndsEveryPieceAndLeavesNothingBehind) {
    Run(1);
    // The prologue changes the listener's volume, so the value from ordinary play is kept here and
    // must be back after each load.
    const float volume = AudioSource::ListenerVolume();
    for (const char* lines :
         {"prologue,initialize", "creation,initialize creation,zoom,4,0.1", "creation,initialize creation,nickname",
          "epilogue,initialize", "credits,showfull", "palmaya,showright", "zurov-airship-hit,initialize",
          "zurov-airship-battle,initialize zurov-airship-battle,off", "dragonfall,start dragonfall,hit",
          "zurov-final-battle,initialize zurov-final-battle,gfx,fx_map_heal,0,0,1,1,top,1.2",
          "submarine,create submarine,goup", "popup,egg"}) {
        SCOPED_TRACE(lines);
        const LogCapture log;
        Do(lines, 1);
        // A message is left open on top of the piece, so the load also has to end the wait for
        // input and give control back to the map.
        Map().dialogueManager->ShowText({.text = "Cut short"});
        Enter(Village, 10, 8);
        Run(0.5);
        EXPECT_EQ(CountScenes(), 0);
        EXPECT_TRUE(Map().Owner().Collect<ManagerGenericPopup>().empty());
        EXPECT_TRUE(Map().IsEnabled());
        EXPECT_FALSE(Map().IsHeld());
        EXPECT_FALSE(Map().dialogueManager->IsWaitingForInput());
        EXPECT_FALSE(Input::IsTyping());
        EXPECT_EQ(AudioSource::ListenerVolume(), volume);
        EXPECT_EQ(log.Count(Log::Level::Error), 0);
    }
}

TEST_F(SetPiecesTest, OneThatIsKilledGoesEvenWhileHiddenAndStepsWithoutOneDoNothing) {
    const LogCapture log;
    // These lines ask for steps of scenes that were never opened. They must neither open one nor
    // log an error.
    Do("zurov-final-battle,fade-in,1 submarine,godown credits,kill skyfallshields");
    EXPECT_EQ(CountScenes(), 0);
    auto& deck = Open<ControllerZurovAirshipBattle>("zurov-airship-battle,initialize zurov-airship-battle,deactivate");
    // The Ref is taken while the deck still exists, because the plain reference may not be used
    // once the object is gone.
    const Ref<Object> object = &deck.Owner();
    Do("zurov-airship-battle,kill zurov-airship-battle,activate");
    // An activate that follows the kill must not bring the deck back. The object is still there,
    // but stays inactive until it is removed.
    EXPECT_FALSE(object->IsActive());
    Run(2);
    EXPECT_FALSE(object);
    EXPECT_EQ(log.Count(Log::Level::Error), 0);
}

TEST_F(SetPiecesTest, ASecondFerryReplacesTheFirstAndASecondSubmarineIsDropped) {
    // Held as a Ref, since the second ferry kills this one and the object disappears during the
    // five seconds below.
    const Ref<UIShipPalmaya> out = &Open<UIShipPalmaya>("palmaya,showleft,slow");
    const auto& home = Open<UIShipPalmaya>("palmaya,showright");
    EXPECT_TRUE(out->IsKilled());
    // A negative x scale means that the ship is mirrored for the way home.
    EXPECT_LT(home.shipContainer->Rect().Scale().x, 0);
    Run(5);
    EXPECT_FALSE(out);
    for (const Ref<Object>& rock : home.nearRocks)
        EXPECT_GE(rock->Rect().WorldPosition().x, home.limitLeft->Rect().WorldPosition().x);

    const StoryScene* submarine = &Open<StoryScene>("submarine,create");
    // The same address shows that the first submarine stayed and no other took its place, the
    // opposite of what the ferries do.
    EXPECT_EQ(&Open<StoryScene>("submarine,create"), submarine);
}

TEST_F(SetPiecesTest, NobodySeesAPieceBeforeItsPicturesAreThereUnlessTheyNeverCome) {
    constexpr int Side = 1100;  // so large that it comes some frames after it was asked for
    const auto ask = [] {
        auto picture = Texture::Create({Side, Side, std::vector<uint32_t>(Side * Side)}, "on its way");
        picture->Prepare();
        return picture;
    };
    auto awaited = ask();
    const auto& ferry = Open<UIShipPalmaya>("palmaya,showleft");
    const auto& star = Open<ManagerDragonfall>("dragonfall,start");
    const auto& credits = Open<UICredits>("credits,showfull");
    // While the picture is still awaited, the covers of ferry and credits stay opaque and the star
    // stays invisible, though 0.3 seconds have passed.
    Run(0.3);
    EXPECT_EQ(ferry.fader->GetColor().a, 1);
    EXPECT_EQ(credits.fader->GetColor().a, 1);
    EXPECT_LT(star.canvasGroup->GetAlpha(), 0.01f);
    // Dropping the last holder ends the waiting, and 0.7 seconds are then enough for the fades to
    // finish.
    awaited.reset();
    Run(0.7);
    EXPECT_EQ(ferry.fader->GetColor().a, 0);
    EXPECT_EQ(star.canvasGroup->GetAlpha(), 1);

    // This time the picture is not dropped, yet after two seconds the ferry must be in view: the
    // waiting has a limit.
    awaited = ask();
    const auto& next = Open<UIShipPalmaya>("palmaya,showright");
    Run(2);
    EXPECT_EQ(next.fader->GetColor().a, 0);
}

TEST_F(SetPiecesTest, ThePrologueTimesItsSubtitlesAndPassesOverBadCommands) {
    Run(1);
    const float volume = AudioSource::ListenerVolume();
    auto& prologue = Open<ControllerPrologue>("prologue,initialize");
    EXPECT_EQ(AudioSource::ListenerVolume(), Configuration::MASTER_VOLUME_PROLOGUE);
    // The prologue's own commands are taken out so that they can't change the subtitle while the
    // test gives its own.
    prologue.commands.clear();
    const auto says = [&](int32_t line) {
        return prologue.subtitleLabel->GetText() == (line > 0 ? GameStrings::Get("other/narration", line) : "");
    };
    prologue.ExecuteCommand("voice,1,1,0.5,2,9");
    prologue.ExecuteCommand("voice,1,3,1,4,1");
    prologue.ExecuteCommand("voice,2");
    for (const int32_t line : {3, 4, 0}) {
        Run(0.75);
        EXPECT_TRUE(says(line)) << line;
    }

    const LogCapture log;
    for (const char* command : {"voice,99", "flash,1,1", "dance"}) prologue.ExecuteCommand(command);
    EXPECT_EQ(log.Count(Log::Level::Error), 2);

    // Skipping frees the map at once, while the scene itself takes up to about two seconds to
    // leave and to restore the volume.
    prologue.PerformSkip();
    EXPECT_FALSE(Map().IsHeld());
    Run(2.1);
    EXPECT_EQ(CountScenes(), 0);
    EXPECT_EQ(AudioSource::ListenerVolume(), volume);
}

TEST_F(SetPiecesTest, TheAirshipTumblesAlongItsWay) {
    const auto& hit = Open<ControllerZurovAirshipHit>("zurov-airship-hit,initialize");
    const Rectangle &airship = hit.airship->Rect(), &sky = hit.background->Rect();
    // A copy, unlike the two references above it, which go on showing where airship and sky are
    // now.
    const Vec2 skyAtFirst = sky.Position();
    Run(2.95);
    EXPECT_NEAR(airship.Position().x, -734, 10);
    EXPECT_NEAR(airship.Scale().x, 2, 0.05);
    EXPECT_EQ(sky.Position(), skyAtFirst);
    Run(19);
    EXPECT_EQ(airship.Position(), (Vec2{-100, -70}));
    EXPECT_NEAR(airship.Rotation(), 41, 0.01);
    EXPECT_EQ(sky.Position(), (Vec2{-40, -170}));
}

TEST_F(SetPiecesTest, OnlyOneBurstGrowsAndAFlashDoesNotStopTheViewOfTheLighthouse) {
    const auto& deck = Open<ControllerZurovAirshipBattle>("zurov-airship-battle,initialize");
    // Both bursts are asked for one after the other; the later one must switch the earlier off and
    // grow to its full size of 10.
    Do("zurov-airship-battle,expand,0,0.1 zurov-airship-battle,expand,2,0.1", 0.3);
    EXPECT_FALSE(deck.powers[0]->IsActive());
    EXPECT_EQ(deck.powers[2]->Rect().Scale().x, 10);

    const auto& top = Open<ControllerZurovFinalBattle>("zurov-final-battle,initialize");
    // The flash begins 0.2 seconds into a fade-in that takes one second. The view must still
    // arrive at scale 1, and the white must be gone again by then.
    Do("zurov-final-battle,star-fade-in,1 wait,0.2 zurov-final-battle,flash", 1.2);
    EXPECT_EQ(top.everythingRT->Rect().Scale().x, 1);
    EXPECT_EQ(top.fader->GetColor().a, 0);

    // The change of figure happens behind the white. After 0.03 seconds the old figure is still
    // there, and 0.1 seconds later the new one has replaced it.
    Do("zurov-final-battle,show-durez zurov-final-battle,flash zurov-final-battle,show-vezizev", 0.03);
    EXPECT_TRUE(top.durez->IsActive()) << "it changes before the white has covered it";
    Run(0.1);
    EXPECT_TRUE(top.vezizev->IsActive() && !top.durez->IsActive());
}

TEST_F(SetPiecesTest, AZoomOfTheDreamFinishesTheOneBeforeIt) {
    // The first zoom would take nine seconds. Were it still running beside the second, it would
    // pull the picture away from the end values checked after 0.2 seconds.
    const auto& dream = Open<UICreation>("creation,initialize creation,zoom,1,9 creation,zoom,2,0.1");
    Run(0.2);
    EXPECT_EQ(dream.pictures->Rect().Scale().x, 2.5f);
    EXPECT_EQ(dream.pictures->Rect().Position(), (Vec2{100, -900}));
}

TEST_F(SetPiecesTest, ShortCreditsLetTheScriptGoOnAndKeepRolling) {
    // A screen taller than it is wide is the hard case for a backdrop that has to cover all of it.
    Screen::RequestSize(900, 1200);
    Run(0.1);
    const auto& credits = Open<UICredits>("credits,showpartial,1");
    const Rectangle& sky = credits.pictures->Child(0)->Rect();
    const Vec2 covered = sky.Size() * sky.Scale(), screen = credits.Owner().Rect().Size();
    EXPECT_TRUE(covered.x >= screen.x && covered.y >= screen.y) << "the map shows around it";
    EXPECT_TRUE(Map().IsHeld());
    // The argument 1 is how long the script is held, in seconds. At 1.1 s the map is free, but the
    // credits roll on.
    Run(1.1);
    EXPECT_FALSE(Map().IsHeld());
    const float rolled = credits.container->Rect().Position().y;
    Run(0.1);
    EXPECT_GT(credits.container->Rect().Position().y, rolled);

    // The rolling is stopped first, as it would move the container again. Setting its y to the
    // negative of the parade's y then cancels the parade's offset and brings it into view.
    Tween::Kill(*Map().scenes.Find("credits"));
    credits.container->Rect().SetY(-credits.parade->Rect().Position().y);
    Run(0.5);
    EXPECT_EQ(credits.parade->Child(0)->ChildCount(), 7);
    EXPECT_LT(credits.parade->ChildCount(), 8) << "rows exist only near the screen";
}

TEST_F(SetPiecesTest, TheLiftsWallsNeverPartAndTheShieldsComeInTurn) {
    Enter(115, 10, 6);
    Map().SetEnabled(false);  // their scripts would lead elsewhere
    const auto& walls = Map().stage->specialLayer->Collect<SpecialElevatorScroll>().at(0)->rts;
    Run(15);
    // The two walls keep a distance of 750 and neither climbs to 750, so one always follows the
    // other: with one at 100, the other is at -650.
    EXPECT_NEAR(std::abs(walls[0]->Rect().Position().y - walls[1]->Rect().Position().y), 750, 0.01);
    EXPECT_LT(std::max(walls[0]->Rect().Position().y, walls[1]->Rect().Position().y), 750);

    Enter(130, 10, 6);
    SpecialSkyfall& fall = *Map().stage->specialLayer->Collect<SpecialSkyfall>().at(0);
    const auto lead = [](const char* verb) {
        // Runs the verb within this call instead of queueing it, which the check right after
        // skyfallkill needs, as no frame passes between them.
        ScriptRun run(0);
        VerbTable::Run(Map(), run, VerbLine(verb));
    };
    lead("skyfallshields");
    // Two shields are up after five seconds and the third follows within the sixth.
    Run(5);
    EXPECT_TRUE(fall.playerWind->IsEnabled() && fall.leoWind->IsEnabled());
    EXPECT_FALSE(fall.lydiaWind->IsEnabled());
    Run(1);
    EXPECT_TRUE(fall.lydiaWind->IsEnabled());
    lead("skyfallkill");
    EXPECT_FALSE(Tween::IsRunning("skyfall"));
}

TEST_F(SetPiecesTest, LeavesComeAtOnceAndGoAgain) {
    Object& tree = Object::Create("tree", &Map().Owner());
    auto& leaves = tree.Add<EntityLeavesGenerator>();
    leaves.frames = {Hero().bodyDisplay->GetSprite()};
    leaves.spawnMin = 2;
    // With 99 seconds to the next batch, the two leaves of the start are the only ones, and the
    // count can fall back to 0 once they have gone.
    leaves.spawnIntervalMin = leaves.spawnIntervalMax = 99;
    Run(2 * Frame);
    EXPECT_EQ(tree.ChildCount(), 2);
    Run(5.6);
    EXPECT_EQ(tree.ChildCount(), 0);
}

TEST_F(SetPiecesTest, TheJoystickLayerMovesTheHeroUntilItIsReset) {
    // Four free tiles lie ahead, so nothing but the reset can end the walk after one step.
    PutBeforeFreeWay(4);
    const int32_t x = Hero().x;
    Map().joystickLayer->directionString = "right";
    Run(0.1);
    Map().joystickLayer->Reset();
    Run(1);
    EXPECT_EQ(Hero().x, x + 1);
}

TEST_F(SetPiecesTest, APictureGetsTheLookThatItsLayoutSetsUp) {
    Object& sky = Object::Create("sky", &Map().Owner());
    // The object stays inactive until the fields are filled in, so that the setup meets all of
    // them when it runs.
    sky.SetActive(false);
    const Image& image = sky.Add<Image>();
    auto& setup = sky.Add<AutoShaderComponentSetup>();
    setup.setupSkyCloud = setup.skyCloud_AutoScrollY = true;
    setup.skyCloud_AutoScrollSpeedX = setup.skyCloud_AutoScrollSpeedY = 2;
    sky.SetActive(true);
    Run(Frame);
    ASSERT_NE(image.GetLook(), nullptr);
    // Both speeds are 2, but only the scroll along y was switched on, so x must come out as 0.
    EXPECT_EQ((Vec2{image.GetLook()->values[4], image.GetLook()->values[5]}), (Vec2{0, 2}));
    EXPECT_EQ(sky.Get<AutoShaderComponentSetup>(), nullptr);
}

TEST_F(SetPiecesTest, TheOneScannerLearnsWhichWordsWereShown) {
    const auto& scanner = Object::Create("first").Add<DialogueTargetScanner>();
    Object::Create("second").Add<DialogueTargetScanner>();
    Configuration::DEBUG_USE_DIALOGUE_TARGET_SCANNER = true;
    Map().events.Perform({{EventCommand::ShowMessage{.message = "npcs/workshop>1"}}});
    Run(0.1);
    // The flag is global and would reach into later tests, so it is put back before the checks.
    Configuration::DEBUG_USE_DIALOGUE_TARGET_SCANNER = false;
    EXPECT_EQ(scanner.dialogueTarget, "npcs/workshop>1");
    EXPECT_EQ(World::Find("second"), nullptr);
}

TEST_F(SetPiecesTest, PropertiesGiveABodyItsLook) {
    using Kind = Look::Kind;
    EventScript script = *Map().GetEntityByID(3)->eventData;
    for (const auto& [property, kind] : {std::pair{"ghost", Kind::Ghost},
                                         {"dragonhologram", Kind::Hologram},
                                         {"portal-eliza", Kind::Noise},
                                         {"aura-tenebrae-origin", Kind::Waterfall}}) {
        // The script is a copy of event 3's, and a new id for each round keeps the created events
        // apart. They all refer to this one local object.
        script.id += 100;
        script.properties = {VerbLine(property)};
        const Entity& entity = *Map().entities.CreateEvent(script);
        Run(2 * Frame);
        EXPECT_TRUE(std::ranges::any_of(entity.Owner().Collect<Image>(), [kind = kind](const Image* image) {
            return image->GetSprite() && image->GetLook() && image->GetLook()->kind == kind;
        })) << property;
    }
    World::Clear();  // before their script goes
}
