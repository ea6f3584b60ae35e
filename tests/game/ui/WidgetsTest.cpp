/*
 * Drives the widgets of the game's interface with pressed buttons and passing time, and compares
 * what they show with the data they were given. Many tests spawn a widget, fill it from the save,
 * a bag or a party, and let Press call its UpdateControl, while Run lets movements and fades go on
 * for some seconds. Callbacks count what was chosen or changed. Other tests build small objects by
 * hand to try bars, panels, poses and auras without a whole screen. The data has to be in place
 * before a widget is refreshed or populated with it.
 */
#include "engine/app/ScreenReader.h"
#include "engine/interface/LayoutFile.h"
#include "game/ui/lists/CustomSettingSlot.h"
#include "game/ui/lists/OSAUIDebugger.h"
#include "game/ui/parts/Panel.h"
#include "game/ui/parts/UITransformStateStorage.h"
#include "game/ui/UIMenu.h"
#include "game/ui/UIVisor.h"
#include "game/ui/widgets/CoreAuraHolder.h"
#include "game/ui/widgets/GenericBar.h"
#include "game/ui/widgets/WidgetContainerItems.h"
#include "game/ui/widgets/WidgetContainerItemsOSA.h"
#include "game/ui/widgets/WidgetContainerSkills.h"
#include "game/ui/widgets/WidgetContainerTeam.h"
#include "game/ui/widgets/WidgetInfoUnit.h"
#include "tests/game/FullPacks.h"

class WidgetsTest : public FullPacks {};

TEST_F(WidgetsTest, TwoSkillsChangePlaces) {
    const UnitPtr unit = SaveData::current->party.units.front();
    const std::vector<int32_t> before = unit->skills;
    ASSERT_EQ(before.size(), 4u);
    WidgetContainerSkills& skills = Spawn<WidgetContainerSkills>("widgets/skills");
    skills.Populate(unit);
    int changes = 0;
    skills.AllowSwapping([&] { ++changes; }, 2);
    const auto control = [&] { skills.UpdateControl(); };
    // The first press marks the card at index 2, where the cursor begins. Two steps down lead over
    // 3 to 0, and the second press swaps these cards: skills 0, 1, 2, 3 become 2, 1, 0, 3.
    Press("ACTION", control);
    EXPECT_TRUE(skills.IsSwapping());
    Press("DPAD-DOWN", control);
    Press("DPAD-DOWN", control);  // from the last one to the first
    Press("ACTION", control);
    EXPECT_EQ(unit->skills, (std::vector<int32_t>{before[2], before[1], before[0], before[3]}));
    EXPECT_EQ(changes, 1);
    // One press marks a card and the next, on the same card, takes the mark away, without a change
    // being reported.
    Press("ACTION", control);
    Press("ACTION", control);  // the marked card itself
    EXPECT_EQ(changes, 1);
    Press("ACTION", control);
    Press("BACK", control);
    EXPECT_FALSE(skills.IsSwapping());
}

TEST_F(WidgetsTest, WhoIsIllStillShowsItsExperience) {
    WidgetContainerTeam& team = Spawn<WidgetContainerTeam>("widgets/team");
    const std::vector<UnitPtr>& units = SaveData::current->party.units;
    team.Refresh(SaveData::current->party);
    Run(0.1);
    int ill = 0;
    for (size_t i = 0; i < units.size(); ++i) {
        const WidgetSlotUnit& card = *team.slots[i];
        EXPECT_TRUE(card.ui_exp->IsActiveAndEnabled());
        EXPECT_EQ(card.containerEffect->IsActive(), units[i]->battleStatus.GetPrimaryEffect() != nullptr);
        if (!card.containerEffect->IsActive()) continue;
        ++ill;
        const Object& experience = card.ui_expBar->Owner();
        const float apart = ScreenReader::MiddleOf(experience).y - ScreenReader::MiddleOf(*card.containerEffect).y;
        // Two boxes don't overlap in height when their middles are at least half of both heights
        // apart: boxes 20 and 30 high need 25.
        EXPECT_GE(std::abs(apart), (experience.Rect().Size().y + card.containerEffect->Rect().Size().y) / 2);
    }
    // Makes sure that the save really has ill units; with none, the loop would have compared
    // nothing.
    EXPECT_EQ(ill, 2);
}

