/*
 * Clears skeletons and changes objects, components and images in bulk. The recursive clearing
 * collects the active skeletons and sends each through ClearSkeletonMemory. The pointer to a
 * single image, skeleton or root object may be null, but the lists of the batch functions must
 * hold no null, as their entries are used unchecked.
 */
#include "game/foundation/HxUtils.h"

#include <algorithm>

void HxUtils::SetSizeAndPivot(Image* image) {
    if (image != nullptr && image->GetSprite() != nullptr) image->UseNativeSizeAndPivot();
}

void HxUtils::ClearSkeletonMemory(SkeletonGraphic* skeleton, const SkeletonClearing& what) {
    if (skeleton == nullptr) return;
    if (what.clearComponent) skeleton->ClearTracks();
    if (what.disableComponent) skeleton->SetEnabled(false);
    // Five flags lead to one step: setting any of them lets go of the whole data.
    const bool dropsData = what.clearMainTexture || what.clearJSONTextAsset || what.clearSkeletonData ||
                           what.unloadSkeletonDataAsset || what.clearMeshes;
    if (dropsData) skeleton->SetData(nullptr);
    if (what.clearMaterials) skeleton->SetLook(nullptr);
    // Last, since the steps above still use the skeleton.
    if (what.destroySkeleton) skeleton->Destroy();
}

void HxUtils::ClearSkeletonsRecursively(Object* object, SkeletonClearing what) {
    if (object == nullptr) return;
    // `what` is a copy, so the caller's own flags stay as they were.
    what.clearMaterials = false;
    for (SkeletonGraphic* skeleton : object->Collect<SkeletonGraphic>(Object::Which::Active)) {
        ClearSkeletonMemory(skeleton, what);
    }
}

void HxUtils::RemoveAllChildren(Object& parent, const std::vector<Object*>& exceptions) {
    // A copy, because detaching a child changes the parent's list during the walk.
    const std::vector<Object*> children(parent.Children().begin(), parent.Children().end());
    for (Object* child : children) {
        if (std::ranges::find(exceptions, child) == exceptions.end()) child->DetachAndDestroy();
    }
}

void HxUtils::BatchSetActive(bool active, const std::vector<Object*>& objects) {
    for (Object* object : objects) object->SetActive(active);
}

void HxUtils::BatchSetActive(bool active, const std::vector<Component*>& components) {
    for (const Component* component : components) component->Owner().SetActive(active);
}

void HxUtils::BatchSetEnabled(bool enabled, const std::vector<Component*>& components) {
    for (Component* component : components) component->SetEnabled(enabled);
}
