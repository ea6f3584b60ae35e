/*
 * Lists for each species where it lives and who tells of it, then those that nobody tells of. The
 * words of all maps are searched first for the species' names; the loop over the species then adds
 * the tellers that depend on a home. Homes are looked up in a save whose late switches are already
 * on, so FinishStory has to run before the first lookup.
 */
#include "tools/reports/AnalyzerLeads.h"

#include <fmt/ranges.h>

#include <map>
#include <set>

#include "game/core/GameStrings.h"
#include "game/core/Maps.h"
#include "game/core/Switches.h"
#include "game/data/DatabaseMonsters.h"
#include "game/save/SaveData.h"
#include "game/save/Whereabouts.h"
#include "tools/reports/MapScan.h"
#include "tools/reports/Report.h"

namespace {

using Species = DatabaseMonsters::Entry;
using Tellers = std::map<const Species*, std::set<std::string>>;

// When everybody who comes to the grass at some time has come.
void FinishStory(SaveData& save) {
    for (const int32_t id : {Switches::StoryWon, Switches::WildTyrants, Switches::WildExtincts, Switches::CadiumSaved,
                             Switches::LegendaryCopies, Switches::WildChaosSiblings, Switches::WildAbyssalLegends})
        save.SetSwitch(id, true);
}

// "Whiffet Hollow" is a place.
bool Names(std::string_view text, std::string_view name) {
    // What follows the name decides: in "Whiffet Hollow" the rest begins with a space and a
    // capital, so the species isn't meant. "Whiffet hides" counts, and so does a name at the very
    // end, where fewer than two characters are left.
    const size_t at = text.find(name);
    if (at == text.npos) return false;
    const std::string_view rest = text.substr(at + name.size());
    return rest.size() < 2 || rest[0] != ' ' || rest[1] < 'A' || rest[1] > 'Z';
}

// Each teller is kept once per species and map, however often he repeats the name.
Tellers NamedOnMaps() {
    Tellers tellers;
    MapScan::ForEachWords(
        [&tellers](const MapScan::Event& event, const MapScan::Words& words) {
            // Answers come without a speaker, so the event's own name stands in.
            const std::string who = words.speaker.empty() ? event.json["NAME"].String() : words.speaker;
            // Both lines of a reference such as ">3+4" are searched. Words that are no reference
            // give no numbers and are passed over.
            for (const int32_t line : MapScan::ReadReference(event, words.reference).numbers) {
                const std::string text = GameStrings::Get(MapScan::ReadReference(event, words.reference).file, line);
                for (const Species* species : DatabaseMonsters::data) {
                    if (Names(text, species->GetLocalizedName()))
                        tellers[species].insert(fmt::format("{} on map {}", who, event.mapID));
                }
            }
        },
        Maps::Last);
    return tellers;
}

}  // namespace

void AnalyzerLeads::Execute() {
    SaveData save(0);
    FinishStory(save);
    Tellers tellers = NamedOnMaps();
    std::vector<std::string> surprises;
    Report report;
    for (const Species* species : DatabaseMonsters::data) {
        // This also makes an empty set for a species that no map names, which the check for
        // surprises below needs.
        std::set<std::string>& all = tellers[species];
        const std::string home = Whereabouts::Of(*species, save);
        if (!home.empty()) {
            all.insert("Oswin");
            // A home alone is enough for Oswin; the book also needs a species without further
            // stages. So only a species with neither a home nor a mention on the maps ends up
            // among the surprises.
            if (species->GetEvolutionLine().size() <= 1) all.insert("the book beside Eliza");
        }
        report.Add("{}: {}\n    told by {}\n", species->GetLocalizedName(), home, fmt::join(all, ", "));
        if (all.empty()) surprises.push_back(species->GetLocalizedName());
    }
    report.Add("\nTold by nobody: {}\n", fmt::join(surprises, ", "));
    report.Write("Logs/log-analysis-leads.txt");
}
