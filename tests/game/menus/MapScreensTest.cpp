/*
 * Drives the screens that open over the map inside a loaded village scene, from shops and quest
 * popups to the older menus. Tests ask MapScreens to open them, let game time pass with Run, press
 * buttons or call a screen's own handlers, and then look at its state and at whether the map is
 * still held. Opening, fading and closing take game time, so the length of each Run matters; a
 * check without one expects its effect at once.
 */
#include "game/foundation/assets/GameLayouts.h"
#include "game/menus/older/ManagerAdventure.h"
#include "game/menus/older/ManagerInventory.h"
#include "game/menus/older/ManagerQuestMenu.h"
#include "game/menus/older/ManagerRewardsPopup.h"
#include "game/menus/older/ManagerWarpMenu.h"
#include "game/menus/popups/UINumberGuessing.h"
#include "game/menus/popups/UIQuestPopup.h"
#include "game/menus/shops/UICrafting.h"
#include "game/menus/shops/UIShop.h"
#include "game/overworld/dialogue/UINotificationGeneric.h"
#include "game/overworld/ManagerMap.h"
#include "tests/game/FullPacks.h"

// Screens over the village.
class MapScreensTest : public FullPacks {
  protected:
    void SetUp() override {
        FullPacks::SetUp();
        World::SetSceneBuilder(GameLayouts::BuildScene);
        SaveData::current->autoSaveEnabled = false;
        SaveData::current->SetSwitches(true, 1, 6);  // the story's beginning is over
        // The scene builder and the switches have to be in place before this, as the map scene is
        // built from them.
        World::Load("SceneMap");
        Run(1);
        // A map that is still loading would make every later check meaningless, so the fixture
        // stops here.
        ASSERT_FALSE(ManagerMap::IsBusyLoadingMap);
    }
    void TearDown() override {
        World::Clear();
        FullPacks::TearDown();
    }

    static ManagerMap& Map() { return *ManagerMap::instance; }
    static MapScreens& Screens() { return Map().screens; }
    template <class T>
    static T* Find(std::string_view id) {
        // Gives nullptr both when no such screen is open and when the open one is of another
        // class.
        return dynamic_cast<T*>(Screens().Find(id));
    }
};

TEST_F(MapScreensTest, TheNewestGetsTheInputAndASecondOfAKindWaits) {
    Screens().OpenShop("wickmoor");
    Screens().PopupQuest(1, false);
    Screens().PopupQuest(2, false);
    // Quest 1 was asked for first and is shown first; quest 2 appears once ACTION has closed it.
    // The shop beneath must still be browsing afterwards, so neither press reached it.
    for (const int32_t quest : {1, 2}) {
        Run(2.5);
        const auto* popup = Find<UIQuestPopup>(MapScreens::QuestPopup);
        ASSERT_NE(popup, nullptr);
        EXPECT_EQ(popup->labelTitle->GetText(), DatabaseQuests::GetEntry(quest)->GetLocalizedTitle());
        Press("ACTION");
    }
    Run(1);
    EXPECT_EQ(Screens().Find(MapScreens::QuestPopup), nullptr);
    EXPECT_EQ(Find<UIShop>(MapScreens::Shop)->currentState, UIShop::State::BrowsingItems);
}

TEST_F(MapScreensTest, OneThatDestroysItselfMakesRoomAndAMapLoadClosesAll) {
    for (int i = 0; i < 3; ++i) Screens().OpenShop("wickmoor");
    // The screen goes without being closed through MapScreens, and the next of the three shops
    // must still take its place. The third is then waiting when the map loads, and it may not hold
    // the new map either.
    Screens().Find(MapScreens::Shop)->Owner().Destroy();
    Run(0.1);
    EXPECT_NE(Screens().Find(MapScreens::Shop), nullptr);
    Map().LoadMap(1, 10, 8, "down");
    Run(1);
    EXPECT_FALSE(Map().IsHeld());
}

TEST_F(MapScreensTest, BetweenTheBoxesAndTheMarketTheMapStaysCovered) {
    Screens().RequestLumoboxesSceneOpen();
    Run(0.5);
    const Group& boxes = *Screens().Find(MapScreens::Lumoboxes)->Owner().Get<Group>();
    Screens().RequestSwitchFromLumoBoxSceneToPremiumShopScene();
    // After 0.05 seconds the boxes are still fading while the market is already opaque, so the map
    // cannot shine through between them.
    Run(0.05);
    EXPECT_GT(boxes.GetAlpha(), 0);
    EXPECT_EQ(Screens().Find(MapScreens::Premium)->Owner().Get<Group>()->GetAlpha(), 1);
    Run(0.5);
    EXPECT_TRUE(Screens().IsHoldingMap());
}

TEST_F(MapScreensTest, NoMerchantOpensDuringAWarp) {
    Map().WarpTriggered(DatabaseWarpstones::data.begin()->second);
    Screens().OpenShop("wickmoor");
    Screens().OpenTrade("trader-1800");
    Screens().OpenCrafting("wickmoor");
    // Checked without a Run, so the three requests must be refused outright and not merely put
    // off.
    EXPECT_FALSE(Screens().IsHoldingMap());
}

