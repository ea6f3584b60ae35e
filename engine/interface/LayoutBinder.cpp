/*
 * Connects components with the nodes and values of a layout, in two phases. While the tree is
 * walked, Enter and Leave keep a flat list of nodes in tree order, Offer registers components,
 * Fill binds references at once, and Set and Later merely queue work. Finish then does the queued
 * work, since a setting may name a node or a pose that comes later in the tree. Both phases share
 * `present_`, the node from which names are looked up, and both add to the same counts, which the
 * final check reads.
 */
#include "engine/interface/LayoutBinder.h"

#include <limits>

namespace {

constexpr std::string_view ListMark = "[]";
constexpr std::string_view OwnPlacement = "rest";

bool IsReference(const Field& field) {
    return field.kind == FieldKind::ObjectRef || field.kind == FieldKind::ComponentRef;
}

std::string_view WantedKind(const Field& field) {
    if (field.kind == FieldKind::ObjectRef) return "object";
    const ComponentClass* known = field.componentType == nullptr ? nullptr : ComponentClass::Find(*field.componentType);
    return known == nullptr ? "component of its kind" : std::string_view(known->name);
}

// Beyond an edge of the screen. Where that is, the store of the poses finds out when it needs it.
Vec2 PutAway(Vec2 place, const LayoutValue& edge, LayoutReader& reader) {
    // Only one axis goes to infinity, the other keeps its value: {10, 20} put away to the left
    // becomes {-infinity, 20}.
    constexpr float Away = std::numeric_limits<float>::infinity();
    const std::string name = edge.Text();
    if (name == "left") return {-Away, place.y};
    if (name == "right") return {Away, place.y};
    if (name == "bottom") return {place.x, -Away};
    if (name == "top") return {place.x, Away};
    reader.Report(edge, "there is no edge {}", name);
    return place;
}

}  // namespace

// A parent is appended before its children, so each subtree is one unbroken run of `nodes_`. The
// new entry takes `present_` as its parent, which is why GoTo comes after the push.
void LayoutBinder::Enter(Object& object, const LayoutNode& node) {
    nodes_.push_back({&object, node.Id(), present_});
    GoTo(static_cast<int>(nodes_.size()) - 1);
    depth_++;
}

// The end is the length of the list at this moment. For a root 0 with two leaves, leaving 1 sets
// 2, leaving 2 sets 3, and leaving the root sets 3 as well. Until a node is left its end is 0, so
// FindWithin finds nothing in it.
void LayoutBinder::Leave() {
    nodes_[present_].end = static_cast<int>(nodes_.size());
    GoTo(nodes_[present_].parent);
    depth_--;
}

void LayoutBinder::GoTo(int node) {
    present_ = node;
    reader_.SetNode(node < 0 ? nullptr : nodes_[node].object);
}

// The counts start at zero and run parallel to the class's fields; Count and CheckWhole rely on
// the same index. A component without a class has no fields to fill and is passed over.
void LayoutBinder::Offer(Component& component, bool isWhole) {
    const ComponentClass* known = component.GetClass();
    if (known != nullptr) offered_.push_back({present_, &component, isWhole, std::vector<int>(known->fields.size())});
}

// Climbs from the parent, so a node never fills a field of its own components. The nearest node
// with a matching reference field ends the climb, and every component offered there that has the
// field is filled.
void LayoutBinder::Fill(const LayoutValue& id) {
    const bool adds = id.Text().ends_with(ListMark);
    const std::string& name = nodes_[present_].id;
    for (int above = nodes_[present_].parent; above >= 0; above = nodes_[above].parent) {
        bool isKnown = false;
        for (const Offered& offered : offered_) {
            const Field* field = offered.node == above ? offered.component->GetClass()->FindField(name) : nullptr;
            if (field == nullptr || !IsReference(*field)) continue;
            // Set before the list check, so that a wrong or absent "[]" ends in a finding and
            // doesn't fill a field farther up by accident.
            isKnown = true;
            if (field->isList != adds)
                reader_.Report(id, "{} is {} list: write {}{}", name, adds ? "no" : "a", name, adds ? "" : ListMark);
            else
                Bind(*offered.component, *field, *nodes_[present_].object, id);
        }
        if (isKnown) return;
    }
    reader_.Report(id, "no class above has a field {} for a node", name);
}

