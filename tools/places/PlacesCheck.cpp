#include "PlacesCheck.h"

#include <fmt/format.h>

#include <algorithm>
#include <deque>
#include <map>
#include <memory>
#include <set>

#include "ContentSource.h"
#include "DatabaseMaps.h"
#include "ItemBook.h"
#include "Job.h"
#include "Maps.h"
#include "MapScript.h"
#include "MapTables.h"
#include "Numbers.h"
#include "PersonPortrait.h"
#include "Scenery.h"
#include "SettableSwitches.h"
#include "SpeciesBook.h"
#include "SpeciesSources.h"
#include "Text.h"
#include "TextIndex.h"
#include "VerbGrammar.h"

namespace {

using Maps::Place;

// A map with its events as the game gets them.
struct Land {
    std::unique_ptr<MapSource> source;
    std::unique_ptr<Scenery> scenery;
    std::unique_ptr<MapTables> tables;
    std::string file;  // of its events
    Json events;
    std::set<std::string> words;  // "npcs/home>3"
    std::set<std::string> verbs;  // "battle,boss-umbrin"
    std::vector<Place> entries;
    std::vector<Place> exits;
    bool leavesByItself = false;
};

class Checker {
  public:
    explicit Checker(ContentSource& findings)
        : findings_(findings), source_(findings.Unheard()), items_(source_), species_(source_), texts_(source_) {}

    void Run() {
        ReadBodies();
        ReadLands();
        Enter(Maps::NewGame, "a new game begins", "maps/1/map.txt", 0);
        const Json stones = source_.ReadJson("data/warpstones.json");
        for (const Json& stone : stones) {
            Enter({stone["map"].Int(), stone["x"].Int(), stone["y"].Int()}, "a warpstone leads there",
                  "data/warpstones.json", stone.Line());
        }
        CheckCheckpoints();
        for (auto& [number, land] : lands_) CheckEvents(number, land);
        for (const auto& [number, land] : lands_) CheckWays(number, land);
        CheckTables();
        CheckSpecies();
    }

  private:
    void Fail(std::string_view file, int line, std::string text) { findings_.Fail(file, line, std::move(text)); }

    void ReadBodies() {
        for (const char* file : {"people/people.json", "people/objects.json", "people/pets.json"}) {
            const Json bodies = source_.ReadJson(file);
            for (const auto& [name, body] : bodies.Members()) {
                bodies_.emplace(name);
                if (body["speaks"].Bool()) speakers_.emplace(name);
            }
        }
    }

