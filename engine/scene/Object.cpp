/*
 * Keeps the tree of objects and what follows from an object's place in it: the nearest canvas,
 * whether it is active and whether it has ended. SetParent leaves one list of siblings and joins
 * another, and Join refreshes these values down the subtree. Destroy marks a subtree and hands its
 * top to the World.
 */
#include "engine/scene/Object.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/scene/Canvas.h"
#include "engine/scene/World.h"

namespace {

// Hooks may change the tree that is being walked, so those to be called are gathered first. The list is shared by
// nested walks, each using the part behind the others'.
std::vector<Ref<Component>> gathered;

}  // namespace

Object::Object(std::string name) : rectangle_(*this), name_(std::move(name)) {}

Object::~Object() {
    // An object owns its children, so the whole subtree goes with it. It does not take itself out
    // of its siblings' list; that has to happen before.
    for (Object* child : children_) delete child;
}

Object& Object::Create(std::string name, Object* parent) {
    Object& object = CreateInactive(std::move(name), parent);
    object.SetActive(true);
    return object;
}

Object& Object::CreateInactive(std::string name, Object* parent) {
    auto* object = new Object(std::move(name));
    // Off before joining, as Join would otherwise make it active in the tree under an active
    // parent.
    object->active_ = false;
    object->Join(parent);
    return *object;
}

void Object::Attach(std::unique_ptr<Component> component, bool updates, bool fixedUpdates, int order) {
    Component& added = *component;
    added.owner_ = this;
    added.updates_ = updates;
    added.fixedUpdates_ = fixedUpdates;
    added.order_ = order;
    added.age_ = World::NextAge();
    added.SetEnded(HasEnded());
    // In the list before its hooks can run, so that Get finds it from within them.
    components_.push_back(std::move(component));
    added.RefreshCreated();
    added.RefreshEnabled();
}

// --- The tree

std::vector<Object*>& Object::Siblings() const {
    return parent_ != nullptr ? parent_->children_ : World::RootList();
}

void Object::Join(Object* parent) {
    parent_ = parent;
    Siblings().push_back(this);
    rectangle_.Changed();
    // The canvas comes before the active state: RefreshActive sets off hooks, and one such as
    // Graphic::Enabled asks for the canvas at once.
    RefreshCanvas();
    RefreshEnded();
    RefreshActive();
}

void Object::LeaveSiblings() {
    std::vector<Object*>& siblings = Siblings();
    if (const auto found = std::find(siblings.begin(), siblings.end(), this); found != siblings.end())
        siblings.erase(found);
    // canvas_ still names the old canvas here; SetParent tells the new one after Join.
    if (canvas_ != nullptr) canvas_->TreeChanged();
}

void Object::SetParent(Object* parent) {
    if (parent != nullptr && parent->IsWithin(*this)) {
        Log::Error("[Object] {} can't become a part of itself.", name_);
        return;
    }
    LeaveSiblings();
    Join(parent);
    if (canvas_ != nullptr) canvas_->TreeChanged();
    if (canvas_ != nullptr && &canvas_->Owner() == this) canvas_->ParentChanged();
    // It no longer goes with what it was destroyed in.
    if (destroyed_) World::AddDestroyed(*this);
}

Object* Object::Child(int index) const {
    return index >= 0 && index < ChildCount() ? children_[static_cast<size_t>(index)] : nullptr;
}

int Object::Index() const {
    const std::vector<Object*>& siblings = Siblings();
    return static_cast<int>(std::find(siblings.begin(), siblings.end(), this) - siblings.begin());
}

void Object::MoveTo(int index) {
    std::vector<Object*>& siblings = Siblings();
    const auto from = std::find(siblings.begin(), siblings.end(), this);
    if (from == siblings.end()) return;  // detached for good
    const auto to = siblings.begin() + std::clamp(index, 0, static_cast<int>(siblings.size()) - 1);
    if (from == to) return;
    // With A B C D, moving A to 2 rotates the first three places and gives B C A D; the others
    // keep their order.
    if (from < to)
        std::rotate(from, from + 1, to + 1);
    else
        std::rotate(to, from, from + 1);
    if (canvas_ != nullptr) canvas_->TreeChanged();
}

void Object::MoveLast() {
    MoveTo(static_cast<int>(Siblings().size()) - 1);
}

bool Object::IsWithin(const Object& ancestor) const {
    const Object* at = this;
    while (at != nullptr && at != &ancestor) at = at->parent_;
    return at != nullptr;
}

