/*
 * Finds out what an event says at a point of the story, where a switch may be on, off or
 * undecided. Hear goes through the pages, Holds judges conditions, and AddWords follows the
 * commands into branches and choices down to AddMessage. What is undecided is followed both ways,
 * so the words cover whatever can be said then.
 */
#include "tools/reports/Voice.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/core/Text.h"
#include "game/core/GameStrings.h"

namespace {

// What tamers say stands in their own files, and a rematch in one for all.
constexpr std::string_view OfTamers[] = {"autotamer", "tamers/rematch"};

// None when it depends on a switch that can be either.
std::optional<bool> Holds(const Json& conditions, const Voice::Story& story) {
    // An undecided condition doesn't end the loop, since a later one may still fail for sure and
    // settle it. An empty list holds.
    bool isSure = true;
    for (const Json& condition : conditions) {
        const std::optional<bool> isOn = story(condition["ID"].Int());
        if (!isOn)
            isSure = false;
        else if (*isOn != condition["VALUE"].Bool())
            return false;
    }
    return isSure ? std::optional(true) : std::nullopt;
}

void AddMessage(const Json& command, const MapScan::Event& event, std::string& words) {
    const MapScan::Lines lines = MapScan::ReadReference(event, command["MESSAGE"].Text());
    if (!lines.isReference || lines.numbers.empty()) return;
    if (std::ranges::find(OfTamers, lines.file) != std::end(OfTamers)) return;
    if (!words.empty()) words += " / ";
    const std::string speaker = command["NAME"].String();
    // A speaker is named only where he isn't the event itself. Just his name is lowered for this;
    // the event's is taken as it stands.
    if (!speaker.empty() && Text::Lower(speaker) != event.json["NAME"].Text()) words += speaker + ": ";
    words += GameStrings::Get(lines.file, lines.numbers.front());
}

void AddWords(const Json& commands, const Voice::Story& story, const MapScan::Event& event, std::string& words) {
    for (const Json& command : commands) {
        const std::string_view type = command["TYPE"].Text();
        if (type == "SHOW-MESSAGE") {
            AddMessage(command, event, words);
        } else if (type == "CONDITIONAL-BRANCH") {
            const std::optional<bool> holds = Holds(command["CONDITIONS"], story);
            // Undecided counts as true here and as false in the next line, so both branches are
            // heard; a sure answer leaves one of them.
            if (holds.value_or(true)) AddWords(command["TRUE-ACTIONS"], story, event, words);
            if (!holds.value_or(false)) AddWords(command["FALSE-ACTIONS"], story, event, words);
        } else if (type == "SHOW-CHOICES") {
            // The choice is the player's, so the words of each branch count.
            for (const Json& branch : command["BRANCHES"]) AddWords(branch["ACTIONS"], story, event, words);
        }
    }
}

}  // namespace

Voice Voice::Hear(const MapScan::Event& event, const Story& story) {
    Voice voice;
    bool isHidden = false;
    for (const Json& page : event.json["PAGES"]) {
        const std::optional<bool> holds = Holds(page["CONDITIONS"], story);
        // An undecided page isn't equal to false and goes on.
        if (holds == false) continue;
        const bool isHimself = page["BODY"].Text() == event.json["NAME"].Text();  // and not the card that he has left
        (page["VISIBLE"].Bool() && isHimself ? voice.isSeen : isHidden) = true;
        std::string words;
        AddWords(page["COMMANDS"], story, event, words);
        if (!words.empty()) voice.words += fmt::format("\n        {}{}", holds ? "" : "perhaps: ", words);
        // A page that surely holds hides those after it; after an undecided one, the next may be
        // the present one.
        if (holds) break;
    }
    // One page that hides him is enough to make him unseen. Without a page that can be present,
    // isSeen stays false.
    voice.isSeen &= !isHidden;
    return voice;
}
