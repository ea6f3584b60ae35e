/*
 * Draws small scenes of canvases, boxes, groups and masks and reads single pixels back, to check
 * what covers what, how alpha and clipping pass down the tree and when a new picture is needed.
 * The scene is changed between two calls of Draw, so the tests also show that a change reaches
 * parts that have been drawn before. The last test needs no pixels and checks the arithmetic that
 * fits the layout to the screen.
 */
#include <SDL2/SDL.h>

#include "engine/app/FrameLoop.h"
#include "engine/graphics/Window.h"
#include "engine/scene/Canvas.h"
#include "tests/engine/Drawing.h"

namespace {

class CanvasTest : public Drawing {};

TEST_F(CanvasTest, DrawsByOrderAndEqualOnesByTree) {
    Object& low = AddCanvas("low", 1).Owner();
    Object& high = AddCanvas("high", 2).Owner();
    AddBox(high, 0, 0, 10, 10, 0xff0000);
    AddBox(low, 0, 0, 20, 20, 0x00ff00);
    AddBox(low, 0, 0, 30, 10, 0x0000ff);
    Draw();
    // All three boxes cover this point, and the canvas of higher order wins. At (15, 5) only the
    // two boxes of the lower one meet, and the later blue lies on the green.
    EXPECT_EQ(At(5, 5), "#ff0000");
    EXPECT_EQ(At(15, 5), "#0000ff");
    EXPECT_EQ(At(15, 15), "#00ff00");
    EXPECT_EQ(At(40, 40), "#000000");

    high.Get<Canvas>()->SetOrder(1);
    // With equal orders the tree decides: what comes first is drawn first, so the boxes of the
    // other canvas now cover the red one.
    high.MoveFirst();
    Draw();
    EXPECT_EQ(At(5, 5), "#0000ff");
}

TEST_F(CanvasTest, NestedOnesOfEqualOrderKeepTheirPlaceInTheTree) {
    Object& outer = AddCanvas("outer", 3).Owner();
    AddBox(outer, 0, 0, 30, 30, 0xff0000);
    Canvas& inner = AddCanvas("inner", 3, &outer);
    AddBox(inner.Owner(), 0, 0, 20, 20, 0x00ff00);
    // Added after the inner canvas, this box lies over it as long as both canvases have the same
    // order.
    AddBox(outer, 0, 0, 10, 10, 0x0000ff);
    Draw();
    EXPECT_EQ(At(25, 25), "#ff0000");
    EXPECT_EQ(At(15, 15), "#00ff00");
    EXPECT_EQ(At(5, 5), "#0000ff");

    // A higher order lifts the inner canvas out of its place, above the blue box that follows it
    // in the tree.
    inner.SetOrder(4);
    Draw();
    EXPECT_EQ(At(5, 5), "#00ff00");
    inner.SetEnabled(false);
    Draw();
    EXPECT_EQ(At(15, 15), "#ff0000");
}

TEST_F(CanvasTest, TakesTheWholeScreenOnceItStandsAlone) {
    Canvas& outer = AddCanvas("outer");
    Canvas& inner = AddCanvas("inner", 1, &outer.Owner());
    inner.Owner().Rect().Fill();
    // Without a parent to fill, the canvas has to take its size from the screen.
    inner.Owner().Detach();
    EXPECT_EQ(inner.Rect().Size(), outer.Rect().Size());
    AddBox(inner.Owner(), 0, 0, 10, 10, 0xff0000);
    Draw();
    EXPECT_EQ(At(5, 5), "#ff0000");
}

TEST_F(CanvasTest, FollowsWhatChanges) {
    Object& canvas = AddCanvas("canvas").Owner();
    Object& holder = Object::Create("holder", &canvas);
    holder.Rect().Fill();
    Image& box = AddBox(holder, 0, 0, 10, 10, 0xff0000);
    Draw();
    EXPECT_EQ(At(5, 5), "#ff0000");

    holder.Rect().SetPosition({20, 0});  // the box goes with its parent
    Draw();
    EXPECT_EQ(At(5, 5), "#000000");
    EXPECT_EQ(At(25, 5), "#ff0000");

    box.SetColor({0, 1, 0, 1});
    // The box now reaches from 20 to 50, so 45 lies inside it.
    box.Rect().SetSize({30, 10});
    Draw();
    EXPECT_EQ(At(45, 5), "#00ff00");

    holder.SetActive(false);
    Draw();
    EXPECT_EQ(At(45, 5), "#000000");
    // Moved while it is hidden: the new place must count once the holder shows again. The box then
    // reaches from 0 to 30, and 45 is empty.
    holder.Rect().SetPosition({0, 0});
    holder.SetActive(true);
    Draw();
    EXPECT_EQ(At(5, 5), "#00ff00");
    EXPECT_EQ(At(45, 5), "#000000");

    box.Destroy();
    Draw();
    EXPECT_EQ(At(5, 5), "#000000");
}

TEST_F(CanvasTest, AStillPictureIsNotDrawnAgain) {
    Object& canvas = AddCanvas("canvas").Owner();
    Image& box = AddBox(canvas, 0, 0, 10, 10, 0xff0000);
    const auto draws = [] {
        FrameLoop::RunFrame(0.02);
        // The result tells whether anything was drawn. Each change below has to cause one drawing
        // and no second one.
        return Renderer::DrawFrame();
    };
    EXPECT_TRUE(draws());
    EXPECT_FALSE(draws());
    box.Rect().SetX(3);
    EXPECT_TRUE(draws());
    EXPECT_FALSE(draws());
    canvas.SetActive(false);
    EXPECT_TRUE(draws());
    EXPECT_FALSE(draws());
    // The scene is unchanged, but the system has asked for the window to be painted again.
    Window::Take({.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_EXPOSED}});
    EXPECT_TRUE(draws());
    EXPECT_FALSE(draws());
}

