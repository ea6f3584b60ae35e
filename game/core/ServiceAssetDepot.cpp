/*
 * Unloads a bundle at once or from a routine that first waits the given frames. The routine holds
 * a share in the bundle, so it lives until then even if everyone else lets go.
 */
#include "game/core/ServiceAssetDepot.h"

#include "engine/core/Routine.h"
#include "game/core/AssetBundle.h"
#include "game/core/Configuration.h"

namespace {

Routine Deletion(std::shared_ptr<AssetBundle> bundle, int framesToWait) {
    co_await Frames(framesToWait);
    bundle->Unload();
}

}  // namespace

void ServiceAssetDepot::ScheduleDeletion(std::shared_ptr<AssetBundle> bundle, bool, int framesToWait, bool absolute) {
    if (bundle == nullptr || (!absolute && !Configuration::IsPossibleToUnloadAssetBundles())) return;
    if (framesToWait <= 0) return bundle->Unload();
    Routines::Start(Deletion(std::move(bundle), framesToWait));
}
