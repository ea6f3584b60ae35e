/*
 * Runs coroutines frame by frame and records in one string what they do, so each check shows both
 * what ran and when. A started routine runs at once up to its first wait; after that each frame
 * moves the time on, takes the main step and then the step at its end. The tests cover the waits,
 * awaiting and failing routines, replacement under a name, and the release of what a routine holds
 * once it or its owner has ended.
 */
#include <gtest/gtest.h>

#include <stdexcept>
#include <string>

#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"

namespace {

// Lets the tests end an owner directly.
class RoutineOwner : public Handled {
  public:
    using Handled::SetEnded;
};

}  // namespace

// Time and Routines are shared by the whole program, so both are reset before and after each test;
// a routine left waiting would otherwise write into a fixture that is gone.
class RoutineTest : public testing::Test {
  protected:
    void SetUp() override {
        Time::Reset();
        Routines::Reset();
    }
    void TearDown() override {
        Routines::Reset();
        Time::Reset();
    }

    // What was written during one frame; "|" parts its main step from its end.
    std::string Frame(double seconds = 0.1) {
        written.clear();
        // The time has to move before the step, which compares it with what the routines wait for.
        Time::Advance(seconds);
        Routines::Step();
        written += "|";
        Routines::StepEndOfFrame();
        return written;
    }

    std::string written;
};

TEST_F(RoutineTest, WaitsForFramesTimeAndConditions) {
    bool open = false;
    // Each frame lasts 0.1 seconds. Frames(2) begun in the first frame ends in the third, and
    // Seconds(0.2) begun there ends in the fifth.
    Routines::Start([&]() -> Routine {
        written += "a";
        co_await NextFrame();
        written += "b";
        co_await Frames(2);
        written += "c";
        co_await Seconds(0.2);
        written += "d";
        co_await Until([&] { return open; });
        written += "e";
        // The condition already holds, so this wait takes no frame and "f" follows "e" directly.
        co_await Until([&] { return open; });
        written += "f";
        co_await EndOfFrame();
        written += "g";
        // Begun at the end of a frame, this waits for the end of the next one.
        co_await EndOfFrame();
        written += "h";
        co_await NextFrame();
        written += "i";
    });
    EXPECT_EQ(written, "a");
    EXPECT_EQ(Frame(), "b|");
    EXPECT_EQ(Frame(), "|");
    EXPECT_EQ(Frame(), "c|");
    EXPECT_EQ(Frame(), "|");
    EXPECT_EQ(Frame(), "d|");
    EXPECT_EQ(Frame(), "|");
    open = true;
    EXPECT_EQ(Frame(), "ef|g");
    EXPECT_EQ(Frame(), "|h");
    EXPECT_EQ(Frame(), "i|");
    EXPECT_EQ(Routines::Count(), 0);
}

TEST_F(RoutineTest, StepsNoneTwiceInAFrame) {
    const auto twoSteps = [this](char name) {
        Routines::Start([this, name]() -> Routine {
            written += name;
            // Due at once by the clock, yet it still waits for a later frame.
            co_await Seconds(0);
            written += name;
        });
    };
    Time::Advance(0.1);
    twoSteps('a');  // as from an update
    // The routine was started after the time moved and before the step of the same frame, so this
    // step has to pass it over.
    Routines::Step();
    EXPECT_EQ(written, "a");
    Routines::Start([&]() -> Routine {
        co_await NextFrame();
        // Starts a routine from within a step: its first letter is written in that step, its
        // second one frame later.
        twoSteps('b');
    });
    EXPECT_EQ(Frame(), "ab|");
    EXPECT_EQ(Frame(), "b|");
}

TEST_F(RoutineTest, AwaitsOthersAndTheirFailures) {
    // The routines are members and reach written through this object, so it has to outlive them.
    struct Parts {
        std::string& written;
        Routine Load(int depth) {
            written += std::to_string(depth);
            // Runs down to depth 0 without a wait, hence "210" at the start. On the way back each
            // level waits one frame of its own, which gives 0, 1 and 2 in three frames.
            if (depth > 0) co_await Load(depth - 1);
            co_await NextFrame();
            written += std::to_string(depth);
        }
        Routine Fail() {
            co_await NextFrame();
            throw std::runtime_error("no such file");
        }
        Routine Run() {
            co_await Load(2);
            try {
                // The exception thrown a frame later, inside the awaited routine, arrives here as
                // from a plain call.
                co_await Fail();
            } catch (const std::exception&) {
                written += "caught";
            }
            // Not caught this time, so it ends the whole routine and is logged once, under the
            // name given at the start.
            co_await Fail();
            written += "never";
        }
    };
    Parts parts{written};
    LogCapture log;
    const RoutineHandle handle = Routines::Start(parts.Run(), "loading");
    EXPECT_EQ(written, "210");
    EXPECT_EQ(Frame(), "0|");
    EXPECT_EQ(Frame(), "1|");
    EXPECT_EQ(Frame(), "2|");
    EXPECT_EQ(Frame(), "caught|");
    EXPECT_TRUE(handle.IsRunning());
    EXPECT_EQ(log.Count(Log::Level::Error), 0);
    EXPECT_EQ(Frame(), "|");
    EXPECT_FALSE(handle.IsRunning());
    EXPECT_EQ(log.Count(Log::Level::Error), 1);
    EXPECT_TRUE(log.Contains("loading ended: no such file"));
}

