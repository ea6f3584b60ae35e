/*
 * Turns member pointers into fields and copy functions while compiling. Register makes a
 * ComponentClass, Declare walks up to the base classes and lets each add its members, and AddField
 * picks kind, defaults and accessors from the member's type. Members are cast to belong to
 * Component first, so the accessors must only be given components of the class that declared them.
 */
#pragma once

// The templates behind Fields.h: how a member's C++ type becomes a kind of field.

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"

namespace field_detail {

// Left undefined, so that a member of a type without a kind doesn't compile.
template <class M>
struct KindOf;
template <>
struct KindOf<bool> {
    static constexpr FieldKind Kind = FieldKind::Bool;
};
template <>
struct KindOf<int32_t> {
    static constexpr FieldKind Kind = FieldKind::Int;
};
template <>
struct KindOf<float> {
    static constexpr FieldKind Kind = FieldKind::Float;
};
template <>
struct KindOf<std::string> {
    static constexpr FieldKind Kind = FieldKind::Text;
};
template <>
struct KindOf<Vec2> {
    static constexpr FieldKind Kind = FieldKind::Vector;
};
template <>
struct KindOf<Color> {
    static constexpr FieldKind Kind = FieldKind::Tint;
};
template <>
struct KindOf<Json> {
    static constexpr FieldKind Kind = FieldKind::Data;
};
template <>
struct KindOf<std::shared_ptr<const Sprite>> {
    static constexpr FieldKind Kind = FieldKind::SpriteAsset;
};
template <>
struct KindOf<std::shared_ptr<Sound>> {
    static constexpr FieldKind Kind = FieldKind::SoundAsset;
};
template <>
struct KindOf<std::shared_ptr<FontAsset>> {
    static constexpr FieldKind Kind = FieldKind::FontFile;
};
template <>
struct KindOf<std::shared_ptr<SkeletonData>> {
    static constexpr FieldKind Kind = FieldKind::SkeletonAsset;
};
template <class E>
requires std::is_enum_v<E>
struct KindOf<E> {
    // AddField reads the number through an int32_t pointer and casts it to the enumeration.
    static_assert(sizeof(E) == sizeof(int32_t), "a declared enumeration is an int32_t");
    static constexpr FieldKind Kind = FieldKind::Int;
};
template <class T>
struct KindOf<Ref<T>> {
    static constexpr FieldKind Kind = std::is_same_v<T, Object> ? FieldKind::ObjectRef : FieldKind::ComponentRef;
};

// Takes one level of list off: both float and std::vector<float> give float, and IsList tells them
// apart.
template <class M>
struct Element {
    using Type = M;
    static constexpr bool IsList = false;
};
template <class M>
struct Element<std::vector<M>> {
    using Type = M;
    static constexpr bool IsList = true;
};

// void marks what isn't a reference; CopierOf and AddField choose their branch by it.
template <class M>
struct RefTarget {
    using Type = void;
};
template <class T>
struct RefTarget<Ref<T>> {
    using Type = T;
};

// A list grows by one with each call, so whoever fills it anew has to call the field's `clear`
// first.
template <class M>
void Put(M& member, const typename Element<M>::Type& value) {
    if constexpr (Element<M>::IsList)
        member.push_back(value);
    else
        member = value;
}

// What follows depends on the member's type alone, so that all classes with such a member share it.

// Copies a member from one component to another; references go through the mapping.
template <class M>
auto CopierOf(M Component::*member) {
    return [member](const Component& from, Component& to, const ComponentClass::Mapping& mapped) {
        using Value = typename Element<M>::Type;
        using Target = typename RefTarget<Value>::Type;
        const M& source = from.*member;
        M& target = to.*member;
        if constexpr (std::is_void_v<Target>) {
            // Whole value at once, lists included. Assets are shared pointers, so both components
            // then share the asset.
            target = source;
        } else {
            // The cast isn't checked: the mapping has to return an object of the same type as the
            // one it was given.
            const auto map = [&](const Value& ref) { return Value(static_cast<Target*>(mapped(ref.Get()))); };
            if constexpr (Element<M>::IsList) {
                target.clear();
                for (const Value& ref : source) target.push_back(map(ref));
            } else {
                target = map(source);
            }
        }
    };
}

template <class M>
Field& AddField(ComponentClass& into, std::string_view name, M Component::*member) {
    using Value = typename Element<M>::Type;
    using Target = typename RefTarget<Value>::Type;
    constexpr bool IsRef = !std::is_void_v<Target>;

    // This reference holds only until the next field is added, as the vector may move. Options
    // keeps it too, so Count and Optional belong right behind the declaration.
    Field& field = into.fields.emplace_back();
    field.name = name;
    field.kind = KindOf<Value>::Kind;
    field.isList = Element<M>::IsList;
    // Relies on the order of FieldKind: the plain kinds, up to Data, stand before SpriteAsset. So
    // a float may stay unfilled and a sprite may not. Lists are ruled by minCount instead: 1 for
    // references, 0 for others.
    field.isOptional = !field.isList && field.kind < FieldKind::SpriteAsset;
    if constexpr (Element<M>::IsList) {
        field.minCount = IsRef ? 1 : 0;
        field.clear = [member](Component& component) { (component.*member).clear(); };
    }
    if constexpr (IsRef) {
        field.componentType = &typeid(Target);
        field.bind = [member](Component& component, Handled* target) {
            // Null or an object of another type ends in false, with the member as it was.
            Target* typed = dynamic_cast<Target*>(target);
            if (typed == nullptr) return false;
            Put(component.*member, Value(typed));
            return true;
        };
    } else {
        // `value` has no type to check: it must point to exactly the member's or element's type,
        // or to an int32_t for an enumeration.
        field.set = [member](Component& component, const void* value) {
            if constexpr (std::is_enum_v<Value>)
                Put(component.*member, static_cast<Value>(*static_cast<const int32_t*>(value)));
            else
                Put(component.*member, *static_cast<const Value*>(value));
        };
    }
    into.copies.push_back(CopierOf(member));
    return field;
}

}  // namespace field_detail

