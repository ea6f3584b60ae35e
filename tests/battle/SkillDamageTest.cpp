/*
 * Checks what a hit costs, from the bare formula up to whole hits between two units with effects,
 * shields, elements, hit chances and skills with rules of their own. Most tests compute a plain
 * hit, change one thing and compute it again with the same seed, so that the difference belongs to
 * the change alone. Damage arrives as a negative oppositeHPChange, hence the many turned signs.
 * Computing a hit already uses up effects such as shields, so the order of hits within a test
 * matters.
 */
#include <gtest/gtest.h>

#include "engine/core/Random.h"
#include "game/battle/rules/DamageFormula.h"
#include "game/data/BattleEffects.h"
#include "tests/battle/Arena.h"

namespace {

using namespace BattleEffects;

// The same rolls each time, so that two hits differ only by what a test has changed.
class SkillDamageTest : public testing::Test {
  protected:
    // Seeding right before computing puts the dice back to the same place, so the order in which a
    // test calls this with one seed doesn't influence the rolls.
    SkillExecutionOutcome Hit(int32_t skill, uint64_t seed) {
        Random::SeedAll(seed);
        return arena.Compute(skill);
    }

    Arena arena;
};

// Drops the fraction instead of rounding, as damage does: 31.70 becomes 31.
int32_t Cut(float value) {
    return static_cast<int32_t>(value);
}

}  // namespace

TEST_F(SkillDamageTest, FollowsFromStatsAndLevels) {
    const DamageFormula equals = {.attack = 20, .defence = 10, .userLevel = 10, .targetLevel = 10, .luck = 2};
    EXPECT_FLOAT_EQ(equals.Base(), 12.8f);
    // The first argument is a percentage of the base, the second a multiplier: 12.8 * 0.45 * 1 =
    // 5.76.
    EXPECT_FLOAT_EQ(equals.Damage(45, 1), 5.76f);
    const DamageFormula stronger = {.attack = 40, .defence = 25, .userLevel = 20, .targetLevel = 15, .luck = 3};
    EXPECT_FLOAT_EQ(stronger.Base(), 23.45f);
    EXPECT_FLOAT_EQ(stronger.BaseForLevels(true), 24.388f);
    // The levels count here: 24.388 * 0.65 * 2 = 31.70, cut to 31. Starting from Base() it would
    // be 30.49, and so 30.
    EXPECT_EQ(Cut(stronger.Damage(65, 2)), 31);
    // Without a cap only stronger ones hit harder, and nobody weaker than usual.
    const DamageFormula weaker = {.attack = 40, .userLevel = 10, .targetLevel = 40, .luck = 3};
    // With true, level 10 against level 40 costs damage. With false the same pair gets exactly
    // Base().
    EXPECT_LT(weaker.BaseForLevels(true), weaker.Base());
    EXPECT_EQ(weaker.BaseForLevels(false), weaker.Base());
}

TEST_F(SkillDamageTest, TheWeakestRollGivesTheLeastDamage) {
    arena.Start({Arena::Make("ember", 10)}, {Arena::Make("zirezu", 10)});
    // The same attack, defence and levels as in the first formula above, whose base of 12.8 gives
    // 12.8 * 0.4 = 5.12 for a power of 40, cut to 5.
    arena.Mine().attack = 20;
    arena.Theirs().defense = 10;
    Arena::Edit(Arena::Hit).damageTargetPower = 40;
    Arena::Edit(Arena::Flame).damageTargetPower = 40;
    // The start value only has to be higher than the least damage. A single hit without damage
    // would pull the minimum down to 0, so the expected 5 and 6 also say that all 2000 seeds hit.
    int32_t least = 1000, leastOfOwnElement = 1000;
    for (uint64_t seed = 0; seed < 2000; ++seed) {
        least = std::min(least, -Hit(Arena::Hit, seed).oppositeHPChange);
        leastOfOwnElement = std::min(leastOfOwnElement, -Hit(Arena::Flame, seed).oppositeHPChange);
    }
    EXPECT_EQ(least, 5);
    EXPECT_EQ(leastOfOwnElement, 6);
}

