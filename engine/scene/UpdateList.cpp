/*
 * Calls one hook, Update or FixedUpdate, on a sorted list of components. Add only puts newcomers
 * into a second list, and Run merges them in before it begins, so a hook that enables something
 * doesn't change the list being walked.
 */
#include "engine/scene/UpdateList.h"

#include <algorithm>

uint32_t UpdateList::pass_ = 1;

UpdateList::UpdateList(Kind kind)
    : hook_(kind == Kind::Update ? &Component::Update : &Component::FixedUpdate),
      isListed_(kind == Kind::Update ? &Component::inUpdates_ : &Component::inFixedUpdates_) {}

void UpdateList::Add(Component& component) {
    if (component.*isListed_) return;
    component.*isListed_ = true;
    arrivals_.push_back({&component, component.order_, component.age_});
}

void UpdateList::TakeArrivals() {
    if (arrivals_.empty()) return;
    std::sort(arrivals_.begin(), arrivals_.end());
    const auto middle = static_cast<std::ptrdiff_t>(entries_.size());
    entries_.insert(entries_.end(), arrivals_.begin(), arrivals_.end());
    std::inplace_merge(entries_.begin(), entries_.begin() + middle, entries_.end());
    arrivals_.clear();
}

void UpdateList::Run() {
    TakeArrivals();
    // Raised before the loop, so that an enabledIn_ taken from Pass() by a hook in this run equals
    // it and holds that component back.
    ++pass_;
    bool someLeft = false;
    for (const Entry& entry : entries_) {
        Component* component = entry.component.Get();
        if (component == nullptr || !component->hooksEnabled_)
            someLeft = true;
        else if (component->started_ && component->enabledIn_ != pass_ && !component->HasEnded())
            (component->*hook_)();
    }
    if (!someLeft) return;
    std::erase_if(entries_, [this](const Entry& entry) {
        Component* component = entry.component.Get();
        if (component != nullptr && component->hooksEnabled_) return false;
        // Without this Add would take the component for listed and ignore it when it is enabled
        // again.
        if (component != nullptr) component->*isListed_ = false;
        return true;
    });
}

void UpdateList::Clear() {
    entries_.clear();
    arrivals_.clear();
}
