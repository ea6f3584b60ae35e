/*
 * Holds the battle screen against the rules it displays. The first test plays each case twice from
 * the same seed, once on a bare Battle and once through the screen with a pilot, and compares a
 * text of the outcome. The others open the screen with Open, let its opening play out, and then
 * drive fighters, menus, music or debug chords directly. Both ways begin with Prepare, which seeds
 * the dice and sets up the sample game anew, so it must run before anything reads or changes
 * SaveData::current.
 */
#include "engine/core/Random.h"
#include "engine/scene/Canvas.h"
#include "game/battle/menus/BattleMenus.h"
#include "game/battle/scene/Battlefield.h"
#include "game/battle/scene/Fighter.h"
#include "game/battle/scene/ManagerBattle.h"
#include "game/data/BattleEffects.h"
#include "game/effects/QuickFX.h"
#include "game/foundation/audio/AudioManager.h"
#include "game/menus/inventory/UIMenuInventory.h"
#include "game/menus/older/ManagerTutorialCapture.h"
#include "game/showcase/steps/BattlePilot.h"
#include "tests/game/FullPacks.h"
#include "tools/battle/Tactician.h"

// The screen only shows what the rules decide: it rolls none of their dice and changes none of their creatures.
class BattleScreenTest : public FullPacks {
  protected:
    using Aim = Tactician::Aim;
    static constexpr int32_t AllPrompts = 8;  // the pilot misses none of the hand's
    // Bounds the loops, so a battle that gets stuck fails its test instead of hanging it. On
    // screen, at 0.1 a frame, this comes to 2,000 seconds of game time.
    static constexpr int MostFrames = 20'000;

    // What a battle is set up from; both runs of a comparison are given the same one.
    struct Case {
        uint64_t seed;
        Aim aim;
        const char* scene;
        std::vector<const char*> opponents;
    };

    static InitializationProfile Prepare(const Case& one) {
        // Seeding comes first, so that whatever the sample game or the creation of units draws is
        // the same in each run.
        Random::SeedAll(one.seed);
        SampleGame::Begin();
        SaveData::current->party.RestoreAllUnits(false);  // or one of them would sleep for ever
        // The party is shared with the save, not copied: what the battle does to its creatures
        // shows in SaveData::current->party, and the reverse. Aims other than Win make the battle
        // a wild one.
        InitializationProfile profile{.playerParty = {SaveData::current, &SaveData::current->party},
                                      .enemyParty = std::make_shared<Party>(),
                                      .wildBattle = one.aim != Aim::Win,
                                      .allowDefeat = true,
                                      .scene = one.scene};
        for (const char* species : one.opponents) profile.enemyParty->units.push_back(Unit::Create(species, 40, false));
        return profile;
    }

    static std::string Describe(const Battle& battle) {
        if (!battle.GetEnd()) return "not over";
        // A copy of the rules' dice, so that looking at the next number does not use it up. Had
        // the screen rolled one die more than the bare battle, this number would differ even with
        // the same creatures left over.
        Random dice = Random::Rules();
        std::string text = fmt::format("end {}, dice {}", static_cast<int>(battle.GetEnd()->kind), dice.Float(0, 1));
        for (const BattleSide side : {BattleSide::Player, BattleSide::Enemy}) {
            for (const UnitPtr& unit : battle.GetState().Of(side).party->units) {
                text += fmt::format(", {} {}/{}", unit->name, unit->hp, unit->sta);
            }
        }
        return text;
    }

    // Plays the case on the rules alone. Where the battle waits for a line of dialogue, it is
    // confirmed at once; otherwise the Tactician picks a move for the same aim that the pilot is
    // given on screen.
    static std::string WithoutScreen(const Case& one) {
        InitializationProfile profile = Prepare(one);
        Battle battle(SaveData::current, std::move(profile));
        battle.Begin();
        for (int move = 0; move < MostFrames && !battle.GetEnd(); ++move) {
            if (battle.WaitingFor() == Battle::Waiting::Line) {
                battle.ReportMoment(StoryMoment::LineConfirmed);
                continue;
            }
            const Tactician::Plan plan = Tactician(battle).Decide(one.aim);
            // A plan with a trap is a throw, and any other is an ordinary action. The throw counts
            // every prompt as hit, to match the pilot; a different count could change the outcome
            // of a catch.
            plan.trap ? battle.ThrowCaptureTrap(*plan.trap, AllPrompts) : battle.PlayerActionReady(plan.action);
        }
        return Describe(battle);
    }

    // Makes one move after another until the battle has ended, waiting for each to finish before
    // choosing the next. The battle comes as a pointer, so the routine keeps watching the screen's
    // own battle across its pauses.
    static Routine Pilot(const Battle* battle, Aim aim) {
        while (!battle->GetEnd()) {
            Routine move = BattlePilot::Move(aim);
            co_await move;
        }
    }

