/*
 * Switches on one setting of the custom mode at a time and compares wild encounters, teams,
 * levels, rewards, skills and battle limits with what the same story gives without it. The fixture
 * puts a fresh story into the current save, the helpers read that save anew on each call, and the
 * tests change its toggles and variables between two measurements. Settings stay on until they are
 * cleared, replaced or a new story begins, so the order of these steps decides what is compared.
 * Where luck is involved, tests repeat over many seeds or steps, or seed the random streams again.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <functional>
#include <set>

#include "engine/core/Random.h"
#include "game/battle/rules/Battle.h"
#include "game/battle/rules/CoinReward.h"
#include "game/battle/rules/Opponents.h"
#include "game/save/Algorithms.h"
#include "game/save/tables/DatabaseDistribution.h"
#include "game/save/tables/DatabaseTrades.h"
#include "game/save/tables/TradeOffers.h"
#include "tests/battle/WholePack.h"

// Each row of a custom story alone, with the game's own tables, against what its text says. What a new story brings
// along, what lies on maps and what shops say is tested where it belongs.
namespace {

using Id = Custom::SETTING_ID;
using Names = std::vector<std::string>;

// Switches that are on in a story played to its end. Tests of levels set them all through
// GoToTheEnd, since a new story has none of them on.
constexpr int32_t LateSwitches[] = {22, 41, 56, 75, 104, 114, 151, 166, 220, 273, 287, 332};
constexpr int32_t FewSeeds = 5;

class CustomRowsTest : public testing::Test {
  protected:
    void SetUp() override {
        // A skip here also keeps the test's body from running, so no test has to ask again whether
        // the tables are there.
        if (!pack.isThere) GTEST_SKIP() << "the packs aren't built";
        Random::SeedAll(1);
        Begin();
    }

    // A new story at the beginning, with nothing but the mode itself.
    static SaveData& Begin(int32_t seed = 1) {
        // The old save may be gone after this, so a reference taken from Game() or Rules() must
        // not be kept across a call of Begin.
        SaveData::current = std::make_shared<SaveData>(1);
        SaveData& save = *SaveData::current;
        save.custom.SetActive(true);
        save.custom.SetSeed(seed);
        save.party.units = {Unit::Create("capytain", 46, false)};
        return save;
    }
    static SaveData& Game() { return *SaveData::current; }
    static Custom& Rules() { return Game().custom; }
    static void GoToTheEnd() {
        for (const int32_t id : LateSwitches) Game().SetSwitch(id, true);
    }

    static const DatabaseTamers::Entry& Tamer(std::string_view id) { return *DatabaseTamers::GetEntry(id); }
    // Names in the order of the team, so two teams are equal only if the same species stand in the
    // same places. The tamer must have a party, as the result is used without a check.
    static Names TeamOf(std::string_view id) {
        Names names;
        const auto party = Opponents::PartyOf(Tamer(id), Game());
        for (const UnitPtr& unit : party->units) names.push_back(unit->name);
        return names;
    }
    static std::vector<int32_t> TiersOf(std::string_view id) {
        std::vector<int32_t> tiers;
        // The tier is looked up by name in the table of monsters, so it belongs to the species and
        // not to the single unit.
        for (const std::string& name : TeamOf(id)) tiers.push_back(DatabaseMonsters::GetEntry(name)->GetTierNumber());
        return tiers;
    }

    // Everybody whom some steps in a patch of grass can bring out.
    static std::set<const DatabaseMonsters::Entry*> Meet(int32_t map, int32_t block, int steps = 200) {
        // The map stays set after the call. Tests that go on to ask for levels depend on that.
        Game().mapID = map;
        std::set<const DatabaseMonsters::Entry*> met;
        for (int i = 0; i < steps; ++i) {
            // A step may bring out nobody, which is left out of the set. Equal species collapse
            // into one entry, so the result tells who lives there and not how often they come.
            if (const auto* species = Algorithms::ComputeWildEncounter(Game(), block, false)) met.insert(species);
        }
        return met;
    }
    // Visits each block of each map in the distribution table. The visitor returns nothing, so an
    // ASSERT inside it leaves only that one visit and the walk goes on.
    static void ForEachPatch(const std::function<void(int32_t map, int32_t block)>& visit) {
        for (const auto& [map, entry] : DatabaseDistribution::data) {
            for (const auto& [block, species] : entry.blocks) visit(map, block);
        }
    }

    // Members are constructed before SetUp runs, so it can already ask whether the pack is there.
    WholePack pack;
};

}  // namespace

TEST_F(CustomRowsTest, NobodyFindsEmptyGrassAfterTheMove) {
    for (int32_t seed = 1; seed <= 2000; ++seed) {
        Begin(seed);
        Rules().toggles[Id::randomize_wild_distributions] = true;
        ForEachPatch([&](int32_t map, int32_t block) {
            // A single step has to bring somebody out, so one empty patch under one seed is enough
            // to fail.
            ASSERT_FALSE(Meet(map, block, 1).empty()) << "seed " << seed << ", map " << map << ", block " << block;
        });
    }
    // There are new neighbours, and they stay.
    const auto first = Meet(11, 1);
    // The random streams have moved on between both calls, so equal sets show that the neighbours
    // hang on the story's seed and not on the dice of each step.
    EXPECT_EQ(first, Meet(11, 1));
    Rules().toggles.clear();
    EXPECT_NE(first, Meet(11, 1));
}

TEST_F(CustomRowsTest, WhoeverSwapsTakesTheNewNeighbourAsWell) {
    for (int32_t seed = 1; seed <= 200; ++seed) {
        Begin(seed);
        Rules().toggles[Id::randomize_wild_distributions] = true;
        std::set<const DatabaseMonsters::Entry*> inhabitants;
        ForEachPatch([&](int32_t map, int32_t block) {
            // Base forms are collected, because whoever is caught in a patch may be a later form
            // of what a trader wants.
            for (const auto* species : DatabaseDistribution::GetRandomizedBlock(map, block, seed))
                inhabitants.insert(species->GetBaseMonster());
        });
        for (const auto& [id, trade] : DatabaseTrades::data) {
            for (const auto& offer : trade.playerOffers) {
                const auto* wanted = dynamic_cast<const DatabaseTrades::Entry::OfferMonster*>(offer.get());
                // Offers that ask for something other than a monster have nothing to do with the
                // grass.
                if (wanted == nullptr) continue;
                const bool isPossible = std::ranges::any_of(inhabitants, [&](const auto* species) {
                    // A party of one makes the answer depend on this inhabitant alone. A null
                    // result means that the offer doesn't accept it.
                    return wanted->FindUnitToOfferFromPlayerParty({Unit::Create(species->name, 20, false)}, Game()) !=
                           nullptr;
                });
                EXPECT_TRUE(isPossible) << id << ", seed " << seed;
            }
        }
    }
}

TEST_F(CustomRowsTest, NobodyTakesWhoHasFallenForGood) {
    const auto& offer = *DatabaseTrades::GetEntry("trader-1804")->playerOffers.front();
    // The cast to a reference throws if this trader's first offer is no longer for a monster, so
    // the test can't pass without checking anything.
    const auto& wanted = dynamic_cast<const DatabaseTrades::Entry::OfferMonster&>(offer);
    // The copy is made before the hp drop to 0, so it stays on its feet. Both are of the wanted
    // species and differ in level and health only.
    const auto fallen = Unit::Create(wanted.monsterInfo->name, 20, false), other = Unit::Duplicate(*fallen, false);
    other->level = 30;
    fallen->hp = 0;
    EXPECT_EQ(wanted.FindUnitToOfferFromPlayerParty({fallen, other}, Game()), fallen);
    Rules().toggles[Id::permadeath] = true;
    // With the rule on, the fallen one is passed over for the standing one, and alone it leaves
    // nothing to offer, hence the null below.
    EXPECT_EQ(wanted.FindUnitToOfferFromPlayerParty({fallen, other}, Game()), other);
    EXPECT_EQ(wanted.FindUnitToOfferFromPlayerParty({fallen}, Game()), nullptr);
}

TEST_F(CustomRowsTest, EveryRandomOpponentCanHurt) {
    const auto hurts = [](int32_t id) { return DatabaseSkills::GetEntry(id)->IsDamagingSkill(); };
    for (int32_t seed = 1; seed <= 20; ++seed) {
        Begin(seed);
        for (const Id rule : {Id::randomize_bosses, Id::randomize_tamer_parties_completely})
            Rules().toggles[rule] = true;
        // Even seeds shuffle the skill trees as well and odd ones keep them, so both ways of
        // getting skills are covered by the 20 seeds.
        Rules().toggles[Id::randomize_skilltrees_completely] = seed % 2 == 0;
        for (const auto& [id, tamer] : DatabaseTamers::data) {
            const auto party = Opponents::PartyOf(tamer, Game());
            // Some entries in the table have no party, and there is nothing to check for them.
            if (party == nullptr) continue;
            for (const UnitPtr& unit : party->units)
                EXPECT_TRUE(std::ranges::any_of(unit->skills, hurts)) << id << ", seed " << seed << ", " << unit->name;
        }
    }
}

TEST_F(CustomRowsTest, AnyoneCanJumpOutOfAnyGrass) {
    Rules().toggles[Id::randomize_wild_encounters_completely] = true;
    // Nine tenths leave room for species that 5000 random draws happen to miss. With 200 species
    // in the table, at least 181 would have to appear.
    EXPECT_GT(Meet(5, 1, 5000).size(), DatabaseMonsters::data.size() * 9 / 10);
}

TEST_F(CustomRowsTest, GrownUpsComeOutOnTheFirstDay) {
    const auto isGrownUp = [](const auto* species) { return species->GetTierNumber() > 1; };
    ForEachPatch([&](int32_t map, int32_t block) {
        // The patch before left the toggle on, so it has to go before the usual inhabitants are
        // gathered.
        Rules().toggles.clear();
        const auto usual = Meet(map, block);
        EXPECT_TRUE(std::ranges::none_of(usual, isGrownUp)) << map << " " << block;
        Rules().toggles[Id::allow_high_tier_encounters] = true;
        // Five times as many steps as before, since grown-ups may be rare and everyone from the
        // usual set has to turn up again beside them.
        const auto now = Meet(map, block, 1000);
        EXPECT_TRUE(std::ranges::any_of(now, isGrownUp)) << map << " " << block;
        for (const auto* species : usual) EXPECT_TRUE(now.contains(species)) << species->name;
    });
}

TEST_F(CustomRowsTest, TamersBringOthers) {
    // Taken before a row is switched on, as the measure for all seeds below.
    const std::vector<int32_t> usual = TiersOf("tamer-223-16");
    for (int32_t seed = 1; seed <= FewSeeds; ++seed) {
        for (const Id row :
             {Id::randomize_tamer_parties_keeping_original_tier,
              Id::randomize_tamer_parties_with_equal_or_greater_tiers, Id::randomize_tamer_parties_completely}) {
            // A new story drops the toggle of the row before, so the three never mix.
            Begin(seed);
            const Names own = TeamOf("tamer-223-16");
            Rules().toggles[row] = true;
            EXPECT_NE(TeamOf("tamer-223-16"), own);
            EXPECT_EQ(TeamOf("boss-frosmere"), Names{"frosmere"});  // great beasts have a row of their own
            const std::vector<int32_t> tiers = TiersOf("tamer-223-16");
            if (row == Id::randomize_tamer_parties_keeping_original_tier) {
                EXPECT_EQ(tiers, usual);
            }
            if (row != Id::randomize_tamer_parties_with_equal_or_greater_tiers) continue;
            // The demand stops at tier 3: a place usually held by tier 2 needs 2 or more, and one
            // held by tier 4 is content with 3.
            for (size_t i = 0; i < usual.size(); ++i) EXPECT_GE(tiers[i], std::min(usual[i], 3));
        }
    }
}

TEST_F(CustomRowsTest, RematchesChangeOnlyTeamsThatAreNotTheirOwn) {
    // Compares the team before and after one more defeat. The defeats add up over the three calls,
    // so each call looks at the step from one count to the next.
    const auto changes = [] {
        const Names before = TeamOf("tamer-223-16");
        Game().beatenTamers.AddDefeat(Tamer("tamer-223-16"));
        return TeamOf("tamer-223-16") != before;
    };
    Rules().toggles[Id::mutate_tamer_teams_per_defeat] = true;
    EXPECT_FALSE(changes());
    // Both toggles are needed for a change. The first expectation had only the mutation, and the
    // last one has only the random team, which then stays the same from defeat to defeat.
    Rules().toggles[Id::randomize_tamer_parties_completely] = true;
    EXPECT_TRUE(changes());
    Rules().toggles.erase(Id::mutate_tamer_teams_per_defeat);
    EXPECT_FALSE(changes());
}

TEST_F(CustomRowsTest, OthersTurnUpForGreatBeastsAndTamersChangeToo) {
    int changed = 0, all = 0;
    for (int32_t seed = 1; seed <= FewSeeds; ++seed) {
        Begin(seed);
        for (const auto& [id, tamer] : DatabaseTamers::data) {
            Rules().toggles.clear();
            // This has to come before TeamOf, which needs a party to read.
            if (!Opponents::HasParty(tamer, Game())) continue;
            const Names own = TeamOf(id);
            Rules().toggles[Id::randomize_bosses] = true;
            ++all;
            changed += TeamOf(id) != own;
        }
    }
    // A random team can by chance be the tamer's own, so a few may stay the same. Of 1000 teams,
    // more than 950 must differ.
    EXPECT_GT(changed, all * 95 / 100);
}

TEST_F(CustomRowsTest, EveryoneIsStrongerAndNobodyBelowTheGroundJumps) {
    struct Place {
        const char* tamer;
        int32_t map;
    };
    constexpr Place Places[] = {{"tamer-5-11", 5},      {"boss-frosmere", 160},          {"boss-otto", 223},
                                {"boss-scaldur", 514},  {"boss-nihilune", 526},          {"boss-prismel", 524},
                                {"boss-noxalynx", 527}, {"boss-protozurov-capture", 521}};
    // The average level of a team. The map is set first because the party is made for the game as
    // it stands at that moment.
    const auto levels = [](const Place& place) {
        Game().mapID = place.map;
        const auto party = Opponents::PartyOf(Tamer(place.tamer), Game());
        int32_t sum = 0;
        for (const UnitPtr& unit : party->units) sum += unit->level;
        return static_cast<double>(sum) / static_cast<double>(party->units.size());
    };
    GoToTheEnd();
    for (const int32_t harder : {5, 10, 15, 20, 30, 40}) {
        for (const Place& place : Places) {
            // The weight of the round before must be gone, and the party back at 46, or the usual
            // level would already be a raised one.
            Rules().variables.clear();
            Game().party.units = {Unit::Create("capytain", 46, false)};
            const double usual = levels(place);
            Rules().variables[Id::difficulty_extra_weight] = harder;
            // The party has grown along with everyone.
            Game().party.units = {Unit::Create("capytain", 46 + harder, false)};
            // A usual average of 50 with a weight of 20 may end between 67 and 73, unless the cap
            // is lower than 70. The type is given to min because the cap and the average have
            // different ones.
            EXPECT_NEAR(levels(place), std::min<double>(usual + harder, SaveData::UsualLevelCap), 3) << place.tamer;
        }
    }
}

TEST_F(CustomRowsTest, BelowTheGroundAllWildOnesAreOfOneMind) {
    GoToTheEnd();
    // The player's level runs from far below the wild ones to among them, and the range of 70 to
    // 76 has to hold for each.
    for (const int32_t level : {30, 46, 60, 72}) {
        Game().party.units = {Unit::Create("capytain", level, false)};
        for (const int32_t map : {510, 517, 527}) {
            for (const auto* species : Meet(map, 1)) {
                // RollWildLevel is told the species and the game but no map. It works on the one
                // that Meet has just set.
                const int32_t wild = Opponents::RollWildLevel(*species, Game());
                EXPECT_TRUE(wild >= 70 && wild <= 76) << species->name << " " << wild;
            }
        }
    }
}

TEST_F(CustomRowsTest, OneLearnsMoreEarnsMoreAndGrowsFurther) {
    const auto earn = [](bool isWild) {
        Random::SeedAll(3);
        const auto enemies = std::make_shared<Party>();
        enemies->units = {Unit::Create("pippo", 30, false)};
        const DatabaseTamers::Entry* tamer = isWild ? nullptr : &Tamer("tamer-5-11");
        Battle battle(SaveData::current, {.tamerData = tamer,
                                          .playerParty = {SaveData::current, &Game().party},
                                          .enemyParty = enemies,
                                          .wildBattle = isWild});
        battle.Begin();
        // Seeded again after Begin, so that the luck in the reward doesn't depend on how much the
        // start of the battle drew. This is what lets the sums below be compared exactly.
        Random::SeedAll(3);
        return CoinReward::Compute(battle.GetState());
    };
    const int32_t wild = earn(true), tamer = earn(false);
    // The value is a percentage on top: 100 doubles the income, and 300 further down makes it four
    // times as much.
    Rules().variables[Id::multiplier_income_wild] = 100;
    EXPECT_EQ(earn(true), 2 * wild);
    EXPECT_EQ(earn(false), tamer);
    // Assigning the whole map also removes the wild multiplier, so income from wild ones must be
    // back to its usual sum.
    Rules().variables = {{Id::multiplier_income_tamers, 300}};
    EXPECT_EQ(earn(true), wild);
    EXPECT_EQ(earn(false), 4 * tamer);

    const auto learn = [] {
        BattleRewards rewards(SaveData::current, {SaveData::current, &Game().party});
        rewards.ConsiderEncounter(0, Unit::Create("pippo", 30, false), nullptr);
        return rewards.experience[0];
    };
    const int32_t usual = learn();
    Rules().variables = {{Id::multiplier_experience, 100}};
    // Rounding allows a difference of 1. If 10.5 were kept as 10, twice that is 20, while doubling
    // before rounding gives 21.
    EXPECT_NEAR(learn(), 2 * usual, 1);

    const auto grow = [] {
        const UnitPtr unit = Unit::Create("capytain", 99, false);
        unit->ApplyEXP(1'000'000);
        return unit->level;
    };
    EXPECT_EQ(grow(), 99);
    Rules().toggles[Id::disable_level_cap] = true;
    EXPECT_GT(grow(), 99);
}

TEST_F(CustomRowsTest, SkillsAreOthers) {
    const DatabaseMonsters::Entry& pippo = *DatabaseMonsters::GetEntry("pippo");
    // The rules are read on each call, so the same lambda gives the tree under whatever toggles
    // are set at that time.
    const auto tree = [&pippo] { return pippo.GetAllPossibleSkills(99, &Rules()); };
    const auto usual = tree();
    Rules().toggles[Id::randomize_skilltrees_completely] = true;
    EXPECT_NE(tree(), usual);
    // Replaces the whole map, so the complete shuffle from above is off again.
    Rules().toggles = {{Id::randomize_skilltrees_keeping_original_element, true}};
    const auto others = tree();
    EXPECT_NE(others, usual);
    // A multiset ignores the order but keeps the counts: three fire skills must stay three, though
    // they may stand elsewhere in the tree.
    const auto elements = [](const DatabaseSkills::List& skills) {
        std::multiset<std::string> found;
        for (const auto* skill : skills) found.insert(skill->element);
        return found;
    };
    EXPECT_EQ(elements(others), elements(usual));
}

TEST_F(CustomRowsTest, BattlesKeepTheirLimits) {
    // Each call makes and begins a new battle, so the second one runs under the rule from its
    // start.
    const auto begin = [] {
        const auto enemies = std::make_shared<Party>();
        enemies->units = {Unit::Create("pippo", 3, false)};
        auto battle = std::make_unique<Battle>(
            SaveData::current,
            InitializationProfile{
                .playerParty = {SaveData::current, &Game().party}, .enemyParty = enemies, .wildBattle = true});
        battle->Begin();
        return battle;
    };
    EXPECT_TRUE(begin()->Allows(BattleAction::Escape()));
    Rules().toggles[Id::disable_run_from_battles] = true;
    EXPECT_FALSE(begin()->Allows(BattleAction::Escape()));
}

// A practice bout costs nobody for good, whoever wins it. Other battles do.
TEST_F(CustomRowsTest, WhoeverFaintsStaysDownButNotInPractice) {
    const auto isUpAfter = [](const char* opponent, bool hasWon) {
        const UnitPtr fallen = Unit::Create("pippo", 5, false);
        // Levels 99 against 1 decide the winner in advance. The second unit is the one watched,
        // and it never has to fight.
        Game().party.units = {Unit::Create("capytain", hasWon ? 99 : 1, false), fallen};
        const auto enemies = std::make_shared<Party>();
        enemies->units = {Unit::Create("pippo", hasWon ? 1 : 99, false)};
        const DatabaseTamers::Entry& tamer = Tamer(opponent);
        Battle battle(SaveData::current, {.tamerData = &tamer,
                                          .playerParty = {SaveData::current, &Game().party},
                                          .enemyParty = enemies,
                                          .allowDefeat = tamer.allowedDefeat});
        battle.Begin();
        // It goes down only after the battle has begun, so whether it stands afterwards is up to
        // how the battle ends.
        fallen->hp = 0;
        for (int turn = 0; turn < 100 && !battle.GetEnd(); ++turn) {
            // Full stamina each turn lets the player pay for the skill every time. The limit of
            // 100 turns keeps a battle without an end from hanging the test.
            Game().party.units.front()->sta = 100;
            battle.ExecuteShowdown(BattleAction::Skill(45), BattleAction::Skill(45));
        }
        EXPECT_TRUE(battle.GetEnd());
        return fallen->hp > 0;
    };
    Rules().toggles[Id::permadeath] = true;
    EXPECT_TRUE(isUpAfter("boss-lydia-practice", true));
    EXPECT_TRUE(isUpAfter("boss-lydia-practice", false));
    EXPECT_FALSE(isUpAfter("tamer-5-11", true));
    // The lost practice bout and the won battle have both left the rule in force.
    EXPECT_TRUE(Rules().ShouldPermanentlyFaintLumoran());
    // The first team that falls ends the rule.
    isUpAfter("tamer-5-11", false);
    EXPECT_FALSE(Rules().ShouldPermanentlyFaintLumoran());
}
