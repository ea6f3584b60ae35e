/*
 * Checks what remains once a battle is decided: shares of experience, coins, the records of
 * victories and defeats, and the news of levels and skills. Some tests build a Party by hand and
 * give it to BattleRewards, others fight short battles through the fixture's Arena. Much of the
 * outcome depends on SaveData::current, so the purse, the map and the custom settings are written
 * there first. They stay in force for the rest of a test, which makes the order of its
 * expectations matter.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "game/battle/rules/CoinReward.h"
#include "game/battle/rules/PostBattle.h"
#include "tests/battle/Arena.h"

namespace {

class RewardsTest : public testing::Test {
  protected:
    // Coins of many victories: the fewest and the most.
    std::pair<int32_t, int32_t> Coins() {
        // The range starts inside out, so the first amount replaces both ends. Callers compare
        // both ends exactly, so there must be enough rounds for the rarest amounts to turn up;
        // with too few, the tests would fail now and then.
        std::pair range(INT32_MAX, 0);
        for (int i = 0; i < 3000; ++i) {
            const int32_t coins = CoinReward::Compute(arena.battle->GetState());
            range = {std::min(range.first, coins), std::max(range.second, coins)};
        }
        return range;
    }

    Arena arena;
};

}  // namespace

TEST_F(RewardsTest, ExperienceIsSharedByThoseWhoStand) {
    auto party = std::make_shared<Party>();
    for (int i = 0; i < 3; ++i) party->units.push_back(Arena::Make("zirezu", 10));
    const UnitPtr enemy = Arena::Make("zirezu", 10);
    BattleRewards rewards(SaveData::current, party);
    // Slot 1 is named twice and still gets a single share. A pool of 52 fits this result and the
    // next: 52 / 3 gives 17 and 52 / 2 gives 26, with the fraction dropped.
    for (int32_t slot : {0, 1, 2, 1}) rewards.ConsiderEncounter(slot, enemy, nullptr);
    EXPECT_EQ(rewards.experience, (std::array{17, 17, 17, 0, 0, 0}));
    party->units[1]->hp = 0;
    // Only slot 0 is named, yet slot 2 gets its 26 too, since earlier participants are remembered.
    // New shares replace the old ones instead of adding to them, and the fallen one loses the 17
    // it had.
    rewards.ConsiderEncounter(0, enemy, nullptr);
    EXPECT_EQ(rewards.experience, (std::array{26, 0, 26, 0, 0, 0}));
    party->units[0]->hp = party->units[2]->hp = 0;
    // With nobody standing there is no number to divide by, and the shares go back to zero.
    rewards.ConsiderEncounter(0, enemy, nullptr);
    EXPECT_EQ(rewards.experience, (std::array<int32_t, 6>{}));
}

TEST_F(RewardsTest, LevelsHarmonyTheAbyssAndOwnRulesCount) {
    // The party is new in each call, but SaveData::current is shared, so the map and the settings
    // changed further down affect the later calls.
    const auto earned = [](int32_t level, int32_t enemyLevel, int32_t harmony = 0) {
        auto party = std::make_shared<Party>();
        party->units = {Arena::Make("zirezu", level)};
        party->units.front()->SetHarmony(harmony);
        BattleRewards rewards(SaveData::current, party);
        rewards.ConsiderEncounter(0, Arena::Make("zirezu", enemyLevel), nullptr);
        return rewards.experience[0];
    };
    EXPECT_EQ(earned(20, 20), 104);
    // Bonuses are cut to whole numbers: 70 % of 104 is 72.8 and counts as 72. The 16 % below come
    // to 16.64 and count as 16.
    EXPECT_EQ(earned(5, 20), 104 + 72);  // 70 % more
    EXPECT_EQ(earned(40, 20), 16);       // 16 %
    // Full harmony adds 36, which fits 35 % of 104, or 36.4.
    EXPECT_EQ(earned(20, 20, 100), 104 + 36);
    SaveData::current->mapID = 477;
    EXPECT_EQ(earned(20, 20), 208);
    SaveData::current->custom.active = true;
    // The setting is a percentage on top of what the map has already doubled: 50 % of 208 is 104.
    SaveData::current->custom.variables[Custom::SETTING_ID::multiplier_experience] = 50;
    EXPECT_EQ(earned(20, 20), 208 + 104);
}

TEST_F(RewardsTest, PaysOnlyOnce) {
    auto party = std::make_shared<Party>();
    party->units = {Arena::Make("zirezu", 10), Arena::Make("zirezu", 10)};
    // The wearer of this core ends up with 20 instead of 10, and the raised amount is written back
    // into the rewards.
    party->units[1]->EquipCore(DatabaseItems::GetEntry("core-synergy-1"), 0);
    BattleRewards rewards(SaveData::current, party);
    rewards.experience = {100, 10};
    rewards.coins = 7;
    // The second round must change nothing. Paid twice, the purse would hold 5014 instead of 5007
    // and the first unit would have 200 experience. The amounts in the rewards stay readable after
    // they are paid.
    for (int i = 0; i < 2; ++i) {
        rewards.ApplyCoins();
        rewards.ApplyExperience();
    }
    EXPECT_EQ(SaveData::current->wallet.coins, 5007);
    EXPECT_EQ(rewards.experience, (std::array{100, 20, 0, 0, 0, 0}));
    EXPECT_EQ(party->units[0]->exp, 100);
}

TEST_F(RewardsTest, CoinsDependOnTheOpponentAndThePurse) {
    arena.Start({Arena::Make()}, {Arena::Make()}, {.wildBattle = true});
    EXPECT_EQ(Coins(), std::pair(10, 19));
    // Fewer than 1200 coins bring four times as much, and 1200 itself no longer counts as poor.
    // The factor works before rounding: 78 is 4 * 19.5, while 4 * 19 would be only 76.
    SaveData::current->wallet.coins = 1199;
    EXPECT_EQ(Coins(), std::pair(40, 78));
    SaveData::current->wallet.coins = 1200;
    // The core adds half: 10 becomes 15, and 19 becomes 28.5, cut to 28.
    arena.Mine().EquipCore(DatabaseItems::GetEntry("core-greed-1"), 0);
    EXPECT_EQ(Coins(), std::pair(15, 28));
    // The same creature fights on in the loop below, where the core would raise the amounts.
    arena.Mine().RemoveAllCores(nullptr);

    SaveData::current->custom.active = true;
    // The percentage is added to 100 and kept within limits: 500 counts like 300 and gives the
    // factor 4, while -50 takes nothing away.
    for (const auto& [percent, factor] : {std::pair(500, 4), {-50, 1}}) {
        SaveData::current->custom.variables[Custom::SETTING_ID::multiplier_income_wild] = percent;
        EXPECT_EQ(Coins(), std::pair(10 * factor, 19 * factor));
    }
    SaveData::current->custom.active = false;

    // The tamer brings 35 to 84, and each of the three creatures adds 25 to 39, so the ends are
    // 110 and 201.
    arena.Start({Arena::Make()}, {Arena::Make(), Arena::Make(), Arena::Make()},
                {.tamerData = DatabaseTamers::GetEntry("tamer-1-1")});
    EXPECT_EQ(Coins(), std::pair(35 + 3 * 25, 84 + 3 * 39));
    SaveData::current->custom.active = true;
    // Tamers have a setting of their own. The one for wild battles still holds -50 and must not
    // matter here; 100 % more doubles the amount.
    SaveData::current->custom.variables[Custom::SETTING_ID::multiplier_income_tamers] = 100;
    EXPECT_EQ(Coins(), std::pair(2 * (35 + 3 * 25), 2 * (84 + 3 * 39)));
}

TEST_F(RewardsTest, VictoriesAreRecorded) {
    const DatabaseTamers::Entry& tamer = *DatabaseTamers::GetEntry("tamer-1-1");
    arena.Start({Arena::Make("zirezu", 90)}, {Arena::Make("ember", 1)}, {.tamerData = &tamer});
    // One point of health is left, so a single blow decides the battle in this turn.
    arena.Theirs().hp = 1;
    arena.Turn("skill,45", "nothing");
    const SaveData& game = *SaveData::current;
    EXPECT_EQ(arena.battle->GetEnd()->kind, BattleEnd::Kind::Victory);
    EXPECT_TRUE(game.GetSwitch(1701) && game.GetSwitch(700));
    EXPECT_EQ(game.beatenTamers.CheckDefeats(tamer), 1);
    EXPECT_TRUE(game.rematcher.HasReloadTimestamp(tamer));
    EXPECT_EQ(game.beatenMonsters.GetCount(DatabaseMonsters::GetEntry("ember")), 1);
    EXPECT_TRUE(game.HasSeenLumoran(DatabaseMonsters::GetEntry("ember")));
}

TEST_F(RewardsTest, DefeatsLeadBack) {
    // Fights a battle that the player loses in its first turn and returns the checkpoint, which is
    // empty if the battle leads nowhere else. Switch 700 is set after the start, so it must be the
    // defeat that clears it.
    const auto lose = [&](InitializationProfile profile) {
        arena.Start({Arena::Make()}, {Arena::Make()}, std::move(profile));
        SaveData::current->SetSwitch(700, true);  // as after an attempt to run
        arena.Mine().hp = 1;
        arena.Turn("nothing", "skill,45");
        EXPECT_EQ(arena.battle->GetEnd()->kind, BattleEnd::Kind::Defeat);
        EXPECT_FALSE(SaveData::current->GetSwitch(700));
        return arena.battle->GetEnd()->checkpoint;
    };
    SaveData& game = *SaveData::current;
    game.SetSwitch(1802, true);
    game.checkpointMapID = 12;
    EXPECT_EQ(lose({})->mapID, 12);
    EXPECT_FALSE(lose({.allowDefeat = true}));
    // Losing to this tamer leads to map 7 instead of the checkpoint on map 12, and turns switch
    // 1802 off and 1801 on.
    EXPECT_EQ(lose({.tamerData = DatabaseTamers::GetEntry("boss")})->mapID, 7);
    EXPECT_TRUE(game.GetSwitch(1801) && !game.GetSwitch(1802));
    EXPECT_EQ(game.GetTimesLost(), 2);  // the one that was allowed doesn't count
    game.checkpointMapID = 0;
    EXPECT_FALSE(lose({}));  // back to where it began, rather than nowhere

    // Permadeath ends with the first defeat, unless the tamer gives everyone back.
    game.custom.active = true;
    game.custom.toggles[Custom::SETTING_ID::permadeath] = true;
    // A copy is changed, so the entry in the database stays as it is.
    DatabaseTamers::Entry mild = *DatabaseTamers::GetEntry("boss");
    mild.autoHealOnExitIfInitiallyAlive = true;
    // The mild tamer has to come first: the ordinary defeat ends permadeath, and afterwards there
    // would be nothing left to spare.
    for (const bool isMild : {true, false}) {
        lose({.tamerData = isMild ? &mild : nullptr});
        EXPECT_EQ(game.custom.ShouldPermanentlyFaintLumoran(), isMild);
    }
}

TEST_F(RewardsTest, WhatWasLearntIsToldInOrder) {
    auto party = std::make_shared<Party>();
    const UnitPtr unit = Arena::Make("ember", 30, {1, 45, 2});
    party->units = {unit};
    BattleRewards rewards(SaveData::current, party);
    rewards.experience[0] = 1;
    // Five levels are paid for, 30 to 34, so the unit reaches 35. Only one LevelUp is told for
    // them all.
    for (int32_t level = 30; level < 35; ++level) rewards.experience[0] += Unit::ComputeExperienceNeededAtLevel(level);
    PostBattle after(rewards);
    std::vector<std::pair<PostBattle::Prompt::Kind, int32_t>> told;
    while (const auto prompt = after.Next()) {
        told.emplace_back(prompt->kind, prompt->skill ? prompt->skill->id : 0);
        // Skill 5 is turned down by doing nothing. Skill 6 takes place 0, where skill 1 was, while
        // 3 has gone into the free fourth place; hence 6, 45, 2, 3 at the end.
        if (prompt->kind == PostBattle::Prompt::Kind::ReplaceSkill && prompt->skill->id == 6)
            PostBattle::Replace(*prompt, 0);
    }
    using enum PostBattle::Prompt::Kind;
    // It knows 45 and 2 already, and has room for one more.
    EXPECT_EQ(
        told,
        (std::vector<std::pair<PostBattle::Prompt::Kind, int32_t>>{
            {LevelUp, 0}, {LearnSkill, 3}, {LearnSkill, 5}, {ReplaceSkill, 5}, {LearnSkill, 6}, {ReplaceSkill, 6}}));
    EXPECT_EQ(unit->skills, (std::vector{6, 45, 2, 3}));
    ASSERT_EQ(after.GetEvolving(), std::vector{unit});
    EXPECT_TRUE(PostBattle::Evolve(*unit, *SaveData::current));
    EXPECT_EQ(unit->name, "blaze");
    EXPECT_TRUE(SaveData::current->HasEverOwnedLumoran(unit->GetData()));
    // The new form has no further step to take at this level, so a second call changes nothing and
    // says so.
    EXPECT_FALSE(PostBattle::Evolve(*unit, *SaveData::current));
}
