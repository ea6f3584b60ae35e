/*
 * Reads the event scripts map by map and hands their events, or the words in them, to a visitor.
 * ForEachWords builds on ForEachEvent, and Walk follows the nested commands of each page. No
 * switch or condition is evaluated, so visitors get the words of all pages and branches.
 * ReadReference then splits such words into a file and its line numbers.
 */
#include "tools/reports/MapScan.h"

#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "engine/core/Text.h"
#include "game/core/Configuration.h"
#include "game/core/Loader.h"
#include "game/core/ServiceResources.h"
#include "tools/reports/Report.h"

// False when there is no such map. Only its script is read: the pictures would need a window.
bool MapScan::CheckMap(int32_t mapID, const EventVisitor& visit) {
    const TextAsset text = ServiceResources::LoadAsset<TextAsset>(fmt::format("migrated/maps/{}/events", mapID));
    if (!text) return false;
    const Json events = Loader::JSONFromTextAsset(text);
    if (!events.IsObject()) throw ReportFailure(fmt::format("the events of map {} can't be read", mapID));
    Configuration::UnloadUnusedAssetsIfPossible(false);
    for (const auto& [key, json] : events.Members()) {
        // One bad key ends the whole scan, though the events before it have been visited by then.
        const auto id = Numbers::ParseInt(key);
        if (!id) throw ReportFailure(fmt::format("map {} has an event \"{}\", which is no number", mapID, key));
        // The event lives only for this call; a visitor that wants to keep it has to copy it.
        visit({mapID, *id, json});
    }
    return true;
}

void MapScan::ForEachEvent(const EventVisitor& visit, int32_t lastMap) {
    int32_t missing = 0;
    // A map that isn't there returns false and adds one to the count.
    for (int32_t mapID = 1; mapID <= lastMap; ++mapID) missing += !CheckMap(mapID, visit);
    if (missing > 0) Log::Info("[MapScan] {} of the ids up to {} have no map and are passed over", missing, lastMap);
}

// Goes depth first, in the order of the script. Both sides of a condition are walked, so words
// that exclude each other in play are both visited.
void MapScan::Walk(const Event& event, const Json& commands, const WordsVisitor& visit) {
    for (const Json& command : commands) {
        const std::string type = Text::LowerAscii(command["TYPE"].Text());
        if (type == "show-message") {
            visit(event, {command["MESSAGE"].String(), command["NAME"].String()});
        } else if (type == "command-block") {
            Walk(event, command["ACTIONS"], visit);
        } else if (type == "conditional-branch") {
            Walk(event, command["TRUE-ACTIONS"], visit);
            Walk(event, command["FALSE-ACTIONS"], visit);
        } else if (type == "show-choices") {
            for (const Json& branch : command["BRANCHES"]) {
                // Quotes around an answer would end up in its file name and line number, so they
                // are removed. An answer is visited before the actions that follow from it.
                visit(event, {.reference = Text::Replace(branch["TEXT"].Text(), "\"", ""), .isAnswer = true});
                Walk(event, branch["ACTIONS"], visit);
            }
        }
    }
}

void MapScan::ForEachWords(const WordsVisitor& visit, int32_t lastMap) {
    ForEachEvent(
        [&visit](const Event& event) {
            for (const Json& page : event.json["PAGES"]) Walk(event, page["COMMANDS"], visit);
        },
        lastMap);
}

MapScan::Lines MapScan::ReadReference(const Event& event, std::string_view reference) {
    const std::vector<std::string> halves = Text::Split(reference, '>');
    if (halves.size() != 2) return {};
    Lines lines{true, halves[0]};
    const std::vector<std::string> numbers = Text::Split(halves[1], '+');
    // More than two numbers still leave a reference with its file, but without lines.
    if (numbers.size() > 2) return lines;
    // Each number stands for itself: ">3+x" logs an error and keeps the 3.
    for (const std::string& text : numbers) {
        if (const auto number = Numbers::ParseInt(text)) {
            lines.numbers.push_back(*number);
        } else {
            Log::Error("Could not parse on map ID {} entity ID {} message: {}", event.mapID, event.id, reference);
        }
    }
    return lines;
}
