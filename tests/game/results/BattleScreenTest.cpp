#include "BattleMenus.h"
#include "BattlePilot.h"
#include "FullPacks.h"
#include "ManagerBattle.h"
#include "Random.h"
#include "Tactician.h"

// The screen only shows what the rules decide: it rolls none of their dice and changes none of their creatures.
class BattleScreenTest : public FullPacks {
  protected:
    using Aim = Tactician::Aim;
    static constexpr int32_t AllPrompts = 8;  // the pilot misses none of the hand's
    static constexpr int MostFrames = 20'000;

    struct Case {
        uint64_t seed;
        Aim aim;
        const char* scene;
        std::vector<const char*> opponents;
    };

    static InitializationProfile Prepare(const Case& one) {
        Random::SeedAll(one.seed);
        SampleGame::Begin();
        SaveData::current->party.RestoreAllUnits(false);  // or one of them would sleep for ever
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
        Random dice = Random::Rules();
        std::string text = fmt::format("end {}, dice {}", static_cast<int>(battle.GetEnd()->kind), dice.Float(0, 1));
        for (const BattleSide side : {BattleSide::Player, BattleSide::Enemy}) {
            for (const UnitPtr& unit : battle.GetState().Of(side).party->units) {
                text += fmt::format(", {} {}/{}", unit->name, unit->hp, unit->sta);
            }
        }
        return text;
    }

    static std::string WithoutScreen(const Case& one) {
        Battle battle(Prepare(one));
        battle.Begin();
        for (int move = 0; move < MostFrames && !battle.GetEnd(); ++move) {
            if (battle.WaitingFor() == Battle::Waiting::Line) {
                battle.ReportMoment(StoryMoment::LineConfirmed);
                continue;
            }
            const Tactician::Plan plan = Tactician(battle).Decide(one.aim);
            plan.trap ? battle.ThrowCaptureTrap(*plan.trap, AllPrompts) : battle.PlayerActionReady(plan.action);
        }
        return Describe(battle);
    }

    static Routine Pilot(const Battle* battle, Aim aim) {
        while (!battle->GetEnd()) {
            Routine move = BattlePilot::Move(aim);
            co_await move;
        }
    }

    static std::string OnScreen(const Case& one) {
        ManagerBattle& screen = *UIPrefabLoader::Spawn<ManagerBattle>("ui-battle");
        screen.Initialize(Prepare(one));
        screen.Start(Pilot(screen.GetBattle(), one.aim));
        for (int frame = 0; frame < MostFrames && !screen.GetBattle()->GetEnd(); ++frame) FrameLoop::RunFrame(0.1);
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
        EXPECT_NE(expected, "not over") << one.seed;
        EXPECT_EQ(OnScreen(one), expected) << one.seed;
    }
}

TEST_F(BattleScreenTest, TheValuesOfBothAreShownWhileTheButtonIsHeld) {
    ManagerBattle& screen = *UIPrefabLoader::Spawn<ManagerBattle>("ui-battle");
    screen.Initialize(Prepare({1, Aim::Win, "", {"grubbo"}}));
    const Object& values = screen.menus->informationScreen->Owner();
    Input::ScriptButton("MINUS", true);
    Run(0.5);
    EXPECT_FALSE(values.IsActive()) << "before the first turn";
    Run(1);
    EXPECT_TRUE(values.IsActive());
    Input::ScriptButton("MINUS", false);
    Run(0.1);
    EXPECT_FALSE(values.IsActive());
}