TEST_F(CanvasTest, GroupsMultiplyAlphaDownTheTree) {
    Object& canvas = AddCanvas("canvas").Owner();
    Group& outer = Object::Create("outer", &canvas).Add<Group>();
    outer.Rect().Fill();
    // The inner group sits on a canvas of its own, which must not keep the alpha of the outer
    // group from reaching it.
    Group& inner = AddCanvas("inner", 0, &outer.Owner()).Owner().Add<Group>();
    AddBox(outer.Owner(), 0, 0, 10, 10);
    AddBox(inner.Owner(), 20, 0, 10, 10);
    outer.SetAlpha(0.5f);
    inner.SetAlpha(0.5f);
    Draw();
    // Half of 255 is 80 in hexadecimal when rounded, and half of a half is 40.
    EXPECT_EQ(At(5, 5), "#808080");
    EXPECT_EQ(At(25, 5), "#404040");

    outer.SetAlpha(0);
    Draw();
    EXPECT_EQ(At(5, 5), "#000000");
    EXPECT_EQ(At(25, 5), "#000000");
    outer.SetAlpha(1);
    Draw();
    EXPECT_EQ(At(5, 5), "#ffffff");
    EXPECT_EQ(At(25, 5), "#808080");

    outer.SetAlpha(0.5f);
    Draw();
    inner.Owner().Detach();  // on its own, it has only its own group
    Draw();
    EXPECT_EQ(At(25, 5), "#808080");
    // A group that is switched off or destroyed no longer counts, so both boxes are back at full
    // white.
    outer.SetEnabled(false);
    inner.Destroy();
    Draw();
    EXPECT_EQ(At(5, 5), "#ffffff");
    EXPECT_EQ(At(25, 5), "#ffffff");
}

TEST_F(CanvasTest, MasksCutOffWhatLiesOutside) {
    Object& canvas = AddCanvas("canvas").Owner();
    Object& window = AddBox(canvas, 20, 20, 40, 40, 0x202020).Owner();
    window.Add<Mask>();
    // The row reaches from 10 to 90 on the screen and the window from 20 to 60, so 20 is the first
    // column that shows and 59 the last.
    Image& row = AddBox(window, -10, 10, 80, 10, 0xff0000);
    AddBox(window, 50, 0, 10, 10, 0x00ff00);  // wholly outside
    Draw();
    EXPECT_EQ(At(19, 35), "#000000");
    EXPECT_EQ(At(20, 35), "#ff0000");
    EXPECT_EQ(At(59, 35), "#ff0000");
    EXPECT_EQ(At(60, 35), "#000000");
    EXPECT_EQ(At(75, 25), "#000000");

    row.Rect().SetY(-5);  // half of it leaves
    Draw();
    EXPECT_EQ(At(30, 24), "#ff0000");
    EXPECT_EQ(At(30, 25), "#202020");
    EXPECT_EQ(At(30, 19), "#000000");

    window.Rect().SetPosition({60, 20});  // the window moves with all it shows
    Draw();
    EXPECT_EQ(At(30, 24), "#000000");
    EXPECT_EQ(At(70, 24), "#ff0000");
}

TEST_F(CanvasTest, TurnedMasksCutAlongTheirOwnEdges) {
    Object& canvas = AddCanvas("canvas").Owner();
    Object& window = Object::Create("window", &canvas);
    window.Rect().SetSize({40, 40});
    window.Rect().SetRotation(45);
    window.Add<Mask>();
    Object& page = Object::Create("page", &window);
    // Turned back, the page stands upright and is larger than the window on every side, so the
    // edges that show are those of the mask.
    page.Rect().SetRotation(-45);
    page.Rect().SetSize({100, 100});
    page.Add<Image>();
    Draw();
    EXPECT_EQ(At(80, 45), "#ffffff");
    EXPECT_EQ(At(80, 45 + 26), "#ffffff");  // half the diagonal is 28
    // An upright square of 40 or the box around the turned one would contain this point. The
    // turned square doesn't: 18 + 18 is more than 28.
    EXPECT_EQ(At(80 + 18, 45 + 18), "#000000");
    EXPECT_EQ(At(80, 45 - 30), "#000000");
}

TEST_F(CanvasTest, FitsTheLayoutIntoAnyScreen) {
    Canvas& canvas = AddCanvas("canvas");
    // 1920 units on 160 pixels make twelve units a pixel. The origin is in the middle, so the edge
    // at 90 is 90 * 12 / 2 = 540 away from it.
    canvas.ScaleToFit();  // 160 x 90: one unit is 1/12 pixel
    EXPECT_NEAR(canvas.ScaleFactor(), 1 / 12.0f, 1e-5f);
    EXPECT_NEAR(canvas.Rect().Size().x, 1920, 0.01f);
    EXPECT_NEAR(canvas.ToScreen({0, 0}).x, 80, 0.01f);
    EXPECT_NEAR(canvas.FromScreen({160, 90}).y, 540, 0.01f);

    // 1920 units on 120 pixels make sixteen a pixel, and 90 pixels are then 1440 units high.
    SetScreen(120, 90);  // narrower: the width decides, and there is more room above
    EXPECT_NEAR(canvas.Rect().Size().x, 1920, 0.01f);
    EXPECT_NEAR(canvas.Rect().Size().y, 1440, 0.01f);
    // Now the height decides: 1080 units on 90 pixels make twelve a pixel, and 120 pixels are 1440
    // units wide.
    canvas.ScaleToMatch(1);
    EXPECT_NEAR(canvas.Rect().Size().y, 1080, 0.01f);
    EXPECT_NEAR(canvas.Rect().Size().x, 1440, 0.01f);
}

}  // namespace
