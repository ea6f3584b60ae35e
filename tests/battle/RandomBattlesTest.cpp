/*
 * Lets computer-played battles run to their end in great numbers, once with the game's own tables
 * and once with invented skills, and checks that skills, effects, items and events have all had
 * their turn. Two further tests write single battles down as text and look at the wording.
 * Everything hangs on seeds: the same one must give the same battle. The checks of what has
 * occurred need a minimum number of battles and are left out below it.
 */
#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/core/Numbers.h"
#include "engine/core/Random.h"
#include "game/core/GameStrings.h"
#include "game/data/BattleEffects.h"
#include "tests/battle/Arena.h"
#include "tests/battle/WholePack.h"
#include "tools/battle/AutoPlayer.h"
#include "tools/battle/PartyText.h"
#include "tools/battle/RandomBattles.h"
#include "tools/battle/Transcript.h"

namespace {

// Both the usual number of battles and the least that the checks for completeness ask for.
constexpr int32_t EnoughForEverything = 5000;

// BATTLES=1000000 takes more time and finds more. With sanitizers each of them takes twenty times as long.
int32_t CountOfBattles() {
    const char* wanted = std::getenv("BATTLES");
#ifdef HAS_SANITIZERS
    // A fifth is 1000, which is below EnoughForEverything. With sanitizers the tests therefore
    // only look for problems in the battles, unless BATTLES asks for 5000 or more.
    return wanted ? Numbers::IntOr(wanted) : EnoughForEverything / 5;
#else
    return wanted ? Numbers::IntOr(wanted) : EnoughForEverything;
#endif
}

// MakeUpSkills draws from these with Int(0, 9), so a tenth name needs another bound there.
constexpr const char* Elements[] = {"normal",  "fire", "water",   "plant", "electric",
                                    "mineral", "wind", "psychic", "ghost"};

// Skills that nobody would write: all effects there are, and numbers from everywhere.
std::string MakeUpSkills() {
    std::vector<std::string> effects(BattleStatus::Effect::primaryEffectIDs.begin(),
                                     BattleStatus::Effect::primaryEffectIDs.end());
    effects.insert(effects.end(), BattleStatus::Effect::secondaryEffectIDs.begin(),
                   BattleStatus::Effect::secondaryEffectIDs.end());
    for (int i = 0; i < 190; ++i) effects.push_back("background" + std::to_string(i));
    // A stream of its own with a fixed seed, so a build makes the same skills on every run,
    // whatever the other streams have drawn.
    Random random(7);
    // The number wraps around the list of effects. Values go past what is sensible on purpose:
    // chances above 100, negative durations, and ranges whose first number is larger than the
    // second, such as 2 and 1.
    const auto makeEffect = [&](size_t number) {
        return fmt::format(R"("{}": {{"chance": {}, "duration": [{}, {}], "needs_to_hurt_target": {},
                                      "preset_values": [{}]}})",
                           effects[number % effects.size()], random.Int(20, 150), random.Int(-2, 3), random.Int(1, 5),
                           random.Int(0, 2) == 0, random.Int(0, 3) ? "" : std::to_string(random.Int(-20, 2000)));
    };
    std::string skills;
    for (int id = 1; id <= 240; ++id) {
        // Two of three skills do damage, 160 of the 240. The others get a power of 0.
        const bool isHurting = id % 3 != 0;
        // The user's effect is number id and the target's is id + 100. Together they run from 1 to
        // 340 without a gap, so a list of up to 340 effects is used completely. Doubled braces
        // stand for single ones in the JSON.
        skills += fmt::format(
            R"({}"{}": {{"element": "{}", "cost": {}, "speed": {}, "accuracy": {}, "critical": {}, "damage_target": {},
                "damage_target_power": {}, "target_hurt_animation": {}, "user_effect_dependent": {},
                "target_effect_dependent": {}, "user_effects": {{{}}}, "target_effects": {{{}}}}})",
            id == 1 ? "" : ",", id, Elements[random.Int(0, 9)], random.Int(0, 120), random.Int(-200, 200),
            random.Int(-1, 130), random.Int(-10, 110), isHurting, isHurting ? random.Int(-10, 400) : 0,
            random.Int(0, 3) > 0, random.Int(0, 2) == 0, random.Int(0, 2) == 0, makeEffect(size_t(id)),
            makeEffect(size_t(id) + 100));
    }
    return "{" + skills + "}";
}

