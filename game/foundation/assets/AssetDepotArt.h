#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Json.h"
#include "game/core/AssetDepot.h"
#include "game/foundation/assets/AssetKinds.h"

// The part of the asset depot that brings what is seen and heard. Everything comes back shared, or empty when it is
// missing; whoever needs it again and again asks Cache instead.
namespace AssetDepot {

enum class MonsterSkeletonModelType { Original_Front, Original_Back, Scaled_Front, Scaled_Back };

LayoutAsset RetrievePrefabUI(std::string_view name, bool cacheBundle = true, int deleteBundleAfterFrameCount = 0);
SpritePtr RetrievePicture(std::string_view name);
SpritePtr RetrieveJournalPicture(std::string_view name);
SpritePtr RetrieveBanner(std::string_view name);
SpritePtr RetrievePreview(std::string_view name);
SpritePtr RetrievePortrait(std::string_view name);
// "tamers/name" for a tamer, a bare name for anyone else.
SpritePtr RetrieveMini(std::string_view fileName);
// A folder, "/" and a name; anything else is nothing, without a word.
std::shared_ptr<Sound> RetrieveBGM(std::string_view id);
std::shared_ptr<Sound> RetrieveCommonSFX(std::string_view name);
std::shared_ptr<Sound> RetrieveSkillSFX(std::string_view name);
std::shared_ptr<Sound> RetrieveGruntSFX(std::string_view name);
// The frames of an effect, up to the first number that is missing.
std::vector<SpritePtr> RetrieveGFX(std::string_view name);
std::shared_ptr<SkeletonData> RetrieveMonsterSkeleton(std::string_view name, MonsterSkeletonModelType model,
                                                      bool isCosmic, bool isPlayerOwned);
// Lets go of the bundles of all bodies but those of avatars and pets.
void ReleaseNonAvatarPetBodies(bool clearCachedBodyFrames);

// Everything that one map needs to be drawn and scripted. Texts may be missing.
struct MapResources {
    int32_t mapID = 0;
    bool wasLoadedFromResources = false;
    SpritePtr bottomLayer, topLayer, rtLayer;  // no top layer for maps that do without
    TextAsset collisions, events, grasses, meta, grassblocks, sand, splashes, tags;

    // Lets go of everything that came from bundles.
    void Unload();
};
std::shared_ptr<MapResources> RetrieveMap(int32_t mapID);

// The four effect layers of a map; any may be missing. Cache fills the parsed ones.
struct MapVFXResources {
    TextAsset preBottomVFX, bottomVFX, preTopVFX, topVFX;
    Json parsedPreBottomJSON, parsedBottomJSON, parsedPreTopJSON, parsedTopJSON;
};
std::shared_ptr<MapVFXResources> RetrieveMapVFX(int32_t mapID);

// The three animated layers of a battle's background; any may be missing.
struct BackgroundResources {
    std::shared_ptr<SkeletonData> sky, ground, cover;
};
std::shared_ptr<BackgroundResources> RetrieveBackground(std::string_view backgroundID);

}  // namespace AssetDepot
