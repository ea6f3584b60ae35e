/*
 * Compares the maps with each other and with the tables of the game, and reports what doesn't fit.
 * The maps are read first and kept by number; the later checks work on that collection and on
 * tables that are read once and then kept. Some checks look at one map at a time, while others,
 * such as those of species, ways in and deals, need what is gathered from the whole collection.
 * Findings are reported with a file and a line, and the checks go on after them, so one run can
 * show many.
 */
#include "tools/places/PlacesCheck.h"

#include <fmt/format.h>

#include <functional>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/Json.h"
#include "engine/core/Numbers.h"
#include "engine/core/Text.h"
#include "game/core/Maps.h"
#include "game/data/DatabaseMaps.h"
#include "tools/builder/Job.h"
#include "tools/checks/DealBook.h"
#include "tools/checks/DealRounds.h"
#include "tools/checks/QuestCheck.h"
#include "tools/places/CheckedMap.h"
#include "tools/places/ReachCheck.h"
#include "tools/places/ScriptCheck.h"
#include "tools/places/ScriptLine.h"
#include "tools/places/SettableSwitches.h"
#include "tools/places/SpeciesSources.h"
#include "tools/places/TilesCheck.h"
#include "tools/places/WaysIn.h"
#include "tools/world/ContentSource.h"
#include "tools/world/LanguageList.h"
#include "tools/world/NameBook.h"
#include "tools/world/SpeciesBook.h"
#include "tools/world/TextIndex.h"

namespace {

// Reads all maps, has each looked through, and compares them with the tables of the game.
class Checker {
  public:
    // Reading goes through a source of its own made by Unheard(), while findings go to the one
    // passed in. The source has to come before the books among the fields, because they are read
    // from it while the checker is being built.
    explicit Checker(ContentSource& findings)
        : findings_(findings),
          source_(findings.Unheard()),
          languages_(ReadLanguages(source_)),
          names_(source_),
          species_(source_),
          texts_(source_) {}

    // ReadMaps has to come first, since the others go through the maps it keeps. The scripts are
    // run between the making of the reach check and its Check(), because they are handed that same
    // object and its verdict has to wait for the last map.
    void Run() {
        ReadMaps();
        CheckLands();
        ReachCheck reach(findings_, maps_);
        reach.EnterByTables(source_);
        ScriptCheck scripts(source_, names_, texts_, reach);
        for (auto& [number, map] : maps_) scripts.Run(map);
        reach.Check();
        CheckMaps();
        CheckSpecies();
        CheckWaysIn();
        CheckDeals();
        CheckQuests();
    }

  private:
    void Fail(std::string_view file, int line, std::string text) { findings_.Fail(file, line, std::move(text)); }

    void ReadMaps() {
        for (const std::string& file : source_.List("maps", "map.txt")) {
            // The number is the name of the folder: "maps/12/map.txt" gives 12.
            const auto number = Numbers::ParseInt(Text::Split(file, '/')[1]);
            if (!number || *number < 1 || *number > Maps::Last) {
                Fail(file, 1, fmt::format("maps are numbered from 1 to {}", Maps::Last));
                // A map without a proper number isn't kept, so the later checks don't see it, and
                // table rows that name it count as naming no map.
                continue;
            }
            const CheckedMap& map =
                maps_.try_emplace(*number, findings_, source_, *number, file, languages_).first->second;
            TilesCheck::Run(map, source_, names_);
            CheckWords(map.eventsFile);
        }
    }

    // The things that lands put in the place of others.
    void CheckLands() {
        // The book of things is borrowed from the first map, so without a map there is nothing to
        // compare with.
        if (maps_.empty()) return;
        const ThingBook& things = maps_.begin()->second.scenery.Things();  // those of all lands
        // An empty name passes, as it names no thing that could be missing.
        const auto need = [&](const std::string& file, const Json& name) {
            if (!name.Text().empty() && !things.Find(name.Text()))
                Fail(file, name.Line(), fmt::format("there is no thing \"{}\"", name.Text()));
        };
        for (const std::string& file : source_.List("places/lands", ".json")) {
            const Json land = source_.ReadJson(file);
            for (const Json& thing : land["signs"]) need(file, thing);
            for (const Json& thing : land["things"]) need(file, thing["like"]);
        }
    }

