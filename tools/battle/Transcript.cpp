/*
 * Turns battle events into lines of text and hands each line to the callback. Turns, skills, story
 * steps and faintings have their own way of being told; other events get the game's comment or
 * label first and then the numbers that belong to their kind. Two things are remembered between
 * events: the number of the turn, and for each side whether its fainting has been told. Events
 * must therefore come in the order in which they happened, and a new battle needs a new
 * `Transcript` to count from 1 again.
 */
#include "tools/battle/Transcript.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/core/Text.h"
#include "game/battle/rules/EventStep.h"
#include "game/battle/rules/StoryTables.h"
#include "game/core/GameStrings.h"
#include "game/data/BattleEffects.h"
#include "game/save/SaveData.h"

namespace {

using Kind = BattleEvent::Kind;

// Numbers of lines in the game's texts. They have to follow when those texts are renumbered, as
// nothing here would notice.
constexpr int Critical = 7;
constexpr int Strong = 8;
constexpr int Weak = 9;
constexpr int Evades = 10;
constexpr int FaintsLine = 20;
constexpr int NoLuck = 87;
constexpr int TooSick = 88;

// The name is asked of an effect, not of its type, so one is made just for that.
std::string NameOf(EffectType effect) {
    return BattleStatus::Effect(effect, 1).GetLocalizedName();
}

std::string HPOf(const UnitSnapshot& unit) {
    return fmt::format("{} {}/{}", unit.nickname, unit.hp, unit.maxHP);
}

// What a skill has left on a creature that wasn't there before.
std::string NewEffects(const UnitSnapshot& before, const UnitSnapshot& after) {
    std::vector<std::string> names;
    // Compared by type alone: an effect that was merely renewed isn't named, nor is one that has
    // ended. The result is empty when nothing is new.
    for (const auto& effect : after.effects) {
        const auto isSame = [&effect](const auto& old) { return old.type == effect.type; };
        if (std::ranges::none_of(before.effects, isSame)) names.push_back(NameOf(effect.type));
    }
    return Text::Join(names, ", ");
}

}  // namespace

void Transcript::Write(const BattleEvents& events) {
    for (const BattleEvent& event : events) Write(event);
}

void Transcript::Write(const BattleEvent& event) {
    // The turns are counted here, from the events themselves. Headings go to `tell_` directly and
    // so lack the indent that `Say` gives.
    if (event.kind == Kind::TurnBegun) return tell_(fmt::format("\n-- Turn {}", ++turn_));
    if (event.kind == Kind::SkillUsed) return WriteSkill(event);
    if (event.kind == Kind::Story) return WriteStory(event);
    if (event.kind == Kind::Fainted) return WriteFainted(event.side, event.name);

    // Another creature stands there now. Without this, the fainting of the second one on a side
    // would be swallowed.
    if (event.kind == Kind::Appeared || event.kind == Kind::Summoned) isSeenFainting_[size_t(event.side)] = false;
    const std::string comment = EventStep::CommentOn(event);
    const std::string label = EventStep::LabelOn(event);
    if (!comment.empty()) Say(comment);
    // A label normally just stands in for a missing comment. For an item that comes with an
    // effect, both are told.
    const bool isWasted = event.kind == Kind::ItemUsed && !event.effect.IsNone();
    if (!label.empty() && (comment.empty() || isWasted)) Say(fmt::format("{}: {}", event.name, label));

    // Kinds that show HP below dereference this, so their events must carry the snapshot for that
    // side.
    const auto& box = event.BoxOf(event.side);
    switch (event.kind) {
        case Kind::Appeared:
            if (event.side == BattleSide::Player) Say(fmt::format("{} is ready.", event.name));
            Say(fmt::format("{}, level {}", HPOf(*box), box->level));
            break;
        case Kind::Summoned:
            Say(HPOf(*box));
            break;
        case Kind::HurtItself:
            // Amounts of damage come as positive numbers and are turned here: 12 is told as "-12
            // HP".
            WriteHP(event, event.side, -event.amount);
            break;
        case Kind::HurtByEffect:
            Say(fmt::format("{}:", NameOf(event.effect)));
            WriteHP(event, event.side, -event.amount);
            // What one side loses can feed the other, which then gets a line of its own.
            if (event.otherAmount > 0) WriteHP(event, Other(event.side), event.otherAmount);
            break;
        case Kind::HealedByEffect:
            WriteHP(event, event.side, event.amount);
            break;
        case Kind::Thawed:
        case Kind::ThawedByItself:
            Say(fmt::format("{} is warm again.", event.name));
            break;
        case Kind::GotUpAgain:
            Say(fmt::format("{} gets up again!", event.name));
            break;
        case Kind::ElementChanged:
            Say(fmt::format("{} turns to {}.", event.name, event.element->id));
            break;
        case Kind::Won:
            tell_(fmt::format("\nVictory! {} coins.", event.amount));
            break;
        case Kind::Lost:
            tell_("\nDefeat.");
            break;
        case Kind::Escaped:
            tell_("\nThe battle is over.");
            break;
        case Kind::StoryEnded:
            tell_("\nThe story goes on.");
            break;
        // For the others, the comment or label above has said everything.
        default:
            break;
    }
}

