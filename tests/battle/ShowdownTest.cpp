/*
 * Plays single turns and checks who acts, what holds a creature back, and how exchanges, items,
 * flight and lasting effects work out. Arena::Start sets up a battle, Arena::Turn plays a turn
 * from the texts of both actions, and the tests look through the returned events or at the
 * creatures afterwards. Where PlayerActionReady is called directly, the opponent's action isn't
 * given. Effects, health and the last skill carry over from turn to turn, so most steps build on
 * those before, while SaveData::current even outlasts a new Start.
 */
#include <fmt/ranges.h>
#include <gtest/gtest.h>

#include <cmath>

#include "engine/core/Random.h"
#include "game/battle/rules/EventStep.h"
#include "game/core/GameStrings.h"
#include "game/data/BattleEffects.h"
#include "tests/battle/Arena.h"

namespace {

using namespace BattleEffects;
using Kind = BattleEvent::Kind;

class ShowdownTest : public testing::Test {
  protected:
    // Who used a skill in this turn, in order.
    static std::vector<BattleSide> Users(const BattleEvents& events) {
        std::vector<BattleSide> sides;
        for (const BattleEvent& event : events) {
            // A creature that was held back leaves no such event, so an empty list means that
            // nobody got to use a skill.
            if (event.kind == Kind::SkillUsed) sides.push_back(event.side);
        }
        return sides;
    }
    // In how many of 100 turns something happened to the player's creature.
    int CountTurns(std::string_view action, Kind kind, const std::function<void()>& prepare) {
        // A thousand turns are played and divided by ten, which gives a percentage. At even odds
        // the result strays by about 1.6 points, so the tolerance of 5 that the callers allow is
        // roughly three times that.
        int count = 0;
        for (int i = 0; i < 1000; ++i) {
            arena.Mine().Restore(true);
            arena.Theirs().Restore(true);
            // Without this the count of uneventful turns could pass 100, and the creatures would
            // begin to be hurt for resting.
            arena.battle->GetState().turnsWithoutNews = 0;
            // The preparation comes after both have been restored, so that what it applies is in
            // place when the turn begins.
            prepare();
            const BattleEvent* event = Arena::Find(arena.Turn(action, "nothing"), kind);
            count += event ? 1 : 0;
        }
        return count / 10;
    }

    Arena arena;
};

}  // namespace

TEST_F(ShowdownTest, TheFasterSkillComesFirst) {
    arena.Start();
    const std::vector playerFirst = {BattleSide::Player, BattleSide::Enemy};
    const std::vector enemyFirst = {BattleSide::Enemy, BattleSide::Player};
    // At equal speed the player goes first, so each change of order below is due to the effect
    // applied just before it. The effects add up: at the end both are Glazed and the opponent has
    // Tailwind too.
    arena.Mine().speed = arena.Theirs().speed = 100;
    EXPECT_EQ(Users(arena.Turn("skill,2", "skill,2")), playerFirst);
    Arena::Apply(arena.Mine(), Glazed);
    EXPECT_EQ(Users(arena.Turn("skill,2", "skill,2")), enemyFirst);
    Arena::Apply(arena.Theirs(), Glazed);  // costs opponents more
    EXPECT_EQ(Users(arena.Turn("skill,2", "skill,2")), playerFirst);
    Arena::Apply(arena.Theirs(), Tailwind);
    EXPECT_EQ(Users(arena.Turn("skill,2", "skill,2")), enemyFirst);
    // Skills have a speed as well. Here 500 outweighs the Tailwind, which decided the turn before.
    Arena::Edit(Arena::Hit).speed = 500;
    EXPECT_EQ(Users(arena.Turn("skill,45", "skill,2")), playerFirst);
}

TEST_F(ShowdownTest, NobodyActsAfterAFall) {
    arena.Start({Arena::Make("zirezu", 90), Arena::Make()}, {Arena::Make("zirezu", 5), Arena::Make("ember", 5)});
    arena.Theirs().hp = 1;
    const BattleEvents events = arena.battle->PlayerActionReady(BattleAction::Skill(Arena::Hit));
    // The opponent fell before its own action came up, so that action is dropped, and the creature
    // that replaces it doesn't act in this turn either.
    EXPECT_EQ(Users(events), std::vector{BattleSide::Player});
    EXPECT_TRUE(Arena::Find(events, Kind::SkillUsed)->outcome->isOppositeFainting);
    // The next one comes by itself, and it is the player's turn again.
    EXPECT_EQ(Arena::Find(events, Kind::ReplacementAnnounced)->otherName, "EMBER");
    // The field holds the place in the party, counted from 0, so 1 is the ember.
    EXPECT_EQ(arena.battle->GetState().Of(BattleSide::Enemy).current, 1);
    EXPECT_EQ(events.back().kind, Kind::TurnBegun);
    EXPECT_EQ(arena.battle->WaitingFor(), Battle::Waiting::Action);
}

