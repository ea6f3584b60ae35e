/*
 * Holds the tree of objects and takes it from scene to scene and through the pieces of a frame.
 * Load and AllowActivation only note a wish; EnterRequestedScene fulfils it later, and until then
 * IsLeaving is true. Enter removes the roots that aren't kept, lets the builder make the new scene
 * and starts its components. RemoveDestroyed works off two lists of what has ended, running the
 * last hooks before anything is deleted.
 */
#include "engine/scene/World.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/scene/UpdateList.h"

namespace {

constexpr float ProgressWhenHeldBack = 0.9f;

struct BackgroundLoad {
    std::string scene;
    std::function<void()> done;
    bool isAllowed = false;
};

std::vector<Object*> roots;
uint64_t age = 0;
std::vector<Ref<Component>> waitingForStart;
UpdateList updates(UpdateList::Kind::Update);
UpdateList fixedUpdates(UpdateList::Kind::FixedUpdate);

World::Builder builder;
std::string sceneName;
std::string requestedScene;
BackgroundLoad background;
float progress = 0;

}  // namespace

std::vector<Ref<Object>> World::destroyedObjects_;
std::vector<Ref<Component>> World::destroyedComponents_;

// --- Scenes

void World::SetSceneBuilder(Builder newBuilder) {
    builder = std::move(newBuilder);
}

void World::Load(std::string_view name) {
    // The first wish wins: until its scene is entered, others are dropped.
    if (IsLeaving()) return;
    // A direct load also drops one in the background, whose `done` is then not called.
    background = {};
    requestedScene = name;
    RefreshEnded();
}

void World::LoadInBackground(std::string_view name, std::function<void()> done) {
    if (IsLeaving()) return;
    background = {std::string(name), std::move(done)};
    progress = 0;
}

void World::AllowActivation() {
    // Without this test isAllowed could be set with no scene to enter. IsLeaving would then stay
    // true, and Load would refuse each further wish.
    if (background.scene.empty()) return;
    background.isAllowed = true;
    RefreshEnded();
}

float World::Progress() {
    return progress;
}

bool World::IsLoading() {
    return !requestedScene.empty() || !background.scene.empty();
}

const std::string& World::SceneName() {
    return sceneName;
}

bool World::IsLeaving() {
    return !requestedScene.empty() || background.isAllowed;
}

void World::RefreshEnded() {
    for (Object* root : roots) root->RefreshEnded();
}

void World::EnterRequestedScene() {
    if (!requestedScene.empty()) {
        // Emptied before Enter runs, so a Load from one of the new scene's hooks is kept as the
        // next wish.
        Enter(std::exchange(requestedScene, {}));
    } else if (!background.scene.empty()) {
        // Progress knows only three steps: 0 when asked for, 0.9 while held back, 1 when the scene
        // has been entered.
        progress = ProgressWhenHeldBack;
        if (!background.isAllowed) return;
        const BackgroundLoad load = std::exchange(background, {});
        Enter(load.scene);
        progress = 1;
        // Called last, with `background` already empty and progress set, so it may ask for the
        // next load itself.
        if (load.done) load.done();
    }
}

void World::Enter(const std::string& name) {
    for (Object* root : roots)
        if (!root->kept_) root->Destroy();
    RemoveDestroyed();

    // Changed between the two halves: the old scene's last hooks still read the old name, the
    // builder and the new components the new one.
    sceneName = name;
    if (!builder || !builder(name)) Log::Error("[World] There is no scene named {}.", name);
    StartNew();
    Time::ForgiveNextFrame();
}

// --- Objects

std::vector<Object*>& World::RootList() {
    return roots;
}

uint64_t World::NextAge() {
    return ++age;
}

std::span<Object* const> World::Roots() {
    return roots;
}

Object* World::Find(std::string_view name) {
    // The first inactive match is only a fallback: an active object of that name wins even when it
    // comes later in the tree.
    Object* inactive = nullptr;
    const auto search = [&](auto& self, std::span<Object* const> objects) -> Object* {
        for (Object* object : objects) {
            // Passes over the children of a destroyed object too.
            if (object->destroyed_) continue;
            if (object->name_ == name) {
                if (object->activeInTree_) return object;
                if (inactive == nullptr) inactive = object;
            }
            if (Object* found = self(self, object->children_)) return found;
        }
        return nullptr;
    };
    Object* found = search(search, roots);
    return found != nullptr ? found : inactive;
}

