/*
 * Checks that a link nobody has filled can still be called and is listed as unfilled, and that
 * filling it hands back the earlier functions so they can be restored.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <string>

#include "game/core/UpwardLink.h"

namespace {

struct Doorbell {
    UpwardCall<std::string(int times)> ring;
    UpwardCall<void()> paint;
    static UpwardLink<Doorbell> link;
};
inline UpwardLink<Doorbell> Doorbell::link{"Doorbell"};

bool IsMissed(std::string_view name) {
    return std::ranges::count(UnfilledLinks::Names(), name) > 0;
}

}  // namespace

TEST(UpwardLinkTest, AnswersNothingAndIsMissedUntilSomebodyFillsIt) {
    EXPECT_TRUE(IsMissed("Doorbell"));
    EXPECT_EQ(Doorbell::link->ring(3), "");
    Doorbell::link->paint();

    // Fill returns what the link held before. The link is static, so putting that back at the end
    // keeps these lambdas from outliving the test.
    const Doorbell before =
        Doorbell::link.Fill({.ring = [](int times) { return std::string(times, '!'); }, .paint = [] {}});
    EXPECT_FALSE(IsMissed("Doorbell"));
    EXPECT_EQ(Doorbell::link->ring(3), "!!!");

    Doorbell::link.Fill(before);
    EXPECT_EQ(Doorbell::link->ring(3), "");
}
