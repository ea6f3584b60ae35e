/*
 * Pins down how a creature's numbers and names behave: stats from species and level, experience,
 * evolution, cores, healing, items, copies and nicknames. The fixture writes four species and a
 * handful of items into a SmallWorld, loads it and starts a new current game. Tests create units
 * from these species, change them through Unit, ItemUsage or CoreUsage, and compare with numbers
 * that follow from the data in the constructor. Custom game settings and the inventory are taken
 * from SaveData::current, so it has to exist wherever these are used.
 */
#include <gtest/gtest.h>

#include "game/core/BinaryReader.h"
#include "game/core/BinaryWriter.h"
#include "game/core/GameStrings.h"
#include "game/save/creature/ItemUsage.h"
#include "game/save/creature/Unit.h"
#include "game/save/SaveData.h"
#include "tests/world/SmallWorld.h"

namespace {

// Creatures with known stats, a family of three stages, and the items that act on them.
class UnitTest : public testing::Test {
  protected:
    // Species are numbered by their place in the list: "small" is 2 and evolves to 3, "middle",
    // which evolves to 4, "large". The lines of the name text follow the same order, so both lists
    // have to change together. In a skill tree the key is the level and the value the skill
    // learned at it. The game is made anew for each test, so settings turned on in one don't reach
    // the next.
    UnitTest() {
        world.Set("monsters",
                  SmallWorld::Object({
                      SmallWorld::Species("zirezu", Stats(50, 50, 50, 50, 50)),
                      SmallWorld::Species("small", R"("foreign_names": ["ちび"], "evolves_at": 16, "evolves_to": 3,
                                                                  "skill_tree": {"1": 2, "6": 1, "8": 4})"),
                      SmallWorld::Species("middle", R"("evolves_at": 36, "evolves_to": 4)"),
                      SmallWorld::Species("large", Stats(80, 60, 70, 40, 90)),
                  }));
        world.Set("items", R"({
            "potion": {"category": "consumable", "serialization": 1001, "effectvalues": [20]},
            "potion-max": {"category": "consumable", "serialization": 1002, "effectvalues": [9999]},
            "elixir": {"category": "consumable", "serialization": 1003, "effectvalues": [20, 30]},
            "revive": {"category": "consumable", "serialization": 1004, "effectvalues": [50]},
            "anti-burn": {"category": "consumable", "serialization": 1005},
            "anti-bind": {"category": "consumable", "serialization": 1006},
            "special-berry-growth": {"category": "consumable", "serialization": 1007},
            "core-vitality-20": {"category": "core", "serialization": 3001, "effectvalues": [20]},
            "core-destruction-1": {"category": "core", "serialization": 3002, "effectvalues": [1]},
            "core-experience-10": {"category": "core", "serialization": 3003, "effectvalues": [10]},
            "core-greed-50": {"category": "core", "serialization": 3004, "effectvalues": [50]}})");
        world.SetTexts("monsters/names", "Zirezu\nSmall\nMiddle\nLarge\n");
        world.Load();
        SaveData::current = std::make_shared<SaveData>(1);
    }

    // The doubled braces come out of fmt as single ones, which gives every such species skill 45
    // at level 1.
    static std::string Stats(int hp, int sta, int atk, int def, int spd) {
        return fmt::format(R"("hp": {}, "sta": {}, "atk": {}, "def": {}, "spd": {}, "skill_tree": {{"1": 45}})", hp,
                           sta, atk, def, spd);
    }
    static const DatabaseItems::Entry* Item(const char* id) { return DatabaseItems::GetEntry(id); }
    // Works on the current game, which must not be null, and the setting stays on for the rest of
    // the test.
    static void StartCustomGame(Custom::SETTING_ID setting) {
        SaveData::current->custom.active = true;
        SaveData::current->custom.toggles[setting] = true;
    }

    SmallWorld world;
};

}  // namespace