    // What people of two maps say would end in one file.
    void CheckWords(const std::string& events) {
        // One line can bring two findings: a name without a folder is reported and still entered,
        // so a second use of it is reported as well.
        for (const ScriptLine& line : ScriptLine::Read(source_.ReadText(events), events)) {
            if (line.Verb() != "words") continue;
            const std::string words(line.Rest());
            if (words.find('/') == words.npos)
                Fail(events, line.place.line, fmt::format("\"{}\" needs its folder: \"npcs/{}\"", words, words));
            // The first to use a name owns it. If two maps write "npcs/baker", the second gets the
            // finding, which names the events of the first. A name used twice within one map
            // counts the same way. A first use can still fail when the texts already have that
            // name.
            const auto [owner, isNew] = words_.emplace(words, "content/" + events);
            if (!isNew || texts_.Has(words))
                Fail(events, line.place.line,
                     fmt::format("\"{}\" is taken by {}", words, isNew ? "a file of content/texts/" : owner->second));
        }
    }

    // Signs above heads and new places belong to somebody.
    void CheckMaps() {
        constexpr std::string_view File = "data/maps.json";
        for (const auto& [number, row] : Table(File).Members()) {
            const auto map = maps_.find(Numbers::IntOr(number));
            if (map == maps_.end()) {
                Fail(File, row.Line(), fmt::format("there is no map {}", number));
                // Without a map there are no events to look for numbers in, so the rest of the row
                // is left out.
                continue;
            }
            const Json place = row["place"];
            // Only a number is looked up among the banners; a place of another kind passes here.
            if (place.GetKind() == Json::Kind::Number && !texts_.Has("other/banners", place.Int()))
                Fail(File, place.Line(), fmt::format("no place has the number {} in content/texts/", place.Int()));
            for (const char* list : {"head_icons", "repositions"}) {
                for (const Json& record : row[list]) {
                    const std::string_view who = record["entity"].Text();
                    if (!map->second.events.Has(who))
                        Fail(File, record.Line(), fmt::format("nobody on map {} has the number {}", number, who));
                }
            }
        }
    }

    // Whoever collects them all has to be able to.
    void CheckSpecies() {
        SettableSwitches switches;
        // The events of all maps go in before Find() is asked, since the switches it gives are
        // used for each map below.
        for (const auto& [number, map] : maps_) switches.AddEvents(map.events);
        SpeciesSources sources(species_, switches.Find());
        for (const auto& [number, map] : maps_) {
            const Json& blocks = Table("data/distribution.json")[std::to_string(number)];
            for (const auto& [block, names] : blocks.Members()) {
                // A list for a block counts only if the map has such ground; otherwise its species
                // could not be met there.
                if (HasBlock(map, block)) sources.AddGrass(number, names);
            }
            // Species can also come from the verbs of a map's scripts, which are looked up among
            // the tamers and trades.
            for (const std::string& line : map.verbs) sources.AddVerb(line, Tamers(), Trades());
            for (const Json& event : map.events) {
                // Properties are held in one text with semicolons between them, and each piece is
                // tried as the name of a trade.
                for (const std::string& property : Text::Split(event["PROPERTIES"].Text(), ';'))
                    sources.AddTrade(Trades()[property]);
            }
        }
        const SpeciesFamily* last = nullptr;  // whoever can't get the first stage gets no later one
        for (const Species* species : sources.Missing()) {
            // The exchange remembers this family and gives back the one before, so of neighbors
            // from one family only the first is reported. If two stages of family A and then one
            // of B are missing, there are two findings. This needs the members of a family to
            // stand next to each other in the list.
            if (species->family == std::exchange(last, species->family)) continue;
            Fail(species->family->file, species->family->line, fmt::format("nobody can get a {}", species->name));
        }
    }

    // All that there is has to have a way into the game.
    void CheckWaysIn() {
        WaysIn ways(source_, species_);
        std::set<int> maps;
        for (const auto& [number, map] : maps_) {
            ways.AddEvents(number, map.events);
            maps.insert(number);
        }
        // The strays are taken by plain reference so that their texts can be moved into the
        // findings.
        for (WaysIn::Stray& stray : ways.Missing(maps)) Fail(stray.file, stray.line, std::move(stray.text));
    }

