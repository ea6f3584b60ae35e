/*
 * Reads one written line into a MovementAction. The verb is looked up in a table of words, each
 * with a function that takes the fields it needs, and then among the names of poses. Numbers that
 * are missing get a default, so only an unknown verb gives nothing.
 */
#include "game/map/script/MovementAction.h"

#include <algorithm>

#include "engine/core/Text.h"

namespace {

using Action = MovementAction;

// "move,up,3" gives a count of 3. Without a count it is 0, not the 1 that Steps has by default.
Action::Kind ReadSteps(const VerbLine& line, Action::Pace pace) {
    return Action::Steps{line.Text(1), line.Int(2).value_or(0), pace};
}

struct Word {
    std::string_view name;
    Action::Kind (*read)(const VerbLine& line);
};

constexpr Word Words[] = {
    {"move", [](const VerbLine& line) { return ReadSteps(line, Action::Pace::Own); }},
    {"walk", [](const VerbLine& line) { return ReadSteps(line, Action::Pace::Walk); }},
    {"run", [](const VerbLine& line) { return ReadSteps(line, Action::Pace::Run); }},
    // The first field names a kind of jump, which makes no difference.
    {"jump",
     [](const VerbLine& line) -> Action::Kind {
         // "jump,high,2,0,1.5" goes two tiles along x at height 1.5, with one hop and 0 seconds,
         // as the last two fields are missing.
         return Action::Jump{line.Int(2).value_or(0), line.Int(3).value_or(0), line.Float(4).value_or(0),
                             line.Int(5).value_or(1), line.Float(6).value_or(0)};
     }},
    {"wait", [](const VerbLine& line) -> Action::Kind { return Action::Wait{line.Float(1).value_or(0)}; }},
    {"idle", [](const VerbLine& line) -> Action::Kind { return Action::Idle{line.Text(1)}; }},
    {"face", [](const VerbLine& line) -> Action::Kind { return Action::Face{line.Text(1)}; }},
    {"visible", [](const VerbLine& line) -> Action::Kind { return Action::Show{line.Text(1) == "true"}; }},
    {"lock-direction", [](const VerbLine&) -> Action::Kind { return Action::LockDirection{true}; }},
    {"unlock-direction", [](const VerbLine&) -> Action::Kind { return Action::LockDirection{false}; }},
    {"speed", [](const VerbLine& line) -> Action::Kind { return Action::ChangePace{line.Text(1) == "run"}; }},
};

}  // namespace

std::optional<MovementAction> MovementAction::Read(const VerbLine& written) {
    // The whole line is lowered, directions included, since the names in both tables and the
    // values compared with are in small letters.
    const VerbLine line(Text::LowerAscii(written.AsWritten()));
    const auto word = std::ranges::find(Words, line.Verb(), &Word::name);
    if (word != std::end(Words)) return MovementAction{word->read(line)};
    const auto pose = std::ranges::find(PoseNames, line.Verb());
    if (pose == PoseNames.end()) return {};
    // The index in PoseNames is taken as the Pose, so both have to keep the same order: "climb" is
    // at 2, as is Pose::Climb.
    return MovementAction{static_cast<Pose>(pose - PoseNames.begin())};
}
