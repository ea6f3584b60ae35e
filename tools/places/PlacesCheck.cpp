#include "tools/places/PlacesCheck.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>
#include <memory>
#include <set>
#include <utility>

#include "engine/core/Numbers.h"
#include "engine/core/Spelling.h"
#include "engine/core/Text.h"
#include "game/core/Maps.h"
#include "game/core/SwitchNumbers.h"
#include "game/data/DatabaseMaps.h"
#include "game/map/script/VerbGrammar.h"
#include "tools/builder/Job.h"
#include "tools/checks/DealBook.h"
#include "tools/checks/DealRounds.h"
#include "tools/checks/QuestCheck.h"
#include "tools/people/PersonPortrait.h"
#include "tools/places/MapScript.h"
#include "tools/places/MapTables.h"
#include "tools/places/ReachableTiles.h"
#include "tools/places/Scenery.h"
#include "tools/places/SceneSteps.h"
#include "tools/places/SettableSwitches.h"
#include "tools/places/SpeciesSources.h"
#include "tools/places/WaysIn.h"
#include "tools/world/ContentSource.h"
#include "tools/world/NameBook.h"
#include "tools/world/SpeciesBook.h"
#include "tools/world/TextIndex.h"

namespace {

using Maps::Place;

// A map with its events as the game gets them.
struct Land {
    std::unique_ptr<MapSource> source;
    std::unique_ptr<Scenery> scenery;
    std::unique_ptr<MapTables> tables;
    std::unique_ptr<MapScript> script;
    Json events;
    std::set<std::string> words;  // "npcs/home>3"
    std::set<std::string> verbs;  // "battle,boss-umbrin"
    std::vector<Place> entries;
    std::vector<Place> exits;
    std::set<int> fetched;  // whom scripts move, or start from elsewhere
    bool leavesByItself = false;
};

class Checker {
  public:
    explicit Checker(ContentSource& findings)
        : findings_(findings),
          source_(findings.Unheard()),
          languages_(ReadLanguages(source_)),
          names_(source_),
          species_(source_),
          texts_(source_) {}

    void Run() {
        const Json people = source_.ReadJson("people/people.json");
        for (const auto& [name, body] : people.Members()) {
            people_.emplace(name);
            if (body["speaks"].Bool()) speakers_.emplace(name);
        }
        ReadLands();
        CheckLands();
        Enter(Maps::NewGame, "a new game begins", {"maps/1/map.txt", 1});
        const Json stones = source_.ReadJson("data/warpstones.json");
        for (const Json& stone : stones) {
            Enter({stone["map"].Int(), stone["x"].Int(), stone["y"].Int()}, "a warpstone leads there",
                  {"data/warpstones.json", stone.Line()});
        }
        CheckCheckpoints();
        for (auto& [number, land] : lands_) CheckEvents(number, land);
        for (const auto& [number, land] : lands_) {
            CheckWays(number, land);
            CheckReach(land);
        }
        CheckMaps();
        CheckSpecies();
        CheckWaysIn();
        CheckDeals();
        CheckQuests();
    }

  private:
    void Fail(std::string_view file, int line, std::string text) { findings_.Fail(file, line, std::move(text)); }
    // `part`: of the map's events.
    void Fail(const Land& land, const Json& part, std::string text) {
        const ScriptLine::Place place = land.script->OriginOf(part);
        Fail(place.file, place.line, std::move(text));
    }

    void ReadLands() {
        for (const std::string& file : source_.List("maps", "map.txt")) {
            const auto number = Numbers::ParseInt(Text::Split(file, '/')[1]);
            if (!number || *number < 1 || *number > Maps::Last) {
                Fail(file, 1, fmt::format("maps are numbered from 1 to {}", Maps::Last));
                continue;
            }
            Land& land = lands_[*number];
            land.source = std::make_unique<MapSource>(findings_, file);
            land.scenery = std::make_unique<Scenery>(source_, *land.source, 1);
            land.tables = std::make_unique<MapTables>(*land.source, land.scenery->Grounds(), land.scenery->Things());
            const std::string events = fmt::format("maps/{}/events.txt", *number);
            land.script = std::make_unique<MapScript>(findings_, events, languages_);
            land.events = Json::Parse(land.script->Events(), "content/" + events);
            for (const std::string& text : land.script->Texts()) land.words.insert(text);
            for (const auto& thing : land.source->Things()) {
                if (!land.scenery->Things().Find(thing.thing))
                    Fail(file, thing.line, fmt::format("there is no thing \"{}\"", thing.thing));
            }
            CheckSettings(file, *land.scenery);
            CheckSigns(file, *land.source, *land.scenery);
            CheckWords(events);
        }
    }

