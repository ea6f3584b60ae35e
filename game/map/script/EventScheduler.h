#pragma once

#include <utility>

#include "game/map/script/ScriptHost.h"

// Decides whose script runs, and is the only one that steps it: one event at a time, once a frame. Buttons, steps onto
// a tile, answers and changes of pages tell it, and it goes on at once where it can.
class EventScheduler {
  public:
    explicit EventScheduler(ScriptHost& host) : host_(host) {}

    bool IsRunning() const { return currentExecutingEvent_ != nullptr; }
    const ScriptRunPtr& Current() const { return currentExecutingEvent_; }
    bool IsCurrent(const ScriptRun& run) const { return currentExecutingEvent_.get() == &run; }

    // Begins an event's script in this frame. Nothing happens while another one runs.
    void Start(ScriptRunPtr event);
    // Follows when the running one ends.
    void Queue(ScriptRunPtr event) { upcomingEventToExecute_ = std::move(event); }
    // The player has taken an answer, counted from the first.
    void ChoiceSelected(size_t answer);
    // Forgets the running event and whatever waits behind it.
    void Drop();
    // Pages have changed, so somebody may begin by himself.
    void Wake() { Update(0); }

    void Update(float seconds);

  private:
    void UpdateOnce(float seconds);
    void Step(float seconds);
    void Begin(ScriptRunPtr event);
    void Finish();

    ScriptHost& host_;
    ScriptRunPtr currentExecutingEvent_;
    ScriptRunPtr upcomingEventToExecute_;
    bool isUpdating_ = false;
    bool wasWoken_ = false;  // by what it does itself
};