TEST_F(ShowdownTest, EffectsHoldBack) {
    arena.Start();
    struct Case {
        EffectType effect;
        int percent;
    };
    // The chance, in percent, that the creature loses its turn. Those with 100 never let it act.
    const Case cases[] = {{Sleep, 100},      {Freeze, 100},    {Paralyze, 30},
                          {Demotivated, 50}, {DeepSleep, 100}, {Staggered, 100}};
    for (const Case& each : cases) {
        const int count = CountTurns("skill,45", Kind::HeldBack, [&] { Arena::Apply(arena.Mine(), each.effect); });
        EXPECT_NEAR(count, each.percent, 5) << each.effect.Id();
    }
    // Confusion is counted apart, because it shows as HurtItself and not as HeldBack.
    EXPECT_NEAR(CountTurns("skill,45", Kind::HurtItself, [&] { Arena::Apply(arena.Mine(), Confusion); }), 35, 5);
    // Given as -1, the confusion has to last through the loop below. At 35 % a turn, a hundred
    // turns without a hit are practically impossible.
    Arena::Apply(arena.Mine(), Confusion, -1);
    const BattleEvent* dizzy = nullptr;
    // Kept outside the loop because the found event points into this list; the pointer is still
    // read after the loop has ended.
    BattleEvents events;
    for (int i = 0; i < 100 && dizzy == nullptr; ++i)
        dizzy = Arena::Find(events = arena.Turn("skill,2", "nothing"), Kind::HurtItself);
    ASSERT_NE(dizzy, nullptr);
    EXPECT_EQ(dizzy->effect, Confusion);
    // The creature loses 8 % of its maximum health, cut to a whole number, whatever skill it had
    // chosen.
    EXPECT_EQ(dizzy->amount, arena.Mine().GetMaxHP() * 8 / 100);
    // Nothing is paid by those who can't act.
    Arena::Apply(arena.Mine(), Sleep);
    const int32_t before = arena.Mine().GetSTA();
    arena.Turn("skill,45", "nothing");
    EXPECT_EQ(arena.Mine().GetSTA(), before);
    // Who was stunned once is free again.
    arena.Mine().ClearBattleStatus();
    Arena::Apply(arena.Mine(), Staggered);
    // Both effects run at the same time, so together they cost one turn and not one each.
    Arena::Apply(arena.Mine(), Exhausted);
    EXPECT_TRUE(Users(arena.Turn("skill,45", "nothing")).empty());
    EXPECT_EQ(Users(arena.Turn("skill,45", "nothing")).size(), 1u);
}

TEST_F(ShowdownTest, OtherPlansAreNeverWhatWasToldAnyway) {
    // With just two skills and nobody to switch to, Flame is the only other skill when Hit was
    // ordered.
    arena.Start({Arena::Make("zirezu", 30, {Arena::Hit, Arena::Flame})}, {Arena::Make()});
    // The check is repeated because a plan picked by chance could differ from the order once by
    // luck.
    for (int i = 0; i < 200; ++i) {
        arena.Mine().Restore(true);
        arena.Theirs().Restore(true);
        arena.battle->GetState().turnsWithoutNews = 0;
        Arena::Apply(arena.Mine(), MindControl);
        const BattleEvents events = arena.Turn("skill,45", "nothing");
        ASSERT_EQ(Arena::Find(events, Kind::SkillUsed)->skill->id, Arena::Flame);
    }
}

TEST_F(ShowdownTest, FireThaws) {
    arena.Start();
    Arena::Apply(arena.Mine(), Freeze);
    const BattleEvents events = arena.Turn("skill,1", "nothing");
    // The event carries a picture of both sides at its own moment, so the ice must be gone already
    // when the thawing is told. The skill is then used in the same turn.
    EXPECT_TRUE(Arena::Find(events, Kind::Thawed)->BoxOf(BattleSide::Player)->effects.empty());
    EXPECT_EQ(Users(events).size(), 1u);
}

