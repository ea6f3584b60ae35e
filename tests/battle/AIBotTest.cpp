/*
 * Checks which actions the bot picks for the enemy's side in battles that Arena sets up. Choices
 * may be random, so Decide gathers many of them in a set. Comparing whole sets shows both that
 * each expected action turned up and that no other did.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include <set>

#include "game/battle/rules/AIBot.h"
#include "tests/battle/Arena.h"

namespace {

class AIBotTest : public testing::Test {
  protected:
    static const DatabaseSkills::Entry* Skill(int32_t id) { return DatabaseSkills::GetEntry(id); }

    // All decisions of many first turns.
    std::set<std::string> Decide(int turns = 1) {
        // Each of the 500 rounds has a new bot, which then decides as many times in a row as turns
        // says. The set holds the decisions of all these turns, and no turn of the battle is
        // played in between.
        std::set<std::string> decisions;
        for (int i = 0; i < 500; ++i) {
            AIBot bot(arena.battle->GetState());
            for (int turn = 0; turn < turns; ++turn) decisions.insert(bot.ProcessDecision().ToText());
        }
        return decisions;
    }

    Arena arena;
};

}  // namespace

TEST_F(AIBotTest, PicksTheBestSkill) {
    const UnitPtr user = Arena::Make(), target = Arena::Make("ember");
    const auto best = [&](std::vector<int32_t> ids) {
        AIBot::Skills skills;
        for (const int32_t id : ids) skills.push_back(Skill(id));
        return AIBot::BestSkill(*user, *target, skills)->id;
    };
    EXPECT_EQ(best({45, 3, 1}), 3);  // water on fire
    EXPECT_EQ(best({7, 45}), 45);    // the cheaper one
    EXPECT_EQ(best({137, 45}), 45);
    // Raised from the 60 that the arena's table gives it, which turns the choice round.
    Arena::Edit(137).damageTargetPower = 200;
    EXPECT_EQ(best({45, 137}), 137);
    user->hp = 1;
    std::set<int32_t> choices;
    // 31 does no damage, yet at 1 HP it has to come up beside 45, hence the many draws.
    for (int i = 0; i < 200; ++i) choices.insert(best({45, 31}));
    EXPECT_EQ(choices, (std::set{45, 31}));
}

TEST_F(AIBotTest, WildOnesStayAndFight) {
    arena.Start({Arena::Make("drop")}, {Arena::Make("ember"), Arena::Make()}, {.wildBattle = true});
    // No summon in eight decisions, though a second creature waits.
    EXPECT_EQ(Decide(8), std::set<std::string>{"skill,45"});
    arena.Theirs().hp = 0;
    EXPECT_EQ(Decide(), std::set<std::string>{"nothing"});
}

TEST_F(AIBotTest, TamersExchangeAfterAWhile) {
    arena.Start({Arena::Make("ember")}, {Arena::Make(), Arena::Make(), Arena::Make("drop")});
    arena.Theirs().hp = 10;
    EXPECT_EQ(Decide(2), std::set<std::string>{"skill,45"});
    // The exchange comes with the third decision at the earliest, and brings the drop, at index 2:
    // water against fire.
    EXPECT_EQ(Decide(3), (std::set<std::string>{"skill,45", "summon,2"}));
    arena.Theirs().hp = 0;
    EXPECT_EQ(Decide(), std::set<std::string>{"summon,2"});
}

TEST_F(AIBotTest, AlwaysFindsSomethingToDo) {
    arena.Start({Arena::Make()}, {Arena::Make("zirezu", 30, {7, 45, 999})});
    arena.Theirs().sta = 0;
    EXPECT_EQ(Decide(), (std::set<std::string>{"skill,45", "skill,7"}));
    arena.Theirs().skills = {999};
    // 160 is not among its skills; the bot falls back on it.
    EXPECT_EQ(Decide(), std::set<std::string>{"skill,160"});
    arena.Theirs().Restore(true);
    arena.Theirs().skills = {137};
    arena.Theirs().cosmic = true;
    EXPECT_EQ(Decide(), std::set<std::string>{"skill,45"});
}

TEST_F(AIBotTest, TakesABreakRatherThanDoWhatIsInVain) {
    arena.Start({Arena::Make()}, {Arena::Make("zirezu", 30, {Arena::Costly, Arena::Poison})});
    arena.Theirs().sta = 20;
    const std::string poison = fmt::format("skill,{}", Arena::Poison), attack = fmt::format("skill,{}", Arena::Costly);
    EXPECT_EQ(Decide(), std::set{poison});
    // Poison would now be in vain, so the attack is chosen although it costs 90 and only 20
    // stamina is left.
    Arena::Apply(arena.Mine(), EffectType("poison"));
    EXPECT_EQ(Decide(), std::set{attack});

    arena.Theirs().skills = {Arena::Costly, Arena::BadDream};
    EXPECT_EQ(Decide(), std::set{attack});
    Arena::Apply(arena.Mine(), EffectType("sleep"));
    EXPECT_EQ(Decide(), std::set{fmt::format("skill,{}", Arena::BadDream)});
}

TEST_F(AIBotTest, DoesNotRepeatItselfInTheAbyss) {
    arena.Start({Arena::Make()}, {Arena::Make("zirezu", 30, {1, 45, 3, 5})});
    const auto countTriples = [&] {
        AIBot bot(arena.battle->GetState());
        std::string last, beforeLast;
        int triples = 0;
        for (int i = 0; i < 3000; ++i) {
            const std::string now = bot.ProcessDecision().ToText();
            // Four equal decisions in a row count as two triples.
            triples += now == last && last == beforeLast ? 1 : 0;
            beforeLast = std::exchange(last, now);
        }
        return triples;
    };
    const int usual = countTriples();
    SaveData::current->mapID = 480;
    // The division rounds down: with 100 triples before, at most 32 may remain.
    EXPECT_LT(countTriples(), usual / 3);
}
