/*
 * Gives tests a game without a window, reset before and after each of them, and moves its time on
 * in fixed steps. The state it resets is global, so a test that overrides SetUp or TearDown has to
 * call these as well.
 */
#pragma once

#include <gtest/gtest.h>

#include <string>

#include "engine/app/FrameLoop.h"
#include "engine/core/Background.h"
#include "engine/core/QuickPicture.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"
#include "engine/tween/Tween.h"
#include "game/core/AssetDepot.h"
#include "game/core/Configuration.h"
#include "game/core/GameStrings.h"
#include "game/core/MemoryArchive.h"
#include "game/core/Player.h"
#include "game/core/ServiceResources.h"
#include "game/foundation/assets/Cache.h"

// A game without a window, whose packs hold only what a test puts into them.
class SmallGame : public testing::Test {
  protected:
    void SetUp() override { Clean(); }
    void TearDown() override {
        Clean();
        ServiceResources::Unmount();
    }

    // Also empties the caches, so that nothing found in the packs mounted before is handed out
    // again.
    void Mount(MemoryArchive::FileMap files) {
        ServiceResources::Mount(std::make_shared<const MemoryArchive>(files), MemoryArchive::Packs(files));
        AssetDepot::Reset();
        Cache::Reset();
    }
    // A picture of one colour.
    static std::string Picture(int width = 2, int height = 2) {
        const std::vector<uint32_t> pixels(static_cast<size_t>(width * height), 0xffffffff);
        return QuickPicture::Pack(pixels.data(), width, height);
    }
    static void Run(double seconds) {
        // Rounds to whole frames of 0.025 seconds: 0.3 gives 12 frames, while anything below half
        // a frame runs none.
        for (int frames = static_cast<int>(seconds * 40 + 0.5); frames > 0; --frames) FrameLoop::RunFrame(0.025);
    }

  private:
    static void Clean() {
        Background::SetScripted(true);
        Configuration::PLATFORM = "mobile-android";
        // No player is described by default; tests that need volumes or the like fill this in
        // themselves.
        Player::game.Fill({.describePlayer = [] { return std::optional<Player>(); }});
        World::Clear();
        Tween::Reset();
        Routines::Reset();
        Time::Reset();
        Cache::Reset();
        AssetDepot::Reset();
        GameStrings::Reset();
    }
};