TEST_F(ShowdownTest, TheLastSkillMattersToThePuzzledAndTheNervous) {
    arena.Start({Arena::Make(), Arena::Make()}, {Arena::Make()});
    Arena::Apply(arena.Mine(), Puzzled, -1);
    // There is no last skill yet, so the puzzled one may use any. From then on it is bound to that
    // skill: 45 is held back, and since it wasn't used, 2 still works afterwards.
    EXPECT_EQ(Users(arena.Turn("skill,2", "nothing")).size(), 1u);
    EXPECT_EQ(Arena::Find(arena.Turn("skill,45", "nothing"), Kind::HeldBack)->effect, Puzzled);
    EXPECT_EQ(Users(arena.Turn("skill,2", "nothing")).size(), 1u);
    const auto makeNervous = [&] {
        Arena::Apply(arena.Mine(), Nervous);
        // The nervous one falters when it repeats itself. The last skill is set by hand, so that
        // every counted turn is such a repetition, even after one that was held back.
        arena.battle->GetState().Of(BattleSide::Player).lastSkill = 2;
    };
    EXPECT_NEAR(CountTurns("skill,2", Kind::HeldBack, makeNervous), 60, 5);
}

TEST_F(ShowdownTest, ATamersNextCreatureIsNotHeldByWhatTheFallenOneDid) {
    arena.Start({Arena::Make()}, {Arena::Make(), Arena::Make()});
    arena.Turn("nothing", "skill,2");
    // The first creature has used skill 2 and now falls, which brings in the second.
    arena.Theirs().hp = 1;
    arena.Turn("skill,45", "nothing");
    ASSERT_EQ(arena.battle->GetState().Of(BattleSide::Enemy).current, 1);
    Arena::Apply(arena.Theirs(), Puzzled, -1);
    // Skill 45 differs from the 2 of the fallen one. If the side still remembered that, the
    // puzzled newcomer would be held back.
    EXPECT_EQ(Users(arena.Turn("nothing", "skill,45")).size(), 1u);
}

TEST_F(ShowdownTest, WhoIsOutOfBreathRests) {
    arena.Start();
    // Skill 7 costs 90, one more than there is. Instead of acting the creature gets 10 back, and
    // the 99 it then has are enough: 99 - 90 leaves 9.
    arena.Mine().sta = 89;
    EXPECT_EQ(Arena::Find(arena.Turn("skill,7", "nothing"), Kind::OutOfBreath)->BoxOf(BattleSide::Player)->sta, 99);
    EXPECT_EQ(Users(arena.Turn("skill,7", "nothing")).size(), 1u);
    EXPECT_EQ(arena.Mine().GetSTA(), 9);
    // Resting by choice brings 15, more than the 10 for being out of breath.
    arena.Turn("rest", "nothing");
    EXPECT_EQ(arena.Mine().GetSTA(), 24);
    Arena::Apply(arena.Mine(), Possessed);
    // 24 is too little for the skill, so the 10 are given again, also to one who is Possessed.
    arena.Turn("skill,7", "nothing");
    EXPECT_EQ(arena.Mine().GetSTA(), 34);
}

TEST_F(ShowdownTest, ExchangesCanBeRefused) {
    arena.Start({Arena::Make(), Arena::Make("ember"), Arena::Make("drop")}, {Arena::Make()});
    // The third creature is fallen, so that calling it can be refused further down.
    arena.battle->GetState().profile.playerParty->units[2]->hp = 0;
    // The effect is put on a creature that is still waiting. It has to be gone once that creature
    // enters the field.
    Arena::Apply(*arena.battle->GetState().profile.playerParty->units[1], Recover, -1);
    Arena::Apply(arena.Mine(), Bind);
    EXPECT_EQ(Arena::Find(arena.Turn("summon,1", "nothing"), Kind::SwitchRefused)->effect, Bind);
    arena.Mine().ClearBattleStatus();
    const BattleEvents events = arena.Turn("summon,1", "skill,45");
    EXPECT_EQ(Arena::Find(events, Kind::SwitchAnnounced)->otherName, "EMBER");
    EXPECT_FALSE(arena.Mine().battleStatus.Has(Recover));
    // The one who has just come takes the blow.
    EXPECT_LT(arena.Mine().GetHP(), arena.Mine().GetMaxHP());
    // In turn: the one already on the field, the fallen one, a place past the end of the party,
    // and a place below 0. Each is refused by Allows, and a turn played with it anyway brings
    // nobody in.
    for (const char* impossible : {"summon,1", "summon,2", "summon,3", "summon,-1"}) {
        EXPECT_EQ(Arena::Find(arena.Turn(impossible, "nothing"), Kind::Summoned), nullptr) << impossible;
        EXPECT_FALSE(arena.battle->Allows(BattleAction::Parse(impossible)));
    }
}

