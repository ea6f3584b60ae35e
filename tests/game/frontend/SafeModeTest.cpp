/*
 * Brings stories that cannot go on back into a playable state, as far as their rules permit.
 * Repair moves an ordinary story home and renames it, but leaves one that is locked for good
 * untouched and asks for a code; Unlock takes that code.
 */
#include "game/frontend/SafeMode.h"
#include "tests/game/FullPacks.h"

class SafeModeTest : public FullPacks {
  protected:
    using Rule = Custom::SETTING_ID;
    // A story far from home in which nobody can stand, by these rules.
    static SaveData& Story(std::initializer_list<Rule> rules) {
        // A new sample story is begun for each call, so one case does not see the repairs of
        // another. An empty list leaves the custom mode off.
        SampleGame::Begin();
        SaveData& save = *SaveData::current;
        save.mapID = 4;
        save.custom.active = rules.size() > 0;
        for (const Rule rule : rules) save.custom.toggles[rule] = true;
        for (const UnitPtr& unit : save.party.units) unit->hp = 0;
        return save;
    }
};

TEST_F(SafeModeTest, RepairsAsFarAsTheRulesAllow) {
    struct Case {
        std::initializer_list<Rule> rules;
        int32_t map;
        bool canStand;
        bool faintsForGood;  // afterwards
    };
    // Plain permadeath is lifted by the repair. With the lock on game over the story comes home,
    // but its party stays down.
    const Case cases[] = {
        {{}, 1, true, false},
        {{Rule::permadeath}, 1, true, false},
        {{Rule::permadeath_and_lock_file_on_game_over}, 1, false, true},
        {{Rule::permadeath_and_lock_file_on_game_over, Rule::recorded_is_file_perma_locked}, 4, false, true},
    };
    for (const Case& one : cases) {
        SaveData& save = Story(one.rules);
        const bool needsCode = SafeMode::Repair(save) == SafeMode::Outcome::NeedsCode;
        // Map 4 is where the story began, so it marks the row that is not repaired.
        EXPECT_EQ(needsCode, one.map == 4);
        EXPECT_EQ(save.mapID, one.map);
        EXPECT_EQ(save.playerName, needsCode ? "Ada" : "SafeMode");
        EXPECT_EQ(save.party.CountLivingUnits() > 0, one.canStand);
        EXPECT_EQ(save.custom.ShouldPermanentlyFaintLumoran(), one.faintsForGood);
    }
}

TEST_F(SafeModeTest, OnlyTheRightCodeOpensAStoryThatHasEnded) {
    SaveData& save = Story({Rule::permadeath_and_lock_file_on_game_over, Rule::recorded_is_file_perma_locked});
    const std::string code = std::to_string(save.GeneratePermaUnlockCode());
    // Nothing, the right code with a digit too many, and letters.
    for (const std::string& wrong : {std::string(), code + "1", std::string("ada")}) {
        EXPECT_FALSE(SafeMode::Unlock(save, wrong)) << wrong;
    }
    EXPECT_TRUE(save.custom.IsThisSaveFileLockedDueToPermadeath());
    EXPECT_TRUE(SafeMode::Unlock(save, code));
    EXPECT_FALSE(save.custom.IsThisSaveFileLockedDueToPermadeath());
    EXPECT_EQ(save.playerName, "Ada");
    EXPECT_GT(save.party.CountLivingUnits(), 0);
}