    // The things that lands put in the place of others.
    void CheckLands() {
        if (lands_.empty()) return;
        const ThingBook& things = lands_.begin()->second.scenery->Things();  // those of all lands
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
        for (const ScriptLine& line : ScriptLine::Read(source_.ReadText(events), events)) {
            if (line.Verb() != "words") continue;
            const std::string words(line.Rest());
            if (words.find('/') == words.npos)
                Fail(events, line.place.line, fmt::format("\"{}\" needs its folder: \"npcs/{}\"", words, words));
            const auto [owner, isNew] = words_.emplace(words, "content/" + events);
            if (!isNew || texts_.Has(words))
                Fail(events, line.place.line,
                     fmt::format("\"{}\" is taken by {}", words, isNew ? "a file of content/texts/" : owner->second));
        }
    }

    // What stands above the grid.
    void CheckSettings(const std::string& file, const Scenery& scenery) {
        const std::vector<std::string_view> known{"ground", "land", "sign", "layers", "grass"};
        int number = 0;
        for (const std::string& line : Text::Split(source_.ReadText(file), '\n')) {
            number++;
            if (line.starts_with("==")) return;
            std::vector<std::string> words =
                Text::Split(Text::Trim(std::string_view(line).substr(0, line.find('#'))), ' ');
            std::erase(words, "");
            if (words.empty()) continue;
            if (std::ranges::find(known, words[0]) == known.end())
                Fail(file, number,
                     fmt::format("there is no setting \"{}\"{}", words[0], Spelling::Hint(words[0], known)));
            if (words[0] == "ground" && (words.size() != 2 || !scenery.Grounds().Find(words[1])))
                Fail(file, number, fmt::format("\"{}\" names no ground", line));
            for (size_t i = 1; i < words.size() && words[0] == "land"; i++) {
                const std::string problem = names_.Check("land", words[i]);
                if (!problem.empty()) Fail(file, number, problem);
            }
        }
    }

    void CheckSigns(const std::string& file, const MapSource& map, const Scenery& scenery) {
        for (int y = 0; y < map.Height(); y++) {
            for (int x = 0; x < map.Width(); x++) {
                const auto tile = map.At(x, y);
                if (!scenery.Grounds().Find(tile.ground)) {
                    Fail(file, map.LineOf(y),
                         fmt::format("tile {},{}: no ground has the sign \"{}\"", x, y, tile.ground));
                }
                if (tile.thing != ' ' && !scenery.Things().Find(tile.thing)) {
                    Fail(file, map.LineOf(y),
                         fmt::format("tile {},{}: no thing has the sign \"{}\"", x, y, tile.thing));
                }
            }
        }
    }

    // Somebody appears at a place, which has to be free.
    void Enter(const Place& place, const char* why, ScriptLine::Place from) {
        const auto land = lands_.find(place.map);
        if (land == lands_.end()) {
            Fail(from.file, from.line, fmt::format("there is no map {}, but {}", place.map, why));
        } else if (!land->second.tables->IsFree(place.x, place.y)) {
            Fail(from.file, from.line,
                 fmt::format("tile {},{} of map {} is not free, but {}", place.x, place.y, place.map, why));
        } else {
            land->second.entries.push_back(place);
        }
    }

    void CheckCheckpoints() {
        constexpr std::string_view File = "data/checkpoints.json";
        const Json points = source_.ReadJson(File);
        for (const auto& [number, land] : lands_) {
            if (!points.Has(std::to_string(number))) Fail(File, 1, fmt::format("map {} has no checkpoint", number));
        }
        for (const auto& [number, list] : points.Members()) {
            for (const Json& point : list) {
                const int map = point["override_map_target"].Int(Numbers::IntOr(number));
                Enter({map, point["coords"][0].Int(), point["coords"][1].Int()}, "one wakes up there",
                      {File, point.Line()});
            }
        }
    }

