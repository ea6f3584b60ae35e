/*
 * Keeps one running event and at most one queued behind it. Update steps the running one; when
 * there is none, it begins the automatic events that the host finds, and after them a watcher.
 * Calls that come in while an update is under way only leave a mark in wasWoken_, so steps never
 * nest, and the outer loop may take another round.
 */
#include "game/map/script/EventScheduler.h"

#include <utility>

#include "game/map/script/EventInterpreter.h"

namespace {

// Events that start each other without end share the frames like everyone else.
constexpr int MostRoundsAFrame = 8;

}  // namespace

void EventScheduler::Start(ScriptRunPtr event) {
    if (currentExecutingEvent_ != nullptr || event == nullptr) return;
    upcomingEventToExecute_ = nullptr;
    Begin(std::move(event));
    Update(0);
}

void EventScheduler::ChoiceSelected(size_t answer) {
    if (currentExecutingEvent_ == nullptr || answer >= currentExecutingEvent_->executionArraysForChoices.size()) return;
    // The lists are emptied before the chosen one is entered, so a second answer to the same
    // question finds nothing and is ignored.
    currentExecutingEvent_->Enter(std::exchange(currentExecutingEvent_->executionArraysForChoices, {})[answer]);
    Update(0);
}

void EventScheduler::Drop() {
    upcomingEventToExecute_ = nullptr;
    if (const ScriptRunPtr dropped = std::exchange(currentExecutingEvent_, nullptr)) dropped->ResetEventExecution();
}

void EventScheduler::Update(float seconds) {
    if (isUpdating_) {
        wasWoken_ = true;
        return;
    }
    isUpdating_ = true;
    for (int round = 0; round < MostRoundsAFrame; ++round) {
        wasWoken_ = false;
        // Only the first round gets the time gone by; later ones get 0, or a pause would be
        // shortened several times in one frame.
        UpdateOnce(std::exchange(seconds, 0.0f));
        if (!wasWoken_ || currentExecutingEvent_ != nullptr) break;
    }
    isUpdating_ = false;
}

void EventScheduler::UpdateOnce(float seconds) {
    if (host_.IsWaitingForPlayer()) return;
    if (IsRunning()) return Step(seconds);
    // All of them are done before anybody sees the hero, or he would be spoken to in a place that isn't ready.
    ScriptRunPtr last;
    while (const ScriptRunPtr next = host_.FindAutomatic()) {
        if (next == std::exchange(last, next)) break;  // it doesn't remove itself
        Begin(next);
        Step(0);
        if (IsRunning()) return host_.HasTakenOver();
        if (wasWoken_ || host_.IsWaitingForPlayer()) return;
    }
    Begin(host_.FindWatcher());
    Step(0);
}

void EventScheduler::Step(float seconds) {
    const ScriptRunPtr event = currentExecutingEvent_;  // it may remove itself
    if (event == nullptr || EventInterpreter::ExecuteCommands(*event, host_, seconds)) return;
    // A command may have dropped this event or put another in its place. Finishing then would end
    // the wrong one.
    if (currentExecutingEvent_ == event) Finish();
}

void EventScheduler::Begin(ScriptRunPtr event) {
    if (event == nullptr) return;
    currentExecutingEvent_ = std::move(event);
    currentExecutingEvent_->ResetEventExecution();
    host_.HasStarted(*currentExecutingEvent_);
}

// The queued event becomes the current one before the host hears of the end, and is stepped from
// the next Update on. If the host doesn't let it start, it is forgotten.
void EventScheduler::Finish() {
    const ScriptRunPtr ended = std::exchange(currentExecutingEvent_, nullptr);
    ended->ResetEventExecution();
    const ScriptRunPtr next = std::exchange(upcomingEventToExecute_, nullptr);
    if (next != nullptr && host_.CanStart(*next)) Begin(next);
    host_.HasEnded(*ended);
}
