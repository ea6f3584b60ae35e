/*
 * Walks a script as a stack of levels: the page lies at the bottom, entered branches above it.
 * Next reads from the top, drops branches that are used up and tells the caller so.
 */
#include "ScriptRun.h"

void ScriptRun::SetCommands(EventCommand::List commands) {
    page_ = std::move(commands);
    Restart();
}

void ScriptRun::Restart() {
    levels_.clear();
    if (page_) levels_.push_back({page_});
    choices.clear();
    delayTimer = 0;
    waitingForMovementCompletion = false;
    ++number_;
}

void ScriptRun::Enter(EventCommand::List commands) {
    if (commands) levels_.push_back({std::move(commands)});
}

const EventCommand* ScriptRun::Next(bool& hasLeftBranch) {
    while (!levels_.empty()) {
        Level& level = levels_.back();
        if (level.next < level.commands->size()) return &(*level.commands)[level.next++];
        // The page itself is never dropped, so a finished run keeps giving null until a branch is
        // entered or it restarts.
        if (levels_.size() == 1) return nullptr;
        levels_.pop_back();
        hasLeftBranch = true;
    }
    return nullptr;
}