    void CheckEvents(int number, Land& land) {
        for (const auto& [id, event] : land.events.Members()) {
            const Place place{number, event["X"].Int(), event["Y"].Int()};
            if (!land.source->Holds(place.x, place.y)) Fail(land, event, "stands outside of the map");
            for (const std::string& property : Text::Split(event["PROPERTIES"].Text(), ';')) {
                for (const char* kind : {"tamer", "trade"}) {
                    if (property.starts_with(kind == std::string_view("trade") ? "trader-" : "tamer-"))
                        NeedName(land, event, kind, property);
                }
            }
            properties_ = event["PROPERTIES"].String();
            const bool isCreature = event["PROPERTIES"].Text().starts_with("spine");
            bool isSolid = false;
            for (const Json& page : event["PAGES"]) {
                isSolid |= page["COLLISION"].Bool();
                const std::string_view body = page["BODY"].Text();
                if (!body.empty()) NeedName(land, page, isCreature ? "species" : "body", body);
                if (page["FACE-ON-TRIGGER"].Bool() && !body.empty()) CheckStand(land, event, place);
                const size_t exits = land.exits.size();
                CheckCommands(page["COMMANDS"], land, place);
                CheckEnd(land, page["COMMANDS"], id);
                if (page["TRIGGER"].Text() == "automatic" && land.exits.size() > exits) land.leavesByItself = true;
            }
            if (isSolid && land.tables->IsOnSlide(place.x, place.y))
                Fail(land, event, "stands in the way of people who slide on ice, and can't stop them");
        }
        for (SceneSteps::Mistake& mistake : SceneSteps(land.events, *land.tables, people_).Find())
            Fail(land, mistake.part, std::move(mistake.text));
    }

    // Who starts himself again has to change something first.
    void CheckEnd(const Land& land, const Json& commands, std::string_view id) {
        for (const Json& command : commands) {
            if (command["TYPE"].Text() == "CONTROL-SWITCHES" || command["BRANCHES"].Size() > 0) return;
            for (const std::string& line : Text::Split(command["TEXT"].Text(), '\n')) {
                if (line == fmt::format("execute,{}", id) || line == "execute,-1")
                    return Fail(land, command, "starts itself again and again");
            }
        }
    }

    void NeedName(const Land& land, const Json& part, std::string_view kind, std::string_view name) {
        std::string problem = names_.Check(kind, name);
        // Somebody who doesn't exist has many pages and lines.
        if (!problem.empty() && missed_.emplace(land.source->File(), problem).second)
            Fail(land, part, std::move(problem));
    }

    // People stand on free ground, and not behind the crown of a tree.
    void CheckStand(const Land& land, const Json& event, const Place& place) {
        if (!land.tables->IsFree(place.x, place.y)) Fail(land, event, "stands where nobody can");
        for (const auto& [thing, x, y] : land.source->Standing(land.scenery->Grounds(), land.scenery->Things())) {
            const int behind = place.y - y;
            if (place.x >= x && place.x < x + thing->wide && behind > 0 && behind <= thing->text["hides"].Int())
                Fail(land, event, fmt::format("stands behind the {} at {},{}", thing->name, x, y));
        }
    }

    void CheckCommands(const Json& commands, Land& land, const Place& place) {
        for (const Json& command : commands) {
            const std::string_view type = command["TYPE"].Text();
            if (type == "TRANSFER") {
                land.exits.push_back(place);
                Enter({command["ID"].Int(), command["X"].Int(), command["Y"].Int()}, "a door leads there",
                      land.script->OriginOf(command));
            } else if (type == "SHOW-MESSAGE") {
                CheckText(command, command["MESSAGE"].String(), land);
                if (const std::string_view name = command["NAME"].Text(); !name.empty())
                    NeedName(land, command, "speaker", name);
            } else if (type == "CONTROL-SWITCHES") {
                CheckSwitch(command["ID"].Int(), land.script->OriginOf(command));
                CheckOwner(command, land);
            } else if (type == "MOVE-EVENT" || type == "EVENT-POSITION") {
                land.fetched.insert(command["TARGET"].Int());
            } else if (type == "SHOW-BUBBLE") {
                NeedName(land, command, "bubble", command["BUBBLE"].Text());
            } else if (type == "PLAY-BGM" || type == "PLAY-SFX") {
                const std::string_view file = command["FILE"].Text();
                NeedName(land, command, type == "PLAY-BGM" ? "track" : "sound", file.substr(0, file.rfind('.')));
            } else if (type == "NATIVE-CALL") {
                for (const std::string& line : Text::Split(command["TEXT"].Text(), '\n')) {
                    CheckVerb(command, line, land, place);
                    land.verbs.insert(line);
                }
            }
            for (const Json& branch : command["BRANCHES"]) {
                CheckText(branch, branch["TEXT"].String(), land);
                CheckCommands(branch["ACTIONS"], land, place);
            }
            for (const char* inner : {"ACTIONS", "TRUE-ACTIONS", "FALSE-ACTIONS"}) {
                CheckCommands(command[inner], land, place);
            }
        }
    }

