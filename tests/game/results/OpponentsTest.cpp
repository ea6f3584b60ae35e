/*
 * Checks which party a tamer brings to a battle and how it is prepared, and what the abyss does to
 * wild creatures, to the player's party and to its boss. The tests build tamers and units in
 * memory, change the map, the switches, the party or the custom settings of the current save, and
 * read the outcome from the units. That save is shared state, so within a test later expectations
 * build on what earlier lines have set, and lines can't be reordered freely.
 */
#include "game/battle/rules/Opponents.h"
#include "game/overworld/battles/AbyssalRules.h"
#include "tests/game/FullPacks.h"

class OpponentsTest : public FullPacks {
  protected:
    using Setting = Custom::SETTING_ID;
    using Tamer = DatabaseTamers::Entry;

    static std::shared_ptr<Party> PartyOf(const char* species, int32_t level = 10) {
        auto party = std::make_shared<Party>();
        party->units.push_back(Unit::Create(species, level, false));
        return party;
    }

    static std::vector<std::string> CoresOf(const Unit& unit) {
        std::vector<std::string> ids;
        for (const auto* core : unit.cores) ids.push_back(core->id);
        return ids;
    }

    static SaveData& Game() { return *SaveData::current; }
    static Unit& Leader() { return *Game().party.units.front(); }
    // Asks for the party anew at each call, so a change to the tamer or the save shows in the next
    // result. Gives null when there is no party.
    static UnitPtr FirstOf(const Tamer& tamer) {
        const auto party = Opponents::PartyOf(tamer, Game());
        return party ? party->units.front() : nullptr;
    }
};

TEST_F(OpponentsTest, ACommonTamersPartyFollowsTheStory) {
    Tamer tamer{.id = "tamer-1-1",
                .partyMAIN = PartyOf("pippo"),
                .partyEARLY = PartyOf("grubbo"),
                .partyREGULAR = PartyOf("snoozel"),
                .partyLATE = PartyOf("perfunk")};
    EXPECT_EQ(FirstOf(tamer)->name, "snoozel");
    Game().SetSwitch(75, true);
    EXPECT_EQ(FirstOf(tamer)->name, "perfunk");
    // Switch 75 is still on, so a weak party, here one creature of level 6, counts for more than
    // the switch and brings out the early party.
    Game().party = *PartyOf("capling", 6);
    EXPECT_EQ(FirstOf(tamer)->name, "grubbo");
    // With this id the main party comes, although the switch and the weak party are still as
    // before.
    tamer.id = "rival";
    EXPECT_EQ(FirstOf(tamer)->name, "pippo");
    EXPECT_TRUE(Opponents::HasParty(tamer, Game()));
    // A party without units counts as no party at all. FirstOf would otherwise call front() on an
    // empty list.
    tamer.partyMAIN = std::make_shared<Party>();
    EXPECT_EQ(FirstOf(tamer), nullptr);
    EXPECT_FALSE(Opponents::HasParty(tamer, Game()));
}

TEST_F(OpponentsTest, PreparedLevelsAndSkillsStayWhereTheTamerSaysSo) {
    const auto prepared = PartyOf("pippo", 90);
    prepared->units[0]->skills = {160};
    prepared->units[0]->hp = 1;
    Tamer tamer{.id = "rival", .partyMAIN = prepared};
    // Preparing lowers the level from 90 and replaces the skills as long as the tamer doesn't
    // object. The two exceptions are tested one after the other below.
    EXPECT_LT(FirstOf(tamer)->level, 90);
    EXPECT_NE(FirstOf(tamer)->skills, std::vector{160});
    tamer.doNotSkillPopulateList = {DatabaseMonsters::GetEntry("pippo")};
    EXPECT_EQ(FirstOf(tamer)->skills, std::vector{160});

    tamer.useMapDifficulty = false;
    EXPECT_EQ(FirstOf(tamer)->level, 90);
    Game().custom.active = true;
    // The extra weight raises the level from 90, but it stops at 99.
    Game().custom.variables[Setting::difficulty_extra_weight] = 20;
    const UnitPtr harder = FirstOf(tamer);
    EXPECT_EQ(harder->level, 99);
    EXPECT_EQ(harder->GetHP(), harder->GetMaxHP());
    // The party is prepared on a copy: the opponent comes out with full HP, while the tamer's own
    // unit keeps its 1 HP and can be used again.
    EXPECT_EQ(prepared->units[0]->hp, 1);
}

