/*
 * Turns the raw down, move and up events of a device into one list of touches per frame. Every
 * event goes through Apply, which changes the list at once or puts the event into a queue;
 * BeginFrame drops the ended touches, clears what belongs to one frame and then replays the queue.
 * touches_ and ids_ are parallel and must grow and shrink together.
 */
#include "engine/input/TouchList.h"

#include <algorithm>

#include "engine/core/Time.h"

void TouchList::Down(int64_t id, Vec2 position) {
    Apply({What::Down, id, position});
}
void TouchList::Move(int64_t id, Vec2 position) {
    Apply({What::Move, id, position});
}
void TouchList::Up(int64_t id, Vec2 position) {
    Apply({What::Up, id, position});
}

void TouchList::BeginFrame() {
    // Runs backwards, so that erasing an entry does not shift those still to be visited.
    for (size_t i = touches_.size(); i-- > 0;) {
        if (touches_[i].ended) {
            touches_.erase(touches_.begin() + static_cast<ptrdiff_t>(i));
            ids_.erase(ids_.begin() + static_cast<ptrdiff_t>(i));
        } else {
            touches_[i].began = false;
            touches_[i].moved = {};
        }
    }
    if (waiting_.empty()) return;
    // The queue has to be empty before the replay, since MustWait would otherwise find each
    // event's own id in it and queue it again.
    const std::vector<Event> events = std::move(waiting_);
    waiting_.clear();
    for (const Event& event : events) Apply(event);
}

bool TouchList::MustWait(const Event& event) const {
    // Once one event of a finger waits, its later ones wait behind it, or an up would overtake its
    // own down.
    if (std::ranges::find(waiting_, event.id, &Event::id) != waiting_.end()) return true;
    const auto known = std::ranges::find(ids_, event.id);
    return event.what == What::Down && known != ids_.end() && touches_[known - ids_.begin()].ended;
}

void TouchList::Apply(const Event& event) {
    if (MustWait(event)) {
        waiting_.push_back(event);
        return;
    }
    const auto known = std::ranges::find(ids_, event.id);
    if (known == ids_.end()) {
        if (event.what != What::Down) return;
        Touch touch;
        touch.finger = event.id == 0 ? 0 : FreeNumber();
        touch.position = touch.start = event.position;
        touch.since = Time::Now();
        touch.began = true;
        touches_.push_back(touch);
        ids_.push_back(event.id);
        return;
    }
    Touch& touch = touches_[known - ids_.begin()];
    if (touch.ended) return;  // the mouse moves on after its button is up
    touch.moved += event.position - touch.position;
    touch.position = event.position;
    touch.ended = event.what == What::Up;
}

int TouchList::FreeNumber() const {
    int number = 1;
    while (std::ranges::find(touches_, number, &Touch::finger) != touches_.end()) ++number;
    return number;
}
