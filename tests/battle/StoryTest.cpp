/*
 * Plays scripted scenes and checks what the script adds to an ordinary battle: lines, forbidden
 * actions, heals, changes of phase and special endings. StartScene picks the scene by its text,
 * and the battle then waits for a line, an action or a replacement. Read confirms lines until
 * something else is awaited, so tests call it between two actions. The progress of a scene is kept
 * in the battle's infoScene, while switches and items are in SaveData::current. Line numbers
 * identify what was said.
 */
#include <gtest/gtest.h>

#include "game/battle/rules/StoryTables.h"
#include "game/core/GameStrings.h"
#include "tests/battle/Arena.h"

namespace {

using Kind = BattleEvent::Kind;
using Waiting = Battle::Waiting;

class StoryTest : public testing::Test {
  protected:
    // Two creatures, so that one can fall or be exchanged without ending the battle. Only the
    // capture lesson is a wild battle.
    Battle& StartScene(const char* scene, const char* boss = "zirezu") {
        return arena.Start({Arena::Make("zirezu", 50), Arena::Make("drop", 50)}, {Arena::Make(boss, 50)},
                           {.wildBattle = std::string_view(scene) == "tutorial-capture", .scene = scene});
    }
    // Reads on until somebody has to act, and returns the lines that were said meanwhile.
    std::vector<int> Read() {
        // Holds only lines that come in answer to a confirmation. One that was reported by the
        // call before Read is missing here, and steps with the number 0 say nothing and are left
        // out.
        std::vector<int> lines;
        while (arena.battle->WaitingFor() == Waiting::Line) {
            for (const BattleEvent& event : arena.battle->ReportMoment(StoryMoment::LineConfirmed)) {
                if (event.kind == Kind::Story && event.step->line.number != 0) lines.push_back(event.step->line.number);
            }
        }
        return lines;
    }
    SceneInfo& Scene() { return arena.battle->GetState().infoScene; }

    Arena arena;
};

}  // namespace

TEST_F(StoryTest, TheLessonEndsWithACatch) {
    Battle& battle = StartScene("tutorial-capture");
    EXPECT_TRUE(SaveData::current->GetSwitch(11));
    EXPECT_EQ(battle.WaitingFor(), Waiting::Line);
    EXPECT_EQ(Read(), std::vector{2});
    // Read has returned, so the battle no longer waits for a line. These actions are refused by
    // the lesson itself.
    for (const char* forbidden : {"rest", "escape", "summon,1", "item,potion,0"}) {
        EXPECT_FALSE(battle.Allows(BattleAction::Parse(forbidden))) << forbidden;
    }
    const int32_t most = arena.Theirs().GetMaxHP();
    battle.PlayerActionReady(BattleAction::Skill(Arena::Hit));
    // The hit leaves 15 % of the HP whatever it would normally do: 30 of 200.
    EXPECT_NEAR(arena.Theirs().hp, most * 15 / 100, 1);
    EXPECT_EQ(Read(), (std::vector{4, 5, 2}));
    // The same skill was accepted a moment ago. After these lines attacking is over.
    EXPECT_FALSE(battle.Allows(BattleAction::Skill(Arena::Hit)));
    // Nobody has handed out a trap, so the lesson does.
    const DatabaseItems::Entry& trap = *DatabaseItems::GetEntry("lumotrap-regular");
    EXPECT_EQ(SaveData::current->inventory.GetQuantity(&trap), 1);
    // The moments are reported in the order in which a player opens the menus, and the lines are
    // read before the traps are opened.
    battle.ReportMoment(StoryMoment::CaptureOpened);
    EXPECT_EQ(Read(), (std::vector{8, 9}));
    battle.ReportMoment(StoryMoment::TrapsOpened);
    battle.ReportMoment(StoryMoment::TrapChosen);
    battle.ThrowCaptureTrap(trap, 0);
    // Stops the test here if the battle goes on, since the next lines look into the end.
    ASSERT_TRUE(battle.GetEnd());
    EXPECT_EQ(battle.GetEnd()->kind, BattleEnd::Kind::Capture);
    EXPECT_EQ(battle.GetEnd()->captured->name, "zirezu");
}

TEST_F(StoryTest, TheDragonNeedsThreeAttacks) {
    Battle& battle = StartScene("tutorial-dragon");
    const int32_t most = arena.Mine().GetMaxHP();
    // Each strike is the same action. Only the number of the attack decides what it costs the
    // player's creature: HP down to 40 %, then nothing, then all the rest.
    const auto strike = [&] { return battle.PlayerActionReady(BattleAction::Skill(Arena::Stare)); };
    const BattleEvents first = strike();
    const int32_t damage = -Arena::Find(first, Kind::SkillUsed)->outcome->oppositeHPChange;
    EXPECT_TRUE(damage >= 6 && damage <= 14) << damage;
    const int32_t left = arena.Mine().hp;
    EXPECT_NEAR(left, most * 40 / 100, 1);
    strike();
    EXPECT_EQ(arena.Mine().hp, left);
    strike();
    EXPECT_EQ(arena.Mine().hp, 0);
}

