#pragma once

#include <memory>

class AssetBundle;

// Unloads bundles a few frames after their assets were taken out.
class ServiceAssetDepot {
  public:
    static void Initialize() {}
    // `framesToWait` of 0 or less: now. `absolute`: also on editions that otherwise keep their bundles. What was loaded
    // from a bundle belongs to those who hold it, so `unloadObjectsAsWell` takes nothing from anyone.
    static void ScheduleDeletion(std::shared_ptr<AssetBundle> bundle, bool unloadObjectsAsWell, int framesToWait,
                                 bool absolute);
};
