/*
 * Keeps one script event running at a time and steps it on every update. When none runs, the host
 * is asked for the next; when one ends, an upcoming event may follow at once if the host allows
 * it.
 */
#include "EventScheduler.h"

#include <utility>

#include "EventInterpreter.h"

namespace {

// Events that start each other without end share the frames like everyone else.
constexpr int MostRoundsAFrame = 8;

}  // namespace

void EventScheduler::Start(ScriptRunPtr event) {
    if (current_ != nullptr || event == nullptr) return;
    upcoming_ = nullptr;
    Begin(std::move(event));
    Update(0);
}

void EventScheduler::Choose(size_t answer) {
    if (current_ == nullptr || answer >= current_->choices.size()) return;
    current_->Enter(std::exchange(current_->choices, {})[answer]);
    Update(0);
}

void EventScheduler::Drop() {
    upcoming_ = nullptr;
    if (const ScriptRunPtr dropped = std::exchange(current_, nullptr)) dropped->Restart();
}

void EventScheduler::Update(float seconds) {
    // A step may lead back here through Start or Choose. The inner call only leaves a note, and
    // the outer loop goes on if no event is left running.
    if (isUpdating_) {
        wasWoken_ = true;
        return;
    }
    isUpdating_ = true;
    for (int round = 0; round < MostRoundsAFrame; ++round) {
        wasWoken_ = false;
        // Only the first round gets the time that has passed; later ones get 0, so it is not
        // counted twice.
        UpdateOnce(std::exchange(seconds, 0.0f));
        if (!wasWoken_ || current_ != nullptr) break;
    }
    isUpdating_ = false;
}

void EventScheduler::UpdateOnce(float seconds) {
    if (host_.IsWaitingForPlayer()) return;
    if (current_ == nullptr) Begin(host_.FindNext());
    const ScriptRunPtr event = current_;  // it may remove itself
    if (event == nullptr || EventInterpreter::Step(*event, host_, seconds)) return;
    // An event dropped or replaced during its own step must not be finished here.
    if (current_ == event) Finish();
}

void EventScheduler::Begin(ScriptRunPtr event) {
    if (event == nullptr) return;
    current_ = std::move(event);
    current_->Restart();
    host_.HasStarted(*current_);
}

void EventScheduler::Finish() {
    const ScriptRunPtr ended = std::exchange(current_, nullptr);
    ended->Restart();
    const ScriptRunPtr next = std::exchange(upcoming_, nullptr);
    if (next != nullptr && host_.CanStart(*next)) Begin(next);
    host_.HasEnded(*ended);
}
