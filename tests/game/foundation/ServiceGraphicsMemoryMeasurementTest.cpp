/*
 * Follows the static counters of graphics memory through two sights of one frame and the start of
 * a battle. They outlive a test, hence the reset at both ends.
 */
#include "game/foundation/assets/ServiceGraphicsMemoryMeasurement.h"
#include "tests/game/SmallGame.h"

using Measurement = ServiceGraphicsMemoryMeasurement;

class ServiceGraphicsMemoryMeasurementTest : public SmallGame {};

TEST_F(ServiceGraphicsMemoryMeasurementTest, WhatIsSeenAgainLingers) {
    Measurement::ResetLifetimeCounters();
    EXPECT_EQ(Measurement::GetPressure(), 400);
    const SpritePtr frame = Sprite::Of(Texture::Create({256, 256, std::vector<uint32_t>(65536)}, "frame"));
    Measurement::ConsiderGFXFrame(frame, 7);
    // 256 * 256 pixels count as one byte apiece here.
    EXPECT_EQ(Measurement::lifetimeEstimatedBytesUsedByGFXFrames, 65536);
    Measurement::ConsiderGFXFrame(frame, 7);
    Measurement::ConsiderGFXFrame(nullptr, 8);
    EXPECT_EQ(Measurement::lifetimeEstimatedLingeringBytes, 37449);
    Party enemies;
    enemies.units.resize(3);
    Measurement::ConsiderBattleStart(&enemies);
    // The three units are only made room for; their number alone adds 3 * 314572.
    EXPECT_EQ(Measurement::lifetimeEstimatedLingeringBytes, 37449 + 1048576 + 3 * 314572);
    EXPECT_EQ(Measurement::GetPressure(), 401);
    Measurement::ResetLifetimeCounters();
}