TEST_F(RoutineTest, AStartUnderANameStopsTheEarlierOne) {
    RoutineOwner owner, other;
    const auto start = [&](Handled& of, char name) {
        return Routines::StartFor(
            &of,
            [this, name]() -> Routine {
                for (;;) {
                    written += name;
                    co_await NextFrame();
                }
            },
            "opening");
    };
    const RoutineHandle first = start(owner, 'a');
    // The same name under another owner is independent, so "b" goes on while "c" replaces "a".
    start(other, 'b');
    start(owner, 'c');
    EXPECT_FALSE(first.IsRunning());
    EXPECT_EQ(Frame(), "bc|");

    // Also when the earlier one starts it itself: what it still does in this step is done.
    int rounds = 0;
    // A std::function, so that the routine can name itself to be started again.
    std::function<Routine()> again = [&]() -> Routine {
        const int round = rounds++;
        co_await NextFrame();
        // Round 1 begins here and waits. Round 0 is stopped by that, but runs on to its next wait,
        // so "0" is written and "end0" is not.
        if (round == 0) Routines::StartFor(&owner, again, "opening");
        written += std::to_string(round);
        co_await NextFrame();
        written += "end" + std::to_string(round);
    };
    Routines::StartFor(&owner, again, "opening");
    EXPECT_EQ(Frame(), "b0|");
    EXPECT_EQ(Frame(), "b1|");
    EXPECT_EQ(Frame(), "bend1|");
}

// Whatever a routine holds is freed exactly once, whether it ends, is stopped while it waits, or stops itself, and a
// started function keeps what it has captured for as long as the routine runs.
TEST_F(RoutineTest, FreesWhatItHoldsOnce) {
    // The ways to end: running out, a stop between frames, a stop from its own code, a stop inside
    // the condition of a wait, and the end of the owner.
    enum class End { ByItself, Stopped, FromInside, InATest, OwnerEnded };
    for (const End end : {End::ByItself, End::Stopped, End::FromInside, End::InATest, End::OwnerEnded}) {
        auto held = std::make_shared<std::string>("long enough not to be kept in place");
        RoutineOwner owner;
        RoutineHandle handle;
        const auto inner = [](std::shared_ptr<std::string> text) -> Routine {
            co_await NextFrame();
            EXPECT_EQ(text->size(), 35u);
            co_await NextFrame();
        };
        // The lambda refers to handle, which is set when StartFor returns. That is early enough,
        // as inner waits for a frame before the lambda uses it.
        handle = Routines::StartFor(
            &owner,
            [held, inner, end, &handle]() -> Routine {
                const std::shared_ptr<std::string> local = held;
                co_await inner(local);
                if (end == End::FromInside) handle.Stop();
                // The comma stops the routine and then reports the condition as met, so the stop
                // comes in the middle of the check.
                if (end == End::InATest) co_await Until([&handle] { return handle.Stop(), true; });
                // Gives a stopped routine a wait at which it can be dropped; without it, it would
                // run out by itself.
                if (end != End::ByItself) co_await NextFrame();
            },
            "");
        // At least four owners: held, the copy in the started lambda, local, and the parameter of
        // inner.
        EXPECT_GE(held.use_count(), 4);
        Frame();
        if (end == End::Stopped) handle.Stop();
        if (end == End::OwnerEnded) {
            owner.SetEnded(true);
            // The handle reports the end at once, even before StopEnded has cleared anything away.
            EXPECT_FALSE(handle.IsRunning());
            Routines::StopEnded();
        }
        Frame();
        EXPECT_FALSE(handle.IsRunning()) << static_cast<int>(end);
        Frame();
        // Just held is left. A higher count would be a leak, and a copy freed twice would bring it
        // too low.
        EXPECT_EQ(held.use_count(), 1) << static_cast<int>(end);
    }
}

TEST_F(RoutineTest, BeginsNothingForAnOwnerThatHasEnded) {
    RoutineOwner owner;
    Routines::StartFor(
        &owner,
        [this]() -> Routine {
            co_await NextFrame();
            written += "a";
        },
        "");
    // StopEnded is not called here, so the frame below has to drop the waiting routine by itself.
    owner.SetEnded(true);
    const RoutineHandle late = Routines::StartFor(
        &owner,
        [this]() -> Routine {
            written += "b";
            co_return;
        },
        "");
    EXPECT_EQ(Frame(), "|");
    EXPECT_FALSE(late.IsRunning());
    EXPECT_EQ(Routines::Count(), 0);
}
