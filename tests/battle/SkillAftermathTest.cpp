/*
 * Checks what a single skill brings about, without playing a turn: Arena::Compute returns the
 * outcome, and the tests read it. Changes of health and stamina are only reported there, so the
 * same skill can be computed again from the same state. Cures and stolen effects, however, change
 * the creatures at once, which makes the order of those steps matter.
 */
#include <gtest/gtest.h>

#include "game/data/BattleEffects.h"
#include "tests/battle/Arena.h"

namespace {

using namespace BattleEffects;

class SkillAftermathTest : public testing::Test {
  protected:
    SkillAftermathTest() { arena.Start({Arena::Make("zirezu", 60)}, {Arena::Make("zirezu", 60)}); }

    // Tells whether the poison skill would pass on an effect. It only looks at the outcome, so the
    // opponent isn't poisoned by asking.
    bool Lands() { return !arena.Compute(Arena::Poison).oppositeEffectsToApply.empty(); }

    Arena arena;
};

}  // namespace

TEST_F(SkillAftermathTest, SomethingCanKeepAilmentsAway) {
    EXPECT_TRUE(Lands());
    for (const EffectType shield : {HollowSuit, Invincible, MysticAroma}) {
        Arena::Apply(arena.Theirs(), shield);
        const SkillExecutionOutcome outcome = arena.Compute(Arena::Poison);
        EXPECT_TRUE(outcome.oppositeEffectsToApply.empty()) << shield.Id();
        EXPECT_TRUE(outcome.oppositeFailedMessage);
        // The shield isn't used up by what it keeps away, so it must be cleared below before the
        // next one is tried alone.
        EXPECT_TRUE(arena.Theirs().battleStatus.Has(shield));
        arena.Theirs().ClearBattleStatus();
    }
    // Here it is the user's own state that stops the ailment, not a shield of the target.
    Arena::Apply(arena.Mine(), Provoked);
    EXPECT_FALSE(Lands());
    arena.Mine().ClearBattleStatus();
    arena.Theirs().EquipCore(DatabaseItems::GetEntry("core-immunity-1"), 0);
    EXPECT_FALSE(Lands());
}

TEST_F(SkillAftermathTest, SkillsHealCureAndDrain) {
    Unit& unit = arena.Mine();
    const int32_t most = unit.GetMaxHP();
    const auto heal = [&](int32_t skill) { return arena.Compute(skill).userHPChange; };
    unit.hp = most / 2;
    EXPECT_EQ(heal(31), 100);
    EXPECT_EQ(heal(34), most * 30 / 100);
    EXPECT_EQ(heal(78), most * 25 / 100);
    // The reported amount isn't limited to what is missing: at half health this skill still names
    // the whole maximum.
    EXPECT_EQ(heal(87), most);
    EXPECT_EQ(heal(130), most - unit.hp);
    // Skill 78 depends on the user's health: at a half it gives a quarter of the maximum, at a
    // fifth it gives half.
    unit.hp = most / 5;
    EXPECT_EQ(heal(78), most / 2);
    EXPECT_EQ(arena.Compute(32).userMPChange, 50);

    // The drain would take more, but only 3 are there, so the user gains 3 and the target loses 3.
    arena.Theirs().sta = 3;
    EXPECT_EQ(arena.Compute(150).userMPChange, 3);
    EXPECT_EQ(arena.Compute(150).oppositeMPChange, -3);

    Arena::Apply(unit, Poison);
    Arena::Apply(unit, Hex);
    Arena::Apply(unit, Recover);
    // The cure takes the ailments and leaves Recover, which helps.
    arena.Compute(113);
    EXPECT_FALSE(unit.battleStatus.Has(Poison));
    EXPECT_FALSE(unit.battleStatus.Has(Hex));
    EXPECT_TRUE(unit.battleStatus.Has(Recover));

    // Whoever is sick gets nothing from it, and one sees why.
    Arena::Apply(unit, Sick);
    EXPECT_EQ(heal(34), 0);
    EXPECT_TRUE(arena.Compute(34).isUserTooSick);
    // Being sick blocks health only; stamina still comes back.
    EXPECT_FALSE(arena.Compute(32).isUserTooSick);
    EXPECT_EQ(heal(130), most - unit.hp);  // it sleeps that off, too

    for (const EffectType buff : {QuickFeet, PowerUp, StoneCoat, SuperCharge, FireWill})
        Arena::Apply(arena.Theirs(), buff);
    Arena::Edit(129).targetEffectDependent = true;
    EXPECT_FALSE(arena.Compute(129).oppositeFailedMessage);
    // Four of the five effects are taken in one go. The one that stays isn't of a kind this skill
    // takes, so the second attempt fails.
    EXPECT_EQ(arena.Theirs().battleStatus.GetBackgroundEffects().size(), 1u);
    EXPECT_TRUE(arena.Compute(129).oppositeFailedMessage);  // there is nothing left to take
}

TEST_F(SkillAftermathTest, DreamsNeedSleep) {
    DatabaseSkills::Entry& skill = Arena::Edit(Arena::Poison);
    DatabaseSkills::Entry::EffectInfo dream(100, 3, 3);
    dream.id = Inception;
    // The skill's own effects are removed first, so that only the dream decides whether something
    // lands.
    skill.targetEffects = {};
    skill.targetEffects.Add("inception", dream);
    EXPECT_FALSE(Lands());
    Arena::Apply(arena.Theirs(), Sleep);
    EXPECT_TRUE(Lands());
}
