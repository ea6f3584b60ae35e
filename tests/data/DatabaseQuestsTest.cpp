/*
 * Checks how quests are read, how their progress follows from the switches of a save, what they
 * pay and which number players see. The tests store no progress of their own: setting switches is
 * enough to move a quest forward or back. Rewards are compared both as titles and as what arrives
 * in the save.
 */
#include <gtest/gtest.h>

#include "game/save/SaveData.h"
#include "game/save/tables/DatabaseQuests.h"
#include "tests/world/SmallWorld.h"

class DatabaseQuestsTest : public testing::Test, protected SmallWorld {};

TEST_F(DatabaseQuestsTest, ReadsItsProgressFromTheSwitches) {
    // Each objective repeats the switches of the one before it, so several can be fulfilled at
    // once. "05" is the same quest as "5".
    Set("quests", R"({"5": {"objectives": [{"line": 1, "on_switches": [10]}, {"line": 2, "on_switches": [10, 11]},
                                           {"line": 3, "on_switches": [10, 11, 12], "off_switches": [13]}]},
                      "2": {}, "9": 5, "x": {}, "05": {"file": "other"}})")
        .Load();
    // The ids keep the order of the file, 5 before 2. An entry that is no object and a key that is
    // no number are left out, and quest 5 is listed once.
    EXPECT_EQ(DatabaseQuests::GetIDs(), std::vector<int32_t>({5, 2}));
    const DatabaseQuests::Entry& quest = *DatabaseQuests::GetEntry(5);
    SaveData save(1);
    struct Step {
        int32_t switchID;
        int32_t line;
        bool isCompleted;
    };
    EXPECT_FALSE(quest.HasBegun(save));
    for (const Step& step : {Step{12, 0, false}, Step{10, 1, false}, Step{11, 3, true}, Step{13, 2, false}}) {
        save.SetSwitch(step.switchID, true);
        const auto* objective = quest.GetCurrentObjective(save);
        EXPECT_EQ(objective == nullptr ? 0 : objective->lineNumber, step.line);
        EXPECT_EQ(quest.IsCompleted(save), step.isCompleted);
    }
    // Without objectives a quest is neither begun nor completed.
    EXPECT_FALSE(DatabaseQuests::GetEntry(2)->HasBegun(save) || DatabaseQuests::GetEntry(2)->IsCompleted(save));
}

TEST_F(DatabaseQuestsTest, PaysItsRewards) {
    // Reward names ignore case, and the amount "4" in quotes is read as a number, but "two" is
    // not.
    Set("quests", R"({"1": {"direction": "LEFT", "rewards": {"Coins": 30, "diamonds": "4", "tokens": 5, "POTION": 2,
                                                             "nothing": 1, "ether": "two"}}})")
        .SetTexts("ui/quest-popup", std::string(17, '\n') + "[amount] coins\n\n[amount] tokens")
        .SetTexts("items-patch-1/potion", "Potion\nPotions")
        .Load();
    const DatabaseQuests::Entry& quest = *DatabaseQuests::GetEntry(1);
    EXPECT_EQ(quest.direction, "left");
    std::string titles;
    for (const auto& reward : quest.rewards) titles += reward.GetLocalizedTitle() + ", ";
    EXPECT_EQ(titles, "30 coins, , 5 tokens, Potions, ???, ");

    SaveData save(1);
    // A new save may already hold coins and potions, so only the difference is checked.
    const int32_t coins = save.wallet.coins;
    const int32_t potions = save.inventory.GetQuantity("potion");
    quest.GiveRewardsToPlayer(save);
    EXPECT_EQ(save.wallet.coins, coins + 30);
    EXPECT_EQ(save.wallet.diamonds, 4);
    EXPECT_EQ(save.wallet.tokens, 5);
    EXPECT_EQ(save.inventory.GetQuantity("potion"), potions + 2);
}

TEST_F(DatabaseQuestsTest, HasANumberForPlayers) {
    // From 500 on, 500 is taken off once, so 1234 becomes 734 and not 234. Numbers below ten get a
    // leading zero.
    const std::pair<int32_t, const char*> codes[] = {{0, "00"},   {9, "09"},   {10, "10"},  {499, "499"},
                                                     {500, "00"}, {509, "09"}, {510, "10"}, {1234, "734"}};
    for (const auto& [id, code] : codes) {
        DatabaseQuests::Entry quest;
        quest.questID = id;
        EXPECT_EQ(quest.GetCodeText(), code);
    }
}