TEST_F(OpponentsTest, TamersCreaturesSpeakThePresentLanguage) {
    const Tamer tamer{.id = "rival", .partyMAIN = PartyOf("grubbo")};
    // The nickname was made in the language of that moment. This makes sure that the change seen
    // below comes from loading the other one.
    ASSERT_EQ(tamer.partyMAIN->units[0]->GetNickname(), "GRUBBO");
    ASSERT_TRUE(GameStrings::LoadNow("japanese"));
    EXPECT_EQ(FirstOf(tamer)->GetNickname(), DatabaseMonsters::GetEntry("grubbo")->GetLocalizedName());
}

TEST_F(OpponentsTest, WildCreaturesWearCoresOnlyInTheAbyss) {
    const UnitPtr unique = Unit::Create("scaldur", 70, false);
    Game().mapID = 476;
    AbyssalRules::EquipWildAbyssalEncounterWithCores(*unique);
    // The same creature is used on both maps, so cores given on map 476 would also spoil the exact
    // list expected on map 500.
    EXPECT_TRUE(unique->cores.empty());
    Game().mapID = 500;
    AbyssalRules::EquipWildAbyssalEncounterWithCores(*unique);
    EXPECT_EQ(CoresOf(*unique), (std::vector<std::string>{"core-vitality-boss-200", "core-stamina-boss-100",
                                                          "core-destruction-max", "core-destruction-max"}));
    EXPECT_EQ(unique->GetHP(), unique->GetMaxHP());

    const UnitPtr common = Unit::Create("pippo", 70, false);
    AbyssalRules::EquipWildAbyssalEncounterWithCores(*common);
    // For a common creature just the lower bound and the last core are fixed, so the cores before
    // it may differ.
    EXPECT_GE(common->cores.size(), 3u);
    EXPECT_EQ(CoresOf(*common).back(), "core-destruction-max");
}

TEST_F(OpponentsTest, ScaldursCaveHurtsWithEverySecondStepDownToAQuarter) {
    AbyssalRules abyss;
    const auto walk = [&abyss](int steps) {
        while (steps-- > 0) abyss.PerformAbyssalPartyDamageFromScaldurCaveIfPossible();
    };
    const int32_t full = Leader().GetHP();
    Game().mapID = 515;
    walk(10);
    EXPECT_EQ(Leader().GetHP(), full);
    Game().mapID = 512;
    walk(10);
    // Ten steps cost 5 HP, one for every second step. The ten on map 515 cost nothing.
    EXPECT_EQ(Leader().GetHP(), full - 5);
    walk(2000);
    // At that rate 2000 steps would cost 1000 HP, but the loss stops at a quarter of the maximum,
    // rounded down: 12 of 50.
    EXPECT_EQ(Leader().GetHP(), Leader().GetMaxHP() / 4);
    // The quarter limits the damage and lifts nobody: a member that is down stays below it.
    EXPECT_EQ(Game().party.units[3]->GetHP(), 0);
}

TEST_F(OpponentsTest, TheCaveBurnsAndItsMasterIsKinderTheSecondTime) {
    Game().mapID = 513;
    AbyssalRules::InflictScaldurCaveBurnEffectOnParty();
    // Without a burn here, the null expected after the preparation would prove nothing.
    ASSERT_NE(Leader().battleStatus.GetPrimaryEffect(), nullptr);

    const auto boss = PartyOf("scaldur", 80);
    boss->units[0]->EquipCore(DatabaseItems::GetEntry("core-vitality-boss-200"), 1);
    const Tamer scaldur{.id = "abyssal-scaldur"};
    Game().mapID = 514;
    // One HP shows whether the preparation heals. The first time it takes the burn away and leaves
    // the HP alone.
    Leader().hp = 1;
    AbyssalRules::PrepareForScaldur(scaldur, *boss);
    EXPECT_EQ(Leader().battleStatus.GetPrimaryEffect(), nullptr);
    EXPECT_EQ(Leader().GetHP(), 1);

    Game().SetSwitch(1085, true);
    AbyssalRules::PrepareForScaldur(scaldur, *boss);
    EXPECT_GT(Leader().GetHP(), Leader().GetMaxHP() / 3);
    // With switch 1085 on, the boss's core in slot 1 is exchanged in place, and the leader is
    // healed to more than a third.
    EXPECT_EQ(boss->units[0]->GetCore(1)->id, "core-vitality-boss-500");
}