TEST_F(WidgetsTest, WhatABarIsSetToAtOnceOutlastsWhatStillMoves) {
    auto& bar = Object::Create("bar", nullptr).Add<GenericBar>();
    bar.contentBar = &Object::Create("content", &bar.Owner()).Add<Image>();
    // This movement takes a second, so after 0.3 it is still under way when the next call sets the
    // bar with no duration.
    bar.Refresh(10, 10, {}, 1);
    Run(0.3);
    bar.Refresh(1, 4, {}, 0);
    Run(1);
    // 1 of 4 is a quarter. The second that has passed is longer than what was left of the first
    // movement, which would have pulled the bar back to full.
    EXPECT_FLOAT_EQ(bar.contentBar->Owner().Rect().Scale().x, 0.25f);
}

TEST_F(WidgetsTest, TheTeamsCursorStaysWithThoseWhoAreThere) {
    using Empty = WidgetContainerTeam::EmptySlots;
    WidgetContainerTeam& team = Spawn<WidgetContainerTeam>("widgets/team");
    Party party = SaveData::current->party;
    party.units.resize(4);
    team.Refresh(party, 3);
    int chosen = 0;
    team.action_slotChosen = [&] { ++chosen; };
    const auto control = [&] { team.UpdateControl(); };
    Press("ACTION", control);  // the frame after it was shown doesn't count
    EXPECT_EQ(chosen, 0);
    Press("DPAD-DOWN", control);
    // Four units fill the indexes 0 to 3, and without empty slots the cursor can't go beyond the
    // last.
    EXPECT_EQ(team.GetCursorIndex(), 3);
    team.Refresh(party, 4, Empty::Shown);
    control();
    Press("DPAD-DOWN", control);
    EXPECT_EQ(team.GetCursorIndex(), 5);

    party.units.resize(2);
    team.Refresh(party);
    // The cursor stood at 5 and is brought back to the last unit, index 1 of two.
    EXPECT_EQ(team.GetCursorIndex(), 1);
    party.units.clear();
    team.Refresh(party);
    EXPECT_TRUE(team.emptyNotice->IsActive());
    Press("DPAD-DOWN", control);
    Press("ACTION", control);  // nobody is there to be chosen
    EXPECT_EQ(chosen, 0);
}

TEST_F(WidgetsTest, TheCursorOfACreaturesPageKnowsItsNeighbours) {
    WidgetInfoUnit& info = Spawn<WidgetInfoUnit>("widgets/unit-info");
    const UnitPtr unit = SaveData::current->party.units.front();
    info.Populate(unit, {});
    // Each step sets the cursor anew, so the rows don't depend on one another. The ways aren't
    // mirrored: RIGHT from 1 leads to 2, but LEFT from 3 leads to 1.
    struct Step {
        int from;
        const char* press;
        int to;
    };
    constexpr Step Steps[] = {{0, "DPAD-LEFT", 2},  {1, "DPAD-RIGHT", 2}, {2, "DPAD-RIGHT", 0}, {2, "DPAD-UP", 2},
                              {2, "DPAD-DOWN", 3},  {3, "DPAD-LEFT", 1},  {3, "DPAD-DOWN", 4},  {4, "DPAD-UP", 3},
                              {4, "DPAD-RIGHT", 0}, {0, "DPAD-DOWN", 0}};
    for (const Step& step : Steps) {
        info.ActivateControl(WidgetInfoUnit::View::Home, unit, step.from);
        Press(step.press, [&] { info.UpdateControl(); });
        EXPECT_EQ(info.GetCursorIndex(), step.to) << step.press << " from " << step.from;
    }
}