TEST_F(UnitTest, StatsFollowFromSpeciesAndLevel) {
    struct Case {
        const char* species;
        int32_t level, hp, sta, attack, defense;
        float speed;
    };
    const Case cases[] = {
        {"zirezu", 1, 13, 101, 9, 4, 13}, {"zirezu", 10, 47, 112, 32, 22, 43}, {"large", 50, 257, 215, 174, 88, 267}};
    for (const Case& each : cases) {
        const UnitPtr unit = Unit::Create(each.species, each.level, false);
        EXPECT_EQ(unit->maxHP, each.hp) << each.species;
        EXPECT_EQ(unit->maxSTA, each.sta);
        EXPECT_EQ(unit->attack, each.attack);
        EXPECT_EQ(unit->defense, each.defense);
        EXPECT_EQ(unit->speed, each.speed);
        // A new unit starts with full HP and STA.
        EXPECT_EQ(unit->GetHP(), each.hp);
        EXPECT_EQ(unit->GetSTA(), each.sta);
    }
    // Levels are held between 1 and 99, or 999 once the cap is off. An unknown species becomes
    // zirezu instead of failing.
    EXPECT_EQ(Unit::Create("zirezu", 150, false)->level, 99);
    EXPECT_EQ(Unit::Create("zirezu", -3, false)->level, 1);
    EXPECT_EQ(Unit::Create("nobody", 5, false)->name, "zirezu");
    StartCustomGame(Custom::SETTING_ID::disable_level_cap);
    EXPECT_EQ(Unit::Create("zirezu", 1500, false)->level, 999);
}

TEST_F(UnitTest, ACopiedTeamKeepsItsLevelsWhateverIsPlayed) {
    StartCustomGame(Custom::SETTING_ID::disable_level_cap);
    Party party;
    party.units = {Unit::Create("zirezu", 250, false)};
    // With no current game the copy can't find out that the cap was off; level 250 has to survive
    // all the same, and in a unit of its own.
    SaveData::current = nullptr;
    const Party copy = party;
    EXPECT_EQ(copy.units.front()->level, 250);
    EXPECT_NE(copy.units.front(), party.units.front());
}

TEST_F(UnitTest, EachLevelAsksForMoreExperience) {
    // Levels below 0 count as 0. The tests below build on this curve, such as 73 at level 5 and
    // 180 at level 10.
    const std::pair<int32_t, int32_t> curve[] = {
        {-4, 5},    {0, 5},     {1, 17},    {2, 29},     {3, 41},      {4, 57},      {5, 73},
        {6, 90},    {7, 110},   {8, 131},   {9, 154},    {10, 180},    {20, 507},    {37, 1414},
        {50, 2408}, {98, 8320}, {99, 8479}, {100, 8643}, {200, 32613}, {201, 32928}, {999, 774829}};
    for (const auto& [level, needed] : curve) EXPECT_EQ(Unit::ComputeExperienceNeededAtLevel(level), needed) << level;
}

TEST_F(UnitTest, ExperienceRaisesHealsTeachesAndEvolves) {
    const UnitPtr unit = Unit::Create("small", 5, false);
    unit->exp = 70;
    unit->hp = 1;
    // Level 5 asks for 73, so 70 + 10 leaves 7 at level 6. The level also heals a quarter of the
    // maximum HP and teaches skill 1, as the species' tree says.
    auto result = unit->ApplyEXP(10);
    EXPECT_EQ(unit->level, 6);
    EXPECT_EQ(unit->exp, 7);
    EXPECT_EQ(unit->hp, 1 + unit->GetMaxHP() / 4);
    ASSERT_EQ(result.newSkills.size(), 1u);
    EXPECT_EQ(result.newSkills.front()->id, 1);
    EXPECT_EQ(result.originalUnitBeforeLevelUp->level, 5);

    result = unit->ApplyEXP(1'000'000);
    EXPECT_EQ(unit->level, 99);
    EXPECT_EQ(unit->exp, 0);
    // From 6 to 99 makes 93 levels. What is left over at the cap is thrown away, and later
    // experience no longer collects.
    EXPECT_EQ(result.levelUps, 93);
    EXPECT_TRUE(result.shouldEvolve);
    EXPECT_EQ(unit->ApplyEXP(100).levelUps, 0);
    EXPECT_EQ(unit->exp, 0);

    // ApplyEXP merely reports that an evolution is due; it takes this call to carry it out, one
    // stage at a time.
    ASSERT_TRUE(unit->ApplyEvolution());
    // A unit without a chosen name takes on that of its new species, in capitals. "Bo" was chosen
    // and stays.
    EXPECT_EQ(unit->GetNickname(), "MIDDLE");
    unit->SetNickname("Bo");
    ASSERT_TRUE(unit->ApplyEvolution());
    EXPECT_EQ(unit->GetNickname(), "Bo");
    EXPECT_EQ(unit->name, "large");
    // "large" is the last stage.
    EXPECT_FALSE(unit->ApplyEvolution());

    unit->hp = 0;
    // A fainted unit gains nothing until it is healed, and the result says so.
    EXPECT_TRUE(unit->ApplyEXP(5).interruptedDueToFaintedState);
}

