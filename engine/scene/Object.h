#pragma once

#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "Component.h"
#include "Rectangle.h"
#include "Ref.h"

class Graphic;
class Canvas;

// A node of the scene: a name, a place among its siblings (which is its drawing and layout order), a rectangle, an
// active flag of its own, and components. Names are data: code finds children by name or by a path "a/b".
//
// Objects live until they are destroyed or their scene is replaced. Pointers to them are good until the frame ends;
// whatever is kept longer is a Ref.
class Object final : public Handled {
  public:
    // As the last child of `parent`, or at the top of the scene.
    static Object& Create(std::string name, Object* parent = nullptr);
    // Created inactive, so that components can be added and set before any hook runs.
    static Object& CreateInactive(std::string name, Object* parent = nullptr);
    ~Object() override;

    const std::string& Name() const { return name_; }
    void SetName(std::string name) { name_ = std::move(name); }
    Rectangle& Rect() { return rectangle_; }
    const Rectangle& Rect() const { return rectangle_; }

    // Off: the whole subtree is hidden and gets no updates; its methods still work.
    bool IsActive() const { return active_; }
    bool IsActiveInTree() const { return activeInTree_; }
    void SetActive(bool active);

    Object* Parent() const { return parent_; }
    // Becomes the last child there; its layout values stay as they are.
    void SetParent(Object* parent);
    void Detach() { SetParent(nullptr); }
    std::span<Object* const> Children() const { return children_; }
    int ChildCount() const { return static_cast<int>(children_.size()); }
    Object* Child(int index) const;
    int Index() const;
    void MoveTo(int index);
    void MoveFirst() { MoveTo(0); }
    void MoveLast();
    bool IsWithin(const Object& ancestor) const;  // also true for itself

    // A child by name, or a descendant by a path "a/b/c"; inactive ones too.
    Object* Find(std::string_view path) const;
    // The first descendant of that name, in tree order.
    Object* FindDeep(std::string_view name) const;

    template <class T>
    T& Add() {
        auto component = std::make_unique<T>();
        T& added = *component;
        constexpr bool updates = !std::is_same_v<decltype(&T::Update), void (Component::*)()>;
        constexpr bool fixedUpdates = !std::is_same_v<decltype(&T::FixedUpdate), void (Component::*)()>;
        Attach(std::move(component), updates, fixedUpdates, T::updateOrder);
        return added;
    }
    // Adds a component made elsewhere, such as by the registry of classes.
    void Attach(std::unique_ptr<Component> component, bool updates, bool fixedUpdates, int order);

    std::span<const std::unique_ptr<Component>> Components() const { return components_; }
    template <class T>
    T* Get() const {
        for (const auto& component : components_)
            if (T* found = dynamic_cast<T*>(component.get()); found != nullptr && !found->IsDestroyed()) return found;
        return nullptr;
    }
    template <class T>
    T& GetOrAdd() {
        T* found = Get<T>();
        return found != nullptr ? *found : Add<T>();
    }
    // The first of a kind on this object or the nearest ancestor that has one.
    template <class T>
    T* GetInParents() const {
        for (const Object* at = this; at != nullptr; at = at->parent_)
            if (T* found = at->Get<T>()) return found;
        return nullptr;
    }
    // All of a kind in this subtree, in tree order.
    enum class Which { Active, All };
    template <class T>
    std::vector<T*> Collect(Which which = Which::All) const {
        std::vector<T*> found;
        CollectInto(found, which);
        return found;
    }

    // Takes effect at the end of the frame; nothing of it begins anything new from here on.
    void Destroy();
    // In game time, whether the object is active or not.
    void DestroyAfter(double seconds);
    // Leaves the tree at once, so that nobody finds it any more.
    void DetachAndDestroy();
    void DestroyChildren();  // detaches them at once
    bool IsDestroyed() const { return destroyed_; }

    // Stays when another scene is entered. For objects at the top of the scene.
    void Keep();

    // A copy with its subtree: declared fields and the state of the engine's own components are copied, references
    // between copied nodes point into the copy, everything else starts as new. It becomes the last child of `parent`.
    Object& Clone(Object* parent) const;

    // How the drawing hears of changes: see Canvas.
    Canvas* GetCanvas() const { return canvas_; }
    Graphic* GetGraphic() const { return graphic_; }  // what it shows

  private:
    friend class Rectangle;
    friend class Component;
    friend class World;
    friend class Graphic;
    friend class Canvas;

    explicit Object(std::string name);
    void RefreshActive();

    template <class T>
    void CollectInto(std::vector<T*>& found, Which which) const {
        if (destroyed_ || (which == Which::Active && !activeInTree_)) return;
        for (const auto& component : components_)
            if (T* one = dynamic_cast<T*>(component.get()); one != nullptr && !one->IsDestroyed()) found.push_back(one);
        for (const Object* child : children_) child->CollectInto(found, which);
    }

    std::string name_;
    Object* parent_ = nullptr;
    std::vector<Object*> children_;
    std::vector<std::unique_ptr<Component>> components_;
    Rectangle rectangle_;
    Canvas* canvas_ = nullptr;    // the nearest canvas above or on it
    Graphic* graphic_ = nullptr;  // what it shows, for quick notice of moves
    bool active_ = true;
    bool activeInTree_ = false;
    bool destroyed_ = false;
    bool kept_ = false;
};
