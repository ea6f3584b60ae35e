/*
 * Takes a script forward by one call. A pause is counted down first; otherwise commands are taken
 * from the run one after another and handed to Runner, whose Then tells the loop to go on, to
 * leave the rest to a later call or to end. Branches, blocks and pauses change the run itself, and
 * what is seen or heard goes to the host.
 */
#include "game/map/script/EventInterpreter.h"

#include <algorithm>

namespace {

enum class Then { GoOn, Wait, End };

// What a command does to the script itself.
struct Runner {
    ScriptRun& run;
    ScriptHost& host;
    const EventCommand& command;

    Then operator()(const EventCommand::ConditionalBranch& branch) const {
        const auto& list = EventInterpreter::DoAllHold(branch.conditions, host) ? branch.whenTrue : branch.whenFalse;
        if (!list) return Then::Wait;
        run.Enter(list);
        return Then::GoOn;
    }
    Then operator()(const EventCommand::CommandBlock& block) const {
        run.Enter(block.actions);
        return Then::GoOn;
    }
    // Verbs are performed in order within one call. One that ends the script, asks for the next
    // command or changes the run's number keeps the rest of its lines from being performed.
    Then operator()(const EventCommand::NativeCall& call) const {
        const uint32_t number = run.Number();
        for (const VerbLine& line : call.lines) {
            const ScriptHost::After after = host.Perform(line, run);
            if (after == ScriptHost::After::EndOfScript) return Then::End;
            if (after == ScriptHost::After::NextCommand || run.Number() != number) return Then::Wait;
        }
        return Then::GoOn;
    }
    Then operator()(const EventCommand::Delay& delay) const {
        run.Pause(delay.duration);
        return Then::Wait;
    }
    Then operator()(const EventCommand::ShowChoices& question) const {
        if (question.answers.empty()) return Then::Wait;
        // The lists are stored in the order of the answers, since EventScheduler::ChoiceSelected
        // picks one by its index. They have to be there before the host is asked, or an answer
        // given at once would be ignored.
        for (const auto& answer : question.answers) run.executionArraysForChoices.push_back(answer.actions);
        host.Perform(command, run);
        return Then::Wait;
    }
    Then operator()(const EventCommand::Unknown&) const { return Then::Wait; }
    // The plain overloads above win over this template, so a new kind of command without its own
    // overload goes to the host.
    template <class Other>
    Then operator()(const Other&) const {
        host.Perform(command, run);
        return Then::Wait;
    }
};

}  // namespace

bool EventInterpreter::ExecuteCommands(ScriptRun& run, ScriptHost& host, float seconds) {
    if (run.delayTimer > 0) {
        // Time beyond the pause is lost: with 0.1 left and 0.25 gone by, the timer stops at 0 and
        // the next command waits for another call.
        run.delayTimer = std::max(run.delayTimer - seconds, 0.0f);
        return true;
    }
    const uint32_t number = run.Number();
    bool hasLeftBranch = false;
    // A line of verbs may have made a pause before it goes on at once.
    while (run.delayTimer <= 0 && !run.waitingForMovementCompletion) {
        const EventCommand* command = run.Next(hasLeftBranch);
        if (command == nullptr) return hasLeftBranch;  // leaving a branch takes a step of its own
        const Then then = std::visit(Runner{run, host, *command}, command->what);
        if (then == Then::End) return false;
        if (then == Then::Wait || run.Number() != number) return true;
    }
    return true;
}

// Without conditions the answer is true.
bool EventInterpreter::DoAllHold(const std::vector<SwitchCondition>& conditions, const ScriptHost& host) {
    return std::ranges::all_of(conditions, [&host](const SwitchCondition& condition) {
        return host.GetSwitch(condition.id) == condition.value;
    });
}