TEST_F(StoryTest, ZurovTalksWheneverHeHeals) {
    Battle& battle = StartScene("zurov-final-showdown");
    // One list for each of the first three times he heals. The fourth has no talk but ends the
    // battle.
    const std::vector<int> talks[] = {{3, 5, 6}, {14}, {18, 20}};
    for (const std::vector<int>& talk : talks) {
        EXPECT_EQ(battle.WaitingFor(), Waiting::Action);
        // With 1 HP left the next hit is enough to bring on the heal.
        arena.Theirs().hp = 1;
        battle.PlayerActionReady(BattleAction::Skill(Arena::Hit));
        EXPECT_EQ(arena.Theirs().hp, arena.Theirs().GetMaxHP());
        EXPECT_EQ(battle.WaitingFor(), Waiting::Line);
        // While a line waits, even an action that is otherwise allowed is refused.
        EXPECT_FALSE(battle.Allows(BattleAction::Skill(Arena::Hit)));
        EXPECT_EQ(Read(), talk);
        // Whatever the creature has suffered is undone, so that it lasts through all the rounds.
        arena.Mine().Restore(true);
    }
    arena.Theirs().hp = 1;
    battle.PlayerActionReady(BattleAction::Skill(Arena::Hit));
    EXPECT_EQ(battle.GetEnd()->kind, BattleEnd::Kind::Story);
    // The last time counts too, although the battle ends with it.
    EXPECT_EQ(Scene().zurov_final_showdown_heal_count, 4);
}

TEST_F(StoryTest, VezizevTakesTheWorldAlong) {
    Battle& battle = StartScene("zurov-final-showdown-vezizev");
    EXPECT_EQ(Read(), std::vector{27});
    Unit& boss = arena.Theirs();
    // Puts the boss at a part of its HP, lets a showdown pass in which nobody is given an action,
    // and returns the backgrounds of the story steps that follow. The player's creature is
    // restored first, so that it doesn't fall in between.
    const auto wound = [&](float part) {
        boss.hp = static_cast<int32_t>(static_cast<float>(boss.GetMaxHP()) * part);
        arena.Mine().Restore(true);
        std::vector<std::string_view> places;
        for (const BattleEvent& event : battle.ExecuteShowdown({}, {})) {
            if (event.kind == Kind::Story) places.push_back(event.step->phase.background);
        }
        return places;
    };
    // Emptied so that the refill at the change of phase can be seen.
    boss.sta = 0;
    // The first phase begins somewhere below 95 % and has begun at 90 %.
    EXPECT_EQ(wound(0.95f), std::vector<std::string_view>());
    EXPECT_EQ(wound(0.9f), std::vector<std::string_view>{"snow"});
    EXPECT_EQ(boss.sta, boss.GetMaxSTA());
    EXPECT_EQ(Scene().zurov_final_showdown_vezizev_element->id, "water");
    EXPECT_EQ(Read(), (std::vector{32, 33, 35}));
    // Each phase speaks before the next one is looked for, and two of them say nothing.
    EXPECT_EQ(wound(0.4f), std::vector<std::string_view>{"desert"});
    // Brings out the second creature, so that the return of the first one below is a real change.
    arena.battle->GetState().Enter(BattleSide::Player, 1);
    EXPECT_EQ(Read(), std::vector{41});
    EXPECT_EQ(Scene().zurov_final_showdown_vezizev_element->id, "wind");
    wound(0.3f);
    EXPECT_EQ(Read(), (std::vector{45, 46}));
    arena.battle->GetState().profile.playerParty->units[0]->hp = 0;
    wound(0.2f);
    // The first one returns for the end, and can't be beaten any more.
    EXPECT_EQ(battle.GetState().Of(BattleSide::Player).current, 0);
    EXPECT_EQ(arena.Mine().hp, arena.Mine().GetMaxHP());
    EXPECT_EQ(Read(), (std::vector{50, 52}));
    const int32_t before = boss.hp;
    arena.Turn("skill,45", "nothing");
    // From now on the hit takes 9 % of the boss's full HP: 27 of 300.
    EXPECT_NEAR(before - boss.hp, boss.GetMaxHP() * 9 / 100, 1);
    // Poison would fell a creature with 1 HP at the end of the turn. Here it is back at full HP
    // instead.
    arena.Mine().hp = 1;
    Arena::Apply(arena.Mine(), "poison");
    arena.Turn("nothing", "nothing");
    EXPECT_EQ(arena.Mine().hp, arena.Mine().GetMaxHP());
}