TEST_F(WidgetsTest, TheBagsGridStaysInsideItsItems) {
    WidgetContainerItemsOSA& items = Spawn<WidgetContainerItemsOSA>("widgets/items");
    Inventory bag;
    const DatabaseItems::List food = DatabaseItems::GetEntriesForCategory("food");
    for (size_t i = 0; i < 4; ++i) bag.AddItem(food[i], 1);
    items.Refresh(bag, "food", {});
    EXPECT_EQ(items.GetCurrentItem(), food[0]);
    const auto control = [&] { items.UpdateControl(); };
    // Two steps down end at the last of four items, index 3, instead of leaving the grid. One step
    // up is back at 0, so the cursor moves by rows and not item by item.
    for (const char* press : {"DPAD-DOWN", "DPAD-DOWN"}) Press(press, control);
    EXPECT_EQ(items.GetCurrentItem(), food[3]);
    Press("DPAD-UP", control);
    EXPECT_EQ(items.GetCurrentItem(), food[0]);
    int chosen = 0;
    items.action_itemChosen = [&] { ++chosen; };
    // With an empty bag the cursor stands on a cell without an item, and pressing there must not
    // report a choice.
    items.Refresh({}, "food", {.showEmptyFirst = true});
    Press("ACTION", control);
    EXPECT_EQ(items.GetCurrentItem(), nullptr);
    EXPECT_EQ(chosen, 0);
}

// Rows are used again, so a long list has no more of them than a short one shows, and none keeps an old mark.
TEST_F(WidgetsTest, TheOlderGridShowsWhatFits) {
    Object* root = LayoutFile::Build(Json::Parse(R"({"is": "WidgetContainerItems", "children": [
        {"id": "cursor"}, {"id": "group", "group": {}},
        {"id": "slots[]", "is": "WidgetSlotItem", "repeat": 2, "children": [
            {"id": "ui_icon", "image": "card"}, {"id": "ui_amount", "text": ""}]}]})",
                                                 "test"),
                                     "grid", &Stage());
    ASSERT_NE(root, nullptr);
    WidgetContainerItems& items = *root->Get<WidgetContainerItems>();
    // Empties the save's own bag and binds to it, so that what is added below is in the save as
    // well.
    Inventory& bag = SaveData::current->inventory = {};
    const DatabaseItems::List food = DatabaseItems::GetEntriesForCategory("food");
    for (size_t i = 0; i < 3; ++i) bag.AddItem(food[i], 4);
    items.Refresh(bag, "food", false, false);
    items.ActivateControl();
    const DatabaseItems::Entry* chosen = nullptr;
    items.action_itemChosen = [&] { chosen = items.GetCurrentItem(); };
    for (const char* press : {"DPAD-DOWN", "ACTION"}) Press(press, [&] { items.UpdateControl(); });
    EXPECT_EQ(chosen, food[1]);
    EXPECT_EQ(items.slots[1]->ui_amount->GetText(), "x4");
}

