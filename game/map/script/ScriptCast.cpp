/*
 * Collects speakers and targeted events by recursion: Add visits each command with a Finder, and
 * the Finder hands nested lists back to Add, both sides of a condition included.
 */
#include "game/map/script/ScriptCast.h"

#include "engine/core/Text.h"

struct ScriptCast::Finder {
    ScriptCast& cast;

    void operator()(const EventCommand::ShowMessage& words) const {
        if (!words.name.empty()) cast.speakers_.insert(Text::LowerAscii(words.name));
    }
    void operator()(const EventCommand::ShowChoices& question) const {
        for (const auto& answer : question.answers) cast.Add(answer.actions);
    }
    void operator()(const EventCommand::ConditionalBranch& branch) const {
        cast.Add(branch.whenTrue);
        cast.Add(branch.whenFalse);
    }
    void operator()(const EventCommand::CommandBlock& block) const { cast.Add(block.actions); }
    template <class Other>
    void operator()(const Other& command) const {
        // A command type without a target is passed over at compile time. The overloads above win
        // for their own types because they are no templates.
        if constexpr (requires { command.target; }) cast.events_.insert(command.target);
    }
};

void ScriptCast::Add(const EventCommand::List& commands) {
    if (!commands) return;
    for (const EventCommand& command : *commands) std::visit(Finder{*this}, command.what);
}