template <class T>
template <class M, class Owner>
typename Fields<T>::Options Fields<T>::operator()(std::string_view name, M Owner::*member) {
    // Owner is deduced apart from T because a pointer to an inherited member names the base class
    // that declares it.
    return Options(field_detail::AddField(into_, name, static_cast<M Component::*>(member)));
}

template <class T>
template <class M, class Owner>
void Fields<T>::State(M Owner::*member) {
    into_.copies.push_back(field_detail::CopierOf(static_cast<M Component::*>(member)));
}

template <class T>
void Fields<T>::Action(std::string_view name, void (T::*operation)()) {
    into_.AddAction(name, static_cast<void (Component::*)()>(operation));
}

template <class T>
void ComponentClass::Declare(ComponentClass& into) {
    // A class without an identity of its own continues with the registered one that it derives from.
    if constexpr (requires { typename T::RegisteredClass; }) {
        // For B, registered on top of A, this goes to A first, so A's fields come before B's. It
        // ends at a class without RegisteredClass.
        if constexpr (std::is_same_v<typename T::RegisteredClass, T>)
            Declare<typename T::RegisteredBase>(into);
        else
            Declare<typename T::RegisteredClass>(into);
    }
    // A class without its own Declare may inherit one, but that takes the Fields of the base
    // class. The call then doesn't fit, and the base's fields aren't added twice.
    if constexpr (requires(Fields<T> & fields) { T::Declare(fields); }) {
        Fields<T> fields(into);
        T::Declare(fields);
    }
}

template <class T>
void ComponentClass::Register(std::string_view name) {
    // A class that merely inherits the identity would share registeredClass with its base and be
    // taken for registered already.
    static_assert(std::is_same_v<typename T::RegisteredClass, T>, "derive it from Registered<T, Base>");
    if (T::registeredClass != nullptr) return;
    auto made = std::make_unique<ComponentClass>();
    made->name = name;
    made->type = &typeid(T);
    made->add = [](Object& object) -> Component& { return object.Add<T>(); };
    Declare<T>(*made);
    // Set last, once all fields are declared. If the name was taken this stays null, and so does
    // what GetClass returns; a later call would try again.
    T::registeredClass = Insert(std::move(made));
}