void Transcript::WriteSkill(const BattleEvent& event) {
    // The event has to carry an outcome. Its conclusion snapshots show both after the skill, so
    // the HP told are those that remain.
    const SkillExecutionOutcome& outcome = *event.outcome;
    const UnitSnapshot& user = outcome.userConclusionSnapshot;
    const UnitSnapshot& target = outcome.oppositeConclusionSnapshot;
    Say(EventStep::CommentOn(event));
    if (outcome.oppositeEvades) Say(EventStep::Fill(Evades, event));
    if (outcome.oppositeCritical) Say(EventStep::Fill(Critical, event));
    if (outcome.oppositeEffectiveMessage) Say(EventStep::Fill(Strong, event));
    if (outcome.oppositeNotEffectiveMessage) Say(EventStep::Fill(Weak, event));
    // One line is enough, whichever side it failed on.
    if (outcome.oppositeFailedMessage || outcome.userFailedMessage) Say(EventStep::Fill(NoLuck, event));
    // The pairs hold pointers, so no snapshot is copied for the loop.
    for (const auto& [isTooSick, unit] :
         {std::pair(outcome.isOppositeTooSick, &target), {outcome.isUserTooSick, &user}}) {
        if (isTooSick) Say(fmt::format("{}: {}", unit->nickname, GameStrings::Get("ui/battle", TooSick)));
    }
    // A change of 0 is told as "+0 HP" when the outcome asks for it, and otherwise left out.
    if (outcome.oppositeHPChange != 0 || outcome.oppositeShowZeroDamage) {
        Say(fmt::format("{:+} HP: {}", outcome.oppositeHPChange, HPOf(target)));
    }
    if (outcome.userHPChange != 0) Say(fmt::format("{:+} HP: {}", outcome.userHPChange, HPOf(user)));
    // Each side is compared with itself before the skill, the target first.
    for (const auto& [before, after] :
         {std::pair(&outcome.oppositeBeginningUnit, &target), std::pair(&outcome.userBeginningUnit, &user)}) {
        const std::string effects = NewEffects(*before, *after);
        if (!effects.empty()) Say(fmt::format("{}: {}", after->nickname, effects));
    }
    // `event.side` is that of the user, so the target's fainting belongs to the other one. Both
    // can faint from the same skill.
    if (outcome.isOppositeFainting) WriteFainted(Other(event.side), target.nickname);
    if (outcome.isUserFainting) WriteFainted(event.side, user.nickname);
}

void Transcript::WriteStory(const BattleEvent& event) {
    const StoryStep& step = *event.step;
    // A step can bring a new background, a line, both or neither; the number 0 stands for no line.
    if (!step.phase.background.empty()) Say(fmt::format("The world changes: {}.", step.phase.background));
    if (step.line.number != 0) Say(fmt::format("\"{}\"", StoryTables::TextOf(step)));
}

void Transcript::WriteHP(const BattleEvent& event, BattleSide side, int32_t change) {
    // The sign is written even for gains: a change of -12 that leaves 34 of 60 reads "-12 HP: name
    // 34/60".
    Say(fmt::format("{:+} HP: {}", change, HPOf(*event.BoxOf(side))));
}

// A skill may have shown it already.
void Transcript::WriteFainted(BattleSide side, const std::string& name) {
    // Sets the mark and looks at the old one in a single step. After a skill has told of the
    // fainting, the `Fainted` event that follows stays silent, until somebody new appears on that
    // side.
    if (std::exchange(isSeenFainting_[size_t(side)], true)) return;
    // The placeholder has to match the game's text letter by letter, so its spelling must stay as
    // it is.
    Say(Text::Replace(GameStrings::Get("ui/battle", FaintsLine), "[FAITNING_LUMORAN]", name));
}

void Transcript::Say(std::string_view text) {
    tell_(fmt::format("   {}", text));
}