    // Waiting for the player's first action.
    static ManagerBattle& Open(InitializationProfile profile) {
        ManagerBattle& screen = *UIPrefabLoader::Spawn<ManagerBattle>("ui-battle");
        screen.Initialize(std::move(profile));
        // Long enough for the opening to pass. Tests that need the time before the first turn have
        // to spawn the screen themselves.
        Run(4);
        EXPECT_EQ(screen.currentUIStatus, BattleUIStatus::NONE);
        return screen;
    }

    static std::string OnScreen(const Case& one) {
        ManagerBattle& screen = *UIPrefabLoader::Spawn<ManagerBattle>("ui-battle");
        screen.Initialize(Prepare(one));
        screen.Start(Pilot(screen.GetBattle(), one.aim));
        // Steps frame by frame to stop as soon as the rules have an end, without waiting for the
        // screen to finish showing it.
        for (int frame = 0; frame < MostFrames && !screen.GetBattle()->GetEnd(); ++frame) FrameLoop::RunFrame(0.1);
        // Must be read before the screen is destroyed, since the battle is reached through it. The
        // reset then clears buttons the pilot may still hold, which would otherwise reach the next
        // case.
        const std::string result = Describe(*screen.GetBattle());
        screen.Owner().Destroy();
        Input::Reset();
        Run(0.1);
        return result;
    }
};

TEST_F(BattleScreenTest, TheSameSeedAndChoicesGiveTheSameBattleWithAndWithoutIt) {
    const Case cases[] = {
        {1, Aim::Win, "", {"snoozel", "grubbo", "perfunk"}},
        {2, Aim::Win, "", {"scaldur", "durez"}},
        {3, Aim::Catch, "", {"frosmere"}},
        {4, Aim::Flee, "", {"skywyrne"}},
        {5, Aim::Win, "zurov-airship-regular", {"protozurov"}},
    };
    for (const Case& one : cases) {
        const std::string expected = WithoutScreen(one);
        // Two battles that both got stuck would give the same text and pass the comparison below.
        EXPECT_NE(expected, "not over") << one.seed;
        EXPECT_EQ(OnScreen(one), expected) << one.seed;
    }
}

TEST_F(BattleScreenTest, NothingKeepsPlayingWhereACreatureHasHadEnough) {
    ManagerBattle& screen = Open(Prepare({1, Aim::Win, "", {"grubbo"}}));
    // Six seconds outlast the 0.7 that follow, so an effect that is missing then was stopped by
    // the faint and did not run out.
    for (const BattleSide side : {BattleSide::Player, BattleSide::Enemy})
        screen.battlefield->Play({.name = "fx_blue_thunder", .on = side, .seconds = 6});
    screen.enemyFighter->PerformFaintAnimation();
    Run(0.7);
    const std::vector<QuickFX*> playing = screen.battlefield->ContainerTopFX->Collect<QuickFX>();
    // An assertion, because the next line reads the first element.
    ASSERT_EQ(playing.size(), 1u);
    EXPECT_TRUE(playing[0]->onPlayer);
}

// However it leaps, its shadow goes along; and a blow leaves the colours alone that a state has given it.
TEST_F(BattleScreenTest, ACreatureKeepsItsShadowAndItsColours) {
    Fighter& fighter = *Open(Prepare({1, Aim::Win, "", {"grubbo"}})).playerFighter;
    const float rest = fighter.shadow->Rect().Position().x;
    fighter.SetMonsterAnimation(Fighter::Animation::Attack);
    // Caught in the middle of the leap; the 1.5 seconds after it are for the way back.
    Run(0.4);
    EXPECT_GT(fighter.shadow->Rect().Position().x, rest + 20);
    Run(1.5);
    EXPECT_NEAR(fighter.shadow->Rect().Position().x, rest, 2);

    // A see-through tint like one a state might give. The blink has to leave exactly this colour
    // behind, not plain white.
    constexpr Color Unseen{1, 1, 1, 0.3f};
    fighter.body->SetColor(Unseen);
    fighter.ApplyBlinkEffect();
    Run(1);
    EXPECT_EQ(fighter.body->GetColor(), Unseen);
}

// From the sign in its box until that is gone, and whatever strikes it meanwhile.
TEST_F(BattleScreenTest, ACreatureSleepsWithItsEyesShut) {
    ManagerBattle& screen = Open(Prepare({1, Aim::Win, "", {"grubbo"}}));
    Fighter& fighter = *screen.enemyFighter;
    const auto openEyes = [&fighter] { return fighter.body->Playing(1) != "asleep"; };
    // A copy, so its effects can be changed without putting the battle's own creature to sleep.
    UnitSnapshot unit = screen.GetBattle()->GetState().Box(BattleSide::Enemy);
    EXPECT_TRUE(openEyes());
    unit.effects = {{BattleEffects::Sleep, 2}};
    fighter.Refresh(unit);
    // The blow falls while the creature sleeps, and its own animation must not open the eyes
    // again.
    fighter.ShowDamage(1);
    Run(2);
    EXPECT_FALSE(openEyes());
    unit.effects.clear();
    fighter.Refresh(unit);
    // No Run in between: the eyes have to open with the Refresh itself.
    EXPECT_TRUE(openEyes());
}

