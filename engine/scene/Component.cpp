/*
 * Decides when the Created, Enabled and Disabled hooks of a component run, by comparing its own
 * switch and its object's state with the hooks that have already run.
 */
#include "engine/scene/Component.h"

#include "engine/scene/Object.h"
#include "engine/scene/UpdateList.h"
#include "engine/scene/World.h"

Rectangle& Component::Rect() const {
    return owner_->Rect();
}

void Component::SetEnabled(bool enabled) {
    if (enabled_ == enabled) return;
    enabled_ = enabled;
    RefreshEnabled();
}

bool Component::IsActiveAndEnabled() const {
    return enabled_ && owner_->IsActiveInTree();
}

bool Component::IsDestroyed() const {
    return destroyed_ || owner_->IsDestroyed();
}

void Component::Destroy() {
    if (destroyed_) return;
    destroyed_ = true;
    SetEnded(true);
    World::AddDestroyed(*this);
}

void Component::RefreshCreated() {
    if (created_ || !owner_->IsActiveInTree()) return;
    created_ = true;
    Created();
}

void Component::RefreshEnabled() {
    const bool enabled = created_ && IsActiveAndEnabled();
    if (enabled == hooksEnabled_ || IsDestroyed()) return;
    // Set before the hook runs: should Enabled switch the component off again, the nested call
    // sees the difference and runs Disabled.
    hooksEnabled_ = enabled;
    if (enabled) {
        enabledIn_ = UpdateList::Pass();
        World::AddEnabled(*this);
        Enabled();
    } else {
        Disabled();
    }
}
