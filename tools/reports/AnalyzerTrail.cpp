/*
 * Replays the story on a single save and writes down, moment by moment, what would guide the hero.
 * Each moment turns on its switches; then the journal, the open quests and the events of its map
 * are asked in turn. Switches are never turned off again, so every section shows the sum of all
 * moments up to it, and the order of the table is the order of the story.
 */
#include "tools/reports/AnalyzerTrail.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <map>
#include <set>
#include <vector>

#include "game/core/Maps.h"
#include "game/core/Switches.h"
#include "game/data/DatabaseJournal.h"
#include "game/save/SaveData.h"
#include "game/save/tables/DatabaseQuests.h"
#include "tools/reports/MapScan.h"
#include "tools/reports/Report.h"
#include "tools/reports/Voice.h"

namespace {

// The switches that a scene turns on, and where the hero is then.
struct Moment {
    // May be empty: the hero then only moves to another map, and the story stands as the moment
    // before left it.
    std::vector<int32_t> switches;
    int32_t map;
};
// A new moment belongs where its switches come on in the story. Put too early, it would change
// what all the sections after it say.
const std::vector<Moment> Moments = {
    {{1}, 1},
    {{1310}, 1},
    {{6}, 8},
    {{7}, 11},
    {{8}, 12},
    {{11, 12}, 12},
    {{13}, 8},
    {{1480}, 1},
    {{1303}, 5},
    {{22}, 5},
    {{23}, 20},
    {{25}, 24},
    {{28}, 20},
    {{29}, 35},
    {{31, 40, 41}, 20},
    {{45}, 46},
    {{52}, 52},
    {{56}, 52},
    {{59}, 65},
    {{74, 75}, 74},
    {{77}, 65},
    {{99}, 112},
    {{103, 104}, 112},
    {{108}, 118},
    {{114, 130}, 160},
    {{144}, 160},
    {{1411, 1412, 1413, 1414, 1415, 1416}, 160},
    {{148}, 160},
    {{150, 151}, 160},
    {{153}, 177},
    {{155}, 177},
    {{156}, 181},
    {{308}, 181},
    {{166}, 181},
    {{}, 177},
    {{172, 174}, 223},
    {{190}, 223},
    {{1403}, 223},
    {{196}, 254},
    {{199}, 254},
    {{218, 220}, 254},
    {{}, 177},
    {{243}, 223},
    {{245}, 223},
    {{250, 251, 252, 253, 254, 255, 256}, 223},
    {{257, 260}, 177},
    {{264}, 265},
    {{268}, 181},
    {{273}, 181},
    {{}, 177},
    {{275}, 197},
    {{287}, 197},
    {{290}, 197},
    {{298}, 276},
    {{299, 300}, 276},
    {{301}, 276},
    {{310}, 458},
    {{318}, 458},
    {{324}, 463},
    {{325, 332, 351, 371, 372, 1001}, 458},
    {{377}, 11},
    {{1002, 1400}, 74},
    {{1470}, 458},
    {{1008}, 481},
    {{}, 517},
    {{1067, 1068, 1069, 1070, 1071, 1072}, 517},
    {{1040}, 524},
    {{}, 526},
    {{1018}, 527},
    {{1049, 1074, 1075}, 527},
    {{1526}, 1},
    {{}, 458},
};

// None for what depends on the device, on a battle or on what the hero owns.
std::optional<bool> IsOn(int32_t id, const SaveData& save) {
    // Both ends belong to the range; 1400, which a moment turns on, lies just behind it.
    constexpr int32_t FirstAnswer = 1398, LastAnswer = 1399;  // the maps' own
    // The first two ranges rest on the order of the ids in Switches: whatever lies between their
    // ends counts as unknown too.
    const bool isAnswer = (id >= Switches::IsPhone && id <= Switches::IsXbox) ||
                          (id >= Switches::CheckHolds && id <= Switches::BattleOver) ||
                          (id >= FirstAnswer && id <= LastAnswer);
    // Any other switch has a definite answer, and one that no moment has turned on yet is answered
    // as the save has it.
    return isAnswer ? std::nullopt : std::optional(save.GetSwitch(id));
}

// Only the first of the available pages is shown; without any, the line is left out.
void AddJournal(const SaveData& save, Report& report) {
    const auto pages = DatabaseJournal::GetAvailableEntries(save);
    if (!pages.empty()) report.Add("  journal  {}\n", pages.front()->GetLocalizedSummary());
}

// Quests without a current objective are skipped, as are completed ones that still have one.
void AddQuests(const SaveData& save, Report& report) {
    for (const auto& [id, quest] : DatabaseQuests::data) {
        const auto* objective = quest.GetCurrentObjective(save);
        if (objective == nullptr || quest.IsCompleted(save)) continue;
        report.Add("  quest    {}: {}\n", quest.GetLocalizedTitle(), objective->GetLocalizedText());
    }
}

}  // namespace

void AnalyzerTrail::Execute() {
    // The events are copied, since the scan hands out each one only for the length of the call. It
    // runs to Maps::Last because the moments go on to map 527, past the scan's usual end at 470.
    std::map<int32_t, std::vector<MapScan::Event>> events;  // by map
    MapScan::ForEachEvent([&events](const MapScan::Event& event) { events[event.mapID].push_back(event); }, Maps::Last);

    SaveData save(0);
    // Holds the save by reference, so it sees the switches that later moments turn on.
    const auto story = [&save](int32_t id) { return IsOn(id, save); };
    Report report;
    for (const Moment& moment : Moments) {
        for (const int32_t id : moment.switches) save.SetSwitch(id, true);
        report.Add("\n== {} on map {}\n", fmt::join(moment.switches, " "), moment.map);
        AddJournal(save, report);
        AddQuests(save, report);
        // Starts empty for each moment, so words that haven't changed appear again in the next
        // section. Within a section only the first event with the same words is written, whatever
        // its name.
        std::set<std::string> heard;  // a door says the same on both its tiles
        // A map without events gets an empty list here, and its section ends with the quests.
        for (const MapScan::Event& event : events[moment.map]) {
            const Voice voice = Voice::Hear(event, story);
            if (!voice.words.empty() && heard.insert(voice.words).second)
                report.Add("  {}{}\n", event.json["NAME"].Text(), voice.words);
        }
    }
    report.Write("Logs/log-analysis-trail.txt");
}
