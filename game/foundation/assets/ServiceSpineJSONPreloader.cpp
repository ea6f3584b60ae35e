/*
 * Walks the monster database from its start and has workers parse each species' text, paced by a
 * routine. The routine waits in MayGoOn until there is granted time or a single permit, and a free
 * worker; then Parse hands over one text, and its second callback books the result. All of them
 * share one State, which the public queries read. The bundle is removed only once the last job has
 * reported back.
 */
#include "game/foundation/assets/ServiceSpineJSONPreloader.h"

#include <algorithm>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Background.h"
#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "game/core/AssetDepot.h"
#include "game/core/Configuration.h"
#include "game/data/DatabaseMonsters.h"
#include "game/foundation/assets/ParsedSkeletons.h"

namespace {

struct State {
    bool hasStarted = false;
    bool hasAskedForAll = false;
    int loadedFromSkeletonCount = 0;
    int pendingJobs = 0;  // texts that the workers have
    int threads = 1;
};
State state;

void Parse(const AssetDepot::BundlePtr& bundle, const std::string& species) {
    const std::string name = species + "_SkeletonData";
    if (species.empty() || !bundle->Contains(name)) {
        Log::Error("Invalid JSON filename: {}", species);
        return;
    }
    // Counted before the job is handed over, so that MayGoOn and HasEnded see it at once. A
    // species turned away above isn't counted and can't hold up the end.
    ++state.pendingJobs;
    Background::Run([bundle, name, species] { ParsedSkeletons::Preload(species + "-front", bundle->Read(name).view); },
                    [] {
                        --state.pendingJobs;
                        ++state.loadedFromSkeletonCount;
                    });
}

// Asked once a frame. Uses up what was granted.
bool MayGoOn() {
    float& seconds = ServiceSpineJSONPreloader::AllowedTimeForThreads;
    const bool hasTime = seconds > 0;
    // Time runs out even while all workers are busy. With 0.02 s left and frames of 0.016 s, two
    // frames still count as granted: 0.02, then 0.004, then below zero.
    if (hasTime) seconds -= Time::Delta();
    if ((!hasTime && !ServiceSpineJSONPreloader::OneLoadAllowed) || state.pendingJobs >= state.threads) return false;
    ServiceSpineJSONPreloader::OneLoadAllowed = false;
    return true;
}

Routine Preload(float timeSlice) {
    Log::Info("[SERVICE SPINE JSON] Starting preload of front Skeletons...");
    ServiceSpineJSONPreloader::AllowedTimeForThreads = timeSlice;
    const AssetDepot::BundlePtr bundle = AssetDepot::RetrieveBundle("monsters-front-json", "", true, true, false);
    const auto& species = DatabaseMonsters::GetAllEntries();
    const size_t most = static_cast<size_t>(Configuration::GetNumberOfSkeletonAnimationsAllowedToBePreloaded());
    // A missing bundle skips the loop but not what follows, so HasEnded still becomes true.
    for (size_t i = 0; bundle != nullptr && i < std::min(most, species.size()); ++i) {
        while (!MayGoOn()) co_await NextFrame();
        Parse(bundle, species[i]->name);
        co_await NextFrame();
    }
    // HasEnded needs this besides the job count, which is also zero before the first text and
    // between two of them.
    state.hasAskedForAll = true;
    co_await Until([] { return state.pendingJobs == 0; });
    AssetDepot::RemoveBundle("monsters-front-json", "", false, 0);
    Log::Info("[SERVICE SPINE JSON] Finished preload of front Skeletons!");
}

}  // namespace

void ServiceSpineJSONPreloader::PreloadFrontMonsterSkeletons(float allowedInitialTimeSlice, int threadsToUse) {
    if (std::exchange(state.hasStarted, true)) return;
    // With 0 threads, MayGoOn would find 0 >= 0 and refuse for ever.
    state.threads = std::max(1, threadsToUse);
    Routines::Start(Preload(allowedInitialTimeSlice));
}

void ServiceSpineJSONPreloader::ProvideTimeSlice(float seconds) {
    // The larger value wins, not the sum: 0.5 granted with 0.2 left gives 0.5.
    AllowedTimeForThreads = std::max(AllowedTimeForThreads, seconds);
}

int ServiceSpineJSONPreloader::GetLoadedSkeletonCount() {
    return state.loadedFromSkeletonCount;
}

bool ServiceSpineJSONPreloader::HasEnded() {
    return state.hasAskedForAll && state.pendingJobs == 0;
}
