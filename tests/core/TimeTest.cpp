#include <gtest/gtest.h>

#include "engine/core/Time.h"

class TimeTest : public testing::Test {
  protected:
    void SetUp() override { Time::Reset(); }
    void TearDown() override { Time::Reset(); }
};

TEST_F(TimeTest, LongFramesAndLoadsSkipNothing) {
    Time::Advance(3);
    EXPECT_FLOAT_EQ(Time::Delta(), 0.1f);
    Time::Advance(-1);
    EXPECT_FLOAT_EQ(Time::Delta(), 0);

    Time::ForgiveNextFrame();
    Time::Advance(3);
    EXPECT_FLOAT_EQ(Time::Delta(), 1 / 60.0f);
    Time::Advance(0.05);
    EXPECT_FLOAT_EQ(Time::Delta(), 0.05f);
    EXPECT_EQ(Time::Frame(), 4);
    EXPECT_DOUBLE_EQ(Time::Now(), 0.1 + 1 / 60.0 + 0.05);
}

// A second has its 50 fixed steps and as many ticks as the target rate, however long its frames are; frames that only
// tremble around the target rate get one tick each.
TEST_F(TimeTest, CountsTicksAndFixedSteps) {
    for (const double rate : {60.0, 40.0, 144.0, 59.94, 25.0}) {
        Time::Reset();
        Time::SetTargetRate(40);
        int ticks = 0, steps = 0;
        for (int i = 0; i < static_cast<int>(rate * 10); i++) {
            Time::Advance(1 / rate);
            ticks += Time::TargetTicks();
            steps += Time::FixedSteps();
        }
        EXPECT_NEAR(ticks, 400, 1) << rate;
        EXPECT_NEAR(steps, 500, 1) << rate;
    }
    Time::Reset();
    for (const double difference : {0.0, 0.002, -0.003, 0.004, -0.002, -0.001}) {
        Time::Advance(1 / 60.0 + difference);
        EXPECT_EQ(Time::TargetTicks(), 1);
    }
}
