#include "Canvas.h"
#include "Drawing.h"

namespace {

class CanvasTest : public Drawing {};

TEST_F(CanvasTest, DrawsInTreeOrderWithinTheOrderOfCanvases) {
    Object& low = AddCanvas("low", 1).Owner();
    Object& high = AddCanvas("high", 2).Owner();
    AddBox(high, 0, 0, 10, 10, 0xff0000);
    AddBox(low, 0, 0, 20, 20, 0x00ff00);
    AddBox(low, 0, 0, 30, 10, 0x0000ff);
    Draw();
    EXPECT_EQ(At(5, 5), "#ff0000");
    EXPECT_EQ(At(15, 5), "#0000ff");
    EXPECT_EQ(At(15, 15), "#00ff00");
    EXPECT_EQ(At(40, 40), "#000000");
}

}  // namespace
