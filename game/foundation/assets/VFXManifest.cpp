/*
 * Reads a catalog's names up front and loads each skeleton at the first request, keeping it for
 * later ones. The patch ID given to Read becomes part of the path that the skeletons are loaded
 * from.
 */
#include "game/foundation/assets/VFXManifest.h"

#include <fmt/format.h>

#include "game/core/ServiceResources.h"
#include "game/core/Utilities.h"
#include "game/foundation/assets/AssetKinds.h"

std::shared_ptr<VFXManifest> VFXManifest::Read(const LayoutAsset& manifest, std::string patchID) {
    const Json text = manifest.layout;
    if (!text.Has("spritesheets") && !text.Has("skeletons")) return nullptr;
    auto read = std::make_shared<VFXManifest>();
    read->patchID = std::move(patchID);
    read->spritesheetNames = Utilities::JsonArrayToStringList(text["spritesheets"]);
    read->skeletonDatasNames_ = Utilities::JsonArrayToStringList(text["skeletons"]);
    // One empty place for each name, so that an index fits both lists.
    read->skeletonDatas_.resize(read->skeletonDatasNames_.size());
    return read;
}

std::shared_ptr<SkeletonData> VFXManifest::GetSkeletonData(size_t index) {
    if (index >= skeletonDatas_.size()) return nullptr;
    // A load that gave nothing leaves the place empty, and the next request tries again.
    if (skeletonDatas_[index] == nullptr) {
        skeletonDatas_[index] = ServiceResources::LoadAsset<SkeletonData>(
            fmt::format("migrated/vfx/catalogs/{}/skeletons/{}", patchID, skeletonDatasNames_[index]), 4);
    }
    return skeletonDatas_[index];
}
