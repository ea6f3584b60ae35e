#pragma once

#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/core/Ref.h"
#include "engine/scene/Component.h"
#include "engine/scene/Rectangle.h"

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

    // A child by name, or a descendant by a path "a/b/c"; inactive ones too, but none that has been destroyed (unless
    // the search begins in it).
    Object* Find(std::string_view path) const;
    // The first descendant of that name, in tree order.
    Object* FindDeep(std::string_view name) const;

    template <class T>
    T& Add() {
        auto component = std::make_unique<T>();
        T& added = *component;
        constexpr bool Updates = !std::is_same_v<decltype(&T::Update), void (Component::*)()>;
        constexpr bool FixedUpdates = !std::is_same_v<decltype(&T::FixedUpdate), void (Component::*)()>;
        Attach(std::move(component), Updates, FixedUpdates, T::UpdateOrder);
        return added;
    }
    // Adds a component made elsewhere, such as by the registry of classes.
    void Attach(std::unique_ptr<Component> component, bool updates, bool fixedUpdates, int order);

    std::span<const std::unique_ptr<Component>> Components() const { return components_; }
    template <class T>
    T* Get() const {
        for (const auto& component : components_)
            if (T* found = dynamic_cast<T*>(component.get()); found != nullptr && !component->destroyed_) return found;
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
        if (which == Which::All || activeInTree_) CollectInto(found, which);
        return found;
    }

    // Takes effect at the end of the frame; nothing of it begins anything new from here on. What running code still
    // adds to it works as usual and goes with it.
    void Destroy();
    // Leaves the tree at once, so that nobody finds it any more.
    void DetachAndDestroy();
    void DestroyChildren();  // detaches them at once
    bool IsDestroyed() const { return destroyed_; }

    // Stays when another scene is entered. It leaves whatever it is in for the top of the scene.
    void Keep();

    // A copy with its subtree: declared fields and the state of the engine's own components are copied, references
    // between copied nodes point into the copy, everything else starts as new. It becomes the last child of `parent`.
    Object& Clone(Object* parent) const;

    // How the drawing hears of changes: see Canvas.
    Canvas* GetCanvas() const { return canvas_; }
    Graphic* GetGraphic() const { return graphic_; }  // what it shows
    bool HasScope() const { return scopes_ > 0; }     // a group or mask that is switched on

  private:
    friend class Rectangle;
    friend class Component;
    friend class World;
    friend class Graphic;
    friend class Canvas;
    friend class Scope;

    explicit Object(std::string name);
    std::vector<Object*>& Siblings() const;  // the list that holds it
    void Join(Object* parent);
    void LeaveSiblings();
    void Unlink();  // from the tree as a whole, for the rest of its frame
    void MarkDestroyed();

    // Bring up to date, for the whole subtree, what follows from the tree.
    void RefreshActive();
    void SpreadActive(std::vector<Ref<Component>>& changed);
    void RefreshEnded();
    void RefreshCanvas();
    // A canvas on this object takes or gives back its subtree.
    void SetCanvas(Canvas* canvas);

    // Whether a search from here passes over a child.
    bool IsPassedOver(const Object& child) const { return child.destroyed_ && !destroyed_; }

    template <class T>
    void CollectInto(std::vector<T*>& found, Which which) const {
        for (const auto& component : components_)
            if (T* one = dynamic_cast<T*>(component.get()); one != nullptr && !component->destroyed_)
                found.push_back(one);
        for (const Object* child : children_)
            if (!IsPassedOver(*child) && (which == Which::All || child->activeInTree_))
                child->CollectInto(found, which);
    }

    // What a move touches lies close together.
    Rectangle rectangle_;
    std::vector<Object*> children_;
    Canvas* canvas_ = nullptr;    // the nearest canvas above or on it
    Graphic* graphic_ = nullptr;  // what it shows, for quick notice of moves
    Object* parent_ = nullptr;
    bool active_ = true;
    bool activeInTree_ = false;
    bool destroyed_ = false;  // like everything that was in it at the time
    bool leaving_ = false;    // its last hooks are running, or have run
    bool kept_ = false;
    bool hasCanvas_ = false;  // one of its own
    int8_t scopes_ = 0;       // groups and masks that are switched on
    std::vector<std::unique_ptr<Component>> components_;
    std::string name_;
};
