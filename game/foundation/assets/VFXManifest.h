#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/skeleton/Skeleton.h"
#include "game/foundation/assets/LayoutAsset.h"

// What a catalog of map effects holds: the names of its sprite sheets, and its jointed bodies, which are read when they
// are first asked for. Its text is { "spritesheets": ["leaves"], "skeletons": ["waterfall"] }.
class VFXManifest {
  public:
    // None when the text says nothing of either.
    static std::shared_ptr<VFXManifest> Read(const LayoutAsset& manifest, std::string patchID);

    std::string patchID;
    std::vector<std::string> spritesheetNames;

    const std::vector<std::string>& GetSkeletonDatasNames() const { return skeletonDatasNames_; }
    // By the place of its name; none, also when it can't be read.
    std::shared_ptr<SkeletonData> GetSkeletonData(size_t index);

  private:
    std::vector<std::string> skeletonDatasNames_;
    std::vector<std::shared_ptr<SkeletonData>> skeletonDatas_;
};