TEST_F(UnitTest, LevelsCanBeSetAndStagesTakenBack) {
    const UnitPtr unit = Unit::Create("large", 40, false);
    // The experience is set to what the level before asks for, 154 at level 9, and nextEXP to the
    // 180 of level 10. With both flags off the stage stays, though a "large" at level 10 couldn't
    // have evolved yet.
    unit->ChangeLevel(10, nullptr, false, false);
    EXPECT_EQ(unit->exp, 154);
    EXPECT_EQ(unit->nextEXP, 180);
    EXPECT_EQ(unit->name, "large");
    unit->ChangeLevel(20, nullptr, true, true);
    // Level 20 lies between 16 and 36, the levels at which "small" and "middle" evolve, so one
    // stage is taken back.
    EXPECT_EQ(unit->name, "middle");
    EXPECT_EQ(unit->GetNickname(), "MIDDLE");
    unit->ChangeLevel(1, nullptr, true, true);
    EXPECT_EQ(unit->name, "small");
    // Level 1 starts at 0, not at the 5 that the curve gives for level 0.
    EXPECT_EQ(unit->exp, 0);
}

TEST_F(UnitTest, CoresAddToStatsUntilTheyAreGone) {
    const UnitPtr unit = Unit::Create("zirezu", 10, false);
    unit->EquipCore(Item("core-vitality-20"), 2);
    unit->EquipCore(Item("core-destruction-1"), 0);
    // Slot 4 doesn't exist and the core is not taken, which is why a single vitality core counts
    // below and a single one returns to the inventory.
    unit->EquipCore(Item("core-vitality-20"), 4);
    EXPECT_EQ(unit->cores.size(), 3u);
    EXPECT_EQ(unit->GetCore(1), nullptr);
    EXPECT_EQ(unit->GetCore(3), nullptr);
    // 20 percent of 47 is 9.4, cut to 9. One percent of 32 would be cut to 0, hence the minimum of
    // one point.
    EXPECT_EQ(unit->GetMaxHP(), 47 + 9);
    EXPECT_EQ(unit->GetATK(), 32 + 1);  // at least one point
    unit->Restore(false);
    EXPECT_EQ(unit->GetHP(), 56);
    unit->RemoveAllCores(&SaveData::current->inventory);
    // Without the core the maximum falls back from 56 to 47, and the HP have to come down with it.
    EXPECT_EQ(unit->GetHP(), 47);
    EXPECT_EQ(unit->hp, 47);
    EXPECT_EQ(SaveData::current->inventory.GetQuantity("core-vitality-20"), 1);

    unit->EquipCore(Item("core-greed-50"), 0);
    // Gives the extra coins alone, at least 2 even when there was nothing to earn.
    EXPECT_EQ(CoreUsage::ComputeExtraCoinsReceived(*unit, 0), 2);
    EXPECT_EQ(CoreUsage::ComputeExtraCoinsReceived(*unit, 100), 50);
    unit->cores = {Item("core-experience-10"), nullptr, Item("core-experience-10")};
    // Gives the whole amount, not just the extra. Ten percent of 10 is 1, raised to 2 for each of
    // the two cores, which makes 14; with 100 it is 10 each. The empty slot between them is
    // skipped.
    EXPECT_EQ(CoreUsage::ComputeExperienceReceived(*unit, 10), 14);
    EXPECT_EQ(CoreUsage::ComputeExperienceReceived(*unit, 100), 120);
}