std::string Tell(uint64_t seed) {
    // Seeding comes first, since the random parties below already draw from the streams.
    Random::SeedAll(seed);
    SaveData::current = std::make_shared<SaveData>(1);
    Battle battle(SaveData::current,
                  {.playerParty = PartyText::MakeRandom(3, 30), .enemyParty = PartyText::MakeRandom(3, 30)});
    AutoPlayer player(battle);
    std::string told;
    Transcript transcript([&](std::string_view line) { told.append(line).push_back('\n'); });
    transcript.Write(battle.Begin());
    while (!battle.GetEnd()) {
        // Showing something draws from another stream.
        Random::Presentation().Next();
        transcript.Write(player.Continue());
    }
    return told;
}

// What has not occurred in any of them yet.
std::vector<std::string> FindMissing(const RandomBattles& battles) {
    // Names are gathered instead of a count, so a failed comparison prints what is missing. An
    // effect that several skills share can be listed more than once.
    std::vector<std::string> missing;
    for (const auto& [id, skill] : DatabaseSkills::data) {
        if (!battles.GetSkills().contains(id)) missing.push_back("skill " + std::to_string(id));
        for (const auto* effects : {&skill.userEffects, &skill.targetEffects}) {
            for (const auto& [effect, info] : *effects)
                if (!battles.GetEffects().contains(effect)) missing.emplace_back(effect);
        }
    }
    for (const char* item : {"potion", "ether-super", "elixir", "revive-max", "anti-poison", "anti-confusion"})
        if (!battles.GetItems().contains(item)) missing.emplace_back(item);
    return missing;
}

}  // namespace

TEST(RandomBattles, EndWithTheGamesOwnTables) {
    const WholePack pack;
    if (!pack.isThere) GTEST_SKIP() << "the packs aren't built";
    RandomBattles battles;
    EXPECT_TRUE(battles.Fight(CountOfBattles(), 1)) << battles.GetProblem();
    // Too few battles prove nothing about rare things, so only the absence of problems counts
    // then.
    if (CountOfBattles() < EnoughForEverything) return;
    // Every new skill or item changes all luck, so what is rare may need some rounds more.
    constexpr int MostRounds = 10;
    // Each round starts with a new seed: round 1 at 5001, right after the 5000 of a usual first
    // run. The loop ends as soon as nothing is missing.
    for (int round = 1; round < MostRounds && !FindMissing(battles).empty(); ++round)
        EXPECT_TRUE(battles.Fight(EnoughForEverything, 1 + static_cast<uint64_t>(round) * EnoughForEverything))
            << battles.GetProblem();
    EXPECT_EQ(FindMissing(battles), std::vector<std::string>());
    EXPECT_EQ(battles.GetEnds().size(), 6u);
}

TEST(RandomBattles, EndWithMadeUpTables) {
    Arena arena;
    // The arena has loaded its small world already, so the tables must be loaded again for the new
    // skills to count.
    arena.world.Set("skills", MakeUpSkills()).Load();
    RandomBattles battles;
    EXPECT_TRUE(battles.Fight(CountOfBattles(), 1)) << battles.GetProblem();
    if (CountOfBattles() < EnoughForEverything) return;
    EXPECT_EQ(battles.GetSkills().size(), 240u);
    EXPECT_GE(battles.GetEffects().size(), 200u);
    EXPECT_GE(battles.GetEvents().size(), 35u);
}

TEST(RandomBattles, TheSameSeedTellsTheSameStory) {
    const WholePack pack;
    if (!pack.isThere) GTEST_SKIP() << "the packs aren't built";
    const std::string story = Tell(5);
    EXPECT_EQ(story, Tell(5));
    EXPECT_NE(story, Tell(6));
    // A story that reaches the third turn shows that more than the opening was compared.
    EXPECT_NE(story.find("-- Turn 3"), std::string::npos);
}

TEST(RandomBattles, EveryEventHasItsWords) {
    const WholePack pack;
    if (!pack.isThere) GTEST_SKIP() << "the packs aren't built";
    for (uint64_t seed = 0; seed < 100; ++seed) {
        // The whole story goes into the failure message, because the place of a missing word says
        // which event lacks it.
        const std::string story = Tell(seed);
        // Neither a text nor a name is missing.
        EXPECT_EQ(story.find("<?>"), std::string::npos) << story;
        EXPECT_EQ(story.find('['), std::string::npos) << story;
    }
}