// --- The frame's pieces

void World::AddEnabled(Component& component) {
    // A component enabled twice before its start is listed twice; StartNew passes over the second
    // entry because started_ is set by then.
    if (!component.started_) waitingForStart.emplace_back(&component);
    if (component.updates_) updates.Add(component);
    if (component.fixedUpdates_) fixedUpdates.Add(component);
}

void World::FixedUpdate() {
    fixedUpdates.Run();
}

void World::Update() {
    updates.Run();
}

void World::StartNew() {
    // Starting one may bring in others, which belong to the same frame.
    for (size_t i = 0; i < waitingForStart.size(); i++) {
        // Taken by index, since Started may add to the vector and move its elements. One that is
        // disabled by now is dropped, and AddEnabled lists it again later.
        Component* component = waitingForStart[i].Live();
        if (component == nullptr || component->started_ || !component->hooksEnabled_) continue;
        component->started_ = true;
        component->Started();
    }
    waitingForStart.clear();
}

void World::SetFocus(bool focused) {
    for (Component* component : Collect<Component>())
        if (component->hooksEnabled_ && !component->HasEnded()) component->FocusChanged(focused);
}

void World::RemoveDestroyed() {
    // The last hooks may destroy more.
    while (!destroyedObjects_.empty() || !destroyedComponents_.empty()) {
        // Taken out first, so that what the last hooks destroy lands in fresh lists and gets a
        // round of its own.
        const auto objects = std::exchange(destroyedObjects_, {});
        const auto components = std::exchange(destroyedComponents_, {});
        // May name a component twice, when both it and its object were destroyed. The flags
        // exchanged below let each hook run once all the same.
        std::vector<Ref<Component>> leaving = components;
        for (const Ref<Object>& object : objects)
            if (object) GatherLeaving(*object, leaving);

        Routines::StopEnded();
        // Two loops, so that all have been disabled before the first Destroyed, while every object
        // of this round still exists.
        for (const Ref<Component>& component : leaving)
            if (component && std::exchange(component->hooksEnabled_, false)) component->Disabled();
        for (const Ref<Component>& component : leaving)
            if (component && std::exchange(component->created_, false)) component->Destroyed();

        for (const Ref<Component>& component : components)
            if (component) Remove(*component);
        for (const Ref<Object>& object : objects) {
            // Deletes the object with all its leaving siblings; their own references further on
            // are then empty and are passed over.
            if (object) RemoveLeaving(object->Siblings());
            if (object) delete object.Get();  // it was detached from the tree
        }
    }
}

void World::GatherLeaving(Object& object, std::vector<Ref<Component>>& leaving) {
    // Marks the whole subtree, and RemoveLeaving picks out its objects by this mark.
    object.leaving_ = true;
    object.activeInTree_ = false;  // what the last hooks add to it doesn't begin any more
    for (const auto& component : object.components_) leaving.emplace_back(component.get());
    for (Object* child : object.children_) GatherLeaving(*child, leaving);
}

void World::Remove(Component& component) {
    auto& siblings = component.owner_->components_;
    const auto found = std::ranges::find(siblings, &component, &std::unique_ptr<Component>::get);
    // Its end may look at the object's other components.
    const std::unique_ptr<Component> removed = std::move(*found);
    // Erases only the emptied slot. The component itself goes at the end of the scope, when the
    // list is in order again.
    siblings.erase(found);
}

// Many at once often have one parent, which lets go of all of them together.
void World::RemoveLeaving(std::vector<Object*>& siblings) {
    // Stable, so those that stay keep their order: of A, B, C, D with B and D leaving, A, C
    // remain. The list is cut before the deletes, so it holds no dead pointers meanwhile.
    const auto first = std::stable_partition(siblings.begin(), siblings.end(), std::not_fn(&Object::leaving_));
    const std::vector<Object*> removed(first, siblings.end());
    siblings.erase(first, siblings.end());
    for (const Object* object : removed) delete object;
}

void World::Clear() {
    builder = nullptr;
    sceneName.clear();
    requestedScene.clear();
    background = {};
    progress = 0;
    // Unlike Enter this spares no kept root, and it repeats because the last hooks may have made
    // new ones.
    do {
        for (Object* root : roots) root->Destroy();
        RemoveDestroyed();
    } while (!roots.empty());
    // Emptied last, since hooks in the loop above may still have enabled components.
    waitingForStart.clear();
    updates.Clear();
    fixedUpdates.Clear();
}
