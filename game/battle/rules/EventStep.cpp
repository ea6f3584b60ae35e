/*
 * Looks up how a battle event is shown and writes the words for it. EventStep::Of finds the row of
 * the table, which gives the waits, the sound and the numbers of the lines; CommentOn and LabelOn
 * pass such a number to Fill, which fetches the text and puts the names in. CommentLine steps in
 * where the words hang on more than kind, side and effect. Nothing is kept between calls, so the
 * same event gives the same words as long as the texts stay the same.
 */
#include "game/battle/rules/EventStep.h"

#include <algorithm>

#include "engine/core/Text.h"
#include "game/core/GameStrings.h"
#include "game/core/Markup.h"
#include "game/data/BattleEffects.h"

namespace {

using Kind = BattleEvent::Kind;
using namespace BattleEffects;

constexpr EventStep::Label Low(int line) {
    return {line, 45, -30};
}

constexpr int TakesOver = 28, AnotherTakesOver = 99;  // of the same name

// The first row that fits counts.
constexpr EventStep Steps[] = {
    {.kind = Kind::Appeared, .commentOfEnemy = 2, .after = 1},

    {.kind = Kind::Redirected, .before = 0.8f, .label = {79}, .after = 0.6f},
    {.kind = Kind::HeldBack, .effect = DeepSleep, .before = 0.8f, .label = {78}, .after = 1.5f},
    {.kind = Kind::HeldBack, .effect = Paralyze, .before = 0.8f, .label = {74}, .showsEffect = true, .after = 1.5f},
    {.kind = Kind::HeldBack, .effect = Freeze, .before = 0.8f, .label = {73}, .showsEffect = true, .after = 1.5f},
    {.kind = Kind::HeldBack, .effect = Demotivated, .before = 0.8f, .label = {76}, .showsEffect = true, .after = 1.5f},
    {.kind = Kind::HeldBack, .effect = Sleep, .before = 0.8f, .label = {75}, .showsEffect = true, .after = 1.5f},
    {.kind = Kind::HeldBack, .effect = Puzzled, .before = 0.8f, .label = {77}, .showsEffect = true, .after = 1.5f},
    {.kind = Kind::HeldBack, .effect = Nervous, .before = 0.8f, .label = Low(81), .showsEffect = true, .after = 1.5f},
    {.kind = Kind::HeldBack, .before = 0.8f, .label = {80}, .after = 1.5f},
    {.kind = Kind::Thawed, .before = 0.8f, .label = {89}, .after = 0.8f},
    {.kind = Kind::HurtItself, .before = 0.8f, .label = Low(82), .showsEffect = true, .after = 1.5f},
    {.kind = Kind::SkillUsed, .comment = 6},  // and then as long as the skill takes
    {.kind = Kind::OutOfBreath, .before = 0.8f, .comment = 17, .label = {83}, .sound = "resting", .after = 1.5f},

    {.kind = Kind::SwitchRefused,
     .effect = Bind,
     .comment = 31,
     .commentOfEnemy = 32,
     .label = {85, 70},
     .showsEffect = true,
     .after = 1.5f},
    {.kind = Kind::SwitchRefused,
     .effect = Planted,
     .comment = 33,
     .commentOfEnemy = 34,
     .label = {86, 70},
     .showsEffect = true,
     .after = 1.5f},
    // The opponent's next one has words of its own, so there is time to read these.
    {.kind = Kind::SwitchAnnounced, .side = BattleSide::Enemy, .comment = TakesOver, .after = 1},
    {.kind = Kind::SwitchAnnounced, .comment = 27},
    {.kind = Kind::Summoned, .commentOfEnemy = 2, .after = 1.5f},
    // Or else nobody knows why the medicine did nothing.
    {.kind = Kind::ItemUsed, .effect = Sick, .label = {88}, .showsEffect = true, .after = 1.5f},
    {.kind = Kind::ItemUsed, .after = 0.8f},

    {.kind = Kind::EscapeRefused,
     .effect = Planted,
     .before = 0.8f,
     .comment = 53,
     .label = Low(86),
     .sound = "escape_fail",
     .after = 1.5f},
    {.kind = Kind::EscapeRefused,
     .before = 0.8f,
     .comment = 53,
     .label = Low(87),
     .sound = "escape_fail",
     .after = 1.5f},
    {.kind = Kind::EscapeBegun, .comment = 41, .after = 0.8f},
    {.kind = Kind::EscapeFailed, .comment = 45, .label = Low(87), .sound = "escape_fail", .after = 1.5f},
    {.kind = Kind::Escaped, .side = BattleSide::Enemy, .before = 0.8f, .comment = 50, .after = 1},
    {.kind = Kind::Escaped, .after = 1},
    {.kind = Kind::Rested, .before = 0.8f, .label = {84}, .sound = "resting", .after = 1.5f},

    {.kind = Kind::ActionsDone, .after = 0.5f},
    {.kind = Kind::HurtByEffect, .effect = Resting, .before = 0.4f, .comment = 18, .showsEffect = true, .after = 1.2f},
    {.kind = Kind::HurtByEffect, .before = 0.4f, .showsEffect = true, .after = 1.2f},
    {.kind = Kind::HealedByEffect, .before = 0.4f, .showsEffect = true, .after = 1.2f},
    {.kind = Kind::ThawedByItself, .before = 0.25f, .label = {89}, .after = 0.8f},

    {.kind = Kind::ReplacementNeeded, .comment = 56},
    {.kind = Kind::ReplacementAnnounced, .comment = TakesOver, .after = 1},
    {.kind = Kind::FoodThrown, .comment = 60, .after = 2},
    {.kind = Kind::FoodTasted, .comment = 62},
    {.kind = Kind::Caught, .comment = 66, .sound = "capture-success"},
    {.kind = Kind::BrokeFree, .comment = 67, .sound = "capture-fail", .after = 1.3f},
};
// Stands in for kinds without a row: no waits, no words, no sound. Its kind is TurnBegun whatever
// the event was, so ask the event for the kind and not the step.
constexpr EventStep Plain = {.kind = Kind::TurnBegun};

// These lines depend on flags of the event, which a row can't ask for, so CommentLine chooses them
// before it looks at the table.
constexpr int AlreadyHere = 1;
constexpr int Delicious = 61;
// Phrases around a name, such as would tell two creatures of the same name apart; Name puts the
// creature into their [LUMORAN_NAME].
constexpr int YourOwn = 97, TheOther = 98;

int CommentLine(const BattleEvent& event) {
    if (event.kind == Kind::Appeared && event.isQuick && event.side == BattleSide::Enemy) return AlreadyHere;
    if (event.kind == Kind::FoodTasted && event.isLiked) return Delicious;
    const EventStep& step = EventStep::Of(event);
    if (step.comment == TakesOver && event.name == event.otherName) return AnotherTakesOver;
    // A refused switch under Bind gives 31 for the player and 32 for the enemy. FoodThrown has no
    // commentOfEnemy, so it gives 60 for both.
    return event.side == BattleSide::Enemy && step.commentOfEnemy != 0 ? step.commentOfEnemy : step.comment;
}

// Tells whether a name put after this text needs a capital. Opening marks go first and then the
// spaces, so "Hola. ¡" shrinks to "Hola." and counts as a beginning, while "Hola, " ends in a
// comma and doesn't.
bool BeginsSentence(std::string_view before) {
    for (const std::string_view opening : {"¡", "¿"}) {
        if (before.ends_with(opening)) before.remove_suffix(opening.size());
    }
    while (before.ends_with(' ')) before.remove_suffix(1);
    // Emptiness has to be asked first, as an empty text has no last character.
    return before.empty() || std::string_view(".!?").find(before.back()) != std::string_view::npos;
}

// Puts a creature's name into a line. Beside a namesake it says whose it is.
std::string Name(std::string text, std::string_view placeholder, std::string_view name, const BattleEvent& event,
                 BattleSide owner) {
    // Only the first place is filled. A text without the placeholder comes back as it was, so Fill
    // can try every placeholder on every line.
    const size_t place = text.find(placeholder);
    if (place == std::string::npos) return text;
    std::string called(name);
    if (event.areNamesakes) {
        const std::string phrase = GameStrings::Get("ui/battle", owner == BattleSide::Player ? YourOwn : TheOther);
        called = Text::Replace(phrase, "[LUMORAN_NAME]", name);
        const bool isLowerCase = called.front() >= 'a' && called.front() <= 'z';
        // Looks at the text in front of the placeholder, so this must happen before the
        // replacement. Only a to z are raised: 'y' becomes 'Y', and other first letters stay.
        if (isLowerCase && BeginsSentence(std::string_view(text).substr(0, place))) called.front() += 'A' - 'a';
    }
    return text.replace(place, placeholder.size(), called);
}

}  // namespace