    // Scripts and events of all maps are handed over before the table is checked, so a quest may
    // be spread over several maps.
    void CheckQuests() {
        QuestCheck quests(findings_);
        for (const auto& [number, map] : maps_) quests.AddMap(map.script, map.events);
        quests.Check(Table("data/quests.json"));
    }

    // Nobody gets rich by walking from one merchant to the next.
    void CheckDeals() {
        constexpr std::string_view File = "data/trades.json";
        std::vector<Json> maps;
        // Merchants of different maps go into one book, because a gain may need deals from more
        // than one of them.
        for (const auto& [number, map] : maps_) maps.push_back(map.events);
        const Json& voucher = Table("items/items.json")["key"]["items"]["special-discount-voucher"];
        const DealBook book(
            {Table("data/shops.json"), Table("data/crafters.json"), Trades(), voucher["values"][0].Int()}, maps);
        // These swaps are reported one by one, at their own lines in the table, apart from the
        // search for a round below.
        for (const std::string& swap : book.EndlessSwaps())
            Fail(File, Trades()[swap].Line(), fmt::format("{} can still be made when its switch is on", swap));
        const auto round = DealRounds::Find(book.Deals());
        // No round means that nothing is gained by any chain that was found, and there is nothing
        // to report.
        if (!round) return;
        std::string text = "these deals end with more than they began with:";
        // Counts come before names: two of deal a and one of b that gain 5 c end as "2 x a, 1 x b,
        // which gains 5 c".
        for (const auto& [deal, count] : round->deals) text += fmt::format(" {} x {},", count, deal->name);
        text += " which gains";
        for (const auto& [thing, amount] : round->gain) text += fmt::format(" {} {}", amount, thing);
        Fail(File, 0, std::move(text));
    }

    // In caves, those of block 1 come without grass.
    static bool HasBlock(const CheckedMap& map, std::string_view block) {
        // Only the number is filled in, which is what the question about caves is asked with here.
        DatabaseMaps::Entry entry;
        entry.id = map.number;
        std::set<char> grounds;
        for (int y = 0; y < map.source.Height(); y++) {
            for (int x = 0; x < map.source.Width(); x++) grounds.insert(map.source.At(x, y).ground);
        }
        // A block is named by the one character of its ground, so a longer name never matches. In
        // a cave "1" counts even if no tile has it, while "2" still needs a tile.
        return block.size() == 1 && (grounds.contains(block[0]) || (block == "1" && entry.IsCave()));
    }

    // Reads a file at its first use and keeps it. A std::map doesn't move its entries when others
    // are added, so the references handed out stay good while further tables are read, as when
    // several go into the deal book together.
    const Json& Table(std::string_view file) {
        const auto found = tables_.find(file);
        return found != tables_.end() ? found->second : tables_.emplace(file, source_.ReadJson(file)).first->second;
    }
    const Json& Tamers() { return Table("tamers/tamers.json"); }
    const Json& Trades() { return Table("data/trades.json"); }

    ContentSource& findings_;
    ContentSource source_;
    std::vector<Language> languages_;
    NameBook names_;
    SpeciesBook species_;
    TextIndex texts_;
    CheckedMaps maps_;
    // The open comparison lets a string_view be looked up without making a string of it.
    std::map<std::string, Json, std::less<>> tables_;
    std::map<std::string, std::string> words_;  // string files, with the events that write them
};

}  // namespace

// A single job does the whole check, since findings can depend on several maps at once. The
// sources therefore name whole folders, and a check that starts to read from another place needs
// that place added here.
void AddPlacesCheck(JobList& jobs) {
    jobs.Add({.name = "places check",
              .sources = {"maps", "places", "people", "data", "texts", "items/items.json", "species", "tamers",
                          "backgrounds", "pictures", "popups", "weathers", "music", "sounds", "skills/skills.json"},
              .make = [content = jobs.Content()](JobOutput& output) {
                  // Findings end up in the output of this job, because the checker reports through
                  // this source.
                  ContentSource source(content, output);
                  Checker(source).Run();
              }});
}
