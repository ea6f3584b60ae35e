/*
 * Works the screen of custom rules with scripted buttons and then looks at the rules of the
 * current save, which the screen changes directly. Open spawns the screen and lets it settle, Push
 * presses a button and waits a little, and GoTo and Agree are built on Push. A callback counts how
 * often the screen has closed. The pauses are part of the tests, because screens and dialogs need
 * time before they take the next button.
 */
#include "game/core/BinaryReader.h"
#include "game/core/BinaryWriter.h"
#include "game/frontend/custom/UICustomConfiguration.h"
#include "tests/game/FullPacks.h"

class CustomConfigurationTest : public FullPacks {
  protected:
    using Id = Custom::SETTING_ID;
    using State = UICustomConfiguration::State;
    static constexpr int32_t OtherStory = 3;

    // Puts a second story into slot 3, so that the rules that copy from another file have one
    // source to offer. The rules are switched on first, since the getters used below depend on the
    // custom mode.
    void SetUp() override {
        FullPacks::SetUp();
        Rules().active = true;
        SaveData other(OtherStory);
        SaveData::PerformSaveData(OtherStory, other);
    }
    static Custom& Rules() { return SaveData::current->custom; }

    UICustomConfiguration& Open(bool isInitialSetup) {
        auto& screen = Spawn<UICustomConfiguration>("ui-custom-configuration");
        screen.Show(nullptr, nullptr, isInitialSetup, [this] { ++timesClosed; });
        Run(1.4);
        return screen;
    }
    static void Push(UICustomConfiguration& screen, std::string_view button, int times = 1) {
        for (; times > 0; --times) {
            Press(button, [&screen] { screen.UpdateControl(); });
            Run(0.15);
        }
    }
    // Answers a dialog with "yes".
    static void Agree(UICustomConfiguration& screen) {
        // The dialog begins on "no", which is why a plain ACTION refuses elsewhere in these tests;
        // moving right first reaches "yes".
        Run(0.6);
        Push(screen, "DPAD-RIGHT");
        Push(screen, "ACTION");
        Run(0.4);
    }
    // Walks down until the slot with this icon is current. The icon has to be reachable that way,
    // for nothing else ends the loop.
    static void GoTo(UICustomConfiguration& screen, std::string_view icon) {
        while (screen.GetCurrentSettingSlot()->iconName != icon) Push(screen, "DPAD-DOWN");
    }

    int timesClosed = 0;
};

// The first choice of each rule, found again in what is saved.
TEST_F(CustomConfigurationTest, EveryRuleReachesTheSavedGame) {
    UICustomConfiguration& screen = Open(true);
    const size_t count = screen.ui_osa_list->Data.size();
    ASSERT_EQ(count, 26u);
    // One step to the right takes the first choice of a slot, one step down goes on to the next
    // slot.
    for (size_t i = 0; i < count; ++i) {
        Push(screen, "DPAD-RIGHT");
        Push(screen, "DPAD-DOWN");
    }
    // Writing and reading back makes a rule fail that the screen has set but the binary form does
    // not carry.
    BinaryWriter writer;
    Rules().ToBinary(writer);
    BinaryReader reader(writer.Bytes());
    const Custom saved(reader);

    for (const Id toggle :
         {Id::randomize_starters_to_tier1_only, Id::randomize_wild_distributions,
          Id::randomize_tamer_parties_keeping_original_tier, Id::mutate_tamer_teams_per_defeat, Id::randomize_bosses,
          Id::allow_capture_once_per_map_first_encounter, Id::randomize_overworld_items, Id::randomize_ore_boulders,
          Id::disable_level_cap, Id::allow_high_tier_encounters, Id::permadeath, Id::disable_shops,
          Id::disable_run_from_battles, Id::randomize_skilltrees_keeping_original_element,
          Id::revert_evolution_stage_for_copied_lumoran, Id::locked}) {
        // The fallback is false, so a toggle that was not saved cannot pass.
        EXPECT_TRUE(saved.GetToggleIfExistsAndCustomModeIsActive(toggle, false)) << static_cast<int>(toggle);
    }
    const std::map<Id, int32_t> numbers{{Id::difficulty_extra_weight, 5},
                                        {Id::item_limit_per_battle, 5},
                                        {Id::multiplier_income_wild, 25},
                                        {Id::multiplier_income_tamers, 25},
                                        {Id::multiplier_experience, 50},
                                        {Id::copy_party_from_another_file, OtherStory},
                                        {Id::copy_storage_from_another_file, OtherStory},
                                        {Id::copy_items_from_another_file, OtherStory},
                                        {Id::reset_player_lumoran_levels, 6}};
    // The whole map is compared, so a number that nobody chose fails as well. The three copy rules
    // hold 3 because that is the first story on offer.
    EXPECT_EQ(saved.variables, numbers);
}

TEST_F(CustomConfigurationTest, ChoicesGoForwardAndBackWithoutGoingRound) {
    UICustomConfiguration& screen = Open(true);
    Push(screen, "DPAD-RIGHT", 2);
    EXPECT_FALSE(Rules().ShouldRandomizeStarterOptionsToTierOneOnly());
    EXPECT_TRUE(Rules().ShouldRandomizeStarterOptionsAnyTierExcludingLegendaries());
    // Two steps went forward and four go back; the two extra ones must stay at "no choice" and not
    // come round to the last one.
    Push(screen, "DPAD-LEFT", 4);
    EXPECT_FALSE(Rules().IsRandomizingStartersInAnyWay());

    GoTo(screen, "item");
    // Eight steps are more than there are choices. The far end is 0 items per battle, the near end
    // -1.
    Push(screen, "DPAD-RIGHT", 8);
    EXPECT_EQ(Rules().GetHowManyItemsCanBeUsedPerBattle(), 0);
    Push(screen, "DPAD-LEFT", 8);
    EXPECT_EQ(Rules().GetHowManyItemsCanBeUsedPerBattle(), -1);
}