TEST_F(ShowdownTest, ItemsLeaveTheBagWhenTheyHelp) {
    arena.Start({Arena::Make(), Arena::Make()}, {Arena::Make()});
    Inventory& bag = SaveData::current->inventory;
    // The bag is empty, so nothing is used.
    EXPECT_EQ(Arena::Find(arena.Turn("item,potion,0", "nothing"), Kind::ItemUsed), nullptr);
    bag.AddItem("potion", 3);
    // At full health a potion would do nothing, so it isn't used and all three stay in the bag.
    EXPECT_EQ(Arena::Find(arena.Turn("item,potion,0", "nothing"), Kind::ItemUsed), nullptr);
    EXPECT_EQ(bag.GetQuantity("potion"), 3);
    arena.Mine().hp = arena.battle->GetState().profile.playerParty->units[1]->hp = 10;
    // A potion gives 20 points, from 10 to 30, and the event already shows the new health.
    EXPECT_EQ(Arena::Find(arena.Turn("item,potion,0", "nothing"), Kind::ItemUsed)->BoxOf(BattleSide::Player)->hp, 30);
    EXPECT_FALSE(Arena::Find(arena.Turn("item,potion,1", "nothing"), Kind::ItemUsed)->otherName.empty());
    EXPECT_EQ(bag.GetQuantity("potion"), 1);
    // Who is woken behind the field counts at once.
    arena.battle->GetState().profile.playerParty->units[1]->hp = 0;
    bag.AddItem("revive", 1);
    const BattleEvents revival = arena.Turn("item,revive,1", "nothing");
    // The event that tells of the revival must count the revived one already, rather than leave
    // that to a later event.
    EXPECT_EQ(Arena::Find(revival, Kind::ItemUsed)->BoxOf(BattleSide::Player)->livingInParty, 2);
    // Whoever is sick gets nothing from it, and one sees why.
    arena.Mine().hp = 10;
    Arena::Apply(arena.Mine(), Sick);
    // Unlike at full health, the potion is spent here: the item counts as used, its event names
    // Sick as the cause, and the health stays at 10.
    EXPECT_EQ(Arena::Find(arena.Turn("item,potion,0", "nothing"), Kind::ItemUsed)->effect, Sick);
    EXPECT_EQ(arena.Mine().hp, 10);
    EXPECT_EQ(bag.GetQuantity("potion"), 0);
    // The opponent brings its own.
    arena.Theirs().hp = 10;
    // The player's bag holds no potion by now, so the opponent's can't have come from there. Its
    // health was lowered because a potion is only used where it helps.
    EXPECT_NE(Arena::Find(arena.Turn("nothing", "item,potion,0"), Kind::ItemUsed), nullptr);
    EXPECT_EQ(bag.GetQuantity("potion"), 0);
}

