#include <gtest/gtest.h>

#include "engine/app/FramePacer.h"

// A display shows a frame for a whole number of its own pictures; where the target doesn't fit, the display decides.
TEST(FramePacerTest, RatesThatTheDisplayShowsEvenly) {
    const struct {
        int target;
        double display, rate;
    } cases[] = {{40, 0, 40},   {60, 60, 60},  {60, 59, 59},   {40, 60, 60},  {40, 120, 40}, {60, 120, 60},
                 {60, 144, 48}, {40, 144, 48}, {40, 75, 37.5}, {60, 50, 50},  {60, 240, 60}, {40, 240, 40},
                 {60, 30, 30},  {60, 165, 55}, {60, 75, 75},   {60, 85, 42.5}};
    for (const auto& one : cases)
        EXPECT_DOUBLE_EQ(FramePacer::RateFor(one.target, one.display), one.rate) << one.target << " at " << one.display;
}
