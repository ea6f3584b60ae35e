#include <gtest/gtest.h>

#include <algorithm>
#include <functional>
#include <utility>

#include "engine/graphics/Detail.h"

namespace {

constexpr double Wanted = 1.0 / 60;

struct Played {
    int changes = 0;
    float last = 1;
};

// Frames that take what `cost` says, given the share of the pixels that are drawn.
Played Play(Detail& detail, double minutes, const std::function<double(double)>& cost) {
    Played played{0, detail.Share()};
    for (double seconds = 0; seconds < minutes * 60;) {
        const double frame = std::max(cost(detail.Share() * detail.Share()), Wanted);
        detail.FrameTook(frame, Wanted);
        seconds += frame;
        played.changes += std::exchange(played.last, detail.Share()) != detail.Share();
    }
    return played;
}

TEST(DetailTest, SlowMachinesDrawLessAndSettle) {
    Detail detail;
    EXPECT_EQ(Play(detail, 5, [](double share) { return 0.004 + 0.010 * share; }).changes, 0);

    const auto slow = [](double share) { return 0.003 + 0.022 * share; };
    const Played start = Play(detail, 0.2, slow);
    EXPECT_EQ(start.changes, 1);
    EXPECT_LT(start.last, 1);
    // It is tried again now and then, less and less often.
    EXPECT_LE(Play(detail, 60, slow).changes, 24);

    EXPECT_EQ(Play(detail, 15, [](double share) { return 0.004 + 0.010 * share; }).last, 1);
}

TEST(DetailTest, VerySlowMachinesAreHelpedToo) {
    Detail detail;
    EXPECT_LT(Play(detail, 1, [](double share) { return 0.05 + 0.25 * share; }).last, 0.5);
}

TEST(DetailTest, OneUnluckyMomentDoesNotEndTheHelp) {
    Detail detail;
    double seconds = 0;
    const Played played = Play(detail, 1, [&seconds](double share) {
        const bool isUnlucky = seconds > 1.5 && seconds < 2.8;  // just when the first step down is judged
        const double frame = isUnlucky ? 0.06 : 0.003 + 0.025 * share;
        seconds += frame;
        return frame;
    });
    EXPECT_LT(played.last, 1);
}

TEST(DetailTest, StaysFineWhereSomethingElseTakesTheTime) {
    Detail detail;
    const Played played = Play(detail, 5, [](double) { return 0.04; });
    EXPECT_EQ(played.changes, 2);
    EXPECT_EQ(played.last, 1);
    // Nor does a map that takes a moment to load change anything.
    int frame = 0;
    EXPECT_EQ(Play(detail, 5, [&frame](double) { return ++frame % 200 == 0 ? 1.5 : 0.01; }).changes, 0);
}

}  // namespace