TEST_F(ShowdownTest, FleeingSucceedsMostly) {
    // Starts a new battle for each attempt, so every call measures a first try.
    const auto flee = [&] {
        arena.Start();
        return Arena::Find(arena.battle->PlayerActionReady(BattleAction::Escape()), Kind::Escaped) ? 1 : 0;
    };
    int first = 0, second = 0, tries = 0;
    for (int i = 0; i < 1000; ++i) {
        if (flee()) {
            ++first;
            EXPECT_EQ(arena.battle->GetEnd()->kind, BattleEnd::Kind::PlayerEscaped);
        } else {
            ++tries;
            // The opponent may have struck after the failed attempt. Full health keeps the second
            // try from ending in a fall instead.
            arena.Mine().hp = arena.Mine().GetMaxHP();
            second += arena.battle->PlayerActionReady(BattleAction::Escape()).back().kind == Kind::Escaped ? 1 : 0;
        }
    }
    // Four of five first tries succeed. Over 1000 rounds the count strays by about 13, so 50
    // leaves ample room.
    EXPECT_NEAR(first, 800, 50);
    // Whoever failed once has better odds the next time. The limit is a share of the failures, as
    // only they get a second try.
    EXPECT_GT(second, tries * 85 / 100);
    // With the shoes in the bag every attempt succeeds, and Start doesn't empty the bag.
    SaveData::current->inventory.AddItem("special-running-shoes", 1);
    for (int i = 0; i < 50; ++i) EXPECT_TRUE(flee());
    arena.Start();
    // Planted refuses the escape even though the shoes are still there.
    Arena::Apply(arena.Mine(), Planted);
    EXPECT_EQ(Arena::Find(arena.battle->PlayerActionReady(BattleAction::Escape()), Kind::EscapeRefused)->effect,
              Planted);
}

TEST_F(ShowdownTest, LastingEffectsWorkAtTheEnd) {
    struct Case {
        EffectType effect;
        int percent;  // of the maximum; below 0 it heals
    };
    const Case cases[] = {{Poison, 10}, {Burn, 8}, {Leech, 10}, {Bind, 8}, {Hex, 12}, {Recover, -8}, {Planted, -10}};
    for (const Case& each : cases) {
        arena.Start();
        const int32_t most = arena.Mine().GetMaxHP();
        const int32_t part = most * std::abs(each.percent) / 100;
        // Half health leaves room in both directions, so neither the maximum nor zero cuts the
        // change short.
        arena.Mine().hp = arena.Theirs().hp = most / 2;
        Arena::Apply(arena.Mine(), each.effect);
        arena.Turn("nothing", "nothing");
        EXPECT_EQ(arena.Mine().hp, most / 2 + (each.percent > 0 ? -part : part)) << each.effect.Id();
        // Only Leech passes on to the opponent what it takes; the other effects leave its health
        // alone.
        EXPECT_EQ(arena.Theirs().hp, most / 2 + (each.effect == Leech ? part : 0));
        // The curse below is checked only with effects that hurt.
        if (each.percent < 0) continue;
        Arena::Apply(arena.Mine(), ArcaneCurse);
        arena.Mine().hp = most / 2;
        arena.Turn("nothing", "nothing");
        // The curse doubles the damage after it was cut to a whole number: for a part of 15.5
        // points, 15 are counted and 30 are taken, not 31.
        EXPECT_EQ(arena.Mine().hp, most / 2 - 2 * part) << each.effect.Id();
    }
}

// The number over a creature agrees with its bar.
TEST_F(ShowdownTest, OnlyWhatWasMissingIsSaidToHaveComeBack) {
    arena.Start();
    arena.Mine().hp = arena.Mine().GetMaxHP() - 1;
    Arena::Apply(arena.Mine(), Recover);
    // One point is missing in the first turn and none in the second. The event comes both times,
    // the second time with an amount of 0.
    for (const int32_t missing : {1, 0}) {
        const BattleEvents events = arena.Turn("nothing", "nothing");
        EXPECT_EQ(Arena::Find(events, Kind::HealedByEffect)->amount, missing);
    }
}

TEST_F(ShowdownTest, SeedsHealATurnLaterAndOnlyTheLiving) {
    arena.Start({Arena::Make(), Arena::Make()}, {Arena::Make()});
    const int32_t most = arena.Mine().GetMaxHP();
    arena.Mine().hp = 20;
    // With 2 turns, the first passes without effect and the second brings 30 % of the maximum.
    Arena::Apply(arena.Mine(), SeedFocus, 2);
    arena.Turn("nothing", "nothing");
    EXPECT_EQ(arena.Mine().hp, 20);
    arena.Turn("nothing", "nothing");
    EXPECT_EQ(arena.Mine().hp, 20 + most * 30 / 100);

    Arena::Apply(arena.Mine(), SeedFocus, 2);
    arena.Turn("nothing", "nothing");
    // The seeds are due in the coming turn, but the poison takes the last point first, and a
    // fallen creature isn't healed.
    Arena::Apply(arena.Mine(), Poison);
    arena.Mine().hp = 1;
    const BattleEvents events = arena.Turn("nothing", "nothing");
    EXPECT_EQ(arena.Mine().hp, 0);
    EXPECT_EQ(Arena::Count(events, Kind::HealedByEffect), 0);
    EXPECT_EQ(arena.battle->WaitingFor(), Battle::Waiting::Replacement);
    // While a replacement is awaited, a skill isn't an allowed action. Only after the summons does
    // the battle take actions again.
    EXPECT_FALSE(arena.battle->Allows(BattleAction::Skill(Arena::Hit)));
    arena.battle->PlayerActionReady(BattleAction::Summon(1));
    EXPECT_EQ(arena.battle->WaitingFor(), Battle::Waiting::Action);
}

