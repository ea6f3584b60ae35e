/*
 * Asks the asset cache for frames, effects, sheets, maps and single pictures, and checks what it
 * hands out, shares and lets go. A test mounts a few files held in memory, requests them by name
 * and compares counts, sizes, pivots or pointers. Four of the tests repeat this for two editions,
 * setting the platform before the files are mounted. The platform, the memory mode and the effect
 * hooks are shared state, so their order around a request matters.
 */
#include "engine/core/Log.h"
#include "game/foundation/assets/Cache.h"
#include "game/foundation/assets/EffectTracking.h"
#include "tests/game/SmallGame.h"

class CacheTest : public SmallGame {
  protected:
    static constexpr const char* Editions[] = {"mobile-android", "standalone-win"};
    // The list is used without a null check, so this relies on the cache answering an empty list
    // when a body has no frames.
    static size_t Count(std::string_view body, std::string_view direction, std::string_view animation, bool mirrors) {
        return Cache::GetBodyFrames(body, direction, animation, mirrors)->size();
    }
};

// Whatever the edition, frames come from the same files.
TEST_F(CacheTest, BodiesBorrowTheFramesOfTheirOtherSide) {
    for (const char* edition : Editions) {
        Configuration::PLATFORM = edition;
        Mount({{"bodies/baker/right/walk/1.bytes", Picture()},
               {"bodies/baker/right/walk/2.bytes", Picture()},
               {"bodies/baker/right/walk/4.bytes", Picture()},
               {"bodies/_avatars_mining/ada/right/mine/1.png", Picture()}});
        // Files exist for the right side alone. Without mirroring the left walk has 0 frames; the
        // lists are then cleared, so that this answer cannot stand in for the next one.
        EXPECT_EQ(Count("baker", "left", "walk", false), 0u) << edition;
        Cache::ClearNonAvatarPetBodyFrames();
        // Files 1, 2 and 4 are there but 3 is not, and the count is 2: frames are taken in
        // sequence up to the first gap.
        EXPECT_EQ(Count("baker", "left", "walk", true), 2u) << edition;
        EXPECT_EQ(Count("baker", "up", "walk", true), 0u);
        // Comparing the pointers shows that the left list holds the very frames of the right one,
        // not copies.
        EXPECT_EQ(Cache::GetBodyFrames("baker", "left", "walk", true)->front(),
                  Cache::GetBodyFrames("baker", "right", "walk", true)->front());
        EXPECT_TRUE(Cache::IsBodyMirroredHorizontallyFromRight("baker", "idle"));
        EXPECT_FALSE(Cache::IsBodyMirroredHorizontallyFromLeft("baker", "walk"));

        // The file lies under _avatars_mining/ada, yet it is found as "_avatars/ada" with the
        // animation "mine", and from the right side although mirroring was not asked for.
        EXPECT_EQ(Count("_avatars/ada", "left", "mine", false), 1u) << edition;
        EXPECT_TRUE(Cache::IsBodyMirroredHorizontallyFromRight("_avatars/ada", "mine"));

        // Frames that two lists share are let go once; those of avatars stay.
        EXPECT_EQ(Cache::ClearNonAvatarPetBodyFrames(), 2) << edition;
        // The baker's 2 shared frames went with the call before, so ada's single frame is what is
        // left to count.
        EXPECT_EQ(Cache::ClearBodyFramesBeginningWith("_avatars"), 1) << edition;
    }
}

TEST_F(CacheTest, HalfOfTheFramesAreLeftOutToSaveMemory) {
    MemoryArchive::FileMap files;
    // Picture i is i wide, so the width of a frame tells which file it came from.
    for (int i = 1; i <= 4; ++i) files["bodies/baker/down/walk/" + std::to_string(i) + ".bytes"] = Picture(i, 1);
    Mount(files);
    Configuration::MEMORY_USAGE_MODE = Configuration::MemoryUsageMode::Conservative;
    const Cache::FramesPtr frames = Cache::GetBodyFrames("baker", "down", "walk", false);
    // Set back before the assertions, because a failing ASSERT leaves the test at once and the
    // mode would stay changed for later tests.
    Configuration::MEMORY_USAGE_MODE = Configuration::MemoryUsageMode::Regular;
    ASSERT_EQ(frames->size(), 2u);
    // A width of 3 means that the second frame kept is file 3, so file 4 was left out.
    EXPECT_EQ(frames->back()->Size().x, 3);
    EXPECT_EQ(frames->back()->pivot, (Vec2{0.5f, 0}));
}

