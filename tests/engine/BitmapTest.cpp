/*
 * Checks that a bitmap comes back from PNG and from the quick form, and that damaged bytes of
 * either kind are turned down without harm. Sample makes the pictures, and each damaged input is
 * decoded from a Blob under a name that the log has to mention. Random numbers come from fixed
 * seeds, so every run sees the same data.
 */
#include <gtest/gtest.h>

#include "engine/core/Log.h"
#include "engine/core/QuickPicture.h"
#include "engine/core/Random.h"
#include "engine/graphics/Bitmap.h"

namespace {

// The same size gives the same picture, since the width is the seed. Alpha is 0, 85, 170 or 255,
// and no color exceeds it, as colors multiplied by their alpha can't.
Bitmap Sample(int width, int height) {
    Random random(width);
    Bitmap bitmap{width, height, {}};
    for (int i = 0; i < width * height; i++) {
        const uint32_t alpha = static_cast<uint32_t>(random.Int(0, 4)) * 85;
        const uint32_t gray = alpha == 0 ? 0 : static_cast<uint32_t>(random.Int(0, static_cast<int>(alpha) + 1));
        bitmap.pixels.push_back(alpha << 24 | gray << 16 | gray / 2 << 8 | gray);
    }
    return bitmap;
}

TEST(BitmapTest, SurvivesBothForms) {
    const Bitmap bitmap = Sample(37, 23);
    const Bitmap quick = Bitmap::Decode(Blob::Of(QuickPicture::Pack(bitmap.pixels.data(), 37, 23)), "quick");
    EXPECT_EQ(quick.pixels, bitmap.pixels);
    // PNG stores colors that aren't multiplied by alpha, so the way there and back may round by
    // one. The quick form has to be exact.
    const Bitmap png = Bitmap::Decode(Blob::Of(bitmap.ToPng()), "png");
    ASSERT_EQ(png.width, 37);
    ASSERT_EQ(png.height, 23);
    for (size_t i = 0; i < png.pixels.size(); i++)
        for (int shift = 0; shift < 32; shift += 8)
            ASSERT_NEAR(png.pixels[i] >> shift & 0xff, bitmap.pixels[i] >> shift & 0xff, 1) << i;
}

TEST(BitmapTest, DamagedBytesGiveNothingAndOneLine) {
    const std::string png = Sample(40, 30).ToPng();
    std::string huge = png;
    // A PNG begins with 8 bytes of signature, then the length and the name of its first chunk with
    // 4 bytes each, so width and height start at byte 16.
    huge.replace(16, 8, std::string("\x7f\xff\xff\xff\x7f\xff\xff\xff", 8));  // a width and height that nobody has
    for (const std::string& bytes : {std::string(), std::string("no picture"), png.substr(0, png.size() / 2), huge,
                                     std::string("LPIC\xff\xff\x00\x00\xff\xff\x00\x00\x00\x02\x00\x00", 16)}) {
        // A new capture for each input, so that the count of one line holds for every one by
        // itself.
        LogCapture log;
        EXPECT_FALSE(Bitmap::Decode(Blob::Of(bytes), "sprites/ash"));
        EXPECT_EQ(log.Lines().size(), 1u);
        EXPECT_TRUE(log.Contains("sprites/ash"));
    }
}

TEST(BitmapTest, ThousandsOfDamagedPicturesAreHarmless) {
    const Bitmap bitmap = Sample(24, 16);
    LogCapture log;
    Random random(11);
    for (const std::string& sound : {bitmap.ToPng(), QuickPicture::Pack(bitmap.pixels.data(), 24, 16)}) {
        for (int i = 0; i < 3000; i++) {
            std::string bytes = sound;
            for (int change = random.Int(1, 6); change > 0; change--)
                bytes[static_cast<size_t>(random.Int(0, static_cast<int>(bytes.size())))] =
                    static_cast<char>(random.Next());
            if (i % 4 == 0) bytes.resize(static_cast<size_t>(random.Int(0, static_cast<int>(bytes.size()))));
            const Bitmap decoded = Bitmap::Decode(Blob::Of(std::move(bytes)), "damaged");
            // Whether decoding worked or not, the pixels must match the size the bitmap claims.
            // For an empty one that is 0 = 0 * 0.
            ASSERT_EQ(decoded.pixels.size(), static_cast<size_t>(decoded.width) * decoded.height);
        }
    }
}

}  // namespace
