#pragma once

#include <vector>

#include "engine/scene/Image.h"
#include "engine/scene/Object.h"
#include "engine/skeleton/SkeletonGraphic.h"
#include "game/core/Utilities.h"

// Small operations on pictures and objects.
namespace HxUtils {

// The image gets its sprite's own size, and its rectangle the sprite's own pivot.
void SetSizeAndPivot(Image* image);

// What is taken from a jointed body that is no longer needed. Its description and pictures are shared, so they go when
// the last one lets go of them.
struct SkeletonClearing {
    bool clearComponent = false;    // its movement
    bool disableComponent = false;  // drawn no more
    bool clearMainTexture = false;
    bool clearSkeletonData = false;
    bool unloadSkeletonDataAsset = false;
    bool clearMeshes = false;
    bool destroySkeleton = false;
    bool clearJSONTextAsset = false;
    bool clearMaterials = false;
};
void ClearSkeletonMemory(SkeletonGraphic* skeleton, const SkeletonClearing& what);
// The same for all active ones on an object and below it; materials stay.
void ClearSkeletonsRecursively(Object* object, SkeletonClearing what);

void RemoveAllChildren(Object& parent, const std::vector<Object*>& exceptions = {});
void BatchSetActive(bool active, const std::vector<Object*>& objects);
void BatchSetActive(bool active, const std::vector<Component*>& components);
void BatchSetEnabled(bool enabled, const std::vector<Component*>& components);

}  // namespace HxUtils
