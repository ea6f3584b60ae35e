#pragma once

#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Object.h"

// All objects that exist, and the scene they belong to. Scenes are entered by name: a registered function builds the
// scene's objects, usually from its layout file. Entering one replaces everything but objects marked as kept.
//
// From the request on the old scene gets no more updates, callbacks or answers; kept objects and the application's own
// work go on, and the calling function still runs to its end. The first request wins.
class World {
  public:
    // Builds the objects of any scene by its name; false when there is none of that name.
    using Builder = std::function<bool(std::string_view name)>;
    static void SetSceneBuilder(Builder builder);

    // Enters a scene when the next frame begins. Drops a background load that is still held back.
    static void Load(std::string_view name);
    // Prepares a scene behind the present one. Progress stops at 0.9 until activation is allowed, which is when the old
    // scene falls silent; `done` is called when the new one has started.
    static void LoadInBackground(std::string_view name, std::function<void()> done = nullptr);
    static void AllowActivation();
    static float Progress();  // of the last background load
    static bool IsLoading();
    static const std::string& SceneName();

    // Objects at the top of the scene, in order.
    static std::span<Object* const> Roots();
    static Object* Find(std::string_view name);  // anywhere, in tree order, active ones first
    template <class T>
    static std::vector<T*> Collect(Object::Which which = Object::Which::Active) {
        std::vector<T*> found;
        for (const Object* root : Roots())
            if (!root->destroyed_ && (which == Object::Which::All || root->activeInTree_))
                root->CollectInto(found, which);
        return found;
    }

    // The frame's pieces, called by the frame loop in this order.
    static void EnterRequestedScene();  // all Created, then all Started
    static void FixedUpdate();
    static void Update();
    static void StartNew();  // Started of everything new
    static void RemoveDestroyed();
    static void SetFocus(bool focused);

    // Destroys everything at once: the program's end, and between tests.
    static void Clear();

  private:
    friend class Object;
    friend class Component;

    static std::vector<Object*>& RootList();
    static uint64_t NextAge();
    static void AddEnabled(Component& component);  // to be started, to be updated
    static void AddDestroyed(Object& object) { destroyedObjects_.emplace_back(&object); }
    static void AddDestroyed(Component& component) { destroyedComponents_.emplace_back(&component); }

    static bool IsLeaving();  // a scene was asked for, and the present one has fallen silent
    static void RefreshEnded();
    static void Enter(const std::string& name);

    static void GatherLeaving(Object& object, std::vector<Ref<Component>>& leaving);
    static void RemoveLeaving(std::vector<Object*>& siblings);
    static void Remove(Component& component);

    static std::vector<Ref<Object>> destroyedObjects_;
    static std::vector<Ref<Component>> destroyedComponents_;
};