TEST_F(SkillDamageTest, EffectsChangeIt) {
    // One row puts one effect on one side, and the other side stays none. The factor compares with
    // the plain hit: 0 means no damage, a negative one heals the target. A positive toUser is HP
    // that the user loses.
    struct Case {
        int32_t skill;
        EffectType onUser, onTarget;
        int32_t value;  // of either
        float factor;
        float toUser;     // part of the damage
        bool isConsumed;  // the target's, or else the user's
    };
    const EffectType none;
    // Rows come in pairs where an effect depends on the skill, such as Burn for Hit and Winded for
    // Flame. FireWill counts its value: 1 + 3 * 0.15 = 1.45. Rage costs the user 15 % of the
    // raised damage, so a plain hit of 40 becomes 50 for the target and 7.5 for the user.
    const Case cases[] = {
        {Arena::Hit, Burn, none, 0, 0.75f, 0, false},
        {Arena::Flame, Winded, none, 0, 0.75f, 0, false},
        {Arena::Hit, Winded, none, 0, 1, 0, false},
        {Arena::Flame, ElementalFocus, none, 0, 1.25f, 0, false},
        {Arena::Flame, FireWill, none, 3, 1.45f, 0, false},
        {Arena::Hit, FireWill, none, 3, 1, 0, false},
        {Arena::Hit, Rage, none, 0, 1.25f, 1.25f * 0.15f, false},
        {Arena::Hit, RagingFocus, none, 0, 1.5f, 0, true},
        {Arena::Hit, none, Frail, 0, 1.3f, 0, false},
        {Arena::Flame, none, FireStigma, 0, 1.2f, 0, false},
        {Arena::Flame, none, FireBarrier, 0, 0.5f, 0, false},
        {Arena::Gust, none, WindBarrier, 0, 0.5f, 0, false},
        {Arena::Hit, none, KineticSponge, 0, 0.75f, 0, false},
        {Arena::Hit, none, CorruptedStone, 0, 0.5f, 0, false},
        {Arena::Flame, none, CorruptedStone, 0, 1.5f, 0, false},
        {Arena::Hit, none, Specter, 0, 0, 0, false},
        {Arena::Flame, none, Specter, 0, 1, 0, false},
        {Arena::Hit, none, Invincible, 0, 0, 0, true},
        {Arena::Hit, none, VineShield, 0, 0.8f, 0.2f, false},
        {Arena::Hit, none, RockWall, 0, 0.5f, 0.5f, false},
        {Arena::Flame, none, RockWall, 0, 1, 0, false},
        {Arena::Hit, none, NormalSiphon, 0, -0.5f, 0, true},
        {Arena::Flame, none, FireSiphon, 0, -0.5f, 0, true},
        {Arena::Flame, none, WaterSiphon, 0, 1, 0, false},
    };
    for (const Case& each : cases) {
        // New units for each row, or effects that aren't consumed would also act on the rows after
        // it.
        arena.Start({Arena::Make("zirezu", 60)}, {Arena::Make("zirezu", 60)});
        const EffectType effect = each.onUser.IsNone() ? each.onTarget : each.onUser;
        // Has to be measured before the effect is applied.
        const int32_t plain = -Hit(each.skill, 7).oppositeHPChange;
        Unit& owner = each.onUser.IsNone() ? arena.Theirs() : arena.Mine();
        Arena::Apply(owner, effect, 5, each.value);
        const SkillExecutionOutcome outcome = Hit(each.skill, 7);
        // One point of tolerance, because the plain damage has already been cut to a whole number
        // before the factor is applied to it here.
        EXPECT_NEAR(-outcome.oppositeHPChange, static_cast<float>(plain) * each.factor, 1) << effect.Id();
        EXPECT_NEAR(-outcome.userHPChange, static_cast<float>(plain) * each.toUser, 1) << effect.Id();
        EXPECT_EQ(owner.battleStatus.Has(effect), !each.isConsumed) << effect.Id();
        // Zero damage has to be shown as such, and a hit that does something, or heals, must not
        // be.
        EXPECT_EQ(outcome.oppositeShowZeroDamage, each.factor == 0) << effect.Id();
    }
}