TEST_F(UnitTest, AChargeMakesStronger) {
    const UnitPtr unit = Unit::Create("zirezu", 10, false);
    unit->attack = 40;
    unit->battleStatus.ApplyEffect(std::make_shared<BattleStatus::Effect>("background149", 3, 5));
    // The effect multiplies by 1.9, so 40 becomes 76; with its value at 0 it no longer counts.
    EXPECT_EQ(unit->GetATK(), 76);
    EXPECT_FLOAT_EQ(unit->GetSPD(), 43 * 1.9f);
    unit->battleStatus.backgroundEffects.front()->value = 0;
    EXPECT_EQ(unit->GetATK(), 40);
}

TEST_F(UnitTest, HealingInParts) {
    const UnitPtr unit = Unit::Create("zirezu", 10, false);
    // Sets the HP to a share of the maximum instead of adding one: the unit was full and drops to
    // 1, as 0.47 is raised to one point.
    unit->PartiallyRestore(0.01f, false);
    EXPECT_EQ(unit->hp, 1);
    unit->hp = 0;
    unit->PartiallyHeal(0.5f, false);
    // Healing adds to what is there: half of 47 is 23.5, cut to 23.
    EXPECT_EQ(unit->hp, 23);
    // Neither a NaN nor a huge factor may reach the conversion to an integer unchecked; both end
    // at the maximum.
    unit->PartiallyHeal(std::numeric_limits<float>::quiet_NaN(), false);
    EXPECT_EQ(unit->hp, 47);
    unit->PartiallyHeal(1e30f, false);
    EXPECT_EQ(unit->hp, 47);

    StartCustomGame(Custom::SETTING_ID::permadeath);
    unit->hp = 0;
    // Under permadeath a fainted unit stays so through healing and a plain Restore, and a revive
    // isn't even offered. Passing true to Restore overrides this.
    unit->PartiallyHeal(0.5f, false);
    unit->Restore(false);
    EXPECT_EQ(unit->hp, 0);
    EXPECT_FALSE(ItemUsage::DoesUnitNeedItem(*unit, *Item("revive")));
    unit->Restore(true);
    EXPECT_EQ(unit->hp, 47);
}

TEST_F(UnitTest, ACopyKeepsWhatItIsNow) {
    const UnitPtr unit = Unit::Create("large", 50, true);
    unit->hp = 12;
    unit->exp = 40;
    unit->SetHarmony(150);
    unit->skills = {4, 2};
    unit->cores = {nullptr, Item("core-greed-50")};
    unit->battleStatus.ApplyEffect(std::make_shared<BattleStatus::Effect>("burn", 3));
    // True takes the battle effects along, as objects of their own, so the copy's can change
    // without touching the original's. False leaves them out.
    const UnitPtr copy = Unit::Duplicate(*unit, true);
    EXPECT_TRUE(Unit::Equivalent(*unit, *copy).first);
    EXPECT_EQ(copy->skills, unit->skills);
    EXPECT_EQ(copy->cores, unit->cores);
    // The 150 set above was cut to 100.
    EXPECT_EQ(copy->GetHarmony(), 100);
    EXPECT_NE(copy->battleStatus.primaryEffect, unit->battleStatus.primaryEffect);
    EXPECT_EQ(Unit::Duplicate(*unit, false)->battleStatus.primaryEffect, nullptr);
    copy->SetNickname("Ada");
    copy->level = 51;
    const std::vector<std::string> differences = {"UNIT - NICKNAME", "UNIT - LEVEL"};
    // The second part of the result names each difference, in the order in which they are
    // compared.
    EXPECT_EQ(Unit::Equivalent(*unit, *copy).second, differences);
}

TEST_F(UnitTest, NicknamesAreShort) {
    const UnitPtr unit = Unit::Create("small", 5, false);
    EXPECT_EQ(unit->nickname, "SMALL");
    // These are 14 characters, which is the limit, though they take 21 bytes in UTF-8. Eight foxes
    // at two each come to 16 and are refused.
    EXPECT_TRUE(unit->SetNickname("ÄÖÜäöüß1234567"));
    EXPECT_FALSE(unit->SetNickname("123456789012345"));
    EXPECT_FALSE(unit->SetNickname("🦊🦊🦊🦊🦊🦊🦊🦊"));  // counts two each
    EXPECT_FALSE(unit->SetNickname(""));
    // Refused names leave the last accepted one in place.
    EXPECT_EQ(unit->GetNickname(), "ÄÖÜäöüß1234567");
}