// An object field takes the object itself. A component field tries the object's components in
// their order and takes the first that `field.bind` accepts, so with two fitting ones the earlier
// wins.
bool LayoutBinder::Bind(Component& component, const Field& field, Object& object, const LayoutValue& where) {
    bool isBound = field.kind == FieldKind::ObjectRef && field.bind(component, &object);
    for (const auto& one : object.Components()) {
        if (isBound) break;
        isBound = field.kind == FieldKind::ComponentRef && field.bind(component, one.get());
    }
    if (isBound)
        Count(component, field);
    else
        reader_.Report(where, "{} wants a {}, and {} has none", field.name, WantedKind(field), object.Name());
    return isBound;
}

// The index comes from the field's address, so `field` must be the element in the class's own
// list, not a copy of it. A component that was never offered is counted nowhere.
void LayoutBinder::Count(Component& component, const Field& field) {
    for (Offered& offered : offered_)
        if (offered.component == &component) ++offered.counts[&field - component.GetClass()->fields.data()];
}

void LayoutBinder::AddPoses(const LayoutValue& poses) {
    const Rectangle& rect = nodes_[present_].object->Rect();
    for (size_t i = 0; i < poses.Size(); ++i) {
        const LayoutValue pose = poses[i];
        reader_.Expect(pose, {"pos", "away", "scale", "rot"});
        // What a pose leaves out is taken from the node's rectangle as it is now, so the node must
        // have been placed before.
        Vec2 place = pose["pos"].Vector(rect.Position());
        if (pose["away"]) place = PutAway(place, pose["away"], reader_);
        poses_.push_back({present_, std::string(poses.KeyAt(i)), place, pose["scale"].Vector(rect.Scale()),
                          pose["rot"].Float(rect.Rotation())});
    }
}

// The index comes from the address here too, so `node` must lie in `nodes_`. The search begins
// with the node itself and goes in tree order; the first match by id or object name wins.
Object* LayoutBinder::FindWithin(const Node& node, std::string_view name) const {
    for (int i = static_cast<int>(&node - nodes_.data()); i < node.end; ++i)
        if (nodes_[i].id == name || nodes_[i].object->Name() == name) return nodes_[i].object;
    return nullptr;
}

Object* LayoutBinder::FindNode(const LayoutValue& reference) {
    const std::string text = reference.Text();
    if (text == ".") return nodes_[present_].object;
    const size_t slash = text.find('/');
    Object* found = nullptr;
    // Each step up searches a larger subtree. For "panel/icon" only "panel" is searched this way,
    // and the nearest one is final: if it has no "icon", no other "panel" is tried. Without a
    // slash the length is `npos`, which takes the whole text.
    for (int at = present_; at >= 0 && found == nullptr; at = nodes_[at].parent)
        found = FindWithin(nodes_[at], std::string_view(text).substr(0, slash));
    if (found != nullptr && slash != text.npos) found = found->Find(std::string_view(text).substr(slash + 1));
    if (found == nullptr) reader_.Report(reference, "there is no node {}", text);
    return found;
}

// Looks at the objects' own components, so it also finds those that were never offered.
Component* LayoutBinder::FindAbove(std::string_view className) const {
    for (int at = present_; at >= 0; at = nodes_[at].parent)
        for (const auto& component : nodes_[at].object->Components())
            if (component->GetClass() != nullptr && component->GetClass()->name == className) return component.get();
    return nullptr;
}

