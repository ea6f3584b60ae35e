/*
 * Holds the scripts of three story battles as constant rows, and finds the script, the text and
 * the opponent's skills that belong to a battle. A row says at which step and moment it applies
 * and which step follows; StoryScript walks through them by the step kept in SceneInfo. Small
 * builders make the common rows: an interruption shuts the inputs, lines are confirmed one after
 * another, and a last row opens the inputs again. A step without a row is a rest, which something
 * outside the table has to end.
 */
#include "game/battle/rules/StoryTables.h"

#include <algorithm>

#include "game/battle/rules/BattleState.h"
#include "game/core/GameStrings.h"
#include "game/core/Player.h"
#include "game/save/SaveData.h"

namespace {

using enum StoryMoment;
using Step = StoryStep;
using Line = StoryStep::Line;
using Inputs = StoryStep::Inputs;
using Then = StoryStep::Then;
using Arrow = StoryStep::Arrow;

constexpr std::string_view Hero = StoryTables::Hero;
constexpr std::string_view Zurov = "zurov-circle";
constexpr std::string_view Lobo = "lobo-scared-circle";
constexpr std::string_view Surprised = "vovi-surprised-circle";

// Runs in the lesson when the turn after the first chosen skill begins, at step 3. Capturing is
// opened only at step 6, once the lines between have been read.
void ForbidSkills(BattleState& battle) {
    battle.profile.canUseSkills = false;
}

// Without a trap the lesson could never end.
void AllowCapture(BattleState& battle) {
    battle.profile.canCapture = true;
    Inventory& bag = battle.game->inventory;
    const auto isOwned = [&bag](const DatabaseItems::Entry* trap) { return bag.GetQuantity(trap) > 0; };
    // One trap is given only if the bag holds none of any kind, so a player who brought some gets
    // nothing extra.
    if (std::ranges::none_of(DatabaseItems::GetEntriesForCategory("trap"), isOwned)) bag.AddItem("lumotrap-regular", 1);
}

// The first words of a conversation, and those that go on with it.
constexpr Line Say(int number, std::string_view portrait, int forGirls = 0) {
    return {.number = number, .portrait = portrait, .forGirls = forGirls};
}
constexpr Line GoOn(int number, std::string_view portrait, int forGirls = 0, int position = 0) {
    return {.number = number, .portrait = portrait, .forGirls = forGirls, .isContinuation = true, .position = position};
}

// A line was read, and another one follows.
constexpr Step Talk(int32_t step, Line line, Arrow arrow = Arrow::AsBefore) {
    // Inputs stay as they were and the battle keeps waiting, so a chain of these needs a row at
    // its end that lets it go on.
    return {.step = step, .moment = LineConfirmed, .next = step + 1, .line = line, .arrow = arrow};
}
// The last one was read, and the battle goes on.
constexpr Step Fight(int32_t step) {
    // Ends what Interrupt or Move began: without it the inputs would stay shut. It also moves one
    // step on, so Fight(5) leaves the script at 6, where Zurov's table has no row until he heals.
    return {.step = step,
            .moment = LineConfirmed,
            .next = step + 1,
            .inputs = Inputs::On,
            .then = Then::NewTurn,
            .closesLine = true};
}
// Somebody interrupts the battle.
constexpr Step Interrupt(int32_t step, Line line) {
    // Waits for its line to be confirmed, so the next step needs a row for LineConfirmed.
    // Interrupt(7) leads to 8, where Talk(8) takes over.
    return {.step = step, .moment = TurnBegins, .next = step + 1, .inputs = Inputs::Off, .line = line};
}

// The first catch, hand in hand.
constexpr Step Capture[] = {
    {.step = 1, .moment = TurnBegins, .next = 2, .then = Then::Turn, .line = Say(1, Hero)},
    Talk(2, GoOn(2, Hero), Arrow::Skill),
    {.step = 3, .moment = SkillsOpened, .next = 3, .line = GoOn(2, Hero), .arrow = Arrow::None},
    {.step = 3, .moment = SkillsLeft, .next = 3, .line = GoOn(2, Hero), .arrow = Arrow::Skill},
    {.step = 3, .moment = SkillChosen, .next = 3, .closesLine = true, .arrow = Arrow::None},
    {.step = 3,
     .moment = TurnBegins,
     .next = 4,
     .change = ForbidSkills,
     .then = Then::Turn,
     .line = Say(3, Hero),
     .arrow = Arrow::None},
    Talk(4, GoOn(4, Hero)),
    Talk(5, GoOn(5, "vovi-suspicious-circle")),
    {.step = 6,
     .moment = LineConfirmed,
     .next = 7,
     .change = AllowCapture,
     .line = {.number = 2, .portrait = Hero, .isContinuation = true, .file = "terminology-patch-1/ui-tutorial-capture"},
     .arrow = Arrow::Capture},
    {.step = 7, .moment = CaptureOpened, .next = 8, .line = GoOn(7, Hero, 0, 1), .arrow = Arrow::None},
    Talk(8, GoOn(8, Hero, 0, 1)),
    Talk(9, GoOn(9, Hero, 0, 1), Arrow::Trap),
    {.step = 10,
     .moment = TrapsOpened,
     .next = 10,
     .line = {.number = 9, .portrait = Hero, .isContinuation = true, .overrideX = 350, .overrideY = 210},
     .arrow = Arrow::None},
    {.step = 10, .moment = TrapsLeft, .next = 10, .line = GoOn(9, Hero, 0, 1), .arrow = Arrow::Trap},
    {.step = 10, .moment = TrapChosen, .next = 11, .closesLine = true},
};

// Zurov himself. The steps between are taken when he heals.
constexpr Step FinalZurov[] = {
    Interrupt(1, Say(2, Surprised)),
    Talk(2, GoOn(3, Surprised)),
    Talk(3, GoOn(5, Lobo)),
    Talk(4, GoOn(6, Lobo)),
    Fight(5),

    Interrupt(7, Say(12, Zurov, 13)),
    Talk(8, GoOn(14, Zurov)),
    Fight(9),

    Interrupt(11, Say(17, Zurov)),
    Talk(12, GoOn(18, Zurov, 19)),
    Talk(13, GoOn(20, Zurov)),
    Fight(14),

    {.step = 16, .moment = TurnBegins, .next = 16, .inputs = Inputs::Off, .then = Then::End},
};

// The next place, once the boss has only this part of its hit points. It takes a moment, in which the script stands
// between two steps.
constexpr Step Move(int32_t step, float enemyHealth, StoryStep::Phase phase, Line line) {
    // Skips one number: Move(3) leads to 5, and no row stands at 4. The limit is a share of the
    // maximum, so 0.8 with 500 hit points means 400 or fewer. Until then no row fits and turns go
    // on as usual.
    return {.step = step,
            .moment = TurnBegins,
            .next = step + 2,
            .enemyHealth = enemyHealth,
            .inputs = Inputs::Off,
            .phase = phase,
            .line = line};
}
constexpr Step MoveOn(int32_t step, float enemyHealth, StoryStep::Phase phase) {
    // Without a line there is nothing to confirm, so this row does the work of Fight itself: it
    // opens the inputs and begins a new turn. A boss already down to 0.4 at step 13 still goes
    // through 13 and 15 one after the other, because each row leads only to the next one.
    Step move = Move(step, enemyHealth, phase, {});
    move.inputs = Inputs::On;
    move.then = Then::NewTurn;
    return move;
}

// Vezizev, who takes the world with him. Every phase speaks before the next one is looked for.
constexpr Step FinalVezizev[] = {
    Interrupt(0, Say(26, Hero)),
    Talk(1, GoOn(27, Hero)),
    Fight(2),

    Move(3, 0.93f, {"snow", "water"}, Say(31, Lobo)),
    Talk(5, GoOn(32, Lobo)),
    Talk(6, GoOn(33, Lobo)),
    Talk(7, GoOn(35, "lydia-circle")),
    Fight(8),

    Move(9, 0.8f, {"desert", "mineral"}, Say(39, Zurov, 40)),
    Talk(11, GoOn(41, Zurov)),
    Fight(12),

    MoveOn(13, 0.65f, {"khan-woods", "plant"}),
    MoveOn(15, 0.5f, {"drake", "wind"}),

    Move(17, 0.35f, {"underwater", "electric"}, Say(44, Zurov)),
    Talk(19, GoOn(45, Zurov)),
    Talk(20, GoOn(46, Zurov)),
    Fight(21),

    Move(22, 0.25f, {"final-showdown", "", true}, Say(49, Zurov)),
    Talk(24, GoOn(50, Zurov, 51)),
    Talk(25, GoOn(52, Zurov)),
    Fight(26),
};

// Shared by both final battles, whose rows pick their lines from it by number.
constexpr std::string_view FinalBattle = "revision-b/169-inside-final-battle";
// Ties the flag of a scene to the counter of its steps, its text file and its rows. A new script
// has to be listed here, or neither Find nor TextOf will know it.
const StoryTables::Script Scripts[] = {
    {&SceneInfo::is_tutorial_capture, &SceneInfo::tutorial_capture_step, "ui/tutorial-capture", Capture},
    {&SceneInfo::is_zurov_final_showdown, &SceneInfo::zurov_final_showdown_step, FinalBattle, FinalZurov},
    {&SceneInfo::is_zurov_final_showdown_vezizev, &SceneInfo::zurov_final_showdown_vezizev_step, FinalBattle,
     FinalVezizev},
};

// For the battles in which the boss changes elements. An element that isn't listed leaves the
// choice of skill to the opponent itself.
constexpr StoryTables::ElementSkills SkillsByElement[] = {
    {"wind", 134, 51}, {"water", 117, 37}, {"mineral", 98, 75},  {"ghost", 135, 176},
    {"fire", 49, 1},   {"plant", 52, 39},  {"electric", 21, 41},
};

}  // namespace

