/*
 * Checks how a battle status takes effects, counts them down, copies them and names them. An
 * effect's type decides where it goes: the single primary place, the secondary list or the
 * background list. ApplyEffect says whether it took the effect and then keeps the very object it
 * was given, so tests can compare pointers. DecreaseEffectDurations shortens the effects and
 * removes those that have run out.
 */
#include <gtest/gtest.h>

#include "game/data/BattleStatus.h"
#include "tests/world/SmallWorld.h"

namespace {

using Effect = BattleStatus::Effect;

// The pointer is shared with the status, so a test can look for this very object afterwards.
BattleStatus::EffectPtr Make(const char* type, int32_t duration, int32_t value = 0) {
    return std::make_shared<Effect>(type, duration, value);
}

}  // namespace

TEST(BattleStatus, TakesAnEffectOnlyWhenItIsWorseThanTheSameOneBefore) {
    struct Case {
        const char* present;
        int32_t presentDuration, presentValue;
        const char* added;
        int32_t addedDuration, addedValue;
        bool isTaken;
    };
    // For the same primary effect a longer duration or a higher value is enough: sleep for 2 turns
    // with value 1 replaces 3 turns with value 0. There -1 beats any number of turns. In the
    // secondary list durations compare as plain numbers, so -1 loses to 3, and 3 replaces -1.
    const Case cases[] = {
        {"sleep", 3, 0, "poison", 1, 0, true},  // another illness always drives out the first
        {"sleep", 3, 0, "sleep", 3, 0, false},
        {"sleep", 3, 1, "sleep", 2, 0, false},
        {"sleep", 3, 0, "sleep", 2, 1, true},
        {"sleep", 3, 0, "sleep", -1, 0, true},  // lasting wins over everything
        {"bind", 3, 0, "bind", 4, 0, true},
        {"bind", 3, 0, "bind", -1, 0, false},  // but not in the lists
        {"bind", -1, 0, "bind", 3, 0, true},
        {"bind", 3, 0, "hex", 1, 0, true},
        {"background66", 3, 20, "background66", 3, 20, false},
        {"background66", 3, 20, "background66", 3, 21, true},
    };
    for (const Case& each : cases) {
        BattleStatus status;
        ASSERT_TRUE(status.ApplyEffect(Make(each.present, each.presentDuration, each.presentValue)));
        const auto added = Make(each.added, each.addedDuration, each.addedValue);
        EXPECT_EQ(status.ApplyEffect(added), each.isTaken) << each.present << " then " << each.added;
        // Callers change the very effect that they have applied.
        const bool isThere = status.CheckPrimaryEffect(each.added) == added ||
                             status.CheckSecondaryEffect(each.added) == added ||
                             status.CheckBackgroundEffect(each.added) == added;
        // A refused effect may not turn up in any of the three places.
        EXPECT_EQ(isThere, each.isTaken);
    }
}

TEST(BattleStatus, EffectsLastTheTurnInWhichTheyCameAndTheirOwn) {
    BattleStatus status;
    // A duration of n survives n calls and ends with the next one: burn with 1 is gone after the
    // second, hex with 2 after the third.
    status.ApplyEffect(Make("burn", 1));
    status.ApplyEffect(Make("hex", 2));
    status.ApplyEffect(Make("background4", -3));
    status.DecreaseEffectDurations();
    EXPECT_NE(status.GetPrimaryEffect(), nullptr);
    status.DecreaseEffectDurations();
    EXPECT_EQ(status.GetPrimaryEffect(), nullptr);
    EXPECT_EQ(status.GetSecondaryEffects().size(), 1u);
    status.DecreaseEffectDurations();
    EXPECT_TRUE(status.GetSecondaryEffects().empty());
    // Only effects in the background can last by any number below 0.
    EXPECT_EQ(status.GetBackgroundEffects().size(), 1u);
    // A secondary effect with -3 isn't taken at all.
    status.ApplyEffect(Make("hex", -3));
    EXPECT_TRUE(status.GetSecondaryEffects().empty());

    // A marked effect counts as gone at once, without waiting for the next countdown.
    status.GetBackgroundEffects().front()->toDestroy = true;
    EXPECT_EQ(status.CheckBackgroundEffect("background4"), nullptr);
}

TEST(BattleStatus, CopiesShareNothing) {
    BattleStatus status;
    status.ApplyEffect(Make("burn", 2));
    status.ApplyEffect(Make("hex", 2));
    status.secondaryEffects.front()->toDestroy = true;
    BattleStatus copy = status;
    // A plain copy of the pointers would change the first status as well, so the effects
    // themselves must be copied.
    copy.primaryEffect->duration = 7;
    EXPECT_EQ(status.primaryEffect->duration, 2);
    EXPECT_TRUE(copy.secondaryEffects.empty());  // what is over doesn't come back
}

TEST(BattleStatus, NamesStandInTheTexts) {
    SmallWorld world;
    std::string lines;
    // Each line holds its own number, so the expected text shows which line a type reads.
    for (int i = 1; i <= 30; ++i) lines += "line " + std::to_string(i) + "\n";
    world.SetTexts("ui/effects", lines);
    world.Load();
    EXPECT_EQ(Effect("sleep", 1).GetLocalizedName(), "line 2");
    EXPECT_EQ(Effect("demotivated", 1).GetLocalizedName(), "line 12");
    EXPECT_EQ(Effect("bind", 1).GetLocalizedName(), "line 15");
    EXPECT_EQ(Effect("resting", 1).GetLocalizedName(), "line 30");
    // A type without a line of its own shows its id in capitals.
    EXPECT_EQ(Effect("background66", 1).GetLocalizedName(), "BACKGROUND66");
    EXPECT_EQ(Effect().GetLocalizedName(), "<?>");
}

TEST(BattleStatus, KindsKeepTheirTexts) {
    // Beside known names there are some that only look like them. Each must give back its exact
    // spelling: "background07" may not turn into "background7", nor "Sleep" into "sleep".
    for (const char* id : {"sleep", "demotivated", "bind", "resting", "background0", "background66", "background999",
                           "background07", "background1000", "background-1", "background", "Sleep", "something else"}) {
        EXPECT_EQ(EffectType(id).Id(), id);
        EXPECT_EQ(EffectType(id), EffectType(std::string(id)));
    }
    EXPECT_TRUE(EffectType("").IsNone());
    EXPECT_NE(EffectType("background7"), EffectType("background07"));
    EXPECT_FALSE(EffectType("Sleep").IsPrimary());
    EXPECT_TRUE(EffectType("frail").IsAilment());
    EXPECT_FALSE(EffectType("recover").IsAilment());
    EXPECT_FALSE(EffectType("background4").IsAilment());
}