TEST_F(WidgetsTest, AListShowsWhatItsOwnerHas) {
    OSAUIDebugger& list = Spawn<OSAUIDebugger>("lists/debugger");
    list.Rect().SetSize({600, 600});
    for (int i = 0; i < 10'000; ++i) list.Data.push_back({std::to_string(i), nullptr, i == 0});
    list.NotifyChanged();
    Run(0.1);
    EXPECT_LT(list.VisibleCount(), 20);
    EXPECT_EQ(list.ViewsOf(0)->baseImage->GetColor(), (Color{1, 0, 0, 1}));
    EXPECT_TRUE(list.ScrollTo(7'000));
    Run(0.3);
    ASSERT_NE(list.ViewsOf(7'000), nullptr);
    EXPECT_EQ(list.ViewsOf(7'000)->label->GetText(), "7000");
    // None of the rows around 7000 may still have the red of entry 0.
    for (int i = 0; i < list.VisibleCount(); ++i) EXPECT_EQ(list.VisibleViews(i)->baseImage->GetColor(), Color{});
    EXPECT_FALSE(list.ScrollTo(10'000));
}

TEST_F(WidgetsTest, ACoreKeepsItsAura) {
    Object& holder = Object::Create("holder-aura", &Stage());
    const DatabaseItems::Entry* core = DatabaseItems::GetEntriesForCategory("core").front();
    CoreAuraHolder::RefreshAura(&holder, core);
    ASSERT_EQ(holder.ChildCount(), 1);
    const Object* aura = holder.Child(0);
    CoreAuraHolder::RefreshAura(&holder, core);
    EXPECT_EQ(holder.ChildCount(), 1);
    // The same object, not just one of the same kind: the aura isn't built anew when nothing has
    // changed.
    EXPECT_EQ(holder.Child(0), aura);
    CoreAuraHolder::RefreshAura(&holder, DatabaseItems::GetEntriesForCategory("food").front());
    EXPECT_EQ(holder.ChildCount(), 0);
    EXPECT_FALSE(holder.IsActive());
}

TEST_F(WidgetsTest, HintsStandInTheOrderInWhichTheyWereGiven) {
    for (const char* platform : {"standalone-win", "mobile-android"}) {
        Configuration::PLATFORM = platform;
        UIVisor& visor = Spawn<UIVisor>("ui-visor");
        visor.Show();
        visor.SetBottomBlocks(
            {{"b", {"ui/menu", 3}}, {"ZL", {"ui/menu", 1}}, {"none", {"ui/menu", 1}}, {"A", {"ui/menu", 2}}});
        Run(0.6);
        std::string shown;
        for (const Object* block : visor.bottomVisibility->Children()) {
            if (block->IsActive()) shown += block->Name();
        }
        // On a computer "ZL" and "none" leave no block, and "b" gives one named B, in the given
        // order. On a phone nothing is shown.
        EXPECT_EQ(shown, Configuration::IsGameplayPlatformMobile() ? "" : "BA");
        EXPECT_EQ(visor.bottomVisibility->IsActive(), !shown.empty());
        // Nothing runs between this call and the check, so a bar that was hidden first and faded
        // in again would be caught.
        visor.SetBottomBlocks({{"A", {"ui/menu", 2}}});  // the bar doesn't blink
        EXPECT_EQ(visor.bottomVisibility->IsActive(), !shown.empty());
    }
}

TEST_F(WidgetsTest, ARuleStepsThroughItsOptions) {
    using Id = Custom::SETTING_ID;
    Custom rules;
    rules.active = true;
    const CustomSettingSlot limit{.options = {{Id::item_limit_per_battle, 37, 5}, {Id::item_limit_per_battle, 38, 0}},
                                  .isNumber = true};
    const CustomSettingSlot death{.options = {{Id::permadeath, 32}, {Id::permadeath_and_lock_file_on_game_over, 153}}};
    for (const CustomSettingSlot* rule : {&limit, &death}) {
        std::vector<int32_t> seen;
        for (int i = 0; i < 3; ++i) {
            rule->ChangeOptionNext(rules);
            seen.push_back(rule->ComputeOptionIndex(rules));
        }
        for (int i = 0; i < 3; ++i) {
            rule->ChangeOptionPrevious(rules);
            seen.push_back(rule->ComputeOptionIndex(rules));
        }
        // From no option, -1, it goes forward to 0 and 1, where it stays, then back to 0 and -1,
        // where it stays.
        EXPECT_EQ(seen, (std::vector<int32_t>{0, 1, 1, 0, -1, -1}));
    }
    EXPECT_FALSE(rules.variables.contains(Id::item_limit_per_battle));
}

TEST_F(WidgetsTest, PosesCountAsLongAsTheyAreWhole) {
    Object& panel = Object::Create("panel");
    auto& pose = panel.Add<UITransformStateStorage>();
    pose.targets = {&panel, &panel};
    pose.positions = {{10, 0}, {20, 0}};
    pose.scales = {{1, 1}, {2, 2}};
    // One rotation for two targets: the poses aren't whole, and then none is applied, not even the
    // first, for which all values are there.
    pose.rotations = {0};
    pose.RestoreAllTargets();
    EXPECT_EQ(panel.Rect().Position(), Vec2{});
    EXPECT_EQ(pose.GetScale(panel), (Vec2{1, 1}));
    pose.rotations.push_back(90);
    pose.RestoreAllTargets();
    // Both poses belong to the same panel. They are applied in order, so the second stays, while
    // the getter answers with the first.
    EXPECT_EQ(panel.Rect().Position(), (Vec2{20, 0}));
    EXPECT_EQ(pose.GetAnchoredPosition(panel), (Vec2{10, 0}));
}

// A battle's menu can be called back while it leaves.
TEST_F(WidgetsTest, APanelThatStillLeavesComesBackFromWhereItIs) {
    Object& panel = Object::Create("panel");
    Panel::Show(panel, false);
    Run(0.05);
    // IsShown tells where the panel is going, not whether it can still be seen.
    EXPECT_FALSE(Panel::IsShown(panel));
    const Group& whole = *panel.Get<Group>();
    const float alpha = whole.GetAlpha();
    EXPECT_GT(alpha, 0);
    Panel::Show(panel, true);
    // No time has passed, so the alpha must be unchanged: a jump to 0 or 1 would flicker.
    EXPECT_EQ(whole.GetAlpha(), alpha);
    Run(0.3);
    EXPECT_TRUE(Panel::IsShown(panel));
    EXPECT_EQ(whole.GetAlpha(), 1);
    Panel::Show(panel, false);
    Run(0.3);
    EXPECT_FALSE(panel.IsActive());
}

TEST_F(WidgetsTest, ThePauseMenuGoesRoundAndStaysWhereNothingOpens) {
    Configuration::PLATFORM = "standalone-win";
    UIMenu& menu = Spawn<UIMenu>("ui-menu");
    menu.Initialize();
    menu.Show();
    Press("DPAD-DOWN");  // not yet
    Run(0.8);
    EXPECT_EQ(menu.CURRENT_MODE, UIMenu::Home);
    const auto isChosen = [&](int button) {
        return menu.buttonsHome[static_cast<size_t>(button)]->GetSprite() == menu.buttonSprites[1];
    };
    EXPECT_TRUE(isChosen(UIMenu::Team));
    // Up from Team goes round to Settings at the other end.
    Press("DPAD-UP");
    EXPECT_TRUE(isChosen(UIMenu::Settings));
    Press("DPAD-UP");
    Press("RPAD-B");  // the rules, but this is no custom game
    ASSERT_EQ(menu.CURRENT_MODE, UIMenu::InConfirmation);
    Run(0.6);
    Press("RPAD-B");
    Run(0.5);
    EXPECT_EQ(menu.CURRENT_MODE, UIMenu::Home);
    Press("BACK");
    Run(0.6);
    EXPECT_FALSE(menu.IsOpen());

    // Who goes on at the first chance isn't brought back by the end of the opening.
    menu.Show();
    Run(0.52);
    Press("DPAD-UP");
    Run(0.5);
    EXPECT_TRUE(isChosen(UIMenu::Settings));
    EXPECT_EQ(menu.cursor->Rect().Position(), menu.buttonsHome[UIMenu::Settings]->Rect().Position() + (Vec2{500, 0}));
    Press("BACK");
    Run(0.6);
    menu.Show();
    Run(0.52);
    Press("DPAD-UP");
    Press("RPAD-B");
    Run(0.3);
    // Had the end of the opening put the cursor back, Team would be marked again.
    EXPECT_FALSE(isChosen(UIMenu::Team));
}