// Works at once, unlike Set, so a reference to a node that isn't built yet can't be resolved here
// unless the call comes out of Later.
void LayoutBinder::SetFirst(Component& component, const LayoutValue& value) {
    const ComponentClass* known = component.GetClass();
    if (known != nullptr && !known->fields.empty()) SetField(component, known->fields.front(), value);
}

void LayoutBinder::Finish() {
    // Settings come first, so that the queued calls find the fields set. The check comes last,
    // when everything has been counted.
    for (const Setting& setting : settings_) {
        GoTo(setting.node);
        Apply(setting);
    }
    for (const auto& [node, call] : later_) {
        GoTo(node);
        call();
    }
    for (const Offered& offered : offered_) {
        GoTo(offered.node);
        if (offered.isWhole) CheckWhole(offered);
    }
    GoTo(-1);
}

void LayoutBinder::Apply(const Setting& setting) {
    for (size_t i = 0; i < setting.fields.Size(); ++i) {
        const std::string_view name = setting.fields.KeyAt(i);
        bool isKnown = false;
        const auto set = [&](Component& component) {
            const ComponentClass* known = component.GetClass();
            const Field* field = known == nullptr ? nullptr : known->FindField(name);
            if (field == nullptr) return;
            isKnown = true;
            SetField(component, *field, setting.fields[i]);
        };
        if (setting.component != nullptr) {
            set(*setting.component);
        } else {
            // Poses add components to the very object.
            const auto components = nodes_[setting.node].object->Components();
            // The count is taken beforehand and the list fetched anew at each step: a pose store
            // that SetField adds meanwhile is not visited itself, and can't leave the loop with an
            // outdated list.
            for (size_t at = 0, count = components.size(); at < count; ++at)
                set(*nodes_[setting.node].object->Components()[at]);
        }
        if (!isKnown) reader_.Report(setting.fields[i], "no class here has a field {}", name);
    }
}

void LayoutBinder::SetField(Component& component, const Field& field, const LayoutValue& value) {
    if (!field.isList) {
        SetValue(component, field, value);
        return;
    }
    // Emptied first, so a setting replaces what the ids below have put into the list. A value that
    // is no array becomes its single element.
    field.clear(component);
    if (!value.IsArray()) {
        SetValue(component, field, value);
        return;
    }
    for (size_t i = 0; i < value.Size(); ++i) SetValue(component, field, value[i]);
}

bool LayoutBinder::SetValue(Component& component, const Field& field, const LayoutValue& value) {
    // Only the address goes on to `field.set`, so each case below must pass exactly the type that
    // its kind stands for.
    const auto set = [&](const auto& typed) {
        field.set(component, &typed);
        Count(component, field);
        return true;
    };
    // Nothing is set or counted then, so a required field can turn up once more in CheckWhole as
    // unfilled.
    const auto wants = [&](std::string_view what) {
        reader_.Report(value, "{} wants {}", field.name, what);
        return false;
    };
    switch (field.kind) {
        case FieldKind::Bool:
            return value.IsSwitch() ? set(value.Bool()) : wants("true or false");
        case FieldKind::Int:
            return value.IsNumber() ? set(int32_t{value.Int()}) : wants("a number");
        case FieldKind::Float:
            return value.IsNumber() ? set(value.Float()) : wants("a number");
        case FieldKind::Text:
            return set(value.Text());
        case FieldKind::Vector:
            return value.IsArray() || value.IsNumber() ? set(value.Vector()) : wants("two numbers");
        case FieldKind::Tint:
            return set(reader_.ReadColor(value));
        case FieldKind::Data:
            return set(value.ToJson());
        case FieldKind::SpriteAsset:
            return set(reader_.ReadSprite(value));
        case FieldKind::SoundAsset:
            return set(reader_.ReadSound(value));
        case FieldKind::FontFile:
            return set(reader_.ReadFont(value));
        case FieldKind::SkeletonAsset:
            return set(reader_.ReadSkeleton(value));
        case FieldKind::ObjectRef:
        case FieldKind::ComponentRef:
            break;
    }
    // For a reference, braces ask for a store of poses; anything else names a node.
    if (value.IsObject()) {
        reader_.Expect(value, {"poses"});
        BindPoses(component, field, value["poses"]);
        return true;
    }
    // FindNode has already reported a name that it can't find, so Bind is skipped without a second
    // finding.
    Object* target = FindNode(value);
    return target != nullptr && Bind(component, field, *target, value);
}