    // What happens has to be remembered.
    void CheckSwitch(int id, const ScriptLine::Place& from) {
        if (id >= SwitchNumbers::First && id <= SwitchNumbers::Last) return;
        Fail(from.file, from.line,
             fmt::format("switch {} is forgotten when a story is loaded; {}", id, FreeSwitches()));
    }
    static std::string FreeSwitches() {
        return fmt::format("{} to {} are free", SwitchNumbers::FirstFree, SwitchNumbers::LastFree);
    }

    // A tamer's switch says whether he is beaten, and nobody but himself may turn it on.
    void CheckOwner(const Json& command, const Land& land) {
        if (owners_.empty()) {
            for (const auto& [id, tamer] : Tamers().Members()) owners_.emplace(tamer["switch"].Int(), id);
        }
        const int id = command["ID"].Int();
        const auto owner = owners_.find(id);
        if (id == 0 || owner == owners_.end() || !command["VALUE"].Bool()) return;
        if (properties_.find(owner->second) != properties_.npos) return;
        Fail(land, command, fmt::format("switch {} says that {} is beaten; {}", id, owner->second, FreeSwitches()));
    }

    void CheckText(const Json& part, const std::string& text, const Land& land) {
        if (text.starts_with("autotamer") || land.words.contains(text)) return;
        const size_t sign = text.find('>');
        if (sign == text.npos || !texts_.Has(text.substr(0, sign), Numbers::IntOr(text.substr(sign + 1)))) {
            Fail(land, part, fmt::format("there is no text \"{}\"", text));
        }
    }

    // Whom and what a verb names has to exist.
    void CheckVerb(const Json& command, const std::string& text, Land& land, const Place& place) {
        const VerbLine line(text);
        const std::string problem = VerbGrammar::Check(line);
        if (!problem.empty()) return Fail(land, command, fmt::format("\"{}\" {}", text, problem));
        for (const int32_t id : VerbGrammar::EventsIn(line)) {
            if (id > 0 && !land.events.Has(std::to_string(id)))
                Fail(land, command, fmt::format("nobody on this map has the number {}", id));
        }
        // The first field of these is a name.
        constexpr std::pair<std::string_view, std::string_view> named[] = {
            {"shop", "shop"},
            {"crafting", "crafter"},
            {"trade", "trade"},
            {"quest", "quest"},
            {"rewardspopup", "quest"},
            {"banner", "banner"},
            {"popup", "popup"},
            {"weather", "weather"},
            {"bgm", "track"},
            {"sfx", "sound"},
            {"battle", "tamer"},
            {"reward", "item"},
            {"rewardfound", "item"},
            {"find", "item"},
            {"consume_item", "item"},
            {"check_item", "item"},
            {"check_owned_lumoran_for_element", "element"}};
        constexpr std::string_view calculated[] = {"auto", "auto-mine-ore"};
        const std::string& what = line.Text(1);
        for (const auto& [verb, kind] : named) {
            if (verb == line.Verb() && std::ranges::find(calculated, what) == std::end(calculated))
                NeedName(land, command, kind, what);
        }
        if (line.Verb() == "mini" && !what.empty() && what != "autotamer") CheckFace(land, command, what);
        if (line.Verb() == "battle" && !line.Text(2).empty()) NeedName(land, command, "backdrop", line.Text(2));
        if (line.Verb() == "face" && line.Has(2)) CheckFace(land, command, Text::Replace(line.Text(2), "_", "-"));
        // Some take the hero elsewhere.
        constexpr std::string_view ways[] = {"wind", "perform_abyssal_magic_maze_transfer", "go_to_titlescreen"};
        if (std::ranges::find(ways, line.Verb()) != std::end(ways)) land.exits.push_back(place);
        if (line.Verb() == "execute") land.fetched.insert(*line.Int(1));
        if (line.Verb() == "wind")
            Enter({place.map, *line.Int(1), *line.Int(2)}, "the wind leads there", land.script->OriginOf(command));
    }

