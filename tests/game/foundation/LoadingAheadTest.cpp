/*
 * Checks loading ahead of need against the full packs: avatar bodies are fetched together, and
 * single sprites come through a coroutine. Both report through a callback, which has to come even
 * if there is nothing to load.
 */
#include "game/data/DatabaseAvatars.h"
#include "game/foundation/assets/BackgroundAssetBundleLoader.h"
#include "game/foundation/assets/Preloader.h"
#include "tests/game/FullPacks.h"

using LoadingAheadTest = FullPacks;

TEST_F(LoadingAheadTest, TheBodiesOfAllAvatarsAreFetchedAndEveryCallerIsAnswered) {
    int answers = 0;
    for (int call = 1; call <= 2; ++call) {
        Stage().Get<Canvas>()->Start(Preloader::Execute([&answers] { ++answers; }));
        Run(4);
        // The second call finds the bodies already fetched and must still be answered.
        EXPECT_EQ(answers, call);
    }
    ASSERT_FALSE(DatabaseAvatars::data.empty());
    for (const auto& [id, avatar] : DatabaseAvatars::data)
        EXPECT_NE(Cache::bodyBundles["_avatars/" + id], nullptr) << id;
}

TEST_F(LoadingAheadTest, ASpriteArrivesInALaterFrameAndAMissingOneHoldsNobodyUp) {
    using Loading = BackgroundAssetBundleLoader;
    Mount({{"gfx/spark/1.png", Picture(3, 2)}});
    const AssetDepot::BundlePtr bundle = AssetDepot::RetrieveBundle("gfx", "spark", true, false, false);
    for (const std::string name : {"1", "2"}) {
        bool isDone = false;
        Stage().Get<Canvas>()->Start(Loading::RequestAssetCoroutine(bundle, name, [&isDone] { isDone = true; }));
        // True before any Run, so the request marks itself as busy as soon as it starts.
        EXPECT_TRUE(Loading::isCurrentlyLoadingAnAsset);
        Run(0.2);
        EXPECT_TRUE(isDone && !Loading::isCurrentlyLoadingAnAsset);
        // Sprite "2" is not in the bundle: the request still ends and leaves no asset behind.
        EXPECT_EQ(Loading::latestLoadedAsset != nullptr, name == "1");
    }
}
