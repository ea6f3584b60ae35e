/*
 * Draws a small world through a view and checks single pixels of the result against colours worked
 * out by hand. The fixture puts a red square of 20 on a blue one of 200, both around the world's
 * origin, which appears at the middle of the screen, (80, 45). Tests then move, grade, blur or
 * share that view and draw again, so each expectation rests on the state left by the steps before
 * it.
 */
#include "engine/app/FrameLoop.h"
#include "engine/graphics/Look.h"
#include "engine/scene/View.h"
#include "tests/engine/Drawing.h"

namespace {

class ViewTest : public Drawing {
  protected:
    void SetUp() override {
        Drawing::SetUp();
        view_ = &Object::Create("view").Add<View>();
        view_->halfHeight = Height / 2.0f;
        Canvas& canvas = AddCanvas("world", 9);
        canvas.SetView(view_);
        world_ = &canvas.Owner();
        AddSquare(0, 0, 200, 0x204060);
        AddSquare(0, 0, 20, 0xff0000);
    }
    // Around a point of the world.
    Object& AddSquare(float x, float y, float side, uint32_t rgb) {
        // Boxes are placed by their corner, so half the screen is added and half the side taken
        // off: the red square covers 70 to 90 across and 35 to 55 down.
        return AddBox(*world_, x + Width / 2.0f - side / 2, y + Height / 2.0f - side / 2, side, side, rgb).Owner();
    }
    View* view_ = nullptr;
    Object* world_ = nullptr;
};

TEST_F(ViewTest, LiesBehindTheScreensCanvases) {
    AddBox(AddCanvas("low", -5).Owner(), 0, 0, 75, 45, 0x00ff00);
    Draw();
    EXPECT_EQ(At(72, 42), "#00ff00");
    EXPECT_EQ(At(88, 42), "#ff0000");
}

TEST_F(ViewTest, HasAPlaceAndAZoomAndLimits) {
    view_->center = {30, 0};
    Draw();
    EXPECT_EQ(At(50, 45), "#ff0000");
    EXPECT_EQ(At(80, 45), "#204060");

    view_->center = {0, 0};
    view_->halfHeight = Height / 4.0f;  // twice as large
    Draw();
    EXPECT_EQ(At(62, 45), "#ff0000");
    EXPECT_EQ(At(58, 45), "#204060");
    EXPECT_EQ(view_->ToScreen({10, 0}), (Vec2{100, 45}));
    EXPECT_EQ(view_->ToWorld({100, 45}), (Vec2{10, 0}));

    Object& hero = AddSquare(70, 0, 4, 0xffffff);
    view_->follows = &hero;
    view_->isLimited = true;
    // Following the hero alone would put the centre at x = 70. The view is 80 wide here, so its
    // right edge stops at 50 and its left one lies at -30.
    view_->limits = {{-50, -10}, {50, 10}};  // lower than what is shown: centred
    const Bounds shown = view_->Shown();
    EXPECT_EQ(shown.min, (Vec2{-30, -22.5f}));
    EXPECT_EQ(shown.max, (Vec2{50, 22.5f}));
}

TEST_F(ViewTest, PassesChangeItsPictureAlone) {
    AddBox(AddCanvas("menu").Owner(), 0, 0, 10, 10);
    view_->grading.filter = {1, 0.5f, 0, 1};
    Draw();
    EXPECT_EQ(At(20, 20), "#202000");
    EXPECT_EQ(At(5, 5), "#ffffff");

    view_->grading = {};
    view_->grading.saturation = -100;
    Draw();
    // The weight of red in luminance is about 0.2126, and 255 times that is 54, or 0x36.
    EXPECT_EQ(At(80, 45), "#363636");

    view_->grading = {};
    view_->blur = 1;
    Draw();
    EXPECT_NE(At(71, 45), "#ff0000");
    EXPECT_NE(At(71, 45), "#204060");
    EXPECT_EQ(At(5, 5), "#ffffff");

    view_->blur = 0;
    Draw();
    EXPECT_EQ(At(71, 45), "#ff0000");
    EXPECT_EQ(At(69, 45), "#204060");
}

TEST_F(ViewTest, CoversWhatLiesBehindItAlsoAfterSomethingThatGlows) {
    const auto glow = std::make_shared<Look>(Look::Kind::Plain);
    glow->additive = true;
    AddBox(*world_, 70, 35, 20, 20, 0x004000).SetLook(glow);
    View& second = Object::Create("second").Add<View>();
    second.halfHeight = Height / 2.0f;
    second.grading.saturation = -100;  // so that it is drawn apart
    Canvas& canvas = AddCanvas("above");
    canvas.SetView(&second);
    AddBox(canvas.Owner(), 70, 35, 10, 20, 0x202020);
    Draw();
    // The grey replaces what is behind it. If the blending of the glow were still in force, the
    // red and green would shine through, as they rightly do at 85.
    EXPECT_EQ(At(75, 45), "#202020");
    EXPECT_EQ(At(85, 45), "#ff4000");
}

TEST_F(ViewTest, AStillOneIsNotDrawnAgain) {
    view_->aberration = 0.5f;
    Image& cursor = AddBox(AddCanvas("menu").Owner(), 0, 0, 10, 10);
    const auto callsOfFrame = [] {
        FrameLoop::RunFrame(0.02);
        // Counts nothing when the renderer finds no reason to draw.
        return Renderer::DrawFrame() ? Renderer::LastFrame().drawCalls : 0;
    };
    EXPECT_EQ(callsOfFrame(), 2);
    EXPECT_EQ(callsOfFrame(), 0);
    cursor.Rect().SetX(4);
    EXPECT_EQ(callsOfFrame(), 1);  // the menu alone
    Draw();
    EXPECT_EQ(At(12, 5), "#ffffff");
    EXPECT_EQ(At(80, 45), "#ff0000");
    view_->center = {0, 1};
    EXPECT_EQ(callsOfFrame(), 2);
}

TEST_F(ViewTest, ItsPictureCanBeShownAsAnImage) {
    Image& screen = AddBox(AddCanvas("menu").Owner(), 0, 0, 80, 45);
    // The picture is shown at half size, so its middle (80, 45) lands at (40, 22).
    screen.SetSprite(view_->Picture());
    Draw();
    EXPECT_EQ(At(40, 22), "#ff0000");
    EXPECT_EQ(At(2, 2), "#204060");
    EXPECT_EQ(At(100, 60), "#000000");  // not on the screen itself any more
    AddSquare(-60, 30, 30, 0x00ff00);
    Draw();
    EXPECT_EQ(At(10, 37), "#00ff00");  // upright

    view_->Owner().Destroy();
    Draw();
    // A texture made after the view is gone must not turn up in the image that showed the view's
    // picture.
    const auto other = MakeTexture({"r"});
    other->Prepare();
    Draw();
    EXPECT_EQ(At(40, 22), "#000000");
}

}  // namespace