TEST_F(UnitTest, WhoHasNoNameIsCalledLikeItsSpeciesInEveryLanguage) {
    const UnitPtr unit = Unit::Create("small", 5, false);
    const UnitPtr named = Unit::Create("small", 5, false);
    named->SetNickname("Ada");
    // Switches the language under living units: the new name list is mounted, then the strings are
    // loaded from it.
    const auto speak = [this](const char* names) {
        world.SetTexts("monsters/names", names).Mount();
        GameStrings::LoadNow("english");
    };
    speak("?\nちび\nまんなか\nでかい");
    EXPECT_EQ(unit->GetNickname(), "ちび");
    EXPECT_EQ(named->GetNickname(), "Ada");
    speak("Zirezu\nSmall\nMiddle\nLarge\n");
    EXPECT_EQ(unit->GetNickname(), "SMALL");

    // Sends a unit through the save format and tells the name under which it comes back.
    const auto reload = [](Unit& saved) {
        BinaryWriter writer;
        saved.ToBinary(writer);
        BinaryReader reader(writer.Bytes());
        return Unit(reader).GetNickname();
    };
    // A name is a matter of taste, and so are its capitals.
    for (const char* chosen : {"Small", "small", "sMALL"}) {
        named->SetNickname(chosen);
        EXPECT_EQ(reload(*named), chosen);
    }

    // Games of earlier builds hold creatures that have kept the name of their first stage.
    const UnitPtr grown = Unit::Create("large", 40, false);
    for (const char* kept : {"ちび", "SMALL"}) {
        // Written directly into the field, as an old save would have it. "ちび" is listed under
        // foreign_names of "small", so it is recognised as a former species name and not as a
        // chosen one.
        grown->nickname = kept;
        EXPECT_EQ(reload(*grown), "LARGE") << kept;
    }

    // The recoloring must not creep into names that units and boxes keep. The flag is global and
    // the fixture doesn't reset it, so the test has to turn it off at the end.
    Configuration::DEBUG_RECOLOR_ALL_LOCALIZED_STRINGS = true;
    EXPECT_EQ(Unit::Create("small", 5, false)->nickname, "SMALL");
    EXPECT_EQ(StorageSystem::Box(1, GameStrings::Get("monsters/names", 2)).GetName(), "Small");
    Configuration::DEBUG_RECOLOR_ALL_LOCALIZED_STRINGS = false;
}

TEST_F(UnitTest, NewSkillsIncludeOnesThatHurt) {
    const UnitPtr unit = Unit::Create("small", 8, false);
    // The choice is random, so it is repeated. The tree of "small" names three skills, yet four
    // different ones are expected, the first two of which do damage.
    for (int i = 0; i < 50; ++i) {
        unit->SetupRandomSkills(2);
        EXPECT_EQ(unit->skills.size(), 4u);
        for (int slot = 0; slot < 2; ++slot) {
            EXPECT_TRUE(DatabaseSkills::GetEntry(unit->skills[slot])->IsDamagingSkill()) << unit->skills[slot];
        }
        EXPECT_EQ(std::set<int32_t>(unit->skills.begin(), unit->skills.end()).size(), 4u);
    }
}