TEST_F(CustomConfigurationTest, OnlyStoriesThatExistHaveSomethingToGive) {
    UICustomConfiguration* screen = &Open(true);
    GoTo(*screen, "transferparty");
    // Slot 3 is the only other story, so the three further presses have nowhere to go.
    Push(*screen, "DPAD-RIGHT", 4);
    EXPECT_EQ(Rules().GetSlotNumberToCopyPartyFrom(), OtherStory);

    screen->Owner().Destroy();
    // The earlier choice has to go, or the 3 would still be there without the new screen having
    // offered it.
    Rules().variables.clear();
    // The only other file now belongs to the current story, which is not offered to itself; 0
    // means that no source was chosen.
    SaveData::current->slotNumber = OtherStory;  // none but the one that begins
    screen = &Open(true);
    GoTo(*screen, "transferparty");
    Push(*screen, "DPAD-RIGHT", 4);
    EXPECT_EQ(Rules().GetSlotNumberToCopyPartyFrom(), 0);
}

TEST_F(CustomConfigurationTest, RulesAreNotThrownAwayByOneKey) {
    UICustomConfiguration& screen = Open(true);
    Push(screen, "DPAD-RIGHT");
    Push(screen, "BACK");
    Run(0.6);
    Push(screen, "ACTION");  // no
    Run(1);
    EXPECT_EQ(screen.currentState, State::BROWSING);
    EXPECT_EQ(timesClosed, 0);
    Push(screen, "BACK");
    Agree(screen);
    Run(1);
    EXPECT_EQ(timesClosed, 1);
}

TEST_F(CustomConfigurationTest, OnlyAGoodSeedIsTaken) {
    UICustomConfiguration& screen = Open(true);
    // A known seed to start from shows that a refused text leaves the old one in place.
    Rules().SetSeed(99);
    GoTo(screen, "random");
    struct Try {
        const char* text;
        int32_t seed;
        State after;
    };
    for (const Try& one : {Try{"0", 99, State::ERROR_PROMPT}, Try{"lucky", 99, State::ERROR_PROMPT},
                           Try{"123456789", 123456789, State::BROWSING}}) {
        Push(screen, "ACTION");
        Run(0.7);
        Input::ScriptText(one.text);
        Run(0.05);
        // The key is held for a moment and then let go, so that the next round begins with it up.
        Input::ScriptKey("Return", true);
        Run(0.05);
        Input::ScriptKey("Return", false);
        Run(1);
        EXPECT_EQ(screen.currentState, one.after) << one.text;
        EXPECT_EQ(Rules().GetSeed(), one.seed);
        // A refused text leaves a prompt open that must be closed before the next try; a good one
        // is back at browsing by itself.
        if (one.after == State::ERROR_PROMPT) Push(screen, "ACTION");
        Run(0.4);
    }
    // Whoever has typed it is asked before it is forgotten.
    Push(screen, "BACK");
    Run(1.5);
    EXPECT_EQ(timesClosed, 0);
}

TEST_F(CustomConfigurationTest, TheLockIsAskedAboutTwice) {
    UICustomConfiguration& screen = Open(true);
    GoTo(screen, "lock");
    Push(screen, "DPAD-RIGHT");
    Push(screen, "ACTION");
    Agree(screen);
    EXPECT_EQ(screen.currentState, State::WARNING_LOCK);
    Run(0.6);
    Push(screen, "ACTION");  // no
    Run(0.4);
    EXPECT_EQ(screen.currentState, State::BROWSING);
    // Refusing the second question only calls off the departure; the lock that was chosen in the
    // list stays chosen.
    EXPECT_TRUE(Rules().IsLocked());
    EXPECT_FALSE(World::IsLoading());

    Push(screen, "ACTION");
    Agree(screen);
    // The first "yes" leads to the second warning and this one accepts it.
    Agree(screen);
    EXPECT_EQ(screen.currentState, State::TRANSITIONING);
    EXPECT_EQ(timesClosed, 0);
}

TEST_F(CustomConfigurationTest, LockedRulesCanOnlyBeRead) {
    // Set before the screen opens, since the state it opens in depends on it.
    Rules().toggles[Id::locked] = true;
    UICustomConfiguration& screen = Open(false);
    EXPECT_EQ(screen.currentState, State::WARNING_LOCK);
    Run(0.5);
    Push(screen, "ACTION");
    Run(0.4);
    ASSERT_EQ(screen.currentState, State::BROWSING);
    // Outside the first setup the list is four slots shorter than the 26 above.
    EXPECT_EQ(screen.ui_osa_list->Data.size(), 22u);
    Push(screen, "DPAD-RIGHT");
    EXPECT_FALSE(Rules().IsRandomizingStartersInAnyWay());
    // Nothing could be changed, so one press closes the screen without a question.
    Push(screen, "BACK");
    Run(1);
    EXPECT_EQ(timesClosed, 1);
}
