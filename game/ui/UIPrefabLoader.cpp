/*
 * Builds UI objects from named templates and helps to put them in their place. SpawnObject logs an
 * error and returns null when a template is missing or can't be built, so callers must check the
 * result. The prefabs cache is filled and emptied through two functions of its own.
 */
#include "game/ui/UIPrefabLoader.h"

#include "engine/interface/LayoutFile.h"
#include "engine/tween/Tween.h"
#include "game/foundation/assets/AssetDepotArt.h"

namespace {

constexpr double SecondsUntilPlaceholderGoes = 1;

}  // namespace

std::map<std::string, LayoutAsset, std::less<>> UIPrefabLoader::prefabs;

Object* UIPrefabLoader::SpawnObject(std::string_view id, Object* parent) {
    const LayoutAsset prefab = AssetDepot::RetrievePrefabUI(id);
    Object* root = prefab ? prefab.Build(parent) : nullptr;
    if (root == nullptr) {
        Log::Error("[UIPrefabLoader] There is no template {}", id);
        return nullptr;
    }
    root->SetName(std::string(id) + " (instanced)");
    if (parent != nullptr) root->Rect().SetWorldPosition(parent->Rect().WorldPosition());
    root->Rect().SetScale(1);
    return root;
}

bool UIPrefabLoader::Exists(std::string_view id) {
    // While the lookup is unset, no template counts as existing.
    const auto& find = LayoutFile::Assets().layout;
    return find && find(id).IsObject();
}

void UIPrefabLoader::Reject(Object& root, std::string_view id) {
    Log::Error("[UIPrefabLoader] The template {} is for something else", id);
    root.DetachAndDestroy();
}

void UIPrefabLoader::TakePlace(Object& object, Object& placeholder, Placeholder fate) {
    // Takes over the placeholder's index as well as its position. A placeholder that doesn't stay
    // is hidden at once and destroyed a second later.
    object.MoveTo(placeholder.Index());
    object.Rect().SetPosition(placeholder.Rect().Position());
    if (fate == Placeholder::Stays) return;
    placeholder.SetActive(false);
    Tween::DestroyAfter(placeholder, SecondsUntilPlaceholderGoes);
}

void UIPrefabLoader::ReceiveCachePrefab(std::string_view id, const LayoutAsset& prefab) {
    // An entry already there is kept, and an empty asset isn't stored.
    if (prefab) prefabs.try_emplace(std::string(id), prefab);
}

void UIPrefabLoader::RemovePrefabFromCache(std::string_view id) {
    const auto found = prefabs.find(id);
    if (found != prefabs.end()) prefabs.erase(found);
}