TEST_F(UnitTest, ItemsActWhenTheyAreNeeded) {
    using Change = void (*)(Unit&);
    struct Case {
        const char* item;
        Change prepare;
        bool isNeeded;
        int32_t hp, sta;  // afterwards
    };
    const auto apply = [](Unit& unit, const char* effect) {
        unit.battleStatus.ApplyEffect(std::make_shared<BattleStatus::Effect>(effect, 9));
    };
    // The functions in the table are plain pointers, so their lambdas can't capture anything; a
    // static variable can be used without that.
    static const auto applyTo = apply;
    // The unit has at most 47 HP and 112 STA, so 30 + 20 ends at 47. While "sick" it gains no HP,
    // but an elixir still adds its 30 STA, from 10 to 40.
    const Case cases[] = {
        {"potion", [](Unit& unit) { unit.hp = 30; }, true, 47, 112},
        {"potion", [](Unit& unit) { unit.hp = 20; }, true, 40, 112},
        {"potion-max", [](Unit& unit) { unit.hp = 1; }, true, 47, 112},
        {"potion", [](Unit&) {}, false, 47, 112},
        {"potion", [](Unit& unit) { unit.hp = 0; }, false, 0, 112},
        {"potion", [](Unit& unit) { unit.hp = 20, applyTo(unit, "sick"); }, true, 20, 112},
        {"elixir", [](Unit& unit) { unit.hp = 20, unit.sta = 10, applyTo(unit, "sick"); }, true, 20, 40},
        {"elixir", [](Unit& unit) { unit.hp = 20, unit.sta = 10; }, true, 40, 40},
        {"revive", [](Unit& unit) { unit.hp = 0; }, true, 47, 112},
        {"revive", [](Unit& unit) { unit.hp = 5; }, false, 5, 112},
        {"core-greed-50", [](Unit& unit) { unit.hp = 5; }, false, 5, 112},
    };
    for (const Case& each : cases) {
        const UnitPtr unit = Unit::Create("zirezu", 10, false);
        each.prepare(*unit);
        EXPECT_EQ(ItemUsage::DoesUnitNeedItem(*unit, *Item(each.item)), each.isNeeded) << each.item;
        SaveData::current->inventory.AddItem(each.item, 1);
        const int32_t held = SaveData::current->inventory.GetQuantity(each.item);
        ItemUsage::ApplyItem(*unit, *Item(each.item), true);
        // ApplyItem doesn't ask whether the item is needed: with true as last argument it uses one
        // up even where nothing changes, so callers have to check first.
        EXPECT_EQ(SaveData::current->inventory.GetQuantity(each.item), held - 1);
        EXPECT_EQ(unit->hp, each.hp) << each.item;
        EXPECT_EQ(unit->sta, each.sta) << each.item;
    }
}

TEST_F(UnitTest, CuresTakeTheRightEffects) {
    const UnitPtr unit = Unit::Create("zirezu", 10, false);
    const auto apply = [&](const char* type) {
        unit->battleStatus.ApplyEffect(std::make_shared<BattleStatus::Effect>(type, 5));
    };
    apply("poison");
    ItemUsage::ApplyItem(*unit, *Item("anti-burn"), false);
    EXPECT_NE(unit->battleStatus.GetPrimaryEffect(), nullptr);
    // The burn takes the place of the poison, as just one primary effect is held; otherwise the
    // poison would still be there after the cure.
    apply("burn");
    ItemUsage::ApplyItem(*unit, *Item("anti-burn"), false);
    EXPECT_EQ(unit->battleStatus.GetPrimaryEffect(), nullptr);
    apply("recover");
    // "recover" alone is no reason to use this cure. After it has been used on "bind", no
    // secondary effect may be left.
    EXPECT_FALSE(ItemUsage::DoesUnitNeedItem(*unit, *Item("anti-bind")));
    apply("bind");
    ItemUsage::ApplyItem(*unit, *Item("anti-bind"), false);
    EXPECT_TRUE(unit->battleStatus.GetSecondaryEffects().empty());
}

TEST_F(UnitTest, TheBerryGivesOneLevel) {
    const UnitPtr unit = Unit::Create("zirezu", 98, false);
    const DatabaseItems::Entry& berry = *Item("special-berry-growth");
    ItemUsage::ApplyItem(*unit, berry, false);
    EXPECT_EQ(unit->level, 99);
    EXPECT_EQ(unit->exp, 0);
    // At the level cap the berry isn't needed, and using it anyway changes nothing.
    EXPECT_FALSE(ItemUsage::DoesUnitNeedItem(*unit, berry));
    ItemUsage::ApplyItem(*unit, berry, false);
    EXPECT_EQ(unit->level, 99);
}