const StoryTables::Script* StoryTables::Find(const SceneInfo& scene) {
    // The first scene that is on decides, in the order of the table. Null means that the battle
    // has no script, which callers have to check.
    const auto found = std::ranges::find_if(Scripts, [&](const Script& script) { return scene.*script.scene; });
    return found == std::end(Scripts) ? nullptr : found;
}

std::string StoryTables::TextOf(const StoryStep& step) {
    const StoryStep::Line& line = step.line;
    const auto isOf = [&step](const Script& script) {
        // A row belongs to the script in whose array it lies, so this needs the row from the table
        // itself; a copy would be found in none.
        return &step >= script.steps.data() && &step < script.steps.data() + script.steps.size();
    };
    const auto script = std::ranges::find_if(Scripts, isOf);
    // A file named by the line goes first, as at step 6 of the lesson; otherwise the script's own
    // is used.
    const std::string_view file = line.file.empty() && script != std::end(Scripts) ? script->file : line.file;
    // The player is only looked up when the line has a second version. Without a player the first
    // one is used: Say(12, Zurov, 13) gives 13 for a girl and 12 for everyone else.
    const std::optional<Player> player = line.forGirls != 0 ? Player::Current() : std::nullopt;
    const bool isForGirl = player && !player->isMale;
    return GameStrings::Get(file, isForGirl ? line.forGirls : line.number);
}

const StoryTables::ElementSkills* StoryTables::FindSkills(std::string_view element) {
    const auto found = std::ranges::find(SkillsByElement, element, &ElementSkills::element);
    // Points into the constant table, so the result stays valid; null stands for an element
    // without a row.
    return found == std::end(SkillsByElement) ? nullptr : found;
}