    void ReadLands() {
        const std::vector<Language> languages = ReadLanguages(source_);
        for (const std::string& file : source_.List("maps", "map.txt")) {
            const auto number = Numbers::ParseInt(Text::Split(file, '/')[1]);
            if (!number || *number < 1 || *number > Maps::Last) {
                Fail(file, 0, fmt::format("maps are numbered from 1 to {}", Maps::Last));
                continue;
            }
            Land& land = lands_[*number];
            land.file = fmt::format("maps/{}/events.txt", *number);
            land.source = std::make_unique<MapSource>(source_, file);
            land.scenery = std::make_unique<Scenery>(source_, *land.source, 1);
            land.tables = std::make_unique<MapTables>(*land.source, land.scenery->Grounds(), land.scenery->Things());
            const MapScript script(source_, land.file, languages);
            land.events = Json::Parse(script.Events(), "content/" + land.file);
            for (const std::string& text : script.Texts()) land.words.insert(text);
            for (const auto& thing : land.source->Things()) {
                if (!land.scenery->Things().Find(thing.thing))
                    Fail(file, thing.line, fmt::format("there is no thing \"{}\"", thing.thing));
            }
            CheckSigns(file, *land.source, *land.scenery);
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
    void Enter(const Place& place, const char* why, std::string_view file, int line) {
        const auto land = lands_.find(place.map);
        if (land == lands_.end()) {
            Fail(file, line, fmt::format("there is no map {}, but {}", place.map, why));
        } else if (!land->second.tables->IsFree(place.x, place.y)) {
            Fail(file, line, fmt::format("tile {},{} of map {} is not free, but {}", place.x, place.y, place.map, why));
        } else {
            land->second.entries.push_back(place);
        }
    }

    void CheckCheckpoints() {
        constexpr std::string_view File = "data/checkpoints.json";
        const Json points = source_.ReadJson(File);
        for (const auto& [number, land] : lands_) {
            if (!points.Has(std::to_string(number))) Fail(File, 0, fmt::format("map {} has no checkpoint", number));
        }
        for (const auto& [number, list] : points.Members()) {
            for (const Json& point : list) {
                const int map = point["override_map_target"].Int(Numbers::IntOr(number));
                Enter({map, point["coords"][0].Int(), point["coords"][1].Int()}, "one wakes up there", File,
                      point.Line());
            }
        }
    }

    void CheckEvents(int number, Land& land) {
        for (const auto& [id, event] : land.events.Members()) {
            const Place place{number, event["X"].Int(), event["Y"].Int()};
            const std::string who = fmt::format("event {}", id);
            const auto fail = [&](std::string text) { Fail(land.file, 0, fmt::format("{}: {}", who, text)); };
            if (!land.source->Holds(place.x, place.y)) fail("stands outside of the map");
            for (const std::string& property : Text::Split(event["PROPERTIES"].Text(), ';')) {
                if (property.starts_with("tamer-") && !Tamers().Has(property))
                    fail(fmt::format("there is no tamer \"{}\"", property));
                if (property.starts_with("trader-") && !Trades().Has(property))
                    fail(fmt::format("there is no trade \"{}\"", property));
            }
            bool isSolid = false;
            for (const Json& page : event["PAGES"]) {
                isSolid |= page["COLLISION"].Bool();
                const std::string body = page["BODY"].String();
                const bool isCreature = event["PROPERTIES"].Text().starts_with("spine");
                if (!body.empty() && (isCreature ? !species_.Find(body) : !bodies_.contains(body)))
                    fail(fmt::format("nobody has the body \"{}\"", body));
                if (page["FACE-ON-TRIGGER"].Bool() && !body.empty()) CheckStand(land, place, fail);
                const size_t exits = land.exits.size();
                CheckCommands(page["COMMANDS"], land, place, fail);
                if (page["TRIGGER"].Text() == "automatic" && land.exits.size() > exits) land.leavesByItself = true;
            }
            if (isSolid && land.tables->IsOnSlide(place.x, place.y))
                fail("stands in the way of people who slide on ice, and can't stop them");
        }
    }

    // People stand on free ground, and not behind the crown of a tree.
    template <class FailHere>
    static void CheckStand(const Land& land, const Place& place, const FailHere& fail) {
        if (!land.tables->IsFree(place.x, place.y)) fail("stands where nobody can");
        for (const auto& [thing, x, y] : land.source->Standing(land.scenery->Grounds(), land.scenery->Things())) {
            const int behind = place.y - y;
            if (place.x >= x && place.x < x + thing->wide && behind > 0 && behind <= thing->text["hides"].Int())
                fail(fmt::format("stands behind the {} at {},{}", thing->name, x, y));
        }
    }

    // Some verbs take the hero elsewhere.
    void NoteWay(const std::string& line, Land& land, const Place& place) {
        const auto words = Text::Split(line, ',');
        if (words[0] == "wind" && words.size() > 2)
            Enter({place.map, Numbers::IntOr(words[1]), Numbers::IntOr(words[2])}, "the wind leads there", land.file,
                  0);
        constexpr std::string_view ways[] = {"wind", "perform_abyssal_magic_maze_transfer", "go_to_titlescreen"};
        if (std::ranges::find(ways, words[0]) != std::end(ways)) land.exits.push_back(place);
    }

    template <class FailHere>
    void CheckCommands(const Json& commands, Land& land, const Place& place, const FailHere& fail) {
        for (const Json& command : commands) {
            const std::string_view type = command["TYPE"].Text();
            if (type == "TRANSFER") {
                land.exits.push_back(place);
                const Place to{command["ID"].Int(), command["X"].Int(), command["Y"].Int()};
                Enter(to, "a door leads there", land.file, 0);
            } else if (type == "SHOW-MESSAGE") {
                CheckText(command["MESSAGE"].String(), land, fail);
            } else if (type == "SHOW-BUBBLE") {
                if (!Emotes().Has(command["BUBBLE"].Text()))
                    fail(fmt::format("there is no bubble \"{}\"", command["BUBBLE"].Text()));
            } else if (type == "NATIVE-CALL") {
                for (const std::string& line : Text::Split(command["TEXT"].Text(), '\n')) {
                    CheckVerb(line, fail);
                    NoteWay(line, land, place);
                    land.verbs.insert(line);
                }
            }
            for (const Json& branch : command["BRANCHES"]) {
                CheckText(branch["TEXT"].String(), land, fail);
                CheckCommands(branch["ACTIONS"], land, place, fail);
            }
            for (const char* inner : {"ACTIONS", "TRUE-ACTIONS", "FALSE-ACTIONS"}) {
                CheckCommands(command[inner], land, place, fail);
            }
        }
    }

    template <class FailHere>
    void CheckText(const std::string& text, const Land& land, const FailHere& fail) {
        if (text.starts_with("autotamer") || land.words.contains(text)) return;
        const size_t sign = text.find('>');
        if (sign == text.npos || !texts_.Has(text.substr(0, sign), Numbers::IntOr(text.substr(sign + 1)))) {
            fail(fmt::format("there is no text \"{}\"", text));
        }
    }

    // What a verb names has to exist; verbs that name nothing are left alone.
    template <class FailHere>
    void CheckVerb(const std::string& line, const FailHere& fail) {
        for (const VerbLine& read : VerbLine::ReadAll(line)) {
            const std::string problem = VerbGrammar::Check(read);
            if (!problem.empty()) return fail(fmt::format("\"{}\" {}", line, problem));
        }
        const auto words = Text::Split(line, ',');
        const std::string what = words.size() > 1 ? words[1] : "";
        constexpr std::pair<std::string_view, const char*> tables[] = {{"shop", "data/shops.json"},
                                                                       {"crafting", "data/crafters.json"},
                                                                       {"trade", "data/trades.json"},
                                                                       {"quest", "data/quests.json"},
                                                                       {"rewardspopup", "data/quests.json"}};
        for (const auto& [verb, file] : tables) {
            if (words[0] == verb && !Table(file).Has(what)) fail(fmt::format("{} knows no \"{}\"", file, what));
        }
        constexpr std::string_view withItems[] = {"reward", "rewardfound", "find", "consume_item", "check_item"};
        constexpr std::string_view purse[] = {"coins", "diamonds", "auto-mine-ore"};
        if (std::ranges::find(withItems, words[0]) != std::end(withItems) &&
            std::ranges::find(purse, what) == std::end(purse) && !items_.Find(what)) {
            fail(fmt::format("there is no item \"{}\"", what));
        }
        if (words[0] == "mini" && !what.empty() && what != "autotamer" && !HasFace(what))
            fail(fmt::format("there is no face \"{}\"", what));
        if (words[0] == "banner" && source_.List("pictures/banners", what + ".json").empty()) {
            fail(fmt::format("there is no banner \"{}\"", what));
        }
    }

    bool HasFace(const std::string& name) const {
        const size_t dash = name.rfind('-');
        if (dash == name.npos) return bodies_.contains(name);
        const std::string mood = name.substr(dash + 1);
        return speakers_.contains(name.substr(0, dash)) &&
               std::ranges::find(PersonPortrait::Moods, mood) != std::end(PersonPortrait::Moods);
    }

    // From every place where one appears there has to be a way out.
    void CheckWays(int number, const Land& land) {
        if (land.entries.empty()) Fail(land.source->File(), 0, fmt::format("nothing leads to map {}", number));
        std::set<std::pair<int, int>> tried;
        for (const Place& entry : land.entries) {
            if (!tried.emplace(entry.x, entry.y).second) continue;
            if (land.leavesByItself || CanLeave(land, entry)) continue;
            Fail(land.source->File(), land.source->LineOf(entry.y),
                 fmt::format("from tile {},{} nobody can leave map {}", entry.x, entry.y, number));
        }
    }

    static bool CanLeave(const Land& land, const Place& from) {
        std::set<std::pair<int, int>> seen{{from.x, from.y}};
        std::deque<std::pair<int, int>> open{{from.x, from.y}};
        while (!open.empty()) {
            const auto [x, y] = open.front();
            open.pop_front();
            for (const auto& [dx, dy] : {std::pair{1, 0}, {-1, 0}, {0, 1}, {0, -1}}) {
                const std::pair next{x + dx, y + dy};
                // Doors in walls open when one pushes against them.
                const auto isHere = [&](const Place& exit) { return exit.x == next.first && exit.y == next.second; };
                if (std::ranges::any_of(land.exits, isHere)) return true;
                if (land.tables->CanStep(x, y, next.first, next.second) && seen.insert(next).second)
                    open.push_back(next);
            }
        }
        return false;
    }

    // Bodies and pictures that the tables name.
    void CheckTables() {
        const auto need = [&](const char* file, const Json& where, std::string_view body) {
            if (!body.empty() && !bodies_.contains(std::string(body)))
                Fail(file, where.Line(), fmt::format("nobody has the body \"{}\"", body));
        };
        for (const char* file : {"data/shops.json", "data/quests.json"}) {
            for (const Json& entry : Table(file)) need(file, entry, entry["body"].Text());
        }
        for (const Json& trade : Trades()) need("data/trades.json", trade, trade["body-npc"].Text());
        for (const Json& avatar : Table("data/avatars.json"))
            need("data/avatars.json", avatar, "_avatars/" + avatar.String());
        for (const Json& pet : Table("data/pets.json")) need("data/pets.json", pet, pet.Text());
        const auto picture = [&](const char* file, const Json& where, const std::string& name) {
            if (source_.List(name.substr(0, name.rfind('/')), name.substr(name.rfind('/'))).empty())
                Fail(file, where.Line(), fmt::format("content/{} is missing", name));
        };
        for (const auto& [number, map] : Table("data/maps.json").Members()) {
            if (map.Has("background"))
                picture("data/maps.json", map, "backgrounds/" + map["background"].String() + ".json");
            if (map.Has("parallax"))
                picture("data/maps.json", map, "pictures/parallaxes/" + map["parallax"].String() + ".json");
            for (const Json& icon : map["head_icons"]) {
                picture("data/maps.json", icon, "people/headicons/" + icon["icon"].String() + ".svg");
            }
        }
        for (const auto& [number, page] : Table("data/journal.json").Members()) {
            picture("data/journal.json", page, fmt::format("pictures/pictures-journal/{}.json", number));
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
        for (const Species* species : sources.Missing())
            Fail(species->family->file, species->family->line, fmt::format("nobody can get a {}", species->name));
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
    const Json& Emotes() { return Table("people/emotes.json"); }

    ContentSource& findings_;
    ContentSource source_;
    ItemBook items_;
    SpeciesBook species_;
    TextIndex texts_;
    std::set<std::string> bodies_;
    std::set<std::string> speakers_;
    std::map<int, Land> lands_;
    std::map<std::string, Json, std::less<>> tables_;
};

}  // namespace

void AddPlacesCheck(JobList& jobs) {
    jobs.Add({.name = "places check",
              .sources = {"maps", "places", "people", "data", "texts", "items/items.json", "species", "tamers",
                          "backgrounds", "pictures"},
              .make = [content = jobs.Content()](JobOutput& output) {
                  ContentSource source(content, output);
                  Checker(source).Run();
              }});
}