TEST_F(StoryTest, TheAirshipEndsWhenZurovHasHealed) {
    Battle& battle = StartScene("zurov-airship-regular");
    std::vector<std::string> elements;
    for (int i = 0; i < 2; ++i) {
        for (const BattleEvent& event : battle.ExecuteShowdown({}, {})) {
            if (event.kind == Kind::ElementChanged) elements.push_back(event.element->id);
        }
    }
    EXPECT_EQ(elements, std::vector<std::string>{"fire"});  // on the third turn
    // He is brought down once, and the battle ends by the story and not as a victory.
    arena.Theirs().hp = 1;
    arena.Turn("skill,45", "nothing");
    ASSERT_TRUE(battle.GetEnd());
    EXPECT_EQ(battle.GetEnd()->kind, BattleEnd::Kind::Story);

    // He doesn't fall together with the player's creature either.
    StartScene("zurov-airship-regular");
    // Both would fall to poison in the same turn. Only the player's creature does, so the battle
    // goes on and asks for the next one.
    arena.Mine().hp = arena.Theirs().hp = 1;
    Arena::Apply(arena.Mine(), "poison");
    Arena::Apply(arena.Theirs(), "poison");
    arena.Turn("nothing", "nothing");
    EXPECT_FALSE(arena.battle->GetEnd());
    EXPECT_EQ(arena.battle->WaitingFor(), Waiting::Replacement);
}

TEST_F(StoryTest, OnTheAirshipDurezNeverFellsAnybody) {
    StartScene("zurov-airship-durez", "durez");
    // The creature rests and is struck 130 times. Its HP are looked at only after the last turn.
    for (int turn = 0; turn < 130; ++turn) arena.Turn("rest", "skill,45");
    EXPECT_GT(arena.Mine().hp, 0);
    // The other way round the attack does harm, so the protection isn't for both.
    arena.Turn("skill,45", "nothing");
    EXPECT_LT(arena.Theirs().hp, arena.Theirs().GetMaxHP());
}

TEST_F(StoryTest, ScenesAreReadFromTheirTexts) {
    // All three are on beforehand, so that it shows when the start of the scene turns them off.
    SaveData::current->SetSwitches(true, {57, 385, 700});
    StartScene("post-game-capture-dragon,57");
    EXPECT_TRUE(Scene().is_post_game_capture_dragon);
    EXPECT_FALSE(Scene().IsNothingSpecial());
    EXPECT_FALSE(SaveData::current->GetSwitch(57) || SaveData::current->GetSwitch(385) ||
                 SaveData::current->GetSwitch(700));
    // What follows the comma is read as a switch number. A word instead of a number gives 0.
    EXPECT_EQ(SceneInfo("post-game-capture-dragon,dragon").post_game_dragon_switch_id, 0);
    // An unknown text is no error but an ordinary battle.
    EXPECT_TRUE(SceneInfo("something else").IsNothingSpecial());
    StartScene("frosmere-weakened");
    EXPECT_EQ(arena.Theirs().hp, arena.Theirs().GetMaxHP() / 2);
}

TEST_F(StoryTest, BossesFollowTheirElements) {
    Battle& battle = StartScene("zurov-airship-regular", "ember");
    arena.Mine().maxHP = arena.Mine().hp = 100'000;
    int usual = 0;
    for (int i = 0; i < 300; ++i) {
        // The action is only asked for and not carried out, so all 300 choices are made in the
        // same state.
        const std::optional<BattleAction> action = StoryScript(battle.GetState()).EnemyAction();
        ASSERT_TRUE(action);
        EXPECT_TRUE(action->skill == 49 || action->skill == 1);
        usual += action->skill == 49 ? 1 : 0;
    }
    // Two choices out of three are skill 49. One standard deviation is about 8, which leaves
    // plenty of room in 35.
    EXPECT_NEAR(usual, 200, 35);
}

TEST_F(StoryTest, LinesKnowWhomTheyAreFor) {
    // Eleven empty lines put "Boy" on the twelfth line and "Girl" on the thirteenth. The texts
    // must be set before mounting, and mounted before they are loaded.
    arena.world.SetTexts("revision-b/169-inside-final-battle", std::string(11, '\n') + "Boy\nGirl\n")
        .SetTexts("ui/tutorial-capture", "Hello\n");
    arena.world.Mount();
    GameStrings::LoadNow("english");
    const auto* zurov = StoryTables::Find(SceneInfo("zurov-final-showdown"));
    // The same step has two texts, and switch 696 chooses between them at each call: off gives the
    // girl's, on the boy's.
    EXPECT_EQ(StoryTables::TextOf(zurov->steps[5]), "Girl");
    SaveData::current->SetSwitch(696, true);
    EXPECT_EQ(StoryTables::TextOf(zurov->steps[5]), "Boy");
    EXPECT_EQ(StoryTables::TextOf(StoryTables::Find(SceneInfo("tutorial-capture"))->steps[0]), "Hello");
}
