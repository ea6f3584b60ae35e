#pragma once

#include <string_view>
#include <vector>

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"

// Names some objects of a layout for others to find, wherever they stand in the tree.
class Accessor : public Registered<Accessor> {
  public:
    static void Declare(Fields<Accessor>& fields) { fields("connections", &Accessor::connections).Optional(); }
    std::vector<Ref<Object>> connections;

    // The first one of that very name; none when there is none.
    Object* Get(std::string_view name) const {
        for (const Ref<Object>& connection : connections) {
            if (connection && connection->Name() == name) return connection.Get();
        }
        return nullptr;
    }
    static Object* Find(const Object& object, std::string_view name) {
        const Accessor* accessor = object.Get<Accessor>();
        return accessor != nullptr ? accessor->Get(name) : nullptr;
    }
};
