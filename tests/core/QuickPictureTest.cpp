/*
 * Packs painted pixels, reads the layout back and unpacks them to the same values. Pictures are
 * stored in pieces, and a dyed copy can be stored as its colours plus the name of its original, to
 * be joined with that original before use. The last tests look at single pieces and at randomly
 * damaged bytes.
 */
#include <gtest/gtest.h>

#include <random>

#include "engine/core/QuickPicture.h"

namespace {

// Paints columns 6 to 299 from row 6 down and leaves all else 0. With manyColors two channels
// change with x and y; otherwise x / 50 gives just six colours, 0 to 5, so both rich and poor
// palettes get packed.
std::vector<uint32_t> Paint(int width, int height, bool manyColors) {
    std::vector<uint32_t> pixels(static_cast<size_t>(width) * height);
    for (int y = 0; y < height; y++) {
        for (int x = 0; x < width; x++) {
            const bool isInside = x > 5 && x < 300 && y > 5;
            pixels[static_cast<size_t>(y) * width + x] = !isInside    ? 0
                                                         : manyColors ? 0xff000000u | (x * 7 & 255) << 8 | (y & 255)
                                                                      : 0xff000000u | x / 50;
        }
    }
    return pixels;
}

}  // namespace

TEST(QuickPicture, GivesBackWhatWasPacked) {
    struct Case {
        int width, height;
        bool manyColors;
    };
    // The sizes go from a single empty pixel over pictures smaller than a 512 piece to ones that
    // need several: 1300 by 700 leaves narrower pieces at the right and bottom, while 1024 by 512
    // divides evenly.
    for (const auto& [width, height, manyColors] : {Case{1, 1, false}, Case{40, 30, false}, Case{400, 300, true},
                                                    Case{1300, 700, true}, Case{1024, 512, false}}) {
        const auto pixels = Paint(width, height, manyColors);
        const std::string bytes = QuickPicture::Pack(pixels.data(), width, height);
        ASSERT_TRUE(QuickPicture::Is(bytes));
        const auto layout = QuickPicture::ReadLayout(bytes);
        // Must hold before layout is used in the lines below.
        ASSERT_TRUE(layout);
        EXPECT_EQ(layout->width, width);
        EXPECT_EQ(layout->height, height);
        EXPECT_EQ(QuickPicture::Unpack(bytes), pixels);
    }
}

TEST(QuickPicture, KnowsHowFineItIsDrawn) {
    const auto pixels = Paint(30, 20, false);
    EXPECT_EQ(QuickPicture::ReadLayout(QuickPicture::Pack(pixels.data(), 30, 20))->density, 1);
    // The optional last argument is the density; without it the layout says 1.
    const auto layout = QuickPicture::ReadLayout(QuickPicture::Pack(pixels.data(), 30, 20, 1.5f));
    ASSERT_TRUE(layout);
    EXPECT_EQ(layout->density, 1.5f);
    EXPECT_EQ(layout->pieceSize, 512);
}

TEST(QuickPicture, KeepsADyedPictureAsItsColours) {
    const auto pixels = Paint(700, 600, false);
    auto dyed = pixels;
    for (uint32_t& pixel : dyed) {
        // Empty pixels stay empty, and the mask leaves the alpha alone. Since XOR maps each colour
        // to exactly one other, a list of colours is enough to describe the dyed picture.
        if (pixel) pixel ^= 0x0030f0;
    }
    const std::string original = QuickPicture::Pack(pixels.data(), 700, 600);
    const std::string bytes = QuickPicture::PackDyed(pixels, dyed, "a/one.png");
    // 420000 pixels in fewer than 200 bytes: the pixels themselves can't be in there.
    EXPECT_LT(bytes.size(), 200u);
    EXPECT_EQ(QuickPicture::OriginalOf(bytes), "a/one.png");
    EXPECT_EQ(QuickPicture::OriginalOf(original), "");
    // A dyed picture has no layout until it is joined with its original.
    EXPECT_FALSE(QuickPicture::ReadLayout(bytes));
    const std::string whole = QuickPicture::Join(bytes, original);
    EXPECT_TRUE(QuickPicture::Is(whole));
    EXPECT_EQ(QuickPicture::ReadLayout(whole)->width, 700);
    EXPECT_EQ(QuickPicture::Unpack(whole), dyed);
    // The joined picture can't stand in for the original it was made from.
    EXPECT_FALSE(QuickPicture::ReadLayout(QuickPicture::Join(bytes, whole)));
}

TEST(QuickPicture, EmptyPiecesTakeNoRoom) {
    const auto pixels = Paint(1300, 400, true);
    const std::string bytes = QuickPicture::Pack(pixels.data(), 1300, 400);
    EXPECT_FALSE(QuickPicture::UnpackPiece(bytes, 0, 0)->empty());
    // With pieces 512 wide, the second covers columns 512 to 1023, where nothing is painted. It is
    // present but empty.
    EXPECT_TRUE(QuickPicture::UnpackPiece(bytes, 1, 0)->empty());
    // Columns up to 1299 need pieces 0 to 2, so there is no piece 3, which is a failure and not an
    // empty piece.
    EXPECT_FALSE(QuickPicture::UnpackPiece(bytes, 3, 0));
}

TEST(QuickPicture, DamagedBytesNeverCrash) {
    std::mt19937 random(7);
    for (const bool manyColors : {false, true}) {
        const auto pixels = Paint(600, 40, manyColors);
        const std::string whole = QuickPicture::Pack(pixels.data(), 600, 40);
        // No result is compared here, as damaged bytes may still unpack to something; the test is
        // that the program survives.
        for (int i = 0; i < 1000; i++) {
            std::string bytes = whole;
            for (int k = 0; k < 3; k++) bytes[random() % bytes.size()] = static_cast<char>(random());
            // Every third copy is also cut short, at times down to no bytes.
            if (i % 3 == 0) bytes.resize(random() % bytes.size());
            const auto layout = QuickPicture::ReadLayout(bytes);
            if (layout && layout->width * layout->height < 10'000'000) QuickPicture::Unpack(bytes);
        }
    }
}