// A blow is seen, and flashes no more than once.
TEST_F(BattleScreenTest, AStruckCreatureVanishesOnceAndReturnsInSixSteps) {
    Fighter& fighter = *Open(Prepare({1, Aim::Win, "", {"grubbo"}})).playerFighter;
    const Group& whole = *fighter.body->Owner().Get<Group>();
    fighter.ApplyBlinkEffect();
    float last = whole.GetAlpha(), least = last;
    int falls = 0, returns = 0;
    // Samples one second at 60 frames and counts the changes between neighbouring frames. Readings
    // of 1, 0, 0, 0.5, 1 would make one fall and two returns; a second flash would add another
    // fall.
    for (int i = 0; i < 60; ++i) {
        Run(1.0 / 60);
        const float now = whole.GetAlpha();
        falls += now < last;
        returns += now > last;
        // Also moves last on to the current reading, so this has to come after both comparisons.
        least = std::min(least, last = now);
    }
    EXPECT_EQ(falls, 1);
    EXPECT_EQ(returns, 6);
    EXPECT_EQ(least, 0);
    EXPECT_EQ(last, 1);
}

TEST_F(BattleScreenTest, TheValuesOfBothAreShownWhileTheButtonIsHeld) {
    // Not through Open, which would run past the moment before the first turn. The button stays
    // down throughout, so the values must appear once the turn comes, without a new press.
    ManagerBattle& screen = *UIPrefabLoader::Spawn<ManagerBattle>("ui-battle");
    screen.Initialize(Prepare({1, Aim::Win, "", {"grubbo"}}));
    const Object& values = screen.menus->informationScreen->Owner();
    Input::ScriptButton("MINUS", true);
    Run(0.5);
    EXPECT_FALSE(values.IsActive()) << "before the first turn";
    Run(1);
    EXPECT_TRUE(values.IsActive());
    Input::ScriptButton("MINUS", false);
    Run(0.2);
    EXPECT_FALSE(values.IsActive());
}

TEST_F(BattleScreenTest, ACloseButtonLeadsOneStepBack) {
    using enum BattleUIStatus;
    ManagerBattle& screen = Open(Prepare({1, Aim::Win, "", {"grubbo"}}));
    BattleMenus& menus = *screen.menus;
    // Gives the menu a second to open before closing it and another to settle, then reports where
    // the player ended up.
    const auto close = [&] {
        Run(1);
        menus.CloseSubMenuButtonPressed();
        Run(1);
        return screen.currentUIStatus;
    };
    menus.items->ItemsButtonPressed();
    Run(1);
    // Picks an item, which leads on to the choice of its receiver. From there it takes two closes
    // to get out: first to the bag, then to the action menu.
    Press("ACTION");
    EXPECT_EQ(close(), INVENTORY_MENU) << "from the choice of who gets it";
    EXPECT_EQ(close(), NONE);
    menus.team->PartyButtonPressed();
    EXPECT_EQ(close(), NONE);
    menus.capture->CaptureButtonPressed();
    EXPECT_EQ(close(), CAPTURE_MENU) << "it has no such button";
}

TEST_F(BattleScreenTest, TheLessonTakesOnlyTheGoldenTrapsSlot) {
    ManagerBattle& screen = Open(Prepare({1, Aim::Catch, "", {"grubbo"}}));
    auto& older = screen.Owner().Add<ManagerTutorialCapture>();
    older.Initialize(screen);
    // A reference into the running battle, so the steps set below are the ones the menu sees.
    auto& lesson = older.battleManager->GetBattle()->GetState().infoScene;
    lesson.is_tutorial_capture = true;
    // Each row gives the step, the slot pressed and the step expected after it. Only golden at
    // step 7 moves on, to 8; golden at 6 and regular at 7 change nothing.
    for (const auto& [step, slot, next] : {std::tuple{6, "golden", 6}, {7, "regular", 7}, {7, "golden", 8}}) {
        lesson.tutorial_capture_step = step;
        screen.menus->capture->CaptureSlotPressed(slot);
        EXPECT_EQ(lesson.tutorial_capture_step, next);
    }
}