// Searches the present node and its descendants. Only nodes with at least one pose can appear: one
// that has just "open" gives that pose for "open", and its rectangle's own placement for "rest".
std::vector<LayoutBinder::Pose> LayoutBinder::PosesNamed(std::string_view name) const {
    std::vector<Pose> found;
    for (const Pose& pose : poses_) {
        if (pose.node < present_ || pose.node >= nodes_[present_].end) continue;
        if (pose.name == name) found.push_back(pose);
        // The poses of a node lie together, as AddPoses adds them in one go, so a look at the last
        // one found tells whether this node is already in.
        const bool isNew = found.empty() || found.back().node != pose.node;
        if (name != OwnPlacement || !isNew) continue;
        const Rectangle& rect = nodes_[pose.node].object->Rect();
        found.push_back({pose.node, pose.name, rect.Position(), rect.Scale(), rect.Rotation()});
    }
    return found;
}

// A store of poses is a component of its own, with four parallel lists.
void LayoutBinder::BindPoses(Component& component, const Field& field, const LayoutValue& name) {
    const ComponentClass* store = field.componentType == nullptr ? nullptr : ComponentClass::Find(*field.componentType);
    const auto list = [&](std::string_view wanted) { return store == nullptr ? nullptr : store->FindField(wanted); };
    const Field *targets = list("targets"), *positions = list("positions"), *scales = list("scales"),
                *rotations = list("rotations");
    // Checked before anything is made, so a class without all four lists leaves no half-filled
    // store behind.
    if (targets == nullptr || positions == nullptr || scales == nullptr || rotations == nullptr) {
        reader_.Report(name, "{} keeps no poses", field.name);
        return;
    }
    const std::vector<Pose> poses = PosesNamed(name.Text());
    // After this finding the store is still made, with empty lists, and bound, so the field counts
    // as filled.
    if (poses.empty()) reader_.Report(name, "no node has a pose {}", name.Text());
    Component& made = store->add(*nodes_[present_].object);
    // Each pose adds one entry to every list, so that the same index means the same pose in all
    // four.
    for (const Pose& pose : poses) {
        targets->bind(made, nodes_[pose.node].object);
        positions->set(made, &pose.position);
        scales->set(made, &pose.scale);
        rotations->set(made, &pose.rotation);
    }
    field.bind(component, &made);
    Count(component, field);
}

// The counts take in ids and settings alike: a single field filled once by each has 2 and is
// reported.
void LayoutBinder::CheckWhole(const Offered& offered) {
    const ComponentClass& known = *offered.component->GetClass();
    const LayoutValue nowhere;
    for (size_t i = 0; i < known.fields.size(); ++i) {
        const Field& field = known.fields[i];
        const int count = offered.counts[i];
        // An optional list may stay empty, but once begun it has to keep its limits: with 2 to 4
        // wanted, 0 passes and 1 is a finding.
        if (count == 0 && field.isOptional) continue;
        if (field.isList && (count < field.minCount || count > field.maxCount))
            reader_.Report(nowhere, "{} has {} for {}, which wants {} to {}", known.name, count, field.name,
                           field.minCount, field.maxCount);
        else if (!field.isList && count == 0)
            reader_.Report(nowhere, "{} has nothing for {}", known.name, field.name);
        else if (!field.isList && count > 1)
            reader_.Report(nowhere, "{} has {} nodes for {}", known.name, count, field.name);
    }
    for (const std::string& path : known.children)
        if (offered.component->Owner().Find(path) == nullptr)
            reader_.Report(nowhere, "{} finds no child {}", known.name, path);
}