TEST_F(SkillDamageTest, EffectsChangeWhatItIsMadeOf) {
    struct Case {
        EffectType onUser, onTarget;
        // 1 if the effect raises the damage, -1 if it lowers it. Only the direction is tested, not
        // the amount.
        int sign;
    };
    const EffectType none;
    // Juggernaut and Brainwashed appear on both sides with opposite signs: the first helps its
    // owner both in attack and in defence, the second harms it in both.
    const Case cases[] = {{Juggernaut, none, 1},   {PowerUp, none, 1},      {Deafened, none, -1},
                          {Unnerved, none, -1},    {Brainwashed, none, -1}, {none, StoneCoat, -1},
                          {none, Juggernaut, -1},  {none, Corroded, 1},     {none, OceanForce, 1},
                          {none, ShortCircuit, 1}, {none, Brainwashed, 1}};
    for (const Case& each : cases) {
        arena.Start({Arena::Make("zirezu", 90)}, {Arena::Make("zirezu", 90)});
        const int32_t plain = Hit(Arena::Hit, 7).oppositeHPChange;
        Arena::Apply(arena.Mine(), each.onUser);
        Arena::Apply(arena.Theirs(), each.onTarget);
        // Both changes are negative. From -40 to -46 the difference is 6, so a rise in damage is
        // positive and fits a sign of 1.
        EXPECT_GT((plain - Hit(Arena::Hit, 7).oppositeHPChange) * each.sign, 0)
            << each.onUser.Id() << each.onTarget.Id();
    }
}

TEST_F(SkillDamageTest, ShieldsTakeTheirPart) {
    arena.Start({Arena::Make("zirezu", 60)}, {Arena::Make("zirezu", 60)});
    const int32_t plain = -Hit(Arena::Hit, 7).oppositeHPChange;
    Arena::Apply(arena.Theirs(), WaterShield, 5, 10);
    // The shield takes its 10 points off the damage, and is gone once they are used up.
    EXPECT_EQ(-Hit(Arena::Hit, 7).oppositeHPChange, plain - 10);
    EXPECT_FALSE(arena.Theirs().battleStatus.Has(WaterShield));
    // Larger than the hit: if that does 40, the shield starts with 43 and has 3 left.
    Arena::Apply(arena.Theirs(), WaterShield, 5, plain + 3);
    const SkillExecutionOutcome absorbed = Hit(Arena::Hit, 7);
    EXPECT_EQ(absorbed.oppositeHPChange, 0);
    EXPECT_TRUE(absorbed.oppositeShowZeroDamage);
    EXPECT_EQ(arena.Theirs().battleStatus.Find(WaterShield)->value, 3);
    // The 3 points left over would otherwise lower the next hit.
    arena.Theirs().ClearBattleStatus();

    // The mirror's strength depends on the turns it has left: it lets 70 % through with one turn,
    // 50 % with two, 30 % with three, and everything with four.
    for (const auto& [turns, part] : {std::pair(1, 0.7f), {2, 0.5f}, {3, 0.3f}, {4, 1.0f}}) {
        arena.Theirs().ClearBattleStatus();
        Arena::Apply(arena.Theirs(), IceMirror, turns);
        EXPECT_EQ(-Hit(Arena::Hit, 7).oppositeHPChange, Cut(static_cast<float>(plain) * part)) << turns;
    }

    arena.Theirs().ClearBattleStatus();
    Arena::Apply(arena.Theirs(), LastStand);
    // Just enough damage to fell the target, but LastStand keeps 1 HP: with 40 HP and a hit of 40
    // the change is -39.
    arena.Theirs().hp = plain;
    EXPECT_EQ(Hit(Arena::Hit, 7).oppositeHPChange, 1 - plain);
    // At 1 HP there is nothing left to take, so the hit counts as one without damage.
    arena.Theirs().hp = 1;
    EXPECT_TRUE(Hit(Arena::Hit, 7).oppositeShowZeroDamage);
}

TEST_F(SkillDamageTest, ElementsMatter) {
    arena.Start({Arena::Make("zirezu", 60)}, {Arena::Make("ember", 60)});
    EXPECT_TRUE(Hit(Arena::Splash, 7).oppositeEffectiveMessage);
    Arena::Apply(arena.Theirs(), EvenGround);
    EXPECT_FALSE(Hit(Arena::Splash, 7).oppositeEffectiveMessage);
    // EvenGround still lies on the target, yet Cursed on the user makes the skill a weak one.
    Arena::Apply(arena.Mine(), Cursed);
    EXPECT_TRUE(Hit(Arena::Splash, 7).oppositeNotEffectiveMessage);

    arena.Start({Arena::Make("zirezu", 60)}, {Arena::Make("drop", 60)});
    EXPECT_TRUE(Hit(Arena::Flame, 7).oppositeNotEffectiveMessage);
    Arena::Apply(arena.Mine(), Conflagration);
    EXPECT_FALSE(Hit(Arena::Flame, 7).oppositeNotEffectiveMessage);
}