Object* Object::Find(std::string_view path) const {
    const Object* at = this;
    while (at != nullptr) {
        // For "a/b" the first round looks for a, and the second, with no slash left, returns b. A
        // missing step on the way leaves null and ends the loop.
        const size_t end = path.find('/');
        const std::string_view name = path.substr(0, end);
        const auto found = std::ranges::find_if(
            at->children_, [&](const Object* child) { return child->name_ == name && !IsPassedOver(*child); });
        Object* child = found != at->children_.end() ? *found : nullptr;
        if (end == std::string_view::npos) return child;
        path.remove_prefix(end + 1);
        at = child;
    }
    return nullptr;
}

Object* Object::FindDeep(std::string_view name) const {
    for (Object* child : children_) {
        if (IsPassedOver(*child)) continue;
        if (child->name_ == name) return child;
        if (Object* found = child->FindDeep(name)) return found;
    }
    return nullptr;
}

// --- What follows from the tree

void Object::SetActive(bool active) {
    if (active_ == active) return;
    active_ = active;
    RefreshActive();
}

void Object::RefreshActive() {
    const size_t first = gathered.size();
    SpreadActive(gathered);
    // Hooks may come back here and append behind this end, which can also move the list in memory;
    // hence indexes instead of iterators. The nested call cuts the list back to its own start,
    // which leaves this call's entries alone.
    const size_t end = gathered.size();
    // All of them are created before the first one is enabled.
    for (size_t i = first; i < end; i++)
        if (Component* component = gathered[i].Get(); component != nullptr && !component->IsDestroyed())
            component->RefreshCreated();
    for (size_t i = first; i < end; i++)
        if (Component* component = gathered[i].Get()) component->RefreshEnabled();
    gathered.resize(first);
}

void Object::SpreadActive(std::vector<Ref<Component>>& changed) {
    const bool active = active_ && (parent_ == nullptr || parent_->activeInTree_);
    // Descendants depend only on this value and their own flags, so an unchanged one ends the
    // walk.
    if (active == activeInTree_) return;
    activeInTree_ = active;
    if (!destroyed_)
        for (const auto& component : components_)
            if (!component->destroyed_) changed.emplace_back(component.get());
    for (Object* child : children_) child->SpreadActive(changed);
}

void Object::RefreshEnded() {
    const bool ended = destroyed_ || (parent_ != nullptr ? parent_->HasEnded() : World::IsLeaving() && !kept_);
    if (ended == HasEnded()) return;
    SetEnded(ended);
    for (const auto& component : components_) component->SetEnded(ended || component->destroyed_);
    for (Object* child : children_) child->RefreshEnded();
}

void Object::SetCanvas(Canvas* canvas) {
    hasCanvas_ = canvas != nullptr;
    // With null the subtree goes back to the canvas of the parent, or to none at the top.
    canvas_ = hasCanvas_ || parent_ == nullptr ? canvas : parent_->canvas_;
    for (Object* child : children_) child->RefreshCanvas();
}

void Object::RefreshCanvas() {
    Canvas* nearest = hasCanvas_ ? canvas_ : parent_ != nullptr ? parent_->canvas_ : nullptr;
    if (nearest == canvas_) return;
    canvas_ = nearest;
    for (Object* child : children_) child->RefreshCanvas();
}

// --- Its end

void Object::Destroy() {
    if (destroyed_) return;
    MarkDestroyed();
    RefreshEnded();
    // Only the top is handed over; descendants are merely marked, so a later Destroy on one of
    // them does nothing.
    World::AddDestroyed(*this);
}

void Object::MarkDestroyed() {
    destroyed_ = true;
    for (Object* child : children_) child->MarkDestroyed();
}

void Object::DetachAndDestroy() {
    Destroy();
    // Siblings goes by parent_, so the list has to be left before Unlink clears it.
    LeaveSiblings();
    Unlink();
}

void Object::DestroyChildren() {
    if (children_.empty()) return;
    for (Object* child : std::exchange(children_, {})) {
        child->Destroy();
        child->Unlink();
    }
    if (canvas_ != nullptr) canvas_->TreeChanged();
}

void Object::Unlink() {
    // Unlike Join, this enters no list of siblings and leaves the active state as it was.
    parent_ = nullptr;
    rectangle_.Changed();
    RefreshCanvas();
}

void Object::Keep() {
    if (parent_ != nullptr) Detach();
    kept_ = true;
    RefreshEnded();
}