const EventStep& EventStep::Of(const BattleEvent& event) {
    const auto found = std::ranges::find_if(Steps, [&event](const EventStep& step) {
        return step.kind == event.kind && (!step.side || step.side == event.side) &&
               (step.effect.IsNone() || step.effect == event.effect);
    });
    return found == std::end(Steps) ? Plain : *found;
}

std::string EventStep::CommentOn(const BattleEvent& event) {
    // Items go round the table's comments. Such an event must carry its item when otherName is
    // empty; when another creature is named there, nothing is said.
    if (event.kind == Kind::ItemUsed) {
        const bool isFielded = event.otherName.empty();
        return isFielded ? event.item->GetLocalizeUsage(event.side == BattleSide::Player, Markup::Escape(event.name))
                         : "";
    }
    return Fill(CommentLine(event), event);
}

std::string EventStep::LabelOn(const BattleEvent& event) {
    return Text::Upper(Fill(Of(event).label.line, event));
}

std::string EventStep::Fill(int line, const BattleEvent& event) {
    return Fill(line, event, event.side);
}

// The subject decides whose name the placeholders for oneself receive: the event's own creature
// when the sides agree, else the target. This lets one event about an attacker also fill a line
// about the one who was hit.
std::string EventStep::Fill(int line, const BattleEvent& event, BattleSide subject) {
    if (line == 0) return "";
    const std::string target =
        Markup::Escape(event.outcome ? event.outcome->oppositeBeginningUnit.nickname : event.otherName);
    const std::string name = subject == event.side ? Markup::Escape(event.name) : target;
    std::string text = GameStrings::Get("ui/battle", line);
    // Put in bare, without a phrase for namesakes, since the placeholder itself already says which
    // creature is meant.
    for (const char* own :
         {"[ENEMY_LUMORAN_NAME]", "[CURRENT_LUMORAN_NAME]", "[FAINTED_LUMORAN_NAME]", "[PREVIOUS_LUMORAN_NAME]"}) {
        text = Text::Replace(text, own, name);
    }
    text = Text::Replace(text, "[NEW_LUMORAN_NAME]", target);
    // Only these may speak of either side.
    for (const char* own : {"[ATTACKING_LUMORAN_NAME]", "[LUMORAN_NAME]", "[FAITNING_LUMORAN]"}) {
        // The owner is the subject and not the event's side, or else a namesake would be called
        // after the wrong tamer.
        text = Name(std::move(text), own, name, event, subject);
    }
    // These mean the other side whoever the subject is, so they take the target and its owner.
    for (const char* other : {"[DEFENDING_LUMORAN_NAME]", "[EVADING_LUMORAN_NAME]"}) {
        text = Name(std::move(text), other, target, event, Other(event.side));
    }
    return event.skill ? Text::Replace(text, "[SKILL_NAME]", event.skill->GetLocalizedName()) : text;
}
