/*
 * Copies an object with everything below it. The copy is built inactive, so that no hook runs
 * while half of it is missing, and its root is switched on last. In between, the state of each
 * component is copied through a mapping that turns references within the subtree towards the copy
 * and leaves others as they are.
 */
#include <algorithm>

#include "engine/core/Log.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"

namespace {

// One copy of a subtree: first all objects and components, then their state, since references may point anywhere.
class Cloning {
  public:
    Object& Copy(const Object& from, Object* parent) {
        Object& root = CopyTree(from, parent);
        // Mapped does a binary search and needs the pairs sorted by the address of the original.
        std::ranges::sort(counterparts_, {}, &Counterpart::original);
        const ComponentClass::Mapping mapped = [this](Handled* target) { return Mapped(target); };
        for (const auto& [original, copy] : components_) {
            for (const auto& copyState : original->GetClass()->copies) copyState(*original, *copy, mapped);
            // Set while the root is still inactive, so a disabled component never sees Enabled on
            // its way into the copy.
            copy->SetEnabled(original->IsEnabled());
        }
        // Only now, with everything in place, may the first hooks run.
        root.SetActive(from.IsActive());
        return root;
    }

  private:
    struct Counterpart {
        const Handled* original;
        Handled* copy;
    };

    Object& CopyTree(const Object& from, Object* parent) {
        Object& to = Object::CreateInactive(from.Name(), parent);
        counterparts_.push_back({&from, &to});
        CopyRectangle(from.Rect(), to.Rect());
        for (const auto& component : from.Components()) {
            // What is already destroyed gets no copy; a reference to it keeps pointing at the
            // original.
            if (component->IsDestroyed()) continue;
            const ComponentClass* known = component->GetClass();
            if (known == nullptr) {
                Log::Error("[Clone] A component of {} has no registered class and is left out of the copy.",
                           from.Name());
                continue;
            }
            Component& copy = known->add(to);
            counterparts_.push_back({component.get(), &copy});
            components_.emplace_back(component.get(), &copy);
        }
        for (const Object* child : from.Children()) {
            if (child->IsDestroyed()) continue;
            // The parent is still inactive here, so this only sets the child's own switch and
            // starts no hooks.
            CopyTree(*child, &to).SetActive(child->IsActive());
        }
        return to;
    }

    static void CopyRectangle(const Rectangle& from, Rectangle& to) {
        to.SetAnchors(from.AnchorMin(), from.AnchorMax());
        to.SetPivot(from.Pivot());
        to.SetPosition(from.Position());
        to.SetSizeOffset(from.SizeOffset());
        to.SetScale(from.Scale());
        to.SetRotation(from.Rotation());
    }

    Handled* Mapped(Handled* target) const {
        const auto found = std::ranges::lower_bound(counterparts_, target, {}, &Counterpart::original);
        // Null and whatever lies outside the subtree have no counterpart and come back unchanged.
        return found != counterparts_.end() && found->original == target ? found->copy : target;
    }

    std::vector<Counterpart> counterparts_;
    std::vector<std::pair<const Component*, Component*>> components_;
};

}  // namespace

Object& Object::Clone(Object* parent) const {
    return Cloning().Copy(*this, parent);
}
