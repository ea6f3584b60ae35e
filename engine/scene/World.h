#pragma once

#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "Object.h"

// All objects that exist, and the scene they belong to. Scenes are entered by name: a registered function builds the
// scene's objects, usually from its layout file. Entering one replaces everything but objects marked as kept.
//
// From the request on the old scene gets no more updates, callbacks or answers; kept objects and the application's own
// work go on, and the calling function still runs to its end. The first request of a frame wins.
class World {
  public:
    // Builds the objects of any scene by its name; false when there is none of that name.
    using Builder = std::function<bool(std::string_view name)>;
    static void SetSceneBuilder(Builder builder);

    static void Load(std::string_view name);
    // Prepares a scene behind the present one. Progress stops at 0.9 until activation is allowed.
    static void LoadInBackground(std::string_view name, std::function<void()> done = nullptr);
    static void AllowActivation();
    static float Progress();
    static bool IsLoading();
    static const std::string& SceneName();

    // Objects at the top of the scene, in order.
    static std::span<Object* const> Roots();
    static Object* Find(std::string_view name);  // anywhere, in tree order, active ones first
    template <class T>
    static std::vector<T*> Collect(Object::Which which = Object::Which::Active) {
        std::vector<T*> found;
        for (Object* root : Roots())
            for (T* one : root->Collect<T>(which)) found.push_back(one);
        return found;
    }

    // The frame's pieces, called by the frame loop in this order.
    static void EnterRequestedScene();  // all Created, then all Started
    static void FixedUpdate();
    static void Update();
    static void StartNew();             // Started of everything new
    static void RemoveDestroyed();
    static void SetFocus(bool focused);

    // Destroys everything at once: the program's end, and between tests.
    static void Clear();

  private:
    friend class Object;
    friend class Component;
};
