/*
 * Draws labels and compares whole pictures or the amount and colour of lit pixels, to check text,
 * fonts, sharpness and the memory used for letters. AddLabel puts each label on a canvas of its
 * own, Look and Draw turn the world into pixels, and Renderer::DrawFrame tells whether a frame had
 * anything new to draw. The world and its level of detail are shared state, so tests clear or
 * reset them where a later picture depends on it.
 */
#include <algorithm>

#include "engine/app/FrameLoop.h"
#include "engine/core/Files.h"
#include "engine/graphics/Detail.h"
#include "engine/scene/View.h"
#include "engine/scene/World.h"
#include "engine/text/Label.h"
#include "tests/engine/Drawing.h"

namespace {

class LabelTest : public Drawing {
  protected:
    Label& AddLabel(std::string_view text, float fontSize = 20) {
        Object& object = Object::Create("label", &AddCanvas("canvas").Owner());
        object.Rect().Fill();
        Label& label = object.Add<Label>();
        label.SetText(text);
        label.SetFontSize(fontSize);
        return label;
    }
    // Pixels that are not black, and the brightest colour among them.
    struct Ink {
        int count = 0;
        uint32_t color = 0;
    };
    Ink Look() {
        Draw();
        Ink ink;
        for (const uint32_t pixel : picture_.pixels) {
            if ((pixel & 0xffffff) == 0) continue;
            ++ink.count;
            // Red is the lowest byte and green the next. Blue is left out of the comparison, so
            // pure blue pixels are counted but never win as the brightest.
            if ((pixel & 0xff) + (pixel >> 8 & 0xff) > (ink.color & 0xff) + (ink.color >> 8 & 0xff))
                ink.color = pixel & 0xffffff;
        }
        return ink;
    }
};

}  // namespace

TEST_F(LabelTest, ShowsItsLettersInItsColours) {
    Label& label = AddLabel("Hello");
    const Ink white = Look();
    EXPECT_GT(white.count, 150);
    EXPECT_EQ(white.color, 0xffffffu);
    label.SetColor({1, 0, 0, 1});
    EXPECT_EQ(Look().color, 0x0000ffu);
    label.SetText("<color=#00ff00>Hello</color>");
    // The markup replaces the label's red. Multiplied with it, green would come out black and no
    // ink would be left.
    EXPECT_EQ(Look().color, 0x00ff00u);
    label.SetVisibleLetters(2);
    const int part = Look().count;
    EXPECT_GT(part, 0);
    EXPECT_LT(part, white.count / 2 + 30);
    label.SetVisibleLetters(0);
    EXPECT_EQ(Look().count, 0);
    // -1 shows all letters again, so the empty picture below is due to the alpha alone.
    label.SetVisibleLetters(-1);
    label.SetAlpha(0);
    EXPECT_EQ(Look().count, 0);
}

TEST_F(LabelTest, EqualTextsAreNewButDrawNothingAnew) {
    Label& label = AddLabel("Hello");
    Draw();
    // This frame takes in whatever the drawing before left to do; the next one then has nothing
    // new.
    Renderer::DrawFrame();
    EXPECT_FALSE(Renderer::DrawFrame());
    const int revision = label.Revision();
    label.SetText("Hello");
    // The revision counts calls, not changes, so setting an equal text raises it too.
    EXPECT_EQ(label.Revision(), revision + 1);
    EXPECT_FALSE(Renderer::DrawFrame());
    label.SetText("Hollo");
    EXPECT_TRUE(Renderer::DrawFrame());
}

TEST_F(LabelTest, LettersAreDrawnInTheSizeInWhichTheyAppear) {
    // The same picture, whether by its font size or by its object's scale, also after the scale has moved there.
    AddLabel("Rag", 30);
    const Bitmap exact = Draw();
    // Without this the first label would still be in the next picture.
    World::Clear();
    Label& label = AddLabel("Rag", 10);
    label.Rect().SetScale(3);
    EXPECT_LE(Difference(Draw(), exact), Step);
    // Letters made for a scale of 2.9 must not be kept once the scale is 3 again.
    label.Rect().SetScale(2.9f);
    Draw();
    label.Rect().SetScale(3);
    Draw();
    EXPECT_LE(Difference(Draw(), exact), Step);
    // Between two pixels it is as sharp as on one.
    label.Rect().SetPosition({0.4f, -0.3f});
    EXPECT_LE(Difference(Draw(), exact), Step);
}

TEST_F(LabelTest, StaysSharpOnAWorldThatIsDrawnSmaller) {
    View& view = Object::Create("view").Add<View>();
    // One unit of the world is then one pixel high, so the view itself doesn't change the size of
    // the letters.
    view.halfHeight = Height / 2.0f;
    AddLabel("Rag").Owner().GetCanvas()->SetView(&view);
    const Bitmap exact = Draw();
    while (Detail::OfWorld().Share() == 1) Detail::OfWorld().FrameTook(0.04, 0.016);
    // The loop above reports frames of 0.04 against a goal of 0.016 until the world is drawn with
    // a smaller share of its pixels. The text must not suffer from it.
    EXPECT_LE(Difference(Draw(), exact), Step);
    // The detail outlives the test, so it goes back to its initial state for the tests that
    // follow.
    Detail::OfWorld() = {};
}

TEST_F(LabelTest, FollowsItsFontsWhileItShows) {
    const auto latin = FontAsset::Create(Files::Map("/usr/share/fonts/truetype/dejavu/DejaVuSans.ttf"), "latin");
    const auto bold = FontAsset::Create(Files::Map("/usr/share/fonts/truetype/noto/NotoSansThai-Bold.ttf"), "thai");
    Label& label = AddLabel("กขค");
    label.SetFont(latin);
    const int thin = Look().count;
    // The label isn't touched here. A change in the font it already uses has to reach the picture.
    latin->InsertFallback(0, bold);
    EXPECT_GT(Look().count, thin);

    // A stroke lies around the letters and leaves their inside alone.
    const auto stroke = FontAsset::Create(Files::Map("/usr/share/fonts/truetype/noto/NotoSansThai-Bold.ttf"), "stroke",
                                          0.1f, {0, 0, 1, 1});
    const int plain = Look().count;
    label.SetFont(stroke);
    const Ink outlined = Look();
    // The stroke must add more than a quarter: with 400 pixels before, more than 500 now.
    EXPECT_GT(outlined.count, plain + plain / 4);
    // The stroke is blue, which Look ranks lowest, so white shows that the letters kept their
    // inside.
    EXPECT_EQ(outlined.color, 0xffffffu);
}

TEST_F(LabelTest, LettersNoLongerShownMakeRoom) {
    Label& large = AddLabel("QWMGO@%&");
    AddLabel("still here", 15);
    // The picture of the small label alone, with the large one hidden, to be compared before and
    // after.
    const auto small = [&] {
        large.SetVisibleLetters(0);
        return Draw().pixels;
    };
    const auto before = small();
    large.SetVisibleLetters(-1);
    size_t most = 0;
    // Sixty sizes of eight large letters, each size needing new pictures. Were the old ones kept,
    // memory would grow with each round.
    for (int size = 200; size < 260; ++size) {
        large.SetFontSize(static_cast<float>(size));
        FrameLoop::RunFrame(0.02);
        Renderer::DrawFrame();
        most = std::max(most, Renderer::LastFrame().pageBytes);
    }
    // The limit is 48 MiB, taken from the largest value seen in any of the frames.
    EXPECT_LT(most, size_t{48} << 20);
    // Making room must not have damaged the letters of the label that was shown all along.
    EXPECT_EQ(small(), before);
}