TEST_F(BattleScreenTest, TheMenusBagHandsItsMedicineToTheBattle) {
    InitializationProfile profile = Prepare({1, Aim::Win, "", {"grubbo"}});
    SaveData& save = *SaveData::current;
    const DatabaseItems::Entry* potion = DatabaseItems::GetEntry("potion");
    const int32_t potions = save.inventory.GetQuantity(potion);
    // Refers to the creature in the save, which the battle shares, so healing done in battle can
    // be read here.
    const Unit& benched = *save.party.units[1];
    save.party.units[1]->hp = 1;
    ManagerBattle& screen = Open(std::move(profile));
    // Leaves the action menu first and hands the bag's object to the screen, which is expected to
    // let go of it once an item has been chosen.
    const auto openBag = [&] {
        screen.menus->LeaveActionMenu();
        auto& bag = Spawn<UIMenuInventory>("ui-menu-inventory");
        screen.ui_inventory = &bag.Owner();
        bag.Show({.insideBattle = true, .sortOrder = 90, .battleInstance = &screen});
        Run(1);
    };
    openBag();
    // Backing out without a choice must return to the action menu, or the second opening would
    // start from the wrong state.
    Press("BACK");
    Run(1);
    EXPECT_EQ(screen.currentUIStatus, BattleUIStatus::NONE);

    openBag();
    for (const char* button : {"SHOULDER-RIGHT", "ACTION", "DPAD-RIGHT", "ACTION"}) {
        Press(button);
        Run(0.1);
    }
    EXPECT_FALSE(screen.ui_inventory);
    // Time for the turn that the medicine costs to play out, until the player may choose again.
    Run(10);
    EXPECT_GT(benched.hp, 1);
    EXPECT_EQ(save.inventory.GetQuantity(potion), potions - 1);
    EXPECT_EQ(screen.currentUIStatus, BattleUIStatus::NONE);
}

TEST_F(BattleScreenTest, ADefeatThatIsAllowedStopsOnlyTheBattlesOwnMusic) {
    if (!AudioManager::Singleton()) Object::Create("AudioManager").Add<AudioManager>();
    // A battle whose theme is "null" leaves the music already playing alone, and it goes on after
    // the defeat. One with its own theme must have stopped it by then.
    for (const auto& [bgm, goesOn] : {std::pair{"null", true}, {"marlo/battle-tamer", false}}) {
        AudioManager::StartBattleTheme("marlo/battle-wild");
        InitializationProfile profile = Prepare({1, Aim::Win, "", {"scaldur"}});
        profile.bgm = bgm;
        // A single creature of level 2 against one of level 40, to bring about the defeat. As the
        // party is shared, this replaces the save's party too.
        profile.playerParty->units = {Unit::Create("pippo", 2, false)};
        // The Ref turns empty when the screen is destroyed, so the loop below runs on past the end
        // of the battle until the screen has closed itself.
        const Ref<ManagerBattle> screen = &Open(std::move(profile));
        screen->Start(Pilot(screen->GetBattle(), Aim::Win));
        for (int frame = 0; frame < MostFrames && screen; ++frame) FrameLoop::RunFrame(0.1);
        Input::Reset();
        Run(2);
        ASSERT_FALSE(screen);
        EXPECT_EQ(AudioManager::Singleton()->BattleBGM().IsPlaying(), goesOn) << bgm;
    }
}

TEST_F(BattleScreenTest, DevelopersBendItWithChordsAndCalls) {
    using enum BattleSide;
    // A global setting, so it is switched off again below, once the chords are done.
    Configuration::DEBUG_ALLOW_SHORTCUTS = true;
    ManagerBattle& screen = Open(Prepare({1, Aim::Win, "", {"grubbo", "snoozel"}}));
    BattleState& state = screen.GetBattle()->GetState();
    // These two stay down while each direction is pressed, which makes the chord.
    for (const char* held : {"SHOULDER-RIGHT", "PLUS"}) Input::ScriptButton(held, true);
    Press("DPAD-RIGHT");
    // Checked at once, before the other chords change the state further.
    EXPECT_EQ(state.profile.playerParty->CountLivingUnits(), 1);
    for (const char* direction : {"DPAD-UP", "DPAD-DOWN", "DPAD-LEFT"}) Press(direction);
    Configuration::DEBUG_ALLOW_SHORTCUTS = false;
    EXPECT_EQ(state.Fielded(Player).hp, state.Fielded(Player).GetMaxHP());
    EXPECT_EQ(state.Fielded(Enemy).hp, 1);
    EXPECT_TRUE(state.debugCaptureSuccess);

    // Index 1 is the second opponent, snoozel. The summon comes before the effect, so that the
    // burn lands on the newcomer and not on grubbo.
    screen.Test_ForceSummon(Enemy, 1);
    screen.ApplyEffectToEnemy(std::make_shared<BattleStatus::Effect>("burn", 3, 7));
    Run(2);
    EXPECT_EQ(state.Fielded(Enemy).name, "snoozel");
    EXPECT_NE(state.Fielded(Enemy).battleStatus.GetPrimaryEffect(), nullptr);
}
