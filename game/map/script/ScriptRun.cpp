/*
 * Steps through a script with a stack of command lists, the page at the bottom and entered
 * branches above it, each with the index of its next command.
 */
#include "game/map/script/ScriptRun.h"

void ScriptRun::SetCommands(EventCommand::List commands) {
    page_ = std::move(commands);
    ResetEventExecution();
}

void ScriptRun::ResetEventExecution() {
    executionArrayStack_.clear();
    if (page_) executionArrayStack_.push_back({page_});
    executionArraysForChoices.clear();
    delayTimer = 0;
    waitingForMovementCompletion = false;
    ++number_;
}

void ScriptRun::Enter(EventCommand::List commands) {
    if (commands) executionArrayStack_.push_back({std::move(commands)});
}

const EventCommand* ScriptRun::Next(bool& hasLeftBranch) {
    while (!executionArrayStack_.empty()) {
        Level& level = executionArrayStack_.back();
        if (level.next < level.commands->size()) return &(*level.commands)[level.next++];
        // A finished page stays on the stack, so CommandIndex still has a level to read; only
        // branches are popped.
        if (executionArrayStack_.size() == 1) return nullptr;
        executionArrayStack_.pop_back();
        // This is never set to false here, so the caller has to clear it beforehand.
        hasLeftBranch = true;
    }
    return nullptr;
}