TEST_F(ShowdownTest, DreamsEndWithSleep) {
    arena.Start();
    const int32_t most = arena.Mine().GetMaxHP();
    Arena::Apply(arena.Mine(), Sleep, 1);
    Arena::Apply(arena.Mine(), Inception, -1);
    arena.Turn("nothing", "nothing");
    // The dream takes 15 % of the maximum in a turn of sleep.
    EXPECT_EQ(arena.Mine().hp, most - most * 15 / 100);
    arena.Turn("nothing", "nothing");
    arena.Turn("nothing", "nothing");
    // The dream was given no end of its own, so it must have gone with the sleep.
    EXPECT_FALSE(arena.Mine().battleStatus.Has(Inception));
}

TEST_F(ShowdownTest, WhenBothFallThePlayerIsJudgedFirst) {
    arena.Start({Arena::Make(), Arena::Make()}, {Arena::Make(), Arena::Make()});
    Arena::Apply(arena.Mine(), Poison);
    Arena::Apply(arena.Theirs(), Poison);
    arena.Mine().hp = arena.Theirs().hp = 1;
    arena.Turn("nothing", "nothing");
    EXPECT_EQ(arena.battle->WaitingFor(), Battle::Waiting::Replacement);
    // The opponent has fallen too, but its next creature waits until the player has chosen one.
    EXPECT_EQ(arena.battle->GetState().Of(BattleSide::Enemy).current, 0);
    // The fallen opponent doesn't strike the newcomer.
    const BattleEvents events = arena.battle->PlayerActionReady(BattleAction::Summon(1));
    EXPECT_TRUE(Users(events).empty());
    EXPECT_EQ(arena.battle->GetState().Of(BattleSide::Enemy).current, 1);

    // Now neither side has anyone left. The battle can't ask for a replacement, and the draw
    // counts as a victory.
    arena.Start();
    Arena::Apply(arena.Mine(), Poison);
    Arena::Apply(arena.Theirs(), Poison);
    arena.Mine().hp = arena.Theirs().hp = 1;
    arena.Turn("nothing", "nothing");
    EXPECT_EQ(arena.battle->GetEnd()->kind, BattleEnd::Kind::Victory);
}

// Whoever only teases or rests gets tired in the end, unless it still throws something.
TEST_F(ShowdownTest, NoBattleGoesOnForEver) {
    arena.Start({Arena::Make(), Arena::Make()}, {Arena::Make(), Arena::Make()}, {.wildBattle = true});
    // Plays a turn in which neither side does damage, and tells whether somebody was hurt for it.
    // The cause is compared because other effects can bring the same kind of event.
    const auto rest = [this] {
        const BattleEvents events = arena.Turn("rest", "skill,2");
        const BattleEvent* hurt = Arena::Find(events, Kind::HurtByEffect);
        return hurt != nullptr && hurt->effect == Resting;
    };
    for (int turn = 0; turn < 100; ++turn) ASSERT_FALSE(rest()) << turn;
    // A hundred such turns are free, and the next one is the first that hurts.
    EXPECT_TRUE(rest());
    const DatabaseItems::Entry* food = DatabaseItems::GetEntry("food-cheese");
    SaveData::current->inventory.AddItem(food, 1);
    // Throwing food counts as news and starts the count again.
    arena.battle->ThrowFood(*food);
    EXPECT_FALSE(rest());
    // The bound keeps the test from running on if the battle never ends. A fallen creature has to
    // be replaced before the next turn can be played.
    for (int turn = 0; turn < 400 && !arena.battle->GetEnd(); ++turn) {
        if (arena.battle->WaitingFor() == Battle::Waiting::Replacement)
            arena.battle->PlayerActionReady(BattleAction::Summon(1));
        rest();
    }
    EXPECT_TRUE(arena.battle->GetEnd());
}

