/*
 * Runs work on other threads and checks that its answers come back on the main thread, and only
 * when Deliver is called there. Owners that have ended, a shutdown and scripted runs change which
 * answers come and when. The tests move time and delivery on by Frame or DeliverAll, and each of
 * them ends with a shutdown, so that no work is carried over into the next.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <numeric>
#include <stdexcept>
#include <string>
#include <thread>
#include <vector>

#include "engine/core/Background.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"

using namespace std::chrono_literals;

namespace {

// Opens SetEnded to the tests, so that they can end an owner without destroying it.
class Owner : public Handled {
  public:
    using Handled::SetEnded;
};

void Frame() {
    // Time has to move first: in a scripted run a delivery without it brings nothing.
    Time::Advance(0.1);
    Background::Deliver();
}

void DeliverAll() {
    while (!Background::IsIdle()) {
        Frame();
        // Leaves the workers some time instead of spinning.
        std::this_thread::sleep_for(100us);
    }
}

}  // namespace

class BackgroundTest : public testing::Test {
  protected:
    void SetUp() override { Time::Reset(); }
    void TearDown() override {
        Background::Shutdown();
        Background::SetScripted(false);
    }
};

TEST_F(BackgroundTest, AnswersOnceOnTheMainThreadAlsoAfterAFailure) {
    const std::thread::id main = std::this_thread::get_id();
    LogCapture log;
    std::vector<int> answers;
    // Gives -1 if the work were done on the main thread, so the expected 1 also proves that it
    // wasn't.
    Background::Run([&] { return std::this_thread::get_id() == main ? -1 : 1; },
                    [&](int result) {
                        EXPECT_EQ(std::this_thread::get_id(), main);
                        answers.push_back(result);
                    });
    // Work that throws still answers, with a result of 0, which makes 10 here.
    Background::Run([]() -> int { throw std::runtime_error("disk full"); },
                    [&](int result) { answers.push_back(10 + result); });
    Background::Run([] {}, [&] { answers.push_back(20); });
    // Long enough for the work to be done, but nothing may arrive before a delivery.
    std::this_thread::sleep_for(5ms);
    EXPECT_TRUE(answers.empty());
    DeliverAll();
    // The order in which the work finishes isn't fixed.
    std::ranges::sort(answers);
    EXPECT_EQ(answers, (std::vector{1, 10, 20}));
    EXPECT_EQ(log.Count(Log::Level::Error), 1);
    EXPECT_TRUE(log.Contains("disk full"));
}

TEST_F(BackgroundTest, DropsAnswersOfOwnersThatHaveEnded) {
    int answers = 0;
    Owner lives, ends;
    {
        Owner gone;
        // All three ask, but one is destroyed before the delivery and one is marked as ended, so a
        // single 1 is added.
        for (Owner* owner : {&lives, &ends, &gone})
            Background::RunFor(
                *owner, [] { return 1; }, [&](int one) { answers += one; });
    }
    ends.SetEnded(true);
    DeliverAll();
    EXPECT_EQ(answers, 1);
}

// Each frame waits for what earlier ones asked for, in the order of the requests, however long each takes.
TEST_F(BackgroundTest, ScriptedRunsAreRepeatable) {
    Background::SetScripted(true);
    std::string order;
    const auto ask = [&](char name, std::chrono::microseconds length) {
        Background::Run([length] { std::this_thread::sleep_for(length); }, [&order, name] { order += name; });
    };
    // The first request takes longest and must still be answered first.
    ask('a', 5ms);
    ask('b', 0ms);
    Background::Run([] {},
                    [&] {
                        order += 'c';
                        // Asked for during a delivery, so it belongs to the next frame and comes
                        // after 'd'.
                        ask('e', 0ms);
                    });
    ask('d', 2ms);
    // No time has passed since the requests, so none is due yet.
    Background::Deliver();
    EXPECT_EQ(order, "");
    Frame();
    EXPECT_EQ(order, "abcd");
    Frame();
    EXPECT_EQ(order, "abcde");
    EXPECT_TRUE(Background::IsIdle());
}

TEST_F(BackgroundTest, SpreadsWorkAndReportsItsFailure) {
    std::vector<int> done(1000, 0);
    Background::ForEach(1000, [&](int i) { done[static_cast<size_t>(i)] += i; });
    // The sum of 0 to 999, which is 499500. An index left out or done twice would change it,
    // except for 0.
    EXPECT_EQ(std::accumulate(done.begin(), done.end(), 0), 999 * 500);

    // From inside the pool too, even when all its threads do the same.
    std::atomic<int> count = 0;
    // 50 * 20 = 1000. If ForEach only waited for free threads, the pool could block itself here.
    for (int i = 0; i < 50; i++) Background::Run([&] { Background::ForEach(20, [&](int) { ++count; }); }, [] {});
    DeliverAll();
    EXPECT_EQ(count, 1000);

    // A failure in the work is thrown again where ForEach was called.
    EXPECT_THROW(Background::ForEach(10,
                                     [](int i) {
                                         if (i == 7) throw std::runtime_error("seven");
                                     }),
                 std::runtime_error);
}

TEST_F(BackgroundTest, ABatchGoesOnByItselfAndCanBeFinishedWithoutWorkers) {
    std::atomic<int> count = 0;
    // Starts when it is made. Nobody calls Finish, so the workers alone bring it to the end.
    const Background::Batch alone(100, [&](int) { ++count; });
    while (!alone.IsDone()) std::this_thread::yield();
    EXPECT_EQ(count, 100);

    const Background::Batch orphan(100, [&](int) { ++count; });
    Background::Shutdown();
    // The workers are gone, so the caller does what they have left over. Exactly 200 means that
    // nothing is done twice.
    orphan.Finish();
    EXPECT_EQ(count, 200);
}

TEST_F(BackgroundTest, ShutdownDropsWhatHasNotBeenTaken) {
    auto held = std::make_shared<int>(0);
    for (int i = 0; i < 100; i++) Background::Run([held] { std::this_thread::sleep_for(50us); }, [held] { ++*held; });
    Background::Shutdown();
    Background::Deliver();
    EXPECT_EQ(*held, 0);
    // The dropped requests must also let go of what they captured, which leaves only this pointer.
    EXPECT_EQ(held.use_count(), 1);
    // New work is accepted after a shutdown.
    Background::Run([] {}, [held] { ++*held; });
    DeliverAll();
    EXPECT_EQ(*held, 1);
}

TEST_F(BackgroundTest, ASeededRunRollsTheSameWhicheverThreadWorks) {
    const auto roll = [](int busyThreads) {
        Random::SeedAll(5);
        std::vector<uint32_t> rolls(40);
        Background::ForEach(40, [&](int i) {
            // Slows down a part of the indices, none for 0 and three out of four for 3, so that
            // the work is spread differently over the threads.
            if (i % 4 < busyThreads) std::this_thread::sleep_for(100us);
            rolls[i] = Random::Fresh().Next();
        });
        for (int i = 0; i < 10; ++i) {
            Background::Run([] { return Random::Fresh().Next(); }, [&](uint32_t rolled) { rolls.push_back(rolled); });
        }
        Background::SetScripted(true);
        DeliverAll();
        // The main thread's next roll must agree as well, after 40 from ForEach and 10 from Run.
        rolls.push_back(Random::Fresh().Next());
        return rolls;
    };
    EXPECT_EQ(roll(0), roll(3));
}
