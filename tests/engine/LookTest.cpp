/*
 * Draws small pictures with each kind of look and reads back pixels to check their effect. Every
 * test starts with a plain coloured background on a canvas, so what a look leaves transparent
 * shows as #406080. Looks are shared objects whose values are changed directly between frames.
 * Besides colours, the tests watch whether a frame is drawn at all and whether motion stays even
 * over a long time.
 */
#include <algorithm>
#include <bit>
#include <cstdlib>

#include "engine/app/FrameLoop.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/graphics/LookKind.h"
#include "tests/engine/Drawing.h"

namespace {

class LookTest : public Drawing {
  protected:
    void SetUp() override {
        Drawing::SetUp();
        canvas_ = &AddCanvas("canvas").Owner();
        AddBox(*canvas_, 0, 0, Width, Height, 0x406080);
    }
    // The sprite of 6 x 6 is shown at 60 x 60, so each of its pixels covers 10 x 10. The dots
    // leave the four corners empty.
    Image& AddCreature(float x) {
        Image& image =
            AddSprite(*canvas_, x, 10, MakeSprite({".rrrr.", "rggggr", "rgwwgr", "rgbbgr", "rggggr", ".rrrr."}));
        image.Rect().SetSize({60, 60});
        return image;
    }
    std::shared_ptr<Look> AddLook(Image& image, Look::Kind kind) {
        const auto look = std::make_shared<Look>(kind);
        image.SetLook(look);
        return look;
    }
    Object* canvas_ = nullptr;
};

TEST_F(LookTest, EveryKindBuildsAndStaysInsideThePicture) {
    AddCreature(0);
    Image& image = AddCreature(80);
    for (int i = 0; i < static_cast<int>(Look::Kind::Count); i++) {
        SCOPED_TRACE(i);
        const auto look = AddLook(image, static_cast<Look::Kind>(i));
        if (look->kind == Look::Kind::Dissolve || look->kind == Look::Kind::Burn) look->values[0] = 0.5f;
        LogCapture log;
        Draw();
        EXPECT_EQ(log.Count(Log::Level::Error), 0);
        // The picture at 0 has no look and serves as the measure for the one 80 further right. Of
        // 3600 pixels, more than 300 must differ for any kind but Plain.
        int others = 0;
        for (int x = 0; x < 60; x++)
            for (int y = 10; y < 70; y++) others += At(x, y) != At(x + 80, y) ? 1 : 0;
        if (look->kind == Look::Kind::Plain)
            EXPECT_EQ(others, 0);
        else
            EXPECT_GT(others, 300);
        EXPECT_EQ(At(81, 11), "#406080");  // the empty corners stay empty
        EXPECT_EQ(At(138, 68), "#406080");
    }
}

TEST_F(LookTest, NamesLeadToKinds) {
    EXPECT_EQ(Look::Named("Lightning"), Look::Kind::Lightning);
    EXPECT_EQ(Look::Named("skycloud"), Look::Kind::SkyCloud);
    // An unknown name gives the plain look instead of failing.
    EXPECT_EQ(Look::Named("no such look"), Look::Kind::Plain);
}

TEST_F(LookTest, SettingsShowInTheNextFrameAndStillLooksCostNone) {
    Image& image = AddCreature(0);
    Image& other = AddCreature(80);
    const auto ghost = AddLook(image, Look::Kind::Ghost);
    other.SetLook(ghost);
    ghost->values = {0, 0, 0, 0.5f, 1, 0.01f, 0};
    Draw();
    EXPECT_EQ(At(30, 13), "#406080");  // the lower half is gone, on both
    EXPECT_EQ(At(110, 13), "#406080");
    EXPECT_EQ(At(30, 65), "#ff0000");

    // Runs a frame and tells whether it had to be drawn.
    const auto draws = [] {
        FrameLoop::RunFrame(0.02);
        return Renderer::DrawFrame();
    };
    // The first call uses up changes still waiting to be shown; only the second tells whether a
    // still look costs a frame.
    draws();
    EXPECT_FALSE(draws());
    // Written straight into the shared look, without setting it on the images again; the change
    // must be noticed all the same.
    ghost->values[3] = 0;
    EXPECT_TRUE(draws());
    Draw();
    EXPECT_EQ(At(30, 13), "#ff0000");

    const auto plasma = AddLook(image, Look::Kind::Plasma);
    draws();
    const bool isShownAtOnce = draws();
    EXPECT_TRUE(draws() || isShownAtOnce);  // what moves gently is drawn in every second frame or so
    plasma->values[1] = 0;                  // stands still
    draws();
    EXPECT_FALSE(draws());
}

// A game can stay open for days. Grains come at random, so that nobody sees where they begin anew.
TEST_F(LookTest, MotionsRunAsEvenlyAfterTenDaysAsAtFirst) {
    constexpr double TenDays = 864'000, Frame = 1.0 / 60;
    Image& image = AddCreature(0);
    Time::Advance(0.043);
    for (int i = 0; i < static_cast<int>(Look::Kind::Count); i++) {
        const auto look = AddLook(image, static_cast<Look::Kind>(i));
        const LookKind& kind = LookKind::Of(look->kind);
        if (!look->IsMoving()) continue;
        SCOPED_TRACE(kind.name);
        for (double now = TenDays; now < TenDays + 1; now += Frame) {
            // As a float, 864000 seconds could only advance in steps of 1/16, coarser than a frame
            // of 1/60. The time must therefore be reduced before it becomes a float.
            const float step = LookKind::SecondsFor(*look, now + Frame) - LookKind::SecondsFor(*look, now);
            ASSERT_NEAR(step, Frame, 0.001);
        }
        if (look->kind == Look::Kind::Noise) continue;

        const Bitmap before = Draw();
        // The lowest bit set in speeds is the index of the value that holds the speed; a mask of 4
        // would lead to values[2]. A moving kind needs at least one bit there.
        const auto speed = static_cast<size_t>(std::countr_zero(kind.speeds));
        const double untilDrawn = 0.02;
        // One full cycle takes period / speed seconds, less what passes until the second drawing.
        // It is advanced in steps of 0.1 at most: 0.23 would be 0.1, 0.1 and 0.03.
        for (double left = kind.period / look->values[speed] - untilDrawn; left > 0; left -= 0.1)
            Time::Advance(std::min(left, 0.1));
        const Bitmap after = Draw();
        int others = 0;
        for (size_t at = 0; at < before.pixels.size(); ++at) {
            // Compares the three colour channels one by one. Small deviations are let through, and
            // up to 20 channels of the whole picture may be further off.
            for (int shift = 0; shift < 24; shift += 8) {
                const int difference = static_cast<int>(before.pixels[at] >> shift & 255) -
                                       static_cast<int>(after.pixels[at] >> shift & 255);
                others += std::abs(difference) > 24 ? 1 : 0;
            }
        }
        EXPECT_LE(others, 20);
    }
}

TEST_F(LookTest, BlendsInEveryMode) {
    Image& image = AddBox(*canvas_, 0, 0, 10, 10, 0x804020);
    const auto look = AddLook(image, Look::Kind::Blend);
    // Over 0x406080 the modes add, multiply, screen and subtract. For red, 0x80 and 0x40 give
    // 0xc0, 0x20, 0xa0 and, as 0x40 - 0x80 stops at zero, 0x00.
    const char* const results[] = {"#c0a0a0", "#201810", "#a08890", "#002060"};
    for (int mode = 0; mode < 4; mode++) {
        look->values[0] = static_cast<float>(mode);
        Draw();
        EXPECT_EQ(At(5, 5), results[mode]) << mode;
    }
    image.SetColor({1, 1, 1, 0.5f});
    look->values[0] = 0;
    Draw();
    // Half of white is added to each channel: 0x40 becomes 0xc0, 0x60 becomes 0xe0, and 0x80 stops
    // at 0xff.
    EXPECT_EQ(At(5, 5), "#c0e0ff");
}

}  // namespace
