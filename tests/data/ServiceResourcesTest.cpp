/*
 * Checks how assets are found in numbered packs and in a base tree, using archives held in memory.
 * SetUp mounts both and resets AssetDepot; the tests then ask ServiceResources for single texts,
 * or AssetDepot for tables and bundles built on the same packs. Paths below "migrated/" are looked
 * up in the packs, others in the base tree. Mounts, platform and hint switch are global, so they
 * have to be put back after use.
 */
#include <gtest/gtest.h>

#include "engine/core/Log.h"
#include "game/core/AssetDepot.h"
#include "game/core/Configuration.h"
#include "game/core/MemoryArchive.h"
#include "game/core/ServiceResources.h"

// Six packs with different files, and a base tree.
class ServiceResourcesTest : public testing::Test {
  protected:
    void SetUp() override {
        Configuration::PLATFORM = "mobile-android";
        std::vector<std::shared_ptr<const Archive>> packs;
        // Packs 1, 3, 5 and 6 stay empty, so a search has to pass over them. Packs 2 and 4 share
        // names with different contents, which shows where an answer came from.
        for (int i = 1; i <= 6; ++i) {
            MemoryArchive::FileMap files;
            if (i == 2) files = {{"icons/a.txt", "second"}, {"metadata/items.json", "{\"from\": 2}"}};
            if (i == 4)
                files = {{"icons/a.json", "fourth"},
                         {"metadata/items.json", "{\"from\": 4}"},
                         {"Metadata/Mixed.bytes", "mixed"},
                         {"metadata/mixed.json", "worse"},
                         {"bodies/zetta/down/idle/1.png", "frame"}};
            packs.push_back(std::make_shared<const MemoryArchive>(files, "resources_" + std::to_string(i)));
        }
        ServiceResources::Mount(
            std::make_shared<const MemoryArchive>(MemoryArchive::FileMap{{"headicons/quest.txt", "base"}}), packs);
        AssetDepot::Reset();
    }
    // Restores the platform because one test changes it; AllowAssetPackLoadingHints isn't covered
    // here and is reset by the test that uses it.
    void TearDown() override {
        Configuration::PLATFORM = "mobile-android";
        ServiceResources::Unmount();
        AssetDepot::Reset();
    }
    // An asset that isn't found shows up as "", which is unambiguous because no file mounted above
    // is empty.
    static std::string Load(std::string_view path, int hint = -1) {
        return std::string(ServiceResources::LoadAsset<TextAsset>(path, hint).Text());
    }
};

TEST_F(ServiceResourcesTest, SearchesFromTheHintedPackOn) {
    EXPECT_EQ(Load("migrated/icons/a"), "second");
    // Hints count from 1 and mark where the search starts: from 3 it passes the empty pack and
    // finds the file in 4. From 5 it ends after 6 without going back to 2.
    EXPECT_EQ(Load("migrated/icons/a", 3), "fourth");
    EXPECT_EQ(Load("migrated/icons/a", 5), "");
    EXPECT_EQ(Load("migrated/icons/a", 7), "second");  // no such pack
    Configuration::AllowAssetPackLoadingHints = false;
    EXPECT_EQ(Load("migrated/icons/a", 5), "second");
    Configuration::AllowAssetPackLoadingHints = true;
    // Case doesn't matter and the extension may be left out; of the two files that match, the
    // .bytes one wins. Naming .json gets the other.
    EXPECT_EQ(Load("migrated/METADATA/mixed", 4), "mixed");
    EXPECT_EQ(Load("migrated/metadata/mixed.json"), "worse");
    EXPECT_EQ(Load("headicons/Quest"), "base");
}

TEST_F(ServiceResourcesTest, RequestsNeverLeaveThePacks) {
    // The first two would name existing files if ".." or double slashes were tidied up, and
    // folders don't count as assets.
    for (const char* path : {"migrated/../icons/a", "migrated//icons/a", "/etc/passwd", "../base/headicons/quest", "",
                             "migrated/", "migrated/icons/", "migrated/icons"}) {
        EXPECT_EQ(Load(path), "") << path;
    }
}

TEST_F(ServiceResourcesTest, WithoutPacksNothingBelowMigratedIsThere) {
    ServiceResources::Unmount();
    EXPECT_EQ(Load("migrated/icons/a"), "");
    EXPECT_EQ(ServiceResources::GetStatus(), ServiceResources::Status::Unknown);
}

TEST_F(ServiceResourcesTest, TablesComeFromResourcesOrBundles) {
    // Both packs hold this table and the one in pack 4 is used, unlike the search without a hint,
    // which stops at pack 2.
    EXPECT_EQ(AssetDepot::RetrieveMetadataFile("items").Text(), "{\"from\": 4}");
    const LogCapture log;
    EXPECT_FALSE(AssetDepot::RetrieveMetadataFile("nothing"));
    EXPECT_TRUE(
        log.Contains("[AssetDepot] SYNC Could not load metadata file from Resources with ID: nothing. Using "
                     "fallback AssetBundle..."));
    int calls = 0;
    // Adds 1 for a text and 10 for an empty one, so a total of 1 means one call, with a text,
    // before the function returned.
    AssetDepot::RetrieveMetadataFileAsync("items", [&](const TextAsset& text) { calls += text ? 1 : 10; });
    EXPECT_EQ(calls, 1);

    Configuration::PLATFORM = "standalone-win";
    EXPECT_TRUE(AssetDepot::RetrieveMetadataFile("items"));
    EXPECT_FALSE(AssetDepot::RetrieveMetadataFile("nothing"));
}

TEST_F(ServiceResourcesTest, BundlesAreViewsOfThePacks) {
    const auto bundle = AssetDepot::RetrieveBundle("bodies", "zetta", true, true, false);
    ASSERT_NE(bundle, nullptr);
    // A file answers to its full path, its path within the bundle and its bare name, the latter
    // two with or without extension.
    for (const char* name : {"Assets/raw/bodies/zetta/down/idle/1.png", "down/idle/1", "1.png", "1"}) {
        EXPECT_TRUE(bundle->Contains(name)) << name;
    }
    EXPECT_FALSE(bundle->Contains("2"));
    EXPECT_EQ(bundle->AllAssetNames(), std::vector<std::string>{"assets/raw/bodies/zetta/down/idle/1.png"});
    // The same object comes back, so the bundle was kept from the first call.
    EXPECT_EQ(AssetDepot::RetrieveBundle("bodies", "zetta", true, false, false), bundle);
    EXPECT_TRUE(AssetDepot::RemoveBundle("bodies", "zetta", true, 0));
    // The pointer held here stays valid after removal, but the bundle behind it is empty.
    EXPECT_FALSE(bundle->Contains("1"));
    EXPECT_FALSE(AssetDepot::RemoveBundle("bodies", "zetta", true, 0));

    const LogCapture log;
    EXPECT_EQ(AssetDepot::RetrieveBundle("bodies", "nobody", false, true, false), nullptr);
    EXPECT_EQ(log.Count(Log::Level::Error), 0);
    // The third argument decides whether a miss is logged as an error; it was false in the quiet
    // call before.
    EXPECT_EQ(AssetDepot::RetrieveBundle("bodies", "nobody", true, true, false), nullptr);
    EXPECT_TRUE(log.Contains("BUNDLE NOT FOUND: "));
}
