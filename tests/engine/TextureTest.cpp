/*
 * Checks how pictures get from packed bytes or a Bitmap through a Texture to the screen: whole or
 * in pieces, put away and brought back, damaged, sparse or turned. Several tests paint a bitmap
 * whose colours tell their place, hang a sprite of it on a canvas, draw, and compare single screen
 * pixels with the colour that belongs there. Bitmap rows count from the top and screen rows from
 * the bottom, which is why expected rows are written as height - 1 - y. The last test works on
 * Pages alone, without any drawing.
 */
#include <cmath>
#include <map>

#include "engine/app/FrameLoop.h"
#include "engine/core/Log.h"
#include "engine/core/QuickPicture.h"
#include "engine/core/Random.h"
#include "engine/graphics/Pages.h"
#include "engine/graphics/Texture.h"
#include "tests/engine/Drawing.h"

namespace {

class TextureTest : public Drawing {};

// Every pixel tells its place; a frame of 100 pixels around it is empty.
Bitmap LargeBitmap(int width, int height) {
    // The vector starts out as zeros, so the frame is transparent without being written. A side of
    // 200 or less would leave nothing painted at all.
    Bitmap bitmap{width, height, std::vector<uint32_t>(static_cast<size_t>(width) * height)};
    for (int y = 100; y < height - 100; y++)
        for (int x = 100; x < width - 100; x++)
            bitmap.pixels[static_cast<size_t>(y) * width + x] =
                0xff000000u | static_cast<uint32_t>(x % 251) | static_cast<uint32_t>(y % 241) << 8;
    return bitmap;
}

// Repeats the formula of LargeBitmap as the text that At gives, so the two have to change
// together. The remainders repeat after 251 columns and 241 rows, so a piece that is 512 off still
// shows: by 10 in red and by 30 in green. Valid for the painted part only, not for the empty
// frame.
std::string ColorOf(int x, int y) {
    return fmt::format("#{:02x}{:02x}00", x % 251, y % 241);
}

TEST_F(TextureTest, LargePicturesAppearAtOnceWhenAllPiecesAreThere) {
    Object& canvas = AddCanvas("canvas").Owner();
    const Bitmap bitmap = LargeBitmap(1300, 1100);
    for (const bool isQuick : {false, true}) {
        SCOPED_TRACE(isQuick);
        std::shared_ptr<Texture> texture;
        if (isQuick)
            texture = Texture::Decode(Blob::Of(QuickPicture::Pack(bitmap.pixels.data(), 1300, 1100)), "large");
        else
            texture = Texture::Create(bitmap, "large");
        ASSERT_NE(texture, nullptr);
        // Puts column 500 and row 1099 - 560 = 539 of the bitmap into the lower left corner of the
        // screen.
        Image& image = AddSprite(canvas, -500, -560, Sprite::Of(texture));
        FrameLoop::RunFrame(0.02);
        Renderer::DrawFrame();
        // One plain frame is not enough for this size, and until everything is there Pieces stays
        // empty instead of growing bit by bit.
        EXPECT_FALSE(texture->IsReady());
        EXPECT_TRUE(texture->Pieces().empty());

        Draw();
        EXPECT_TRUE(texture->IsReady());
        // A grid of 512 gives three columns and three rows, but the third row starts at 1024,
        // wholly inside the empty frame that begins at row 1000. That leaves 3 * 2 pieces.
        EXPECT_EQ(texture->Pieces().size(), 6u);
        // Columns 511 to 513 and rows 513 to 511 lie around the seams at 512, where a gap or a
        // shift by one pixel would show.
        for (const int x : {0, 11, 12, 13, 150})
            for (const int y : {0, 26, 27, 28, 89})
                EXPECT_EQ(At(x, y), ColorOf(500 + x, 1099 - 560 - y)) << x << " " << y;
        EXPECT_EQ(texture->AlphaAt(50, 50), 0);
        EXPECT_EQ(texture->AlphaAt(1100, 900), 1);
        // Both rounds use the same canvas, so the first picture has to go before the second is
        // judged.
        image.Owner().Destroy();
    }
}

TEST_F(TextureTest, PicturesOfAnySizeArriveByDrawingAlone) {
    Object& canvas = AddCanvas("canvas").Owner();
    for (const int side : {400, 800, 1300}) {
        const Bitmap bitmap = LargeBitmap(side, side);
        const auto texture = Texture::Decode(Blob::Of(QuickPicture::Pack(bitmap.pixels.data(), side, side)), "any");
        Image& image = AddSprite(canvas, -200, -200, Sprite::Of(texture));
        int frames = 0;
        for (; !texture->IsReady(); ++frames) {
            FrameLoop::RunFrame(0.02);
            Renderer::DrawFrame();
        }
        // For 400 the count must be exactly 1: not ready straight after Decode, but ready after
        // one frame. Above 512 any number passes.
        EXPECT_TRUE(frames == 1 || side > 512) << "small ones are never late";
        EXPECT_EQ(texture->AlphaAt(side / 2, side / 2), 1) << side;
        image.Owner().Destroy();
    }
}

TEST_F(TextureTest, NoFrameIsWithoutThoseThatComeAtOnce) {
    Object& canvas = AddCanvas("canvas").Owner();
    const Bitmap bitmap = LargeBitmap(800, 800);
    const Blob bytes = Blob::Of(QuickPicture::Pack(bitmap.pixels.data(), 800, 800));
    // A side of 800 may take several frames in the test above; with AtOnce a single one has to do.
    const auto texture = Texture::Decode(bytes, "face", Texture::Shown::AtOnce);
    AddSprite(canvas, -200, -200, Sprite::Of(texture));
    FrameLoop::RunFrame(0.02);
    Renderer::DrawFrame();
    EXPECT_TRUE(texture->IsReady());
}

// The parts of a body lie on one picture, whose pixels may arrive while they are being painted.
TEST_F(TextureTest, AllPartsOfOnePictureComeAtOnce) {
    Object& canvas = AddCanvas("canvas").Owner();
    const Bitmap bitmap = LargeBitmap(800, 800);
    const auto texture = Texture::Decode(Blob::Of(QuickPicture::Pack(bitmap.pixels.data(), 800, 800)), "parts");
    AddSprite(canvas, -200, -200, Sprite::Of(texture));
    EXPECT_TRUE(texture->Pieces().empty());
    texture->AlphaAt(0, 0);  // waits for the workers
    // The pixels have been decoded by now, yet the list is still empty: drawing fills it, not the
    // end of the workers' job.
    EXPECT_TRUE(texture->Pieces().empty());
    Draw();
    EXPECT_EQ(At(30, 20), ColorOf(230, 799 - 220));
}

TEST_F(TextureTest, WhatWasPutAwayShowsAsBefore) {
    Object& canvas = AddCanvas("canvas").Owner();
    for (const int side : {400, 800, 1300}) {
        SCOPED_TRACE(side);
        const Bitmap bitmap = LargeBitmap(side, side);
        const auto texture = Texture::Decode(Blob::Of(QuickPicture::Pack(bitmap.pixels.data(), side, side)), "any");
        // No sprite shows the texture yet, so its pixels may be taken away each time, and asking
        // for the alpha has to bring them back.
        for (int i = 0; i < 3; i++) {
            Texture::PutAwayUnshown();
            EXPECT_EQ(texture->AlphaAt(side / 2, side / 2), 1);
        }
        // Put away once more, so that this time it is Draw that needs the pixels back.
        Texture::PutAwayUnshown();
        Image& image = AddSprite(canvas, -100, -100, Sprite::Of(texture));
        Draw();
        EXPECT_EQ(At(30, 20), ColorOf(130, side - 1 - 120));
        Texture::PutAwayUnshown();  // takes nothing from those that show
        Texture::PutAwayUnshown();
        EXPECT_EQ(At(30, 20), ColorOf(130, side - 1 - 120));
        EXPECT_EQ(texture->AlphaAt(side / 2, side / 2), 1);
        image.Owner().Destroy();
    }
}

TEST_F(TextureTest, DamageGivesOneLineAndNoCrash) {
    const Bitmap bitmap = LargeBitmap(700, 600);
    const std::string sound = QuickPicture::Pack(bitmap.pixels.data(), 700, 600);
    Random random(3);
    LogCapture log;
    int reported = 0;
    for (int i = 0; i < 300; i++) {
        std::string bytes = sound;
        // The first 100 rounds change only the first 40 bytes, the later ones any byte. Int leaves
        // out its upper end, as an index needs.
        for (int change = 0; change < 3; change++)
            bytes[static_cast<size_t>(random.Int(0, i < 100 ? 40 : static_cast<int>(bytes.size())))] =
                static_cast<char>(random.Next());
        const auto texture = Texture::Decode(Blob::Of(std::move(bytes)), "damaged");
        if (texture != nullptr) texture->AlphaAt(0, 0);  // waits for the workers
        // The log counts from the start of the test, so earlier rounds are subtracted. Counting
        // before the wait above could put a worker's error down to a later round.
        const int lines = log.Count(Log::Level::Error) - reported;
        // Changed bytes may still decode, so silence is fine as long as there is a texture; a null
        // one must come with exactly one line.
        EXPECT_TRUE(lines == 1 || (lines == 0 && texture != nullptr)) << i;
        reported += lines;
    }
    // Keeps the loop from passing just because nothing was ever reported.
    EXPECT_GT(reported, 100);
}

TEST_F(TextureTest, EmptyPiecesAreLeftOut) {
    Bitmap bitmap{2048, 512, std::vector<uint32_t>(2048 * 512)};
    bitmap.pixels[1600] = 0xffffffff;
    const auto texture = Texture::Create(std::move(bitmap), "sparse");
    texture->Prepare();
    Draw();
    ASSERT_EQ(texture->Pieces().size(), 1u);
    // A block around the one pixel, and not much more.
    EXPECT_TRUE(texture->Pieces()[0].pixels.Contains({1600.5f, 0.5f}));
    EXPECT_LE(texture->Pieces()[0].pixels.Size().x, 128);
    EXPECT_LE(texture->Pieces()[0].pixels.Size().y, 64);
}

TEST_F(TextureTest, NothingShinesThroughTurnedPictures) {
    SetScreen(1000, 1000);
    Object& canvas = AddCanvas("canvas").Owner();
    // A triangle, whose blocks end at many different places.
    constexpr int Side = 1400;
    Bitmap bitmap{Side, Side, std::vector<uint32_t>(static_cast<size_t>(Side) * Side)};
    // Row y gets y white pixels from the left, so the right angle is at the lower left and row 0
    // stays empty.
    for (int y = 0; y < Side; y++) std::fill_n(bitmap.pixels.begin() + static_cast<std::ptrdiff_t>(y) * Side, y, ~0u);
    Image& image = AddSprite(canvas, 0, 0, Sprite::Of(Texture::Create(std::move(bitmap), "triangle")));
    // The pivot lies 350 pixels from the left and lower edges and about 495 from the slanted one.
    // A circle of radius 330 around it is therefore white at every angle, and any other colour in
    // it is a hole between blocks.
    image.Rect().SetPivot({0.25f, 0.25f});
    image.Rect().SetPosition({500, 500});
    for (int turn = 0; turn < 360; turn += 13) {
        image.Rect().SetRotation(static_cast<float>(turn));
        const Bitmap& picture = Draw();
        int holes = 0;
        for (int y = -330; y < 330; ++y) {
            const int reach = static_cast<int>(std::sqrt(330 * 330 - y * y));
            for (int x = -reach; x < reach; ++x)
                holes += picture.pixels[static_cast<size_t>(500 + y) * picture.width + 500 + x] != ~0u;
        }
        EXPECT_EQ(holes, 0) << turn;
    }
}

TEST_F(TextureTest, GentleGraphicsShowThemAsSoonAsTheyAreThere) {
    const std::vector<std::string> wide(20, std::string(1100, 'w'));
    AddSprite(AddCanvas("canvas").Owner(), 0, 0, MakeSprite(wide)).isGentle = true;
    Draw();
    EXPECT_EQ(At(10, 10), "#ffffff");
}

TEST_F(TextureTest, SmallOnesKeepOnlyWhatShows) {
    std::vector<std::string> rows(60, std::string(60, '.'));
    // Row 40 from the top is 59 - 40 = 19 from the bottom, hence the 5 + 19 below.
    rows[40][20] = 'r';
    Object& canvas = AddCanvas("canvas").Owner();
    const SpritePtr sprite = MakeSprite(rows);
    AddSprite(canvas, 10, 5, sprite);
    Draw();
    EXPECT_EQ(At(30, 5 + 19), "#ff0000");
    EXPECT_EQ(At(30, 5 + 20), "#000000");
    EXPECT_LE(sprite->texture->Pieces()[0].pixels.Size().x, 20);
    // Cutting the piece down must not shift the question: places still count from the corner of
    // the whole 60 by 60 picture.
    EXPECT_EQ(sprite->texture->AlphaAt(20, 40), 1);
    EXPECT_EQ(sprite->texture->AlphaAt(50, 50), 0);
}

TEST_F(TextureTest, PagePartsComeAndGo) {
    Random random(5);
    std::vector<std::pair<Pages::Part, uint32_t>> parts;
    std::vector<uint32_t> pixels;
    for (int i = 0; i < 4000; i++) {
        // Keeps at most 301 parts alive, so that freeing and allocating stay mixed. The last part
        // takes the place of the freed one, as their order doesn't matter.
        if (parts.size() > 300) {
            const size_t gone = static_cast<size_t>(random.Int(0, static_cast<int>(parts.size())));
            Pages::FreePart(parts[gone].first);
            parts[gone] = parts.back();
            parts.pop_back();
        }
        const int width = random.Int(1, 60), height = random.Int(1, 60);
        const Pages::Part part = Pages::AllocatePart(width, height);
        ASSERT_TRUE(part);
        // With <= even parts that touch fail. Beside one at column 0 with width 10, column 10 must
        // stay free and a neighbour may begin at 11.
        for (const auto& [other, color] : parts)
            ASSERT_FALSE(other.page == part.page && part.x <= other.x + other.width && other.x <= part.x + width &&
                         part.y <= other.y + other.height && other.y <= part.y + height);
        parts.emplace_back(part, random.Next());
        pixels.assign(static_cast<size_t>(width) * height, parts.back().second);
        Pages::WritePart(part, pixels.data());
    }
    for (const auto& [part, color] : parts) Pages::FreePart(part);
    // A page has room for four of the largest ones.
    parts.clear();
    std::map<uint32_t, int> pages;
    for (int i = 0; i < 12; i++) {
        parts.emplace_back(Pages::AllocatePart(Pages::LargestPart, Pages::LargestPart), 0);
        ++pages[parts.back().first.page];
    }
    // Twelve at four to a page need three pages; one more is tolerated.
    EXPECT_LE(pages.size(), 4u);
    for (const auto& [part, color] : parts) Pages::FreePart(part);
    // Sizes out of range give a part that tests as false.
    EXPECT_FALSE(Pages::AllocatePart(Pages::LargestPart + 1, 5));
    EXPECT_FALSE(Pages::AllocatePart(0, 5));
}

}  // namespace