TEST_F(ShowdownTest, ActionsHaveTheirTexts) {
    for (const char* text : {"skill,45", "summon,2", "item,potion,1", "escape", "rest", "nothing"}) {
        EXPECT_EQ(BattleAction::Parse(text).ToText(), text);
    }
    // Unknown words, missing parts, things that aren't numbers and items that don't exist all
    // become Nothing. The last number is too large for 32 bits, which reach only to 2147483647.
    for (const char* text :
         {"", "dance", "skill", "skill,", "skill,x", "item,nothing,0", "item,potion", "summon,9999999999"}) {
        EXPECT_EQ(BattleAction::Parse(text), BattleAction::Nothing()) << text;
    }
    // Capital letters make no difference when a text is read.
    EXPECT_EQ(BattleAction::Parse("SKILL,45"), BattleAction::Skill(45));
}

TEST_F(ShowdownTest, NamesakesAreToldApart) {
    std::vector<std::string> lines(99);
    // Texts are numbered from 1 when they are filled in, so this is number 6, and the calls with 7
    // and 20 below read lines[6] and lines[19].
    lines[5] = "[ATTACKING_LUMORAN_NAME] hops.";
    lines[6] = "Ouch, [DEFENDING_LUMORAN_NAME]!";
    lines[19] = "¡[FAITNING_LUMORAN] naps!";
    // These two are put in place of a bare name when both creatures are called the same. They
    // begin with small letters because they can stand inside a sentence.
    lines[96] = "your [LUMORAN_NAME]";
    lines[97] = "the other [LUMORAN_NAME]";
    lines[98] = "Another [NEW_LUMORAN_NAME]!";
    arena.world.SetTexts("ui/battle", fmt::format("{}\n", fmt::join(lines, "\n")));
    // The texts have to be set and mounted before they are loaded, and loaded before the first
    // comment is made.
    arena.world.Mount();
    GameStrings::LoadNow("english");
    arena.Start();
    const BattleEvents events = arena.Turn("skill,2", "skill,2");
    for (const BattleEvent& event : events) {
        if (event.kind != Kind::SkillUsed) continue;
        const bool isMine = event.side == BattleSide::Player;
        // At the start of a sentence the first letter becomes a capital, while the same words stay
        // small after a comma.
        EXPECT_EQ(EventStep::CommentOn(event), isMine ? "Your ZIREZU hops." : "The other ZIREZU hops.");
        EXPECT_EQ(EventStep::Fill(7, event), isMine ? "Ouch, the other ZIREZU!" : "Ouch, your ZIREZU!");
        // The opening mark doesn't count as the start, so the letter after it is the one that is
        // raised.
        EXPECT_EQ(EventStep::Fill(20, event, BattleSide::Enemy), "¡The other ZIREZU naps!");
    }
    // Here the leaving and the arriving creature share a name, which would otherwise read as if
    // the same one came back.
    const BattleEvent relief{.kind = Kind::SwitchAnnounced, .side = BattleSide::Enemy, .name = "Bo", .otherName = "Bo"};
    EXPECT_EQ(EventStep::CommentOn(relief), "Another Bo!");
    // A nickname sets the two apart, so the name stands alone without any addition.
    const UnitPtr named = Arena::Make();
    named->SetNickname("Bo");
    arena.Start({named}, {Arena::Make()});
    const BattleEvents later = arena.Turn("skill,2", "nothing");
    EXPECT_EQ(EventStep::CommentOn(*Arena::Find(later, Kind::SkillUsed)), "Bo hops.");
}

TEST_F(ShowdownTest, AnIllnessThatSomebodyHasAlreadyFails) {
    arena.Start({Arena::Make("zirezu", 60, {Arena::Poison})}, {Arena::Make("zirezu", 60)});
    const auto fails = [this] {
        // Arena::Poison is the number of a skill, whereas the bare Poison applied below is the
        // effect.
        const BattleEvents events = arena.Turn(fmt::format("skill,{}", Arena::Poison), "nothing");
        return Arena::Find(events, Kind::SkillUsed)->outcome->oppositeFailedMessage;
    };
    EXPECT_FALSE(fails());
    // Applied outright, so the second check doesn't depend on what the first use left behind.
    Arena::Apply(arena.Theirs(), Poison);
    EXPECT_TRUE(fails());
}
