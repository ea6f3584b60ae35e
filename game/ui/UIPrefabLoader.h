#pragma once

#include <map>
#include <string>
#include <string_view>

#include "engine/core/Log.h"
#include "engine/scene/Object.h"
#include "game/foundation/assets/LayoutAsset.h"

// Makes screens, dialogs and widgets of their templates: content/screens/<id>.ui.json. Whatever the template says of
// its root's own place, the new object's pivot lies on its parent's, unscaled.
//
//     visor_ = UIPrefabLoader::Spawn<UIVisor>("ui-visor", &Owner());
class UIPrefabLoader {
  public:
    // The component of the new root; none, with an error line, when the template is missing or its root has no such
    // component. Its Created hooks have run. Without a parent it stands at the top of the scene.
    template <class T>
    static T* Spawn(std::string_view id, Object* parent = nullptr) {
        Object* root = SpawnObject(id, parent);
        T* component = root != nullptr ? root->Get<T>() : nullptr;
        if (root != nullptr && component == nullptr) Reject(*root, id);
        return component;
    }
    static Object* SpawnObject(std::string_view id, Object* parent = nullptr);

    // In the place of an empty rectangle that marks where it goes.
    enum class Placeholder { Stays, Goes };
    template <class T>
    static T* SpawnFromPlaceholder(std::string_view id, Object& placeholder, Placeholder fate) {
        T* component = Spawn<T>(id, placeholder.Parent());
        if (component != nullptr) TakePlace(component->Owner(), placeholder, fate);
        return component;
    }

    // Asks without a word in the log.
    static bool Exists(std::string_view id);

    // Templates that someone holds ready. Spawning always reads the latest one.
    static void ReceiveCachePrefab(std::string_view id, const LayoutAsset& prefab);
    static void RemovePrefabFromCache(std::string_view id);

  private:
    static void Reject(Object& root, std::string_view id);
    static void TakePlace(Object& object, Object& placeholder, Placeholder fate);
    static std::map<std::string, LayoutAsset, std::less<>> prefabs;
};