TEST_F(CacheTest, EffectsAreLetGoUnlessTheyAreNeeded) {
    for (const char* edition : Editions) {
        Configuration::PLATFORM = edition;
        Mount({{"gfx/_spark/1.png", Picture()}, {"gfx/fire/1.bytes", Picture()}, {"gfx/fire/2.bytes", Picture()}});
        EXPECT_EQ(Cache::GetGFXFrames("_spark", "gfx/_spark")->size(), 1u) << edition;
        EXPECT_EQ(Cache::GetGFXFrames("fire", "gfx/fire")->size(), 2u) << edition;
        EXPECT_EQ(Cache::GetGFXFrames("nothing", "gfx/_normal_summon_lightning")->size(), 0u);

        // Static, so that the hooks below can reach it without a capture; cleared because the next
        // edition uses it again.
        static std::string disabled;
        disabled.clear();
        // Fill hands back the hooks that were in place, and they are put back at the end of the
        // pass.
        const EffectTracking usual =
            EffectTracking::link.Fill({.isProtected = [](std::string_view folder) { return folder == "gfx/fire"; },
                                       .disableTracked = [](std::string_view folder) { disabled += folder; },
                                       .forgetAllTracked = [] {}});
        Cache::ClearGFX(false);
        EXPECT_EQ(disabled, "gfx/_spark");
        Cache::ClearGFX(true);
        // Names are appended without a separator. The full clear adds the protected fire and does
        // not disable the spark a second time.
        EXPECT_EQ(disabled, "gfx/_sparkgfx/fire");
        EXPECT_EQ(Cache::gfxFrames.size(), 1u);
        EffectTracking::link.Fill(usual);
    }
}

TEST_F(CacheTest, SheetsHoldSpritesByName) {
    for (const char* edition : Editions) {
        Configuration::PLATFORM = edition;
        Mount({{"spritesheets/people.png", Picture(8, 4)},
               {"spritesheets/people.sprite", R"({"sprites": {"ada": [0, 0, 4, 4, 0.5, 0], "bo": [4, 0, 4, 2]}})"}});
        const Cache::Sheet& sheet = Cache::GetSpritesheet("people");
        ASSERT_EQ(sheet.size(), 2u) << edition;
        // The four numbers are x, y, width and height, so [4, 0, 4, 2] gives a size of 4 by 2. Two
        // more numbers, as ada has, set the pivot.
        EXPECT_EQ(sheet.at("bo")->Size(), (Vec2{4, 2}));
        EXPECT_EQ(sheet.at("ada")->pivot, (Vec2{0.5f, 0}));
        EXPECT_EQ(sheet.at("ada")->texture, sheet.at("bo")->texture);
    }
}

TEST_F(CacheTest, MapsAreWholeOrNothing) {
    for (const char* edition : Editions) {
        Configuration::PLATFORM = edition;
        Mount({{"maps/7/bottom.png", Picture()},
               {"maps/7/top.png", Picture()},
               {"maps/7/rt.png", Picture()},
               {"maps/7/events.json", "{}"},
               {"maps/8/bottom.png", Picture()},
               {"maps/8/rt.png", Picture()},
               {"maps/8/events.json", "{}"},
               {"maps/477/bottom.png", Picture()},
               {"maps/477/rt.png", Picture()},
               {"maps/477/events.json", "{}"}});
        const auto map = Cache::GetMapResources(7);
        ASSERT_NE(map, nullptr) << edition;
        EXPECT_TRUE(map->events);
        // A map without a collisions file is still handed out; that part is just marked as absent.
        EXPECT_FALSE(map->collisions);
        const LogCapture log;
        EXPECT_EQ(Cache::GetMapResources(8), nullptr) << edition;
        const auto abyss = Cache::GetMapResources(477);
        // Maps 8 and 477 both lack top.png. Map 8 is refused with a line in the log, while 477 is
        // accepted with an empty top layer.
        ASSERT_NE(abyss, nullptr) << edition;
        EXPECT_EQ(abyss->topLayer, nullptr);
        EXPECT_TRUE(log.Contains("[AssetDepot] Failed to load bundles for map ID 8 - data/textures/bottom//") ||
                    log.Contains("[AssetDepot] Failed to load bundles for map ID 8 - "));
    }
}

TEST_F(CacheTest, DamagedFilesShowNothing) {
    Mount({{"emotes/joy/1.png", "no picture"},
           {"portraits/ada.png", "neither"},
           {"vfx/containers/3/prebottom.json", "{"},
           {"vfx/containers/3/bottom.json", "{}"},
           {"vfx/containers/3/pretop.json", "{}"},
           {"vfx/containers/3/top.json", "{}"}});
    const LogCapture log;
    EXPECT_EQ(Cache::GetPortrait("ada"), nullptr);
    EXPECT_TRUE(Cache::GetEmoteFrames("joy")->empty());
    // Here prebottom.json is the broken file and bottom.json can be read, yet the bottom counts as
    // not parsed.
    EXPECT_FALSE(Cache::GetMapVFXResources(3)->parsedBottomJSON);
    EXPECT_TRUE(log.Contains("Could not parse a VFX JSON: "));
    EXPECT_EQ(Cache::RequestHeadIconSprie("quest"), nullptr);
}
