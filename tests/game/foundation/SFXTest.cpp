/*
 * Finds out from log lines which footstep clip is asked for, and under which names an explosion is
 * looked up. The steps run with nothing mounted, so a clip that is wanted leaves a line about its
 * absence, and Step cuts the name out of that line.
 */
#include "engine/core/Log.h"
#include "game/foundation/audio/ServiceFootsteps.h"
#include "game/foundation/audio/SFX.h"
#include "tests/game/SmallGame.h"

namespace {

using Surface = ServiceFootsteps::Surface;

// Which sound the steps ask for, told by the lines about missing ones.
std::string Step(Surface surface) {
    const LogCapture log;
    ServiceFootsteps::PlayFootstep(surface);
    for (const auto& line : log.Lines()) {
        const size_t at = line.text.find("footstep-");
        if (at != std::string::npos) return line.text.substr(at, line.text.find('.', at) - at);
    }
    return "";
}

}  // namespace

class SFXTest : public SmallGame {};

TEST_F(SFXTest, EveryOtherStepIsHeardAndSoundsTakeTurns) {
    Mount({});
    EXPECT_EQ(Step(Surface::TALLGRASS), "footstep-tallgrass-1");
    EXPECT_EQ(Step(Surface::TALLGRASS), "");
    // The clip number is shared by the surfaces and goes round after 4: the heard steps take 1, 2,
    // 3 (spent silently outdoors), 4 and then 1 again.
    EXPECT_EQ(Step(Surface::UNKNOWN), "footstep-indoor-2");
    EXPECT_EQ(Step(Surface::UNKNOWN), "");
    EXPECT_EQ(Step(Surface::OUTDOORS), "");  // silent, and still a step
    EXPECT_EQ(Step(Surface::OUTDOORS), "");
    EXPECT_EQ(Step(Surface::INDOORS), "footstep-indoor-4");
    EXPECT_EQ(Step(Surface::INDOORS), "");
    EXPECT_EQ(Step(Surface::INDOORS), "footstep-indoor-1");
}

TEST_F(SFXTest, AnExplosionHasTwoNames) {
    Mount({{"sfx-common/p1-explosion.wav", "damaged"}});
    const LogCapture log;
    SFX::Play("Explosion", true, false);
    SFX::Play("explosion", false, false);
    EXPECT_TRUE(log.Contains("p1-explosion"));
    EXPECT_TRUE(log.Contains("skill SFX from Resources with name: explosion"));
}
