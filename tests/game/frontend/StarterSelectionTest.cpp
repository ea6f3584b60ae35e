/*
 * Checks which nine starters the rules offer, and what becomes of the one that is chosen. The
 * offers are computed directly from the rules; the other tests work the screen, whose
 * UpdateControl they call themselves. Take confirms the creature under the cursor and looks it up
 * in the save, first in the party and then in the boxes.
 */
#include <set>

#include "game/frontend/starter/UIStarterSelection.h"
#include "game/overworld/dialogue/UINotifications.h"
#include "tests/game/FullPacks.h"

class StarterSelectionTest : public FullPacks {
  protected:
    using Id = Custom::SETTING_ID;

    static Custom& Rules() { return SaveData::current->custom; }
    static std::vector<int32_t> Offered() {
        // The options are built anew at each call, so two equal lists show that the draw depends
        // on the rules and their seed.
        std::vector<int32_t> ids;
        for (const auto* species : StarterOptions(Rules()).starters) ids.push_back(species->uniqueID);
        return ids;
    }

    UIStarterSelection& Open() {
        UIStarterSelection& screen = Spawn<UIStarterSelection>("ui-starter");
        screen.Begin();
        Wait(screen, 2.2);
        return screen;
    }
    static void Wait(UIStarterSelection& screen, double seconds) {
        // The screen gets control before every frame of 0.025 s. A plain Run lets time pass
        // without these calls.
        for (double passed = 0; passed < seconds; passed += 0.025) {
            screen.UpdateControl();
            Run(0.025);
        }
    }
    static void Push(UIStarterSelection& screen, std::string_view button) {
        Press(button, [&screen] { screen.UpdateControl(); });
    }
    // The one under the cursor.
    static UnitPtr Take(UIStarterSelection& screen) {
        // The name is kept before the first press, because the cursor's slot is only sure to be
        // the chosen one until then.
        const std::string name = screen.currentlySelectedSlot->data->name;
        Push(screen, "ACTION");
        Run(1.5);
        // The confirmation starts on "no", and "yes" is to the right.
        Push(screen, "DPAD-RIGHT");
        Push(screen, "ACTION");
        Run(1);
        const SaveData& save = *SaveData::current;
        for (const UnitPtr& unit : save.party.units) {
            if (unit->name == name) return unit;
        }
        for (const auto& box : save.storage.boxes) {
            for (const UnitPtr& unit : box->units) {
                // Places in a box may be empty, hence the test for null.
                if (unit && unit->name == name) return unit;
            }
        }
        return nullptr;
    }
};

TEST_F(StarterSelectionTest, TheUsualNineAreThereUnlessTheRulesSayOtherwise) {
    const std::vector<int32_t> usual{325, 328, 331, 334, 337, 340, 343, 346, 349};
    // The custom mode is still off at this point.
    Rules().toggles[Id::randomize_starters_any_tier] = true;
    EXPECT_EQ(Offered(), usual) << "rules count in the custom mode only";

    Rules().active = true;
    Rules().seed = 4711;
    const std::vector<int32_t> drawn = Offered();
    EXPECT_NE(drawn, usual);
    EXPECT_EQ(drawn, Offered()) << "the same seed, the same nine";
    // A set drops doubles, so equal sizes mean that nobody is offered twice.
    EXPECT_EQ(std::set<int32_t>(drawn.begin(), drawn.end()).size(), usual.size());
    for (size_t i = 0; i < usual.size(); ++i) {
        const auto* species = DatabaseMonsters::GetEntry(drawn[i]);
        // The draw goes place by place: the creature at each place keeps the element of the usual
        // one there.
        EXPECT_EQ(species->element, DatabaseMonsters::GetEntry(usual[i])->element);
        EXPECT_LT(species->GetRarityIndex(), 6);
    }
    // The rule for any tier is still on, so the stricter one has to win.
    Rules().toggles[Id::randomize_starters_to_tier1_only] = true;
    for (const int32_t id : Offered()) EXPECT_EQ(DatabaseMonsters::GetEntry(id)->GetTierNumber(), 1);
}

TEST_F(StarterSelectionTest, TheChosenOneComesAlong) {
    UIStarterSelection& screen = Open();
    Push(screen, "DPAD-RIGHT");
    Push(screen, "DPAD-DOWN");
    const UnitPtr friendly = Take(screen);
    ASSERT_TRUE(friendly);
    // Right and down from the starting place lead to the seventh of the usual nine.
    EXPECT_EQ(friendly->GetData()->uniqueID, 343);
    EXPECT_EQ(friendly->level, 6);
    EXPECT_EQ(SaveData::current->party.units.back(), friendly);
    EXPECT_TRUE(SaveData::current->ownedMonsters.contains(friendly->GetData()));
}

TEST_F(StarterSelectionTest, AFullPartySendsItToTheBoxes) {
    // The sample party has five members, and this sixth one fills it.
    SaveData::current->party.units.push_back(Unit::Create("zirezu", 9, false));
    Rules().active = true;
    // This rule also decides the level of the newcomer, who would otherwise begin at 6.
    Rules().variables[Id::reset_player_lumoran_levels] = 20;
    UINotifications& notices = Spawn<UINotifications>("ui-notifications");
    const UnitPtr friendly = Take(Open());
    ASSERT_TRUE(friendly);
    EXPECT_EQ(friendly->level, 20);
    EXPECT_EQ(SaveData::current->party.units.size(), 6u);
    EXPECT_FALSE(std::ranges::count(SaveData::current->party.units, friendly));
    // The notice takes up its text when it gets control, so it is called once before the label is
    // read.
    notices.UpdateControl();
    EXPECT_NE(notices.label->GetText().find(friendly->GetNickname()), std::string::npos) << "the player is told";
}

TEST_F(StarterSelectionTest, OneCanLookButNotLeave) {
    UIStarterSelection& screen = Spawn<UIStarterSelection>("ui-starter");
    screen.Begin();
    // Only 0.2 s have passed, against the 2.2 s that Open waits, so the press must be lost. It
    // must not be kept for later either, which the next wait shows.
    Run(0.2);
    Push(screen, "ACTION");
    Wait(screen, 2);
    EXPECT_EQ(screen.CURRENT_MODE, UIStarterSelection::Browsing) << "it came too early";
    // While browsing there is no way out without a choice.
    Push(screen, "BACK");
    EXPECT_EQ(screen.CURRENT_MODE, UIStarterSelection::Browsing);

    Push(screen, "DPAD-RIGHT");
    // The cursor has left its starting place, so a return to the first slot would be noticed.
    const Ref<WidgetSlotStarter> chosen = screen.currentlySelectedSlot;
    Push(screen, "ACTION");
    Run(1.5);
    EXPECT_EQ(screen.CURRENT_MODE, UIStarterSelection::Confirming);
    Push(screen, "BACK");
    Run(0.7);
    EXPECT_EQ(screen.CURRENT_MODE, UIStarterSelection::Browsing);
    EXPECT_EQ(screen.currentlySelectedSlot, chosen);
    // Looking and going back has added nobody to the five.
    EXPECT_EQ(SaveData::current->party.units.size(), 5u);
}
