/*
 * Pins the numbers that given seeds produce, checks the limits and evenness of ranges, and repeats
 * a seeded run. SeedAll has to come first in such a run, since the generators handed out
 * afterwards depend on it. Drawing for presentation or working on another thread must not shift
 * the numbers that the rest gets.
 */
#include <gtest/gtest.h>

#include <array>
#include <limits>
#include <thread>
#include <vector>

#include "engine/core/Random.h"

// Saved games keep only seeds: should this test fail, restore the generator and leave the numbers.
TEST(RandomTest, TheSequenceOfASeedNeverChanges) {
    Random random(12345);
    std::vector<int32_t> draws;
    for (int i = 0; i < 6; ++i) draws.push_back(random.Int(0, 1000));
    EXPECT_EQ(draws, (std::vector<int32_t>{877, 770, 320, 557, 164, 900}));
    Random negative(-1);
    EXPECT_EQ(negative.Next(), 1895875079u);
    EXPECT_FLOAT_EQ(negative.Float(-1, 1), -0.468152f);
}

TEST(RandomTest, RangesAreHalfOpenAndEven) {
    Random random(7);
    // One counter for each of the six values -2 to 3, so a value v is counted at v + 2. An even
    // spread of 60000 draws puts about 10000 in each.
    std::array<int, 6> counts{};
    for (int i = 0; i < 60000; ++i) {
        const int32_t value = random.Int(-2, 4);
        ASSERT_GE(value, -2);
        ASSERT_LT(value, 4);
        ++counts[value + 2];
    }
    for (const int count : counts) EXPECT_NEAR(count, 10000, 500);

    // An empty or reversed range gives its lower limit.
    EXPECT_EQ(random.Int(5, 5), 5);
    EXPECT_EQ(random.Int(5, 3), 5);
    bool isBelow = false;
    bool isAbove = false;
    for (int i = 0; i < 100; ++i) {
        // The width of this range, 2^32 - 1, does not fit in int32_t. Draws near both ends show
        // that it is covered regardless.
        const int32_t value = random.Int(std::numeric_limits<int32_t>::min(), std::numeric_limits<int32_t>::max());
        isBelow |= value < -1000000000;
        isAbove |= value > 1000000000;
        const float part = random.Float(0.9f, 1.2f);
        ASSERT_GE(part, 0.9f);
        // Unlike for integers, the upper limit is allowed here.
        ASSERT_LE(part, 1.2f);
    }
    EXPECT_TRUE(isBelow && isAbove);
}

TEST(RandomTest, AFreshGeneratorDiffersFromTheLast) {
    EXPECT_NE(Random::Fresh().Next(), Random::Fresh().Next());
}

TEST(RandomTest, ASeededRunRepeatsItself) {
    const auto run = [](int shown, bool isWorkLate) {
        Random::SeedAll(99);
        // Takes a different number of presentation draws in each run; the Rules draw below must
        // not notice.
        for (int i = 0; i < shown; ++i) Random::Presentation().Next();
        std::vector<uint32_t> draws = {Random::Rules().Next()};
        // Work on other threads gets its numbers whenever it runs, and takes none from the main thread.
        uint32_t worked = 0;
        const auto work = [&worked] {
            // Joined at once, so worked is written before it is read and the thread can't outlast
            // the reference.
            std::thread([&worked] {
                const Random::WorkScope scope(3);
                // Drops the first generator of the scope, so the second one has to repeat as well.
                Random::Fresh();
                worked = Random::Fresh().Next();
            }).join();
        };
        if (!isWorkLate) work();
        draws.push_back(Random::Fresh().Next());
        if (isWorkLate) work();
        // Added at the same place in both runs, whenever the work was done, so that the lists can
        // be compared.
        draws.push_back(worked);
        std::array<uint8_t, 4> bytes{};
        // After SeedAll even these bytes repeat.
        Random::Secure(bytes);
        draws.insert(draws.end(), bytes.begin(), bytes.end());
        return draws;
    };
    EXPECT_EQ(run(0, false), run(5, true));
}
