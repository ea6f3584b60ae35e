/*
 * Draws images on a canvas and compares single pixels of the result, to pin down tinting,
 * mirroring, slicing, overhang and hit tests. Sprites are made from rows of letters, the top row
 * first, while At counts y upwards from the bottom. A test changes an image or its sprite and
 * calls Draw again before it looks at pixels.
 */
#include "engine/core/QuickPicture.h"
#include "engine/scene/Image.h"
#include "tests/engine/Drawing.h"

namespace {

class ImageTest : public Drawing {
  protected:
    void SetUp() override {
        Drawing::SetUp();
        canvas_ = &AddCanvas("canvas").Owner();
    }
    Object* canvas_ = nullptr;
};

TEST_F(ImageTest, ShowsItsSpriteTintedOrABoxOrNothing) {
    AddSprite(*canvas_, 0, 0, MakeSprite({"rg", "bw"}));
    Image& tinted = AddSprite(*canvas_, 10, 0, MakeSprite({"rg", "bw"}));
    // The colour multiplies each pixel and the alpha then mixes it with the black behind: white
    // becomes (1, 0, 1) at one half, which is #800080, and green becomes black.
    tinted.SetColor({1, 0, 1, 0.5f});
    AddBox(*canvas_, 20, 0, 2, 2, 0x123456);
    AddSprite(*canvas_, 30, 0, std::make_shared<Sprite>()).Rect().SetSize({5, 5});  // could not be loaded
    Draw();
    EXPECT_EQ(At(0, 1) + At(1, 1) + At(0, 0) + At(1, 0), "#ff0000#00ff00#0000ff#ffffff");
    EXPECT_EQ(At(10, 1) + At(11, 1) + At(10, 0) + At(11, 0), "#800000#000000#000080#800080");
    EXPECT_EQ(At(21, 1), "#123456");
    EXPECT_EQ(At(32, 2), "#000000");
}

TEST_F(ImageTest, SeeThroughEdgesDoNotDarken) {
    AddBox(*canvas_, 0, 0, 50, 50);
    // White on white stays white, also half seen through and between a full and an empty pixel.
    Image& image = AddSprite(*canvas_, 10, 10, MakeSprite({"....", ".hw.", ".wh.", "...."}));
    image.Rect().SetScale(7);
    Draw();
    // The diagonal passes through empty corners, full pixels and the blends between them. If the
    // colour of an empty pixel were mixed in, the blends would turn grey.
    for (int i = 8; i < 40; i++) EXPECT_EQ(At(i, i), "#ffffff") << i;
}

TEST_F(ImageTest, MirrorsByNegativeScaleAndTurnsAboutItsPivot) {
    Image& image = AddSprite(*canvas_, 0, 0, MakeSprite({"rg", "bw"}));
    image.Rect().SetPivot({0.5f, 0.5f});
    // With the pivot in its middle the 2 by 2 image covers 20 to 22 both ways, so mirroring and
    // turning keep it on the same four pixels.
    image.Rect().SetPosition({21, 21});
    image.Rect().SetScale({-1, 1});
    Draw();
    EXPECT_EQ(At(20, 21) + At(21, 21), "#00ff00#ff0000");
    image.Rect().SetScale(1);
    // The turn is counter-clockwise: the green pixel moves from the top right to the top left, and
    // the white one from the bottom right to the top right.
    image.Rect().SetRotation(90);
    Draw();
    EXPECT_EQ(At(20, 21) + At(21, 21), "#00ff00#ffffff");
}

TEST_F(ImageTest, NineSlicesKeepTheirBorders) {
    // A copy of its own, whose borders can be set.
    auto sprite = std::make_shared<Sprite>(*MakeSprite({"rrgbb", "rrgbb", "wwkww", "gggrr", "gggrr"}));
    sprite->left = sprite->right = sprite->top = sprite->bottom = 2;
    Image& image = AddSprite(*canvas_, 10, 10, sprite);
    image.SetSliced(true);
    image.Rect().SetSize({40, 30});
    Draw();
    // The image covers x 10 to 49. Its left border keeps columns 10 and 11, the right one 48 and
    // 49, and the single green column in the middle is stretched over 12 to 47.
    EXPECT_EQ(At(11, 38) + At(12, 38) + At(47, 38) + At(48, 38), "#ff0000#00ff00#00ff00#0000ff");
    EXPECT_EQ(At(11, 37) + At(30, 25) + At(48, 12), "#ffffff#000000#ffffff");
    EXPECT_EQ(At(11, 11) + At(30, 11) + At(48, 11), "#00ff00#00ff00#ff0000");

    image.Rect().SetSize({2, 2});  // smaller than the borders: they shrink
    Draw();
    // Borders of 2 and 2 have to share 2 pixels, so each shrinks to 1 and only the four corners
    // are left.
    EXPECT_EQ(At(10, 11) + At(11, 11) + At(10, 10) + At(11, 10), "#ff0000#0000ff#00ff00#ff0000");
}

TEST_F(ImageTest, ShadowsLieAroundTheBox) {
    auto sprite = std::make_shared<Sprite>(*MakeSprite({"rwwb", "rwwb", "gggg"}));
    // One pixel hangs over at the left, the bottom and the right, none at the top. The picture is
    // 4 by 3, so 2 by 2 remain as its size.
    sprite->overhang = {{1, 1}, {1, 0}};
    EXPECT_EQ(sprite->Size(), (Vec2{2, 2}));
    Image& image = AddSprite(*canvas_, 10, 10, sprite);
    image.Rect().SetSize({2, 2});
    Draw();
    // The box covers x 10 and 11, and the overhang falls on 9 and 12.
    EXPECT_EQ(At(9, 11) + At(10, 11) + At(11, 11) + At(12, 11), "#ff0000#ffffff#ffffff#0000ff");
    EXPECT_EQ(At(10, 9) + At(10, 12), "#00ff00#000000");

    sprite->left = sprite->right = sprite->bottom = 1;
    image.SetSliced(true);
    image.Rect().SetSize({20, 10});
    Draw();
    // Sliced, the overhang stays one pixel wide outside the larger box, at x 9 and 30 and at y 9.
    EXPECT_EQ(At(9, 15) + At(10, 15) + At(29, 15) + At(30, 15) + At(20, 9), "#ff0000#ffffff#ffffff#0000ff#00ff00");
}

TEST_F(ImageTest, NativeSizeAndPivotComeFromTheSprite) {
    const SpritePtr sprite = Sprite::Of(MakeTexture({"rrrr", "bbbb"}), {0.25f, 0});
    Image& image = AddBox(*canvas_, 7, 8, 50, 50);
    image.SetSprite(sprite);
    // A new sprite alone leaves the size as it was; only the call below takes over size and pivot,
    // and the position stays.
    EXPECT_EQ(image.Rect().Size(), (Vec2{50, 50}));
    image.UseNativeSizeAndPivot();
    EXPECT_EQ(image.Rect().Size(), (Vec2{4, 2}));
    EXPECT_EQ(image.Rect().Pivot(), (Vec2{0.25f, 0}));
    EXPECT_EQ(image.Rect().Position(), (Vec2{7, 8}));
}

TEST_F(ImageTest, FinerPicturesKeepTheirSizeAndBorders) {
    const std::vector<uint32_t> pixels(24 * 12, 0xff0000ff);
    // The last argument says that two pixels make one unit, so 24 by 12 pixels count as 12 by 6.
    const Blob bytes = Blob::Of(QuickPicture::Pack(pixels.data(), 24, 12, 2));
    auto sprite = std::make_shared<Sprite>(*Sprite::Of(Texture::Decode(bytes, "fine")));
    EXPECT_EQ(sprite->Size(), (Vec2{12, 6}));
    // Together the borders take 16, which fits the 24 pixels across but not the 12 units.
    sprite->left = sprite->right = 8;
    Image& image = AddSprite(*canvas_, 0, 0, sprite);
    image.SetSliced(true);
    image.Rect().SetSize({40, 6});
    Draw();
    EXPECT_EQ(At(0, 0) + At(39, 5) + At(40, 3), "#ff0000#ff0000#000000");
}

TEST_F(ImageTest, HitsCanDependOnTheAlpha) {
    Image& image = AddSprite(*canvas_, 0, 0, MakeSprite({"w.", "hw"}));
    image.Rect().SetSize({20, 20});
    const auto hits = [&] {
        std::string result;
        // The points lie in the four quarters of the image, one per sprite pixel: full, empty,
        // half and full.
        for (const Vec2 point : {Vec2{5, 15}, {15, 15}, {5, 5}, {15, 5}}) result += image.HitTest(point) ? 'x' : '-';
        return result;
    };
    EXPECT_EQ(hits(), "xxxx");
    image.SetHitAlpha(0.4f);
    EXPECT_EQ(hits(), "x-xx");
    Draw();  // now only the graphics memory has the pixels
    EXPECT_EQ(hits(), "x-xx");
    image.SetHitAlpha(0.9f);
    EXPECT_EQ(hits(), "x--x");
}

}  // namespace
