#include "tools/reports/AnalyzerPeople.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <map>
#include <optional>
#include <set>
#include <vector>

#include "engine/core/Text.h"
#include "game/core/Maps.h"
#include "game/data/DatabaseMaps.h"
#include "tools/reports/MapScan.h"
#include "tools/reports/Report.h"
#include "tools/reports/Voice.h"

namespace {

// How far the story has come: the last place that is open, all switches up to one, and some of the later ones.
struct Chapter {
    const char* name;
    int32_t lastPlace;
    int32_t lastSwitch;
    std::vector<int32_t> later;
};
const std::vector<Chapter> Chapters = {
    {"a companion", 4, 6, {}},
    {"Wickmoor", 5, 22, {1480}},
    {"Tallow", 6, 41, {1480}},
    {"Sunrise Hill", 8, 77, {1480}},
    {"Kite Cliffs", 8, 104, {1480}},
    {"Mitten Lake", 11, 166, {1480}},
    {"the ferry", 12, 220, {1480}},
    {"Picnic Isle", 12, 260, {1480}},
    {"Sunken Garden", 13, 290, {1480}},
    {"Last Rock", 14, 318, {1480}},
    {"the credits", 14, 332, {351, 371, 372, 1001, 1480}},
    {"the night", 15, 332, {351,  371,  372,  374,  377,  902,  1001, 1002, 1008, 1018, 1040,
                            1044, 1049, 1055, 1056, 1057, 1058, 1064, 1067, 1068, 1069, 1070,
                            1071, 1072, 1073, 1074, 1075, 1077, 1079, 1400, 1470, 1480}}};

// They carry the hero, and are wherever he is.
constexpr std::string_view Pilots[] = {"eliza", "lydia", "merida", "vovi"};

constexpr int32_t FirstFavour = 1300;  // from here on switches belong to favours, which can be done at any time

// The airship flies on without the hero.
bool IsOpen(int32_t map, const Chapter& chapter) {
    constexpr int32_t Airship = 118, Fallen = 114;
    if (DatabaseMaps::GetMap(map).place > chapter.lastPlace) return false;
    return chapter.lastSwitch < Fallen || (map != Maps::Elevator && map != Airship && map != Maps::Sky);
}

// None for what depends on favours, on the device or on a battle.
std::optional<bool> IsOn(int32_t id, const Chapter& chapter) {
    const bool isLater = std::ranges::find(chapter.later, id) != chapter.later.end();
    const bool isFree = !isLater && (id >= FirstFavour || (id > Chapters.back().lastSwitch && id < 1000));
    return isFree ? std::nullopt : std::optional(id <= chapter.lastSwitch || isLater);
}

// Somebody who is known by name, unlike a tamer, a goose or a lantern, and can't be in two places.
bool IsSomebody(const MapScan::Event& event, const std::set<std::string>& speakers) {
    const std::string name = event.json["NAME"].String();
    return event.json["PROPERTIES"].Text().find("tamer-") == std::string_view::npos && speakers.contains(name) &&
           std::ranges::find(Pilots, name) == std::end(Pilots);
}

}  // namespace

void AnalyzerPeople::Execute() {
    std::set<std::string> speakers;
    const auto addSpeaker = [&speakers](const MapScan::Event&, const MapScan::Words& words) {
        speakers.insert(Text::Lower(words.speaker));
    };
    MapScan::ForEachWords(addSpeaker);

    std::map<std::pair<size_t, std::string>, std::set<int32_t>> places;  // by chapter and name
    Report report;
    int32_t map = 0;
    const auto add = [&](const MapScan::Event& event) {
        const std::string name = event.json["NAME"].String();
        const bool isSomebody = IsSomebody(event, speakers);
        std::string told, all;
        for (size_t i = 0; i < Chapters.size(); ++i) {
            const auto story = [&chapter = Chapters[i]](int32_t id) { return IsOn(id, chapter); };
            const Voice found = IsOpen(event.mapID, Chapters[i]) ? Voice::Hear(event, story) : Voice();
            if (found.isSeen && isSomebody) places[{i, name}].insert(event.mapID);
            if (found.words != told) all += fmt::format("    from {} on:{}\n", Chapters[i].name, found.words);
            told = found.words;
        }
        if (all.empty()) return;
        if (event.mapID != map) report.Add("\n== map {}\n", event.mapID);
        map = event.mapID;
        report.Add("{} {}, at {},{}\n{}", name, event.id, event.json["X"].Int(), event.json["Y"].Int(), all);
    };
    MapScan::ForEachEvent(add, Maps::Last);
    report.Add("\n== in two places at once\n");
    for (const auto& [key, maps] : places) {
        if (maps.size() > 1) report.Add("{}, {}: {}\n", Chapters[key.first].name, key.second, fmt::join(maps, ", "));
    }
    report.Write("Logs/log-analysis-people.txt");
}
