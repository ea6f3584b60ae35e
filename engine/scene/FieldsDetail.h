#pragma once

// The templates behind Fields.h: how a member's C++ type becomes a kind of field.

#include "Object.h"

namespace field_detail {

template <class M>
struct KindOf;
template <>
struct KindOf<bool> {
    static constexpr FieldKind kind = FieldKind::Bool;
};
template <>
struct KindOf<int32_t> {
    static constexpr FieldKind kind = FieldKind::Int;
};
template <>
struct KindOf<float> {
    static constexpr FieldKind kind = FieldKind::Float;
};
template <>
struct KindOf<std::string> {
    static constexpr FieldKind kind = FieldKind::Text;
};
template <>
struct KindOf<Vec2> {
    static constexpr FieldKind kind = FieldKind::Vector;
};
template <>
struct KindOf<Color> {
    static constexpr FieldKind kind = FieldKind::Tint;
};
template <>
struct KindOf<Json> {
    static constexpr FieldKind kind = FieldKind::Data;
};
template <>
struct KindOf<std::shared_ptr<const Sprite>> {
    static constexpr FieldKind kind = FieldKind::SpriteAsset;
};
template <>
struct KindOf<std::shared_ptr<Sound>> {
    static constexpr FieldKind kind = FieldKind::SoundAsset;
};
template <>
struct KindOf<std::shared_ptr<FontAsset>> {
    static constexpr FieldKind kind = FieldKind::FontFile;
};
template <>
struct KindOf<std::shared_ptr<SkeletonData>> {
    static constexpr FieldKind kind = FieldKind::SkeletonAsset;
};
template <class E>
    requires std::is_enum_v<E>
struct KindOf<E> {
    static_assert(sizeof(E) == sizeof(int32_t), "a declared enumeration is an int32_t");
    static constexpr FieldKind kind = FieldKind::Int;
};
template <class T>
struct KindOf<Ref<T>> {
    static constexpr FieldKind kind = std::is_same_v<T, Object> ? FieldKind::ObjectRef : FieldKind::ComponentRef;
};

template <class M>
struct Element {
    using Type = M;
    static constexpr bool isList = false;
};
template <class M>
struct Element<std::vector<M>> {
    using Type = M;
    static constexpr bool isList = true;
};

template <class M>
struct RefTarget {
    using Type = void;
};
template <class T>
struct RefTarget<Ref<T>> {
    using Type = T;
};

template <class M>
void Put(M& member, const typename Element<M>::Type& value) {
    if constexpr (Element<M>::isList)
        member.push_back(value);
    else
        member = value;
}

}  // namespace field_detail

template <class T>
template <class M, class Owner>
typename Fields<T>::Options Fields<T>::operator()(std::string_view name, M Owner::* member) {
    using Value = typename field_detail::Element<M>::Type;
    using Target = typename field_detail::RefTarget<Value>::Type;
    constexpr bool isRef = !std::is_void_v<Target>;

    Field& field = into_.fields.emplace_back();
    field.name = name;
    field.kind = field_detail::KindOf<Value>::kind;
    field.isList = field_detail::Element<M>::isList;
    field.isOptional = !isRef;
    if constexpr (isRef) {
        field.componentType = &typeid(Target);
        field.bind = [member](Component& component, Handled* target) {
            Target* typed = dynamic_cast<Target*>(target);
            if (typed == nullptr) return false;
            field_detail::Put(static_cast<T&>(component).*member, Value(typed));
            return true;
        };
        field.copy = [member](const Component& from, Component& to, const std::function<Handled*(Handled*)>& mapped) {
            const auto map = [&](const Value& ref) {
                return Value(static_cast<Target*>(mapped(static_cast<Handled*>(ref.Get()))));
            };
            const M& source = static_cast<const T&>(from).*member;
            M& target = static_cast<T&>(to).*member;
            if constexpr (field_detail::Element<M>::isList) {
                target.clear();
                for (const Value& ref : source) target.push_back(map(ref));
            } else {
                target = map(source);
            }
        };
    } else {
        field.set = [member](Component& component, const void* value) {
            field_detail::Put(static_cast<T&>(component).*member, *static_cast<const Value*>(value));
        };
        field.copy = [member](const Component& from, Component& to, const std::function<Handled*(Handled*)>&) {
            static_cast<T&>(to).*member = static_cast<const T&>(from).*member;
        };
    }
    return Options(field);
}

template <class T>
void Fields<T>::Action(std::string_view name, void (T::*operation)()) {
    into_.actions.emplace_back(
        name, [operation](Component& component) { (static_cast<T&>(component).*operation)(); });
}

template <class T>
void ComponentClass::Register(std::string_view name) {
    auto made = std::make_unique<ComponentClass>();
    made->name = name;
    made->type = &typeid(T);
    made->add = [](Object& object) -> Component& { return object.Add<T>(); };
    if constexpr (requires(Fields<T> & fields) { T::Declare(fields); }) {
        Fields<T> fields(*made);
        T::Declare(fields);
    }
    T::registeredClass = made.get();
    Insert(std::move(made));
}