TEST_F(MapScreensTest, AShopThatTheRulesForbidSaysSoAndCloses) {
    SaveData::current->custom.SetActive(true);
    SaveData::current->custom.toggles[Custom::SETTING_ID::disable_shops] = true;
    Screens().OpenShop("wickmoor");
    Run(2);
    EXPECT_EQ(Find<UIShop>(MapScreens::Shop)->currentState, UIShop::State::DisabledPopup);
    Press("ACTION");
    Run(1.2);
    EXPECT_FALSE(Map().IsHeld());
}

TEST_F(MapScreensTest, AWorkshopWithoutProductsCanBeLeft) {
    const DatabaseCrafters::Entry idle;
    Screens().OpenCrafting("wickmoor");
    // No frame has run since the opening, so the grid is later filled from this empty entry. The
    // entry is a local of the test and has to outlive the screen, which is gone by the last line.
    Find<UICrafting>(MapScreens::Crafting)->crafterData = &idle;  // before its grid is filled
    Run(1.5);
    // Moving and confirming have nothing to act on in an empty grid; they must do no harm, and
    // BACK must still leave.
    for (const char* button : {"DPAD-DOWN", "ACTION", "BACK"}) Press(button);
    Run(1);
    EXPECT_FALSE(Map().IsHeld());
}

TEST_F(MapScreensTest, TheNumberLockStopsTheClockAndItsDialsGoRound) {
    const int32_t playtime = SaveData::current->playtimeSeconds;
    Screens().Open(MapScreens::NumberGuessing);
    auto& lock = *Find<UINumberGuessing>(MapScreens::NumberGuessing);
    // UP turns the first dial from 9 round to 0. Eight steps to the right, more than the seven
    // dials need, end on the last one, where DOWN turns 0 round to 9. The dials then read 0000429,
    // which is stored as 429.
    lock.numbers = {9, 0, 0, 0, 4, 2, 0};
    Press("DPAD-UP");
    for (int i = 0; i < 8; ++i) Press("DPAD-RIGHT");
    Press("DPAD-DOWN");
    Run(3);
    EXPECT_EQ(SaveData::current->playtimeSeconds, playtime);
    lock.ContinueButtonPressed();
    Run(1);
    EXPECT_EQ(SaveData::current->GetVariable("guessed_number"), 429);
    EXPECT_FALSE(Map().IsHeld());
}

TEST_F(MapScreensTest, OlderViewportsTakeTheMapsPlaceAndGiveItBack) {
    Screens().AdventureButtonPressed();
    Run(0.5);
    // An older viewport switches off the map's own object, unlike the screens above, so its return
    // is checked too, along with a fader that is fully clear again.
    EXPECT_FALSE(Map().Owner().IsActive());
    Find<ManagerAdventure>("adventure")->CloseButtonPressed();
    Run(0.7);
    Screens().InventoryButtonPressed();
    Run(0.5);
    Find<ManagerInventory>("inventory")->ExitButtonPressed();
    Run(0.7);
    EXPECT_TRUE(Map().Owner().IsActive());
    EXPECT_EQ(Map().stage->faderLayer->GetColor().a, 0);

    Screens().OpenRewardsPopup(1);
    // The popup stops the clock from the moment it opens and lets go of the map as soon as OK is
    // pressed, hence no Run around either check.
    EXPECT_TRUE(Screens().IsStoppingPlaytime());
    Find<ManagerRewardsPopup>("rewardspopup")->OKButtonPressed();
    EXPECT_FALSE(Map().IsHeld());

    Screens().Open("older/warp-menu");
    auto& menu = *Find<ManagerWarpMenu>("older/warp-menu");
    menu.LocationButtonPressed(*DatabaseWarpstones::data.Find("rustle-lane"));
    menu.YesButtonPressed();
    Run(3);
    EXPECT_EQ(SaveData::current->mapID, 5);
}

TEST_F(MapScreensTest, TheOlderQuestMenuBeginsWithItsFirstScreen) {
    const auto& menu = Spawn<ManagerQuestMenu>("older/quest-menu");
    EXPECT_TRUE(menu.startScreen->IsActive());
    EXPECT_FALSE(menu.mainQuestScreen->IsActive() || menu.sideQuestScreen->IsActive());
}

TEST_F(MapScreensTest, ABannerLeavesAfterItsTimeOrStays) {
    using enum UINotificationGeneric::Stays;
    for (const auto stays : {ForAWhile, ForGood}) {
        const Ref<UINotificationGeneric> banner = &Object::Create("banner").Add<UINotificationGeneric>();
        // Window and label sit on the banner's own object, so the position checked below is that
        // of the whole banner.
        banner->window = &banner->Owner();
        banner->label = &banner->Owner().Add<Label>();
        banner->Show("Hello", 1, stays);
        Run(1);
        EXPECT_EQ(banner->Rect().Position(), Vec2{});
        Run(3);
        // The reference turns false once its object is destroyed, which is how a banner shown for
        // a while ends; the other kind must still be there after the same four seconds.
        EXPECT_EQ(static_cast<bool>(banner), stays == ForGood);
    }
}
