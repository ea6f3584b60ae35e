/*
 * Drives tweens and sequences by hand through Tween::Step and compares positions, values and the
 * order of callbacks with numbers worked out beforehand. Callbacks from Write append to one
 * string, and Step empties it, advances time and returns it, so an expected text shows both which
 * calls were made and in what order. Nearly everything moves the one object, box. Time, tweens and
 * the random seed are set anew for each test, which keeps the shakes repeatable.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/app/FrameLoop.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/scene/Object.h"
#include "engine/scene/World.h"
#include "engine/tween/Tween.h"

class TweenTest : public testing::Test {
  protected:
    void SetUp() override {
        Time::Reset();
        Tween::Reset();
        Random::SeedAll(1);
    }
    void TearDown() override {
        Tween::Reset();
        World::Clear();
    }

    // The text is copied into the callback, but the string it appends to is the fixture's, so it
    // must not run after the test is over.
    std::function<void()> Write(std::string text) {
        return [this, text] { written += text; };
    }
    // What is written during a step.
    std::string Step(double seconds) {
        // Drops whatever was written before. Tests that want to add up several steps call
        // Tween::Step directly.
        written.clear();
        Tween::Step(seconds);
        return written;
    }
    Vec2 Position() { return box.Rect().Position(); }
    void ExpectAt(Vec2 expected) {
        EXPECT_NEAR(Position().x, expected.x, 0.01f);
        EXPECT_NEAR(Position().y, expected.y, 0.01f);
    }

    std::string written;
    Object& box = Object::Create("box");
};

TEST_F(TweenTest, ActsFromTheNextStepOnAndEndsExactly) {
    box.Rect().SetPosition({10, 20});
    Tween tween = Tween::Move(box, {110, 0.1f}, 0.5).SetEase(Ease::Linear).OnEnd(Write("end "));
    box.Rect().SetPosition({60, 20});  // the start value is read when it begins
    EXPECT_EQ(Step(0.1), "");
    // A fifth of the time has passed: 60 + 50 / 5 = 70, and 20 - 19.9 / 5 = 16.02.
    ExpectAt({70, 16.02f});
    EXPECT_NEAR(tween.Elapsed(), 0.1, 1e-6);
    EXPECT_EQ(Step(0.2), "");
    EXPECT_TRUE(tween.IsRunning());
    EXPECT_EQ(Step(0.1996), "end ");  // less than half a millisecond is missing
    // Compared without tolerance: the end value is set as it was given, not computed from the
    // pace.
    EXPECT_EQ(Position(), (Vec2{110, 0.1f}));
    EXPECT_FALSE(tween.IsRunning());
    EXPECT_EQ(Tween::Count(), 0);

    Tween::Move(box, {0, 0}, 1);
    Step(0.5);
    // Half the time covers three quarters of the way, 1 - 0.5 * 0.5, so a quarter of 110 is left.
    ExpectAt({110 * 0.25f, 0.025f});  // decelerating unless another pace is named
}

TEST_F(TweenTest, MovesEveryProperty) {
    struct Case {
        const char* name;
        std::function<void()> make;
        std::function<float()> read;
        float middle, end;
    };
    // All cases start from 10, 1 or 8 and use the decelerating pace, so the middle is the start
    // plus three quarters of the way: 10 to 20 gives 17.5. From 10 to 350 degrees the nearest way
    // is -20, which gives -5 in the middle, yet the end reads 350 as it was asked for. Turning
    // fully goes the whole 720 and gives 550.
    Rectangle& rect = box.Rect();
    float number = 8;
    const Case cases[] = {
        {"x", [&] { Tween::MoveX(box, 20, 1); }, [&] { return rect.Position().x; }, 17.5f, 20},
        {"y", [&] { Tween::MoveY(box, 20, 1); }, [&] { return rect.Position().y; }, 17.5f, 20},
        {"by",
         [&] {
             Tween::MoveBy(box, {4, 8}, 1);
         },
         [&] { return rect.Position().y; }, 16, 18},
        {"scale", [&] { Tween::Scale(box, 3, 1); }, [&] { return rect.Scale().y; }, 2.5f, 3},
        {"scale x", [&] { Tween::ScaleX(box, 3, 1); }, [&] { return rect.Scale().x; }, 2.5f, 3},
        {"scale y", [&] { Tween::ScaleY(box, 3, 1); }, [&] { return rect.Scale().y; }, 2.5f, 3},
        {"nearest", [&] { Tween::Rotate(box, 350, 1); }, [&] { return rect.Rotation(); }, -5, 350},
        {"fully", [&] { Tween::RotateFully(box, 730, 1); }, [&] { return rect.Rotation(); }, 550, 730},
        {"turn by", [&] { Tween::RotateBy(box, -720, 1); }, [&] { return rect.Rotation(); }, -530, -710},
        {"value",
         [&] {
             Tween::Value(
                 box, [&] { return number; }, [&](float now) { number = now; }, 0, 1);
         },
         [&] { return number; }, 2, 0},
    };
    for (const Case& one : cases) {
        rect.SetPosition({10, 10});
        rect.SetScale(1);
        rect.SetRotation(10);
        one.make();
        Step(0.5);
        EXPECT_NEAR(one.read(), one.middle, 0.01f) << one.name;
        Step(0.5);
        EXPECT_NEAR(one.read(), one.end, 0.0001f) << one.name;
        // A tween left over would go on moving the box in the next case.
        EXPECT_EQ(Tween::Count(), 0) << one.name;
    }
}

TEST_F(TweenTest, RelativeMotionsAddUp) {
    Tween::MoveBy(box, {100, 0}, 1).SetEase(Ease::Linear);
    Tween::MoveBy(box, {20, 10}, 0.5).SetEase(Ease::Linear);
    Step(0.25);
    // A quarter of 100 plus half of 20. Each relative motion adds only its own share, which is why
    // the 1000 added by hand further down survive.
    ExpectAt({35, 5});
    box.Rect().SetPosition(Position() + Vec2{1000, 0});  // by hand
    Step(0.25);
    ExpectAt({1070, 10});
    Step(0.5);
    ExpectAt({1120, 10});

    // Many small steps of one motion end at the very sum.
    box.Rect().SetPosition({0.1f, 0});
    Tween::MoveBy(box, {64, 0}, 1);
    // 100 steps of 1/61 second go well past the end. The exact comparison fails if rounding errors
    // of the single steps pile up.
    for (int i = 0; i < 100; i++) Step(1 / 61.0);
    EXPECT_EQ(Position().x, 64.1f);
}

TEST_F(TweenTest, ANewerAbsoluteMotionSilencesOlderOnes) {
    Tween::Move(box, {100, 100}, 1).SetEase(Ease::Linear).OnEnd(Write("old "));
    Step(0.5);
    Tween::MoveX(box, 0, 0.25).SetEase(Ease::Linear);
    Step(0.25);
    ExpectAt({0, 75});  // the other axis goes on
    // The older motion still runs to its end and makes its call, but it doesn't get x back after
    // the newer one has finished.
    EXPECT_EQ(Step(0.25), "old ");
    ExpectAt({0, 100});

    // Also when both begin together: the later one wins.
    Sequence(box).Insert(0.5, Tween::Scale(box, 5, 1)).Insert(0.5, Tween::Scale(box, 0, 0.5));
    // The scale to 5 runs until 1.5, longer than the one to 0, and still must not show once that
    // one has ended at 1.0.
    Step(2);
    EXPECT_EQ(box.Rect().Scale().x, 0);
}

TEST_F(TweenTest, ShakesLieOnTopAndLeaveNothing) {
    Tween::Move(box, {100, 0}, 1).SetEase(Ease::Linear);
    Tween::Shake(box, 0.6, {.strength = 10, .vibrato = 20}).SetSnapping();
    float farthest = 0;
    for (int i = 1; i <= 12; i++) {
        Step(0.05);
        // The linear motion covers 5 in each step of 0.05; what remains is the shake alone.
        const Vec2 offset = Position() - Vec2{static_cast<float>(i) * 5, 0};
        EXPECT_NEAR(offset.y, std::round(offset.y), 0.001f);
        // Strength 10, with 1 to spare for rounding to whole numbers.
        EXPECT_LE(offset.Length(), 11);
        farthest = std::max(farthest, offset.Length());
    }
    // Makes sure there was a shake at all, as an offset of zero would pass the checks in the loop.
    EXPECT_GT(farthest, 4);
    ExpectAt({60, 0});

    // A killed one takes its offset back, whatever has moved the target meanwhile.
    const Tween shake = Tween::Shake(box, 1, {.strength = 50, .fadesOut = false});
    // 0.6 + 0.13 seconds of the motion to 100 put the box at 73 without the shake.
    Step(0.13);
    EXPECT_GT((Position() - Vec2{73, 0}).Length(), 1);
    shake.Kill();
    ExpectAt({73, 0});
    const Tween punch = Tween::Punch(box, {0, -25}, 0.2);
    Step(0.05);
    EXPECT_LT(Position().y, -10);
    punch.Kill();
    ExpectAt({78, 0});

    // One that begins during a shake starts from where the target really is.
    Tween::Shake(box, 0.5, {.strength = 50});
    Step(0.12);
    // This newer motion also silences the one to 100, which would otherwise reach its end during
    // the last step.
    Tween::Move(box, {0, 0}, 0.1);
    Step(0.1);
    Step(0.4);
    // The shake is over by then, 0.62 seconds after it began, and has left no offset behind.
    ExpectAt({0, 0});
}

TEST_F(TweenTest, JumpsInArcs) {
    Tween::Jump(box, {80, 40}, 100, 2, 1).OnEnd(Write("landed "));
    Step(0.25);
    // The middle of the first of two jumps: a quarter of the way, (20, 10), plus the full height
    // of 100.
    ExpectAt({20, 110});
    Step(0.25);
    // Between the jumps it touches the straight line, halfway to (80, 40).
    ExpectAt({40, 20});
    EXPECT_EQ(Step(0.5), "landed ");
    EXPECT_EQ(Position(), (Vec2{80, 40}));
    const Tween jump = Tween::JumpBy(box, {10.6f, 0}, 50, 1, 1).SetSnapping();
    Step(0.5);
    // 80 + 5.3 is rounded to 85, and 40 + 50 is the top of the arc.
    ExpectAt({85, 90});
    // Unlike a shake, a killed jump gives nothing back and stays in mid-air.
    jump.Kill();
    ExpectAt({85, 90});
}

TEST_F(TweenTest, RunsASequenceInOrder) {
    Sequence sequence(box);
    // A negative wait counts as none, so the first move ends at 0.2 and b comes at 0.3. MoveBy
    // begins there, and the joined MoveY begins with it and lasts until 0.6, where the next Append
    // starts. Delay and length of 0.1 each bring the total to 0.8.
    sequence.Append(Tween::MoveX(box, 10, 0.2).OnEnd(Write("a")))
        .Wait(-5)
        .Wait(0.1)
        .Call([&] { written += Position().x == 10 ? "b" : "?"; })
        .Append(Tween::MoveBy(box, {5, 0}, 0.1))
        .Join(Tween::MoveY(box, 7, 0.3))
        .CallAt(0.25, Write("c"))
        .Append(Tween::After(0.1, Write("d")).SetDelay(0.1))
        .OnEnd(Write("e"));
    EXPECT_NEAR(sequence.Duration(), 0.8, 1e-6);
    EXPECT_EQ(Step(0.1), "");
    EXPECT_EQ(Step(0.1), "a");
    // This step covers 0.2 to 0.3: c is due at 0.25 and so precedes b, although it was added
    // later.
    EXPECT_EQ(Step(0.1), "cb");
    EXPECT_EQ(Step(0.3), "");
    ExpectAt({15, 7});
    EXPECT_EQ(Step(0.19), "");
    EXPECT_EQ(Step(0.01), "de");
    EXPECT_FALSE(sequence.IsRunning());
}

// Time order first, then that of insertion, over everything and however long the frame is.
TEST_F(TweenTest, CallsInTimeOrderOverAllSequences) {
    Sequence first, second;
    first.CallAt(0, Write("1"));
    second.CallAt(0, Write("2"));
    first.CallAt(0, Write("3"));
    second.CallAt(0.3, Write("6"));
    first.CallAt(0.1, Write("4"));
    // The inner wait starts at 0.1, so 7 is due at 0.3. It shares that moment with 6 and 8, and
    // the order of insertion decides.
    first.Insert(0.1, Sequence().Wait(0.2).Call(Write("7")));
    Tween::After(0.2, Write("5"));
    // Ends at 0.3 + 0.1, which is also the end of the second sequence: the part's own call comes
    // before that of the whole.
    second.Insert(0.3, Tween::MoveX(box, 1, 0.1).OnEnd(Write("9")));
    Tween::After(0.3, Write("8"));
    second.OnEnd(Write("0"));
    EXPECT_EQ(Step(5), "1234567890");
}

TEST_F(TweenTest, RepeatsByCountOrForEver) {
    Sequence blink(box);
    blink.Call(Write("on ")).Wait(0.1).Call(Write("off ")).Wait(0.1).SetLoops(3).OnEnd(Write("end"));
    // One round lasts 0.2, so calls at 0, 0.1 and 0.2 are due by now, the last one from the second
    // round.
    EXPECT_EQ(Step(0.25), "on off on ");
    EXPECT_EQ(Step(10), "off on off end");

    // Each time from the first start value.
    const Tween fall = Tween::MoveY(box, -100, 1).SetEase(Ease::Linear).SetLoops(-1);
    // Two rounds of 90 end at 90 and not at 180, since the second begins again from the first
    // start value. At 1.25 it therefore reads 22.5.
    Tween::RotateBy(box, 90, 1).SetEase(Ease::Linear).SetLoops(2);
    Step(1.25);
    ExpectAt({0, -25});
    EXPECT_NEAR(box.Rect().Rotation(), 22.5f, 0.01f);
    Step(1);
    EXPECT_EQ(box.Rect().Rotation(), 90);
    // The turning has ended and only the endless fall is left.
    EXPECT_FALSE(Tween::AnyFinite());
    EXPECT_EQ(fall.Duration(), std::numeric_limits<double>::infinity());
    // An endless tween can be finished too: it takes the end value of its round.
    fall.Kill(TweenEnd::Finish);
    ExpectAt({0, -100});

    // An endless part keeps its sequence going; an endless one without any length stays harmless.
    int count = 0;
    const Sequence forEver =
        Sequence(box).Append(Tween::After(0.1, [&] { ++count; }).SetLoops(-1)).Call(Write("never"));
    // Has no length and no last round, so a step must not try to make up all the rounds that would
    // fit into it.
    Sequence(box).Call([] {}).SetLoops(-1);
    EXPECT_EQ(Step(1), "");
    EXPECT_EQ(count, 10);
    EXPECT_TRUE(forEver.IsRunning());
}

TEST_F(TweenTest, NothingHappensBeforeItsStepUnlessBegun) {
    Sequence(box).Call(Write("a")).Append(Tween::Scale(box, 2, 0)).OnEnd(Write("b"));
    EXPECT_EQ(written, "");
    EXPECT_EQ(box.Rect().Scale().x, 1);
    // A step of no length is enough for what is due at once.
    EXPECT_EQ(Step(0), "ab");
    EXPECT_EQ(box.Rect().Scale().x, 2);

    // In a callback, too.
    Tween::After(0, [&] {
        written += "c";
        Tween::After(0, Write("d"));
        // Begin runs what is due right now, inside the callback: e is written and x is already 5
        // on the next line. The After above it, without Begin, waits for the next step.
        Sequence(box).Call(Write("e")).Append(Tween::MoveX(box, 5, 0)).CallAt(0.1, Write("f")).Begin();
        written += Position().x == 5 ? "g" : "?";
    });
    EXPECT_EQ(Step(0.1), "ceg");
    EXPECT_EQ(Step(0.1), "df");
}

TEST_F(TweenTest, KillsInThreeWays) {
    const auto start = [&] {
        box.Rect().SetPosition({});
        written.clear();
        Sequence(box)
            .SetId("opening")
            .Append(Tween::MoveX(box, 10, 1).OnEnd(Write("a")))
            .Call(Write("b"))
            .Append(Tween::MoveBy(box, {0, 5}, 1).SetEase(Ease::Linear).SetLoops(2))
            .OnEnd(Write("c"));
        Step(0);
        // Not the fixture's Step, so that a and b stay in the string for the checks after each
        // kill.
        Tween::Step(1.5);
        EXPECT_NEAR(Tween::TimeLeft("opening"), 1.5, 1e-6);
    };
    start();
    Tween::Kill("opening");
    EXPECT_EQ(written, "ab");
    // Leaves the box where it was, halfway through the first of the two rounds of 5.
    ExpectAt({10, 2.5f});
    EXPECT_FALSE(Tween::IsRunning("opening"));
    EXPECT_EQ(Tween::TimeLeft("opening"), 0);

    start();
    Tween::Kill("opening", TweenEnd::Finish);
    // The end values are set, but the OnEnd with c is not called. The height is 5 and not 10,
    // because each round starts anew.
    EXPECT_EQ(written, "ab");
    EXPECT_EQ(Position().y, 5);

    start();
    Tween::Kill("opening", TweenEnd::FinishAndCall);
    EXPECT_EQ(written, "abc");
    EXPECT_EQ(Tween::Count(), 0);

    // Before its first step it is already there to be killed, and what it moves is an id as well.
    Tween::MoveX(box, 99, 1).OnEnd(Write("d"));
    EXPECT_TRUE(Tween::IsRunning(box));
    Tween::Kill(box, TweenEnd::FinishAndCall);
    // The string still holds abc from the kill before; only d is new.
    EXPECT_EQ(written, "abcd");
    EXPECT_EQ(Position().x, 99);

    // A part alone; the rest goes on.
    Sequence(box).Append(Tween::MoveX(box, 0, 1).SetId("part")).Call(Write("e"));
    Step(0.5);
    Tween::Kill("part");
    // The killed part keeps its time in the sequence, and e still comes when a whole second has
    // passed.
    EXPECT_EQ(Step(0.5), "e");
    // The box stays where the kill left it, about a quarter of 99, and is not set to 0.
    EXPECT_GT(Position().x, 1);
}

// What a callback kills or destroys does not run later in the same step, and it may end whatever calls it.
TEST_F(TweenTest, CallbacksMayEndAnything) {
    Object& other = Object::Create("other");
    Sequence sequence(box);
    // Comes at 0.1 in the same long step that would reach 0.2, so none of the three things set up
    // for that time may happen any more.
    sequence.SetId("all").CallAt(0.1, [&] {
        written += "a";
        Tween::Kill("victim");
        other.Destroy();
    });
    Tween::After(0.2, Write("no")).SetId("victim");
    Tween::After(other, 0.2, Write("no"));
    Tween::MoveX(other, 50, 0.05).SetDelay(0.2);
    sequence.CallAt(0.3, [&] {
        written += "b";
        // Finishes the sequence from inside one of its own calls. The call still due, d, and then
        // OnEnd with e run before Kill returns, so c comes last.
        Tween::Kill("all", TweenEnd::FinishAndCall);
        written += "c";
    });
    sequence.CallAt(0.4, Write("d"));
    sequence.OnEnd([&] {
        // In OnEnd the id is already free again, and a new tween may take it without being caught
        // by the kill in progress.
        written += Tween::IsRunning("all") ? "?" : "e";
        Tween::After(0.1, Write("f")).SetId("all");
    });
    EXPECT_EQ(Step(1), "abdec");
    EXPECT_EQ(other.Rect().Position().x, 0);
    EXPECT_EQ(Step(1), "f");

    // From within its own function.
    Tween ticking;
    // Declared before it is assigned because its own function refers to it. It would tick ten
    // times in this second, but ends itself at the third.
    ticking = Tween::After(0.1, [&] {
                  written += "t";
                  if (written.size() == 3) ticking.Kill();
              }).SetLoops(-1);
    EXPECT_EQ(Step(1), "ttt");
    for (const TweenEnd end : {TweenEnd::Leave, TweenEnd::Finish, TweenEnd::FinishAndCall}) {
        float last = 0;
        const auto set = [&](float now) {
            last = now;
            Tween::Kill("v", end);
        };
        const Tween value = Tween::Value(
                                box, [] { return 0.0f; }, set, 10, 1)
                                .SetId("v");
        Step(0.5);
        // 7.5 is three quarters of 10. The setter kills its own tween, and even the two ways that
        // finish must not call it again with 10.
        EXPECT_EQ(last, 7.5f);
        EXPECT_FALSE(value.IsRunning());
    }
}

TEST_F(TweenTest, DiesSilentlyWithItsOwner) {
    Object& owner = Object::Create("owner");
    // The callbacks hold copies of this pointer, so its use count tells whether they have been
    // released and its value whether one has run.
    auto held = std::make_shared<int>(0);
    Sequence(owner).Append(Tween::MoveX(box, 100, 1)).Call([held] { ++*held; });
    Tween::After(owner, 0.5, [held] { ++*held; }).SetId("timer");
    // Moves the box but belongs to the owner, so it has to end when the owner does.
    Tween::Shake(box, 1, {.strength = 90}).SetOwner(owner);
    Tween::MoveY(owner, 100, 5).OnEnd([held] { ++*held; });
    Step(0.1);
    const float x = Position().x;
    box.SetActive(false);  // inactive ones are moved all the same
    Step(0.1);
    EXPECT_NE(Position().x, x);

    owner.Destroy();
    EXPECT_FALSE(Tween::IsRunning("timer"));
    EXPECT_EQ(Tween::Count(), 0);
    const float stopped = Position().x;
    Step(2);
    EXPECT_EQ(*held, 0);
    EXPECT_EQ(held.use_count(), 1);
    EXPECT_EQ(Position().y, 0);  // the shake took its offset back
    // The motion stopped at 0.2 of its second: 100 * (1 - 0.8 * 0.8) = 36.
    EXPECT_NEAR(Position().x, 36, 0.1f) << stopped;

    // A target that is gone ends its own motion only.
    Sequence(box).Append(Tween::MoveX(owner, 1, 0.1)).Call(Write("goes on"));
    EXPECT_EQ(Step(0.1), "goes on");
}

// Steps from tile to tile keep the pace of the clock, whatever the frames are.
TEST_F(TweenTest, HandsTheOvershootOn) {
    int steps = 0;
    std::function<void()> walk = [&] {
        ++steps;
        // The next motion starts as far in as the last one ended too early within the step. The
        // first call comes from outside any step, where the overshoot is 0.
        Tween::MoveBy(box, {64, 0}, 0.15).SetEase(Ease::Linear).OnEnd(walk).BeginAt(Tween::Overshoot());
    };
    walk();
    double time = 0;
    // The frame of 0.4 goes from 0.146 to 0.546 and so passes three ends, at 0.15, 0.3 and 0.45.
    // All frames together make 0.764, or five full motions and a sixth begun.
    for (const double frame : {0.016, 0.1, 0.03, 0.4, 0.017, 0.2, 0.001}) {
        Step(frame);
        time += frame;
        EXPECT_NEAR(Position().x, 64 * time / 0.15, 0.01);
    }
    EXPECT_EQ(steps, 6);
    EXPECT_EQ(Tween::Overshoot(), 0);
}

TEST_F(TweenTest, GrowsWhileItRuns) {
    Sequence inner;
    inner.CallAt(0.1, Write("a"));
    Sequence outer;
    outer.Append(inner).Call(Write("z"));
    Step(0.05);
    // Added in reverse and while running, but still called by time. The place of z was fixed at
    // 0.1 when the inner sequence was appended, so it comes before b and c.
    inner.CallAt(0.3, Write("c")).CallAt(0.2, Write("b"));
    EXPECT_EQ(Step(1), "azbc");

    Sequence over(box);
    // An empty sequence ends in its first step.
    Step(0.1);
    over.Call(Write("never"));  // it has ended, and takes what it is given with it
    EXPECT_EQ(Step(1), "");
    EXPECT_EQ(Tween::Count(), 0);
}

TEST_F(TweenTest, TakesItsPlaceInTheFrame) {
    int frames = 0;
    Tween::After(0.3, [&] { written += std::to_string(frames); });
    Tween::MoveX(box, 30, 0.3).SetEase(Ease::Linear);
    // The callback reads this same counter, so the 3 below means it ran inside the third frame.
    // The position shows that each frame's time counts in that very frame.
    for (frames = 1; frames <= 4; frames++) {
        FrameLoop::RunFrame(0.1);
        EXPECT_NEAR(Position().x, std::min(frames, 3) * 10, 0.01f);
    }
    EXPECT_EQ(written, "3");
}

TEST(EaseTest, BeginsAndEndsExactly) {
    // Relies on OutBounce being the last value and on the numbers having no gaps; an ease placed
    // after it would go untested.
    for (int ease = 0; ease <= static_cast<int>(Ease::OutBounce); ease++) {
        EXPECT_NEAR(Eased(static_cast<Ease>(ease), 0), 0, 1e-5f) << ease;
        EXPECT_NEAR(Eased(static_cast<Ease>(ease), 1), 1, 1e-5f) << ease;
        float last = 0;
        for (float t = 0; t <= 1; t += 0.01f) {
            const float now = Eased(static_cast<Ease>(ease), t);
            EXPECT_LT(std::abs(now - last), 0.2f) << ease;  // no jump on the way
            last = now;
        }
    }
}
