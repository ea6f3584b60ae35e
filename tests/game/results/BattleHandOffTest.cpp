/*
 * Follows the passage from map to battle and back, and checks what the map shows and the save
 * holds on either side of it. A test shapes the save first, usually enters a wild battle through
 * MeetWild, and then leaves it by calling the exit or the checkpoint load directly, so no turn has
 * to be played. A Run follows these calls, because the change of scene needs time to pass.
 */
#include "game/battle/scene/ManagerBattle.h"
#include "game/core/Markup.h"
#include "game/overworld/battles/BattleHandOff.h"
#include "tests/game/overworld/OnTheMap.h"

// The village, in which battles are started by hand.
class BattleHandOffTest : public OnTheMap {
  protected:
    using Setting = Custom::SETTING_ID;

    void PrepareGame() override { Game().SetSwitches(true, 1, 12); }

    static SaveData& Game() { return *SaveData::current; }
    // Returned by value, so a test can still look at the profile when the battle is gone. The Run
    // has to come before battleInstance is followed.
    static InitializationProfile MeetWild() {
        Map().battles.StartWildBattle(Unit::Create("pippo", 5, false));
        Run(1);
        return Map().battles.battleInstance->GetBattle()->GetState().profile;
    }
};

TEST_F(BattleHandOffTest, TheMapAndAllOverItAreGoneMeanwhileAndNoPressOutlivesTheBattle) {
    Input::ScriptButton("DPAD-DOWN", true);
    Run(0.1);
    Input::ScriptButton("DPAD-DOWN", false);
    Input::ScriptButton("MENU", true);
    Run(Frame);
    Input::ScriptButton("MENU", false);
    ASSERT_FALSE(Map().screens.IsMenuOpen());
    MeetWild();
    EXPECT_FALSE(Map().Owner().IsActive());
    EXPECT_FALSE(Map().dialogueManager->Owner().IsActiveInTree());

    // With everyone at zero, the living creature expected below can only come from the exit
    // itself.
    for (const UnitPtr& unit : Game().party.units) unit->hp = 0;
    Map().battles.ExecuteBattleExit();
    Run(1);
    EXPECT_FALSE(Map().IsHeld());
    EXPECT_TRUE(World::Collect<ManagerBattle>(Object::Which::All).empty());
    EXPECT_GT(Game().party.CountLivingUnits(), 0);
}

TEST_F(BattleHandOffTest, ACustomGameGrantsOneCaptureAMapAndShowsIt) {
    Game().custom.active = true;
    Game().custom.toggles[Setting::allow_capture_once_per_map_first_encounter] = true;
    Game().custom.toggles[Setting::permadeath] = true;
    Run(1);
    EXPECT_TRUE(Map().indicatorCaptureAvailableCM->IsActiveInTree());
    EXPECT_TRUE(MeetWild().canCapture);
    // Permadeath serves as the counterpart: its sign is hidden with the map during the battle and
    // comes back afterwards. The capture sign missing then means the capture is spent, not that
    // the map is still hidden.
    EXPECT_FALSE(Map().indicatorPermadeath->IsActiveInTree());
    Map().battles.ExecuteBattleExit();
    Run(1);
    EXPECT_TRUE(Map().indicatorPermadeath->IsActiveInTree());
    EXPECT_FALSE(Map().indicatorCaptureAvailableCM->IsActiveInTree());
    EXPECT_FALSE(MeetWild().canCapture);
}

TEST_F(BattleHandOffTest, ADefeatGivesTheOwnPartyBackAndEndsOnAMapEvenWithoutItsCheckpoint) {
    Party lent;
    lent.units.push_back(Unit::Create("durez", 30, false));
    Game().LendParty(std::move(lent));
    MeetWild();
    // The second argument is the share of health that is given back. The tolerance of 1 below
    // allows for rounding: with a maximum of 31, both 15 and 16 pass.
    Map().battles.ExecuteBattleCheckpointLoad({.mapID = 529, .x = 400, .y = 400}, 0.5f);
    Run(2);
    EXPECT_FALSE(Map().IsHeld());
    EXPECT_TRUE(Map().Owner().IsActive());
    EXPECT_FALSE(Game().storedParty);
    Unit& leader = *Game().party.units.front();
    EXPECT_EQ(leader.name, "zirezu");
    EXPECT_NEAR(leader.GetHP(), leader.GetMaxHP() / 2, 1);
}

TEST_F(BattleHandOffTest, ATamerWithoutAPartyHoldsNothing) {
    EXPECT_FALSE(Map().battles.BattleRequestedByEntity({.id = "nobody"}, ""));
    // A refused request must not leave the map held, or the player could not move on.
    EXPECT_FALSE(Map().IsHeld());
}

TEST_F(BattleHandOffTest, ANicknameShowsAsItWasTypedWhenItIsTheLastOneStanding) {
    Game().custom.active = true;
    Game().custom.toggles[Setting::permadeath] = true;
    Game().party.units = {Unit::Create("pippo", 5, false), Unit::Create("zirezu", 5, false)};
    Game().party.units.front()->SetNickname("<b>Bo");
    MeetWild();
    Game().party.units.back()->hp = 0;
    Map().battles.ExecuteBattleExit();
    Run(1);
    const auto labels = World::Collect<Label>();
    EXPECT_TRUE(std::ranges::any_of(labels, [](const Label* label) {
        // Looks for the escaped form, since the raw nickname would be taken for a markup tag.
        return label->GetText().find(Markup::Escape("<b>Bo")) != std::string::npos;
    }));
}
