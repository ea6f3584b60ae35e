/*
 * Loads the bundles of all avatars and then their "down" "idle" frames, as a routine spread over
 * many frames. The requests for bundles run side by side and share a counter, and the frames
 * follow once it is back at zero. Later runs skip all this and just call `done`.
 */
#include "game/foundation/assets/Preloader.h"

#include <memory>
#include <string>
#include <vector>

#include "engine/core/Log.h"
#include "engine/core/Stopwatch.h"
#include "game/data/DatabaseAvatars.h"
#include "game/foundation/assets/Cache.h"

Routine Preloader::Execute(std::function<void()> done) {
    // Set before the first wait, so a second run started meanwhile doesn't load again; its `done`
    // may come before the first has finished.
    if (!std::exchange(executed, true)) {
        Stopwatch stopwatch;
        std::vector<std::string> bodies;
        for (const auto& [id, avatar] : DatabaseAvatars::data) bodies.push_back("_avatars/" + id);
        const auto missing = std::make_shared<size_t>(0);
        for (const std::string& body : bodies) {
            if (Cache::bodyBundles.contains(body)) continue;
            // Counted before the request: a callback that came at once would otherwise take the
            // count below zero.
            ++*missing;
            AssetDepot::RetrieveBodyBundleAsync(body, [body, missing](const AssetDepot::BundlePtr& bundle) {
                Cache::bodyBundles.emplace(body, bundle);
                --*missing;
            });
        }
        co_await Until([&missing] { return *missing == 0; });
        Log::Info("Preloaded Avatar Bundles: {}ms.", stopwatch.Milliseconds());
        stopwatch.Restart();
        for (const std::string& body : bodies) {
            Cache::GetBodyFrames(body, "down", "idle", false);
            // One body a frame, so that the game doesn't stall.
            co_await NextFrame();
        }
        Log::Info("Preloaded Avatar Down Idle Frames: {}ms.", stopwatch.Milliseconds());
    }
    co_await NextFrame();
    if (done) done();
    co_await NextFrame();
}
