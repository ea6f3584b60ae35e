/*
 * Checks the scaling of a tiny bitmap by hand-worked pixels, and that an empty source or size
 * gives an empty result.
 */
#include <gtest/gtest.h>

#include "game/foundation/assets/TextureScaler.h"

TEST(TextureScalerTest, PixelsAreSampledAtTheirMiddleAndEdgesAreKept) {
    using Scaler = Loader::TextureScaler;
    using Pixels = std::vector<uint32_t>;
    const Bitmap source{2, 1, {0xff000000, 0xff0000c8}};
    // Middles fall at -0.25, 0.25, 0.75 and 1.25, so the low byte becomes 0, 50, 150 and 200.
    EXPECT_EQ(Scaler::scaled(source, 4, 1).pixels, (Pixels{0xff000000, 0xff000032, 0xff000096, 0xff0000c8}));
    EXPECT_EQ(Scaler::scaled(source, 4, 1, Scaler::FilterMode::Point).pixels,
              (Pixels{0xff000000, 0xff000000, 0xff0000c8, 0xff0000c8}));
    EXPECT_EQ(Scaler::scaled(source, 1, 2).pixels, (Pixels{0xff000064, 0xff000064}));
    EXPECT_FALSE(Scaler::scaled(source, 0, 1));
    EXPECT_FALSE(Scaler::scaled({}, 4, 4));
}