    // "oswin-happy", or "nell" for somebody with one face.
    void CheckFace(const Land& land, const Json& command, const std::string& face) {
        const size_t dash = face.rfind('-');
        const std::string name = face.substr(0, dash);
        if (!names_.Has("body", name)) return NeedName(land, command, "body", name);
        if (dash == face.npos) return;
        const std::string mood = face.substr(dash + 1);
        const std::vector<std::string_view> moods(std::begin(PersonPortrait::Moods), std::end(PersonPortrait::Moods));
        if (!speakers_.contains(name))
            Fail(land, command, fmt::format("{} has no moods, but one face: \"plain\"", name));
        else if (std::ranges::find(moods, mood) == moods.end())
            Fail(land, command, fmt::format("there is no face \"{}\"{}", face, Spelling::Hint(mood, moods)));
    }

    // From every place where one appears there has to be a way out.
    void CheckWays(int number, const Land& land) {
        if (land.entries.empty()) Fail(land.source->File(), 1, fmt::format("nothing leads to map {}", number));
        std::set<std::pair<int, int>> tried;
        for (const Place& entry : land.entries) {
            if (!tried.emplace(entry.x, entry.y).second) continue;
            if (land.leavesByItself || CanLeave(land, entry)) continue;
            Fail(land.source->File(), land.source->LineOf(entry.y),
                 fmt::format("from tile {},{} nobody can leave map {}", entry.x, entry.y, number));
        }
    }

    // Doors in walls open when one pushes against them.
    static bool CanLeave(const Land& land, const Place& from) {
        ReachableTiles tiles(*land.source, *land.tables);
        tiles.AddFrom(from.x, from.y);
        return std::ranges::any_of(land.exits, [&](const Place& exit) { return tiles.LeadBefore(exit.x, exit.y); });
    }

    // Whoever has something to give or to say has to be within reach.
    void CheckReach(const Land& land) {
        ReachableTiles tiles(*land.source, *land.tables);
        for (const Place& entry : land.entries) tiles.AddFrom(entry.x, entry.y);
        const auto isNear = [&](const Json& event) { return tiles.LeadBefore(event["X"].Int(), event["Y"].Int()); };
        std::set<int> answered;  // lines of events, of which some have several tiles
        for (const Json& event : land.events) {
            if (isNear(event)) answered.insert(land.script->OriginOf(event).line);
        }
        for (const auto& [id, event] : land.events.Members()) {
            if (isNear(event)) continue;
            if (HoldsPresent(event)) {
                Fail(land, event, "holds something, but nobody can get there");
            } else if (WaitsToBeAsked(event) && !land.fetched.contains(Numbers::IntOr(id)) &&
                       !answered.contains(land.script->OriginOf(event).line)) {
                Fail(land, event, "has something to say, but nobody can get there");
            }
        }
    }

    // Not who comes by himself, nor a tile that only passes on to somebody.
    static bool WaitsToBeAsked(const Json& event) {
        const auto speaks = [](const Json& command) { return !command["TEXT"].Text().starts_with("execute,"); };
        const auto waits = [&](const Json& page) {
            const Json commands = page["COMMANDS"];
            return page["TRIGGER"].Text() == "ACTION" &&
                   page["FLAGS"].Text().find("vision") == std::string_view::npos &&
                   std::any_of(commands.begin(), commands.end(), speaks);
        };
        const Json pages = event["PAGES"];
        return !event.Has("WALKER") && std::any_of(pages.begin(), pages.end(), waits);
    }

    // What starts by itself needs nobody to come.
    static bool HoldsPresent(const Json& part) {
        if (part["TRIGGER"].Text() == "automatic") return false;
        for (const Json& command : part["COMMANDS"]) {
            if (command["TYPE"].Text() != "NATIVE-CALL") continue;
            for (const std::string& line : Text::Split(command["TEXT"].Text(), '\n')) {
                if (line.starts_with("reward,") || line.starts_with("rewardfound,") || line.starts_with("find,"))
                    return true;
            }
        }
        const Json pages = part["PAGES"];
        return std::any_of(pages.begin(), pages.end(), HoldsPresent);
    }

    // Signs above heads and new places belong to somebody.
    void CheckMaps() {
        constexpr std::string_view File = "data/maps.json";
        for (const auto& [number, map] : Table(File).Members()) {
            const auto land = lands_.find(Numbers::IntOr(number));
            if (land == lands_.end()) {
                Fail(File, map.Line(), fmt::format("there is no map {}", number));
                continue;
            }
            const Json place = map["place"];
            if (place.GetKind() == Json::Kind::Number && !texts_.Has("other/banners", place.Int()))
                Fail(File, place.Line(), fmt::format("no place has the number {} in content/texts/", place.Int()));
            for (const char* list : {"head_icons", "repositions"}) {
                for (const Json& record : map[list]) {
                    const std::string_view who = record["entity"].Text();
                    if (!land->second.events.Has(who))
                        Fail(File, record.Line(), fmt::format("nobody on map {} has the number {}", number, who));
                }
            }
        }
    }

