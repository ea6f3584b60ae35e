#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "game/map/script/EventCommand.h"

// How far one event's script has come. Branches, blocks and answers lie on top of the page that they stand in; what has
// to survive a wait is kept here, not in the commands.
class ScriptRun : public std::enable_shared_from_this<ScriptRun> {
  public:
    explicit ScriptRun(int32_t entityID) : entityID(entityID) {}

    // What the event's present page does; none when it has no page. It begins anew.
    void SetCommands(EventCommand::List commands);
    void ResetEventExecution();
    const EventCommand::List& Page() const { return page_; }
    void Enter(EventCommand::List commands);  // the next command is the first of these

    // The next command, or none at the end of the script. Tells when it has left a branch on the way.
    const EventCommand* Next(bool& hasLeftBranch);

    // Which command of its list is running, from 0.
    int32_t CommandIndex() const {
        return executionArrayStack_.empty() ? 0 : static_cast<int32_t>(executionArrayStack_.back().next) - 1;
    }

    // Grows whenever the script begins anew, so that a running command notices that nobody waits for it any more.
    uint32_t Number() const { return number_; }

    const int32_t entityID;
    void Pause(float seconds) { delayTimer = seconds; }
    float delayTimer = 0;  // seconds until it goes on
    bool waitingForMovementCompletion = false;
    std::vector<EventCommand::List>
        executionArraysForChoices;  // what follows from the answers that are shown, in their order

  private:
    struct Level {
        EventCommand::List commands;
        size_t next = 0;
    };
    EventCommand::List page_;
    std::vector<Level> executionArrayStack_;
    uint32_t number_ = 0;
};

using ScriptRunPtr = std::shared_ptr<ScriptRun>;
