/*
 * Checks how a scroll position follows a finger, glides on after the release and comes to rest.
 * Flung plays a short drag step by step, and the tests then run time on in frames, through Wait or
 * a loop of their own. Hold, Follow and LetGo bring in the finger, and Step lets time pass.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "engine/interface/Glide.h"

namespace {

// A finger moves up for a tenth of a second at 2,000 units a second and lets go.
Glide Flung(double frame, double position, double direction = 1) {
    Glide glide;
    glide.SetRange(10000, 800);
    glide.JumpTo(position);
    double point = 0;
    glide.Hold(point);
    // Stopping half a frame early keeps rounding from adding a step: 4 steps at 40 frames a
    // second, 24 at 240, and 200 units of travel either way.
    for (double at = 0; at < 0.1 - frame / 2; at += frame) {
        point -= direction * 2000 * frame;
        glide.Follow(point);
        glide.Step(frame);
    }
    glide.LetGo();
    return glide;
}

void Wait(Glide& glide, double frame, double seconds) {
    for (double at = 0; at < seconds; at += frame) glide.Step(frame);
}

}  // namespace

TEST(GlideTest, GoesEquallyFarAtAnyFrameRate) {
    for (const double rate : {40, 60, 120, 240}) {
        Glide glide = Flung(1 / rate, 1000);
        EXPECT_NEAR(glide.Position(), 1200, 1);
        Wait(glide, 1 / rate, 4);
        EXPECT_FALSE(glide.IsMoving());
        EXPECT_NEAR(glide.Position(), 2100, 60) << rate;
    }
}

TEST(GlideTest, RestsWhereAFingerStoppedIt) {
    Glide glide = Flung(1 / 60.0, 1000);
    Wait(glide, 1 / 60.0, 0.2);
    const double caught = glide.Position();
    glide.Hold(300);
    Wait(glide, 1 / 60.0, 0.3);
    EXPECT_NEAR(glide.Position(), caught, 0.01);
    glide.LetGo();
    EXPECT_FALSE(glide.IsMoving());
}

TEST(GlideTest, SwingsPastAnEndAndComesBack) {
    Glide glide = Flung(1 / 60.0, 300, -1);
    double farthest = 0;
    for (int i = 0; i < 240; ++i) {
        glide.Step(1 / 60.0);
        farthest = std::min(farthest, glide.Position());
    }
    EXPECT_LT(farthest, -20);
    EXPECT_GT(farthest, -120);
    EXPECT_EQ(glide.Position(), 0);
    EXPECT_FALSE(glide.IsMoving());

    // Pulled beyond the end and caught again, it doesn't jump.
    glide.Hold(0);
    glide.Follow(600);
    glide.Step(0.02);
    // Following the finger one to one would give -600, so these bounds ask for a pull that meets
    // resistance.
    const double pulled = glide.Position();
    EXPECT_LT(pulled, -100);
    EXPECT_GT(pulled, -400);
    glide.LetGo();
    glide.Hold(50);
    glide.Step(0.02);
    EXPECT_NEAR(glide.Position(), pulled, 0.5);
}