    // Whoever collects them all has to be able to.
    void CheckSpecies() {
        SettableSwitches switches;
        for (const auto& [number, land] : lands_) switches.AddEvents(land.events);
        SpeciesSources sources(species_, switches.Find());
        for (const auto& [number, land] : lands_) {
            const Json& blocks = Table("data/distribution.json")[std::to_string(number)];
            for (const auto& [block, names] : blocks.Members()) {
                if (HasBlock(number, land, block)) sources.AddGrass(number, names);
            }
            for (const std::string& line : land.verbs) sources.AddVerb(line, Tamers(), Trades());
            for (const Json& event : land.events) {
                for (const std::string& property : Text::Split(event["PROPERTIES"].Text(), ';'))
                    sources.AddTrade(Trades()[property]);
            }
        }
        const SpeciesFamily* last = nullptr;  // whoever can't get the first stage gets no later one
        for (const Species* species : sources.Missing()) {
            if (species->family == std::exchange(last, species->family)) continue;
            Fail(species->family->file, species->family->line, fmt::format("nobody can get a {}", species->name));
        }
    }

    // All that there is has to have a way into the game.
    void CheckWaysIn() {
        WaysIn ways(source_, species_);
        std::set<int> maps;
        for (const auto& [number, land] : lands_) {
            ways.AddEvents(number, land.events);
            maps.insert(number);
        }
        for (WaysIn::Stray& stray : ways.Missing(maps)) Fail(stray.file, stray.line, std::move(stray.text));
    }

    void CheckQuests() {
        QuestCheck quests(findings_);
        for (const auto& [number, land] : lands_) quests.AddMap(*land.script, land.events);
        quests.Check(Table("data/quests.json"));
    }

    // Nobody gets rich by walking from one merchant to the next.
    void CheckDeals() {
        constexpr std::string_view File = "data/trades.json";
        std::vector<Json> maps;
        for (const auto& [number, land] : lands_) maps.push_back(land.events);
        const Json& voucher = Table("items/items.json")["key"]["items"]["special-discount-voucher"];
        const DealBook book(
            {Table("data/shops.json"), Table("data/crafters.json"), Trades(), voucher["values"][0].Int()}, maps);
        for (const std::string& swap : book.EndlessSwaps())
            Fail(File, Trades()[swap].Line(), fmt::format("{} can still be made when its switch is on", swap));
        const auto round = DealRounds::Find(book.Deals());
        if (!round) return;
        std::string text = "these deals end with more than they began with:";
        for (const auto& [deal, count] : round->deals) text += fmt::format(" {} x {},", count, deal->name);
        text += " which gains";
        for (const auto& [thing, amount] : round->gain) text += fmt::format(" {} {}", amount, thing);
        Fail(File, 0, std::move(text));
    }

    // In caves, those of block 1 come without grass.
    static bool HasBlock(int number, const Land& land, std::string_view block) {
        DatabaseMaps::Entry entry;
        entry.id = number;
        std::set<char> grounds;
        for (int y = 0; y < land.source->Height(); y++) {
            for (int x = 0; x < land.source->Width(); x++) grounds.insert(land.source->At(x, y).ground);
        }
        return block.size() == 1 && (grounds.contains(block[0]) || (block == "1" && entry.IsCave()));
    }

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
    std::set<std::string> people_;
    std::set<std::string> speakers_;
    std::map<int, Land> lands_;
    std::map<std::string, Json, std::less<>> tables_;
    std::set<std::pair<std::string, std::string>> missed_;  // names, by map
    std::map<int, std::string> owners_;                     // of switches
    std::map<std::string, std::string> words_;              // string files, with the events that write them
    std::string properties_;                                // of the event that is looked at
};

}  // namespace

void AddPlacesCheck(JobList& jobs) {
    jobs.Add({.name = "places check",
              .sources = {"maps", "places", "people", "data", "texts", "items/items.json", "species", "tamers",
                          "backgrounds", "pictures", "popups", "weathers", "music", "sounds", "skills/skills.json"},
              .make = [content = jobs.Content()](JobOutput& output) {
                  ContentSource source(content, output);
                  Checker(source).Run();
              }});
}