TEST_F(SkillDamageTest, HitsAreRolled) {
    arena.Start();
    DatabaseSkills::Entry& skill = Arena::Edit(Arena::Hit);
    // The side is the one that attacks. The rolls aren't seeded here, and with 2000 tries at 50 %
    // one standard deviation is about 1.1 points, so a tolerance of 4 rarely fails by chance.
    const auto countHits = [&](BattleSide side) {
        int hits = 0;
        for (int i = 0; i < 2000; ++i) hits += arena.Compute(Arena::Hit, side).oppositeEvades ? 0 : 1;
        return hits / 20;  // percent
    };
    skill.accuracy = 50;
    // The enemy hits by the bare accuracy of the skill.
    EXPECT_NEAR(countHits(BattleSide::Enemy), 50, 4);
    // The player hits by 15 points more often, and half of the misses get a second chance of 90 %.
    EXPECT_NEAR(countHits(BattleSide::Player), 65 + 35 * 0.45, 4);
    // Nothing is cleared between the next three counts. Mirage halves 50 to 25, Sleep then makes
    // every attack hit, and SmokeScreen applied after both brings it back to 25.
    Arena::Apply(arena.Mine(), Mirage);
    EXPECT_NEAR(countHits(BattleSide::Enemy), 25, 4);
    Arena::Apply(arena.Mine(), Sleep);
    EXPECT_EQ(countHits(BattleSide::Enemy), 100);
    Arena::Apply(arena.Mine(), SmokeScreen);
    EXPECT_NEAR(countHits(BattleSide::Enemy), 25, 4);

    // Sleep has just been shown to let everything hit, so what is left on the target must go
    // before an accuracy of 0 can mean a miss.
    arena.Mine().ClearBattleStatus();
    skill.accuracy = 0;
    // The value is a number of hits: three land in spite of an accuracy of 0, the fourth misses.
    Arena::Apply(arena.Theirs(), SureHits, -1, 3);
    for (int i = 0; i < 3; ++i) EXPECT_FALSE(arena.Compute(Arena::Hit, BattleSide::Enemy).oppositeEvades);
    EXPECT_TRUE(arena.Compute(Arena::Hit, BattleSide::Enemy).oppositeEvades);
}

TEST_F(SkillDamageTest, SomeSkillsHaveTheirOwnRules) {
    arena.Start({Arena::Make("zirezu", 50)}, {Arena::Make("zirezu", 35)});
    int fallen = 0;
    for (uint64_t seed = 0; seed < 1000; ++seed) {
        // Skill 64 knows two results only: all of the target's HP or a single point.
        const int32_t damage = -Hit(64, seed).oppositeHPChange;
        EXPECT_TRUE(damage == 1 || damage == arena.Theirs().GetMaxHP());
        fallen += damage > 1 ? 1 : 0;
    }
    // 41000 / 101 is 405 in whole numbers, and one standard deviation is about 15.
    EXPECT_NEAR(fallen, 1000 * 41 / 101, 50);

    Arena::Apply(arena.Theirs(), QuickFeet);
    Arena::Apply(arena.Theirs(), PowerUp);
    // Only the effect on the target matters, so the outcome is dropped. The skill takes QuickFeet
    // away but not PowerUp.
    Hit(19, 1);
    EXPECT_FALSE(arena.Theirs().battleStatus.Has(QuickFeet));
    EXPECT_TRUE(arena.Theirs().battleStatus.Has(PowerUp));

    const int32_t plain = Hit(133, 1).oppositeHPChange;
    Arena::Apply(arena.Mine(), BuildUp, 5, 2);
    // Both values are negative, so less means more damage.
    EXPECT_LT(Hit(133, 1).oppositeHPChange, plain);
    EXPECT_EQ(Hit(137, 1).userHPChange, -999);
}
