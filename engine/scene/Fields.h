#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <vector>

#include "engine/core/Color.h"
#include "engine/core/Json.h"
#include "engine/core/Ref.h"
#include "engine/core/Vec2.h"

class Component;
class Object;
class Sprite;
class Sound;
class FontAsset;
class SkeletonData;

// What a field can hold, as layout files fill it and clones copy it.
enum class FieldKind {
    Bool,
    Int,
    Float,
    Text,
    Vector,
    Tint,
    Data,  // Data: any JSON, kept as read
    SpriteAsset,
    SoundAsset,
    FontFile,
    SkeletonAsset,
    ObjectRef,
    ComponentRef,
};

// One declared field of a component class, as layout files fill it.
struct Field {
    std::string name;
    FieldKind kind = FieldKind::Int;
    bool isList = false;
    bool isOptional = false;                        // may stay unfilled
    int minCount = 0, maxCount = 1 << 30;           // for lists
    const std::type_info* componentType = nullptr;  // wanted type of a ComponentRef

    // Typed access, made by Fields<T>. Lists are emptied first and then filled one by one.
    std::function<void(Component&, const void* value)> set;
    std::function<bool(Component&, Handled*)> bind;  // false when the target is of another kind
    std::function<void(Component&)> clear;
};

// A class of components as layout files, checks, clones and the registry know it.
class ComponentClass {
  public:
    std::string name;
    std::vector<Field> fields;                                                     // those of its base class first
    std::vector<std::string> children;                                             // paths that its code looks up
    std::vector<std::pair<std::string, std::function<void(Component&)>>> actions;  // what buttons may call
    Component& (*add)(Object&) = nullptr;
    const std::type_info* type = nullptr;
    const Field* FindField(std::string_view name) const;
    const std::function<void(Component&)>* FindAction(std::string_view name) const;
    void AddAction(std::string_view name, void (Component::*operation)());

    // What clones copy, one entry a field or piece of state. `mapped` gives the copy's counterpart of whatever a
    // reference points to, or the target itself when it lies outside what is copied.
    using Mapping = std::function<Handled*(Handled*)>;
    std::vector<std::function<void(const Component& from, Component& to, const Mapping& mapped)>> copies;

    static const ComponentClass* Find(std::string_view name);
    static const ComponentClass* Find(const std::type_info& type);
    static const std::vector<const ComponentClass*>& All();  // in the order of their registration

    // Registers T under its name; a second time changes nothing. Call it from the library's registration function; a
    // class derives from `Registered<T, Base>` and may declare `static void Declare(Fields<T>& fields)`. What its base
    // class declares comes first.
    template <class T>
    static void Register(std::string_view name);

  private:
    template <class T>
    static void Declare(ComponentClass& into);
    static const ComponentClass* Insert(std::unique_ptr<ComponentClass> made);
};

// Collects the fields of a class:
//
//     void UIConfirmation::Declare(Fields<UIConfirmation>& fields) {
//         fields("background", &UIConfirmation::background);
//         fields("buttonSprites", &UIConfirmation::buttonSprites).Count(2, 2);
//         fields("cursorDisplacement", &UIConfirmation::cursorDisplacement);
//         fields.Action("Submit", &UIConfirmation::Submit);
//         fields.Child("window/label");
//     }
//
// A reference is filled by the node whose id is the field's name, everything else by the node's `set`. References and
// assets are required unless marked; plain values keep what the constructor gave them. A list of references wants at
// least one, other lists may be empty, unless a count is given.
template <class T>
class Fields {
  public:
    explicit Fields(ComponentClass& into) : into_(into) {}

    class Options {
      public:
        explicit Options(Field& field) : field_(field) {}
        // Nobody misses it when it is not filled.
        Options& Optional() {
            field_.isOptional = true;
            return *this;
        }
        Options& Count(int min, int max) {
            field_.minCount = min;
            field_.maxCount = max;
            return *this;
        }

      private:
        Field& field_;
    };

    // M: bool, int32_t, float, std::string, Vec2, Color, Json, a shared asset, Ref<Object>, Ref<a component>, an
    // enumeration (as its number), or a std::vector of one of these.
    template <class M, class Owner>
    Options operator()(std::string_view name, M Owner::*member);

    // State of any copyable type that clones take along and layout files know nothing of.
    template <class M, class Owner>
    void State(M Owner::*member);

    void Action(std::string_view name, void (T::*operation)());
    // A descendant that the code finds by its path, so that checks can miss it.
    void Child(std::string_view path) { into_.children.emplace_back(path); }

  private:
    ComponentClass& into_;
};

// Gives a component class its identity: `class UIMenu : public Registered<UIMenu> { ... };`
template <class T, class Base = Component>
class Registered : public Base {
  public:
    using RegisteredClass = T;
    using RegisteredBase = Base;
    const ComponentClass* GetClass() const override { return registeredClass; }
    static inline const ComponentClass* registeredClass = nullptr;
};

#include "engine/scene/FieldsDetail.h"
