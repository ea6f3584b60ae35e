/*
 * Holds the component classes twice: by name, where they are owned, and in a list in order of
 * registration. Insert fills both, and the lookups return null for what is unknown.
 */
#include "engine/scene/Fields.h"

#include <unordered_map>

#include "engine/core/Log.h"

namespace {

std::vector<const ComponentClass*>& Registry() {
    static std::vector<const ComponentClass*> classes;
    return classes;
}

std::unordered_map<std::string_view, std::unique_ptr<ComponentClass>>& ByName() {
    static std::unordered_map<std::string_view, std::unique_ptr<ComponentClass>> classes;
    return classes;
}

}  // namespace

const Field* ComponentClass::FindField(std::string_view name) const {
    for (const Field& field : fields)
        if (field.name == name) return &field;
    return nullptr;
}

const std::function<void(Component&)>* ComponentClass::FindAction(std::string_view name) const {
    for (const auto& [known, call] : actions)
        if (known == name) return &call;
    return nullptr;
}

void ComponentClass::AddAction(std::string_view name, void (Component::*operation)()) {
    actions.emplace_back(name, [operation](Component& component) { (component.*operation)(); });
}

const ComponentClass* ComponentClass::Find(std::string_view name) {
    const auto found = ByName().find(name);
    return found == ByName().end() ? nullptr : found->second.get();
}

const ComponentClass* ComponentClass::Find(const std::type_info& type) {
    // Only the exact type matches; a class derived from a registered one isn't found here.
    for (const ComponentClass* one : Registry())
        if (*one->type == type) return one;
    return nullptr;
}

const std::vector<const ComponentClass*>& ComponentClass::All() {
    return Registry();
}

const ComponentClass* ComponentClass::Insert(std::unique_ptr<ComponentClass> made) {
    const std::string_view name = made->name;
    // The key views the name inside the heap object, which stays where it is when the pointer
    // moves. If the name is taken, try_emplace leaves `made` alone, so `name` can still be read
    // for the message.
    const auto [place, isNew] = ByName().try_emplace(name, std::move(made));
    if (!isNew) {
        Log::Error("[Fields] Two component classes want the name {}; the second one stays unknown.", name);
        return nullptr;
    }
    Registry().push_back(place->second.get());
    return place->second.get();
}
