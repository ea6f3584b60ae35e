/*
 * Walks the words in the maps' events and reports on the texts behind them. MapScan::ForEachWords
 * supplies the words, and MapScan::ReadReference turns a reference into a string file with line
 * numbers. One report hands the lines in use to GameStrings, one gathers the speakers' names, and
 * one looks for banned words in the texts themselves.
 */
#include "tools/reports/ScriptExporters.h"

#include <algorithm>
#include <set>

#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "game/core/Configuration.h"
#include "game/core/GameStrings.h"
#include "tools/reports/MapScan.h"
#include "tools/reports/Report.h"

namespace {

// They are sought in lowered text, so an entry with a capital would find nothing. Entries may
// contain one another: "damned" gives a row for "damn" and one for "damned".
constexpr std::string_view BannedWords[] = {"hell",  "damn", "dammit", "damned", "bastard",     "damm",   "hellhole",
                                            "screw", "piss", "crap",   "god",    "suck",        "blood",  "curse",
                                            "death", "butt", "prick",  "ass",    "destruction", "weapon", "gun"};

}  // namespace

// The span only points at the array, which lives as long as the program.
const std::span<const std::string_view> EventStringChecker::bannedWords = BannedWords;

std::map<std::string, std::vector<int32_t>> DialogueExporter::ExtractUsedLines() {
    std::map<std::string, std::vector<int32_t>> used;
    MapScan::ForEachWords([&used](const MapScan::Event& event, const MapScan::Words& words) {
        const MapScan::Lines lines = MapScan::ReadReference(event, words.reference);
        // The list for a file comes into being with its first reference; words that are no
        // reference leave no entry.
        if (lines.isReference) std::ranges::copy(lines.numbers, std::back_inserter(used[lines.file]));
    });
    return used;
}

void DialogueExporter::Execute() {
    std::map<std::string, std::set<int>> used;
    for (const auto& [file, numbers] : ExtractUsedLines()) used[file].insert(numbers.begin(), numbers.end());
    GameStrings::DiscardUnusedLines(used);
}

void EventNameExtractor::Execute() {
    std::set<std::string> names;
    Report report;
    MapScan::ForEachWords([&](const MapScan::Event&, const MapScan::Words& words) {
        const std::string name = Text::Lower(Text::Trim(words.speaker));
        // Trimmed and lowered, "Guard " and "GUARD" are one name. The set only tells whether a
        // name is new, so the rows stand in the order in which the names were found.
        if (!name.empty() && names.insert(name).second) report.Add("{}\n", name);
    });
    Log::Info("There are {} names in total.", names.size());
    report.Write("Temp/names.txt");
}

void EventStringChecker::Execute() {
    int32_t count = 0;
    Report report;
    MapScan::ForEachWords([&](const MapScan::Event& event, const MapScan::Words& words) {
        if (words.isAnswer) return;
        const MapScan::Lines lines = MapScan::ReadReference(event, words.reference);
        for (const int32_t line : lines.numbers) {
            const std::string text = Text::Lower(GameStrings::Get(lines.file, line));
            for (const std::string_view word : bannedWords) {
                // A word counts once for a text, however often it stands in it, but a line that
                // two events show is reported for both.
                if (text.find(word) == text.npos) continue;
                ++count;
                report.Add("{},{},line {},\"{}\",map {},event {}\n", word, lines.file, line, text, event.mapID,
                           event.id);
            }
        }
    });
    if (!Configuration::WRITE_LOGS) return;
    Log::Info("There are {} banned word occurrences.", count);
    report.Write("Assets/logs/log-banned-words.csv");
}
