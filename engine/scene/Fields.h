#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <vector>

#include "Color.h"
#include "Json.h"
#include "Ref.h"
#include "Vec2.h"

class Component;
class Object;
class Sprite;
class Sound;
class FontAsset;
class SkeletonData;

// What a field can hold, as layout files fill it and clones copy it.
enum class FieldKind {
    Bool, Int, Float, Text, Vector, Tint, Data,  // Data: any JSON, kept as read
    SpriteAsset, SoundAsset, FontFile, SkeletonAsset,
    ObjectRef, ComponentRef,
};

// One declared field of a component class.
struct Field {
    std::string name;
    FieldKind kind = FieldKind::Int;
    bool isList = false;
    bool isOptional = false;
    int minCount = 0, maxCount = 1 << 30;  // for lists
    const std::type_info* componentType = nullptr;  // wanted type of a ComponentRef

    // Typed access, made by Fields<T>.
    std::function<void(Component&, const void* value)> set;     // appends for lists
    std::function<void(const Component& from, Component& to, const std::function<Handled*(Handled*)>& mapped)> copy;
    std::function<bool(Component&, Handled*)> bind;             // false when the target is of another kind
};

// A class of components as layout files, checks, clones and the registry know it.
class ComponentClass {
  public:
    std::string name;
    std::vector<Field> fields;                                                     // those of its base class first
    std::vector<std::string> children;                                             // paths that its code looks up
    std::vector<std::pair<std::string, std::function<void(Component&)>>> actions;  // what buttons may call
    std::function<Component&(Object&)> add;
    const std::type_info* type = nullptr;
    const Field* FindField(std::string_view name) const;

    static const ComponentClass* Find(std::string_view name);
    static const std::vector<const ComponentClass*>& All();

    // Registers T under its name. Call it from the room's registration function; a class derives from
    // `Registered<T, Base>` and may declare `static void Declare(Fields<T>& fields)`.
    template <class T>
    static void Register(std::string_view name);

  private:
    static void Insert(std::unique_ptr<ComponentClass> made);
};

// Collects the fields of a class:
//
//     void UIConfirmation::Declare(Fields<UIConfirmation>& fields) {
//         fields("background", &UIConfirmation::background);
//         fields("buttonSprites", &UIConfirmation::buttonSprites).Count(2, 2);
//         fields("cursorDisplacement", &UIConfirmation::cursorDisplacement).Optional();
//         fields.Action("Submit", &UIConfirmation::Submit);
//         fields.Child("window/label");
//     }
//
// A reference field is filled by the node whose id is the field's name. References are required unless marked;
// plain values are optional and keep what the constructor gave them.
template <class T>
class Fields {
  public:
    explicit Fields(ComponentClass& into) : into_(into) {}

    class Options {
      public:
        explicit Options(Field& field) : field_(field) {}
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
    Options operator()(std::string_view name, M Owner::* member);

    void Action(std::string_view name, void (T::*operation)());
    void Child(std::string_view path) { into_.children.emplace_back(path); }

  private:
    ComponentClass& into_;
};

// Gives a component class its identity: `class UIMenu : public Registered<UIMenu> { ... };`
template <class T, class Base = Component>
class Registered : public Base {
  public:
    const ComponentClass* GetClass() const override { return registeredClass; }
    static inline const ComponentClass* registeredClass = nullptr;
};

#include "FieldsDetail.h"
