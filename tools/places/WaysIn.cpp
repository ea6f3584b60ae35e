/*
 * Follows the scripts of maps to learn what a player can get, hear and reach, and names what is
 * left over. The constructor takes in the tunes of maps and tamers; AddEvents then adds doors,
 * items and tunes, one map at a time. Missing compares them with what exists, so it has to come
 * after the last AddEvents, or whatever the remaining maps offer is reported too. Skills don't
 * depend on events: they come from families and from the parties of tamers.
 */
#include "tools/places/WaysIn.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/core/Text.h"
#include "game/core/Maps.h"
#include "tools/world/ContentSource.h"
#include "tools/world/SkillBook.h"
#include "tools/world/SkillChooser.h"

namespace {

// Items that are meant to be out of reach: what a purse or a shelf holds, and what only the great beasts wear.
constexpr std::string_view NeverInBag[] = {"coins",          "diamonds",           "tokens",           "lumobox-silver",
                                           "lumobox-golden", "core-vitality-boss", "core-stamina-boss"};

// Tunes that the game plays by itself.
constexpr std::string_view OwnTunes[] = {"brol/",
                                         "old/",
                                         "story/",
                                         "title/",
                                         "voices/",
                                         "rudo/victory",
                                         "rudo/evolution-loop",
                                         "marlo/battle-wild",
                                         "corwen/amelie-anthem"};

// Where the doors of the maze lead when they are taken in the right order.
constexpr int BehindMaze[] = {517, 521, 524, 526};

// Whoever can't think of anything better kicks.
constexpr int OwnSkill = 160;

template <class List>
bool Begins(std::string_view name, const List& beginnings) {
    // A beginning covers longer names as well: "brol/" stands for everything in that folder, and
    // "rudo/victory" for whatever starts so.
    return std::ranges::any_of(beginnings, [name](std::string_view it) { return name.starts_with(it); });
}

}  // namespace

WaysIn::WaysIn(ContentSource& source, const SpeciesBook& species)
    : source_(source),
      allItems_(source),
      allSpecies_(species),
      tamers_(source.ReadJson("tamers/tamers.json")),
      trades_(source.ReadJson("data/trades.json")),
      shops_(source.ReadJson("data/shops.json")),
      crafters_(source.ReadJson("data/crafters.json")),
      quests_(source.ReadJson("data/quests.json")) {
    AddTunes(source.ReadJson("data/maps.json"));
    AddTunes(tamers_);
}

void WaysIn::AddTunes(const Json& records) {
    for (const Json& record : records) {
        for (const char* key : {"autobgm", "bgm"}) tunes_.insert(record[key].String());
        for (const Json& tune : record["smart_autobgms"]) tunes_.insert(tune["file"].String());
    }
}

void WaysIn::AddEvents(int map, const Json& events) {
    for (const Json& event : events) {
        // Trades can be named among the properties of an event too, so each property is tried as
        // the id of one.
        for (const std::string& property : Text::Split(event["PROPERTIES"].Text(), ';')) AddTrade(property);
        for (const Json& page : event["PAGES"]) AddCommands(map, page["COMMANDS"]);
    }
}

void WaysIn::AddCommands(int map, const Json& commands) {
    for (const Json& command : commands) {
        const std::string_view type = command["TYPE"].Text();
        if (type == "TRANSFER") doors_.emplace(map, command["ID"].Int());
        // What follows the first dot is cut off, because tunes are compared without an ending.
        if (type == "PLAY-BGM") tunes_.emplace(Text::Split(command["FILE"].Text(), '.')[0]);
        if (type == "NATIVE-CALL") {
            for (const std::string& line : Text::Split(command["TEXT"].Text(), '\n')) AddVerb(map, line);
        }
        // Commands lie within commands to any depth, so the method calls itself with the same map.
        // Both sides of a condition count: a door behind either is one that can be taken.
        for (const char* inner : {"ACTIONS", "TRUE-ACTIONS", "FALSE-ACTIONS"}) AddCommands(map, command[inner]);
        for (const Json& branch : command["BRANCHES"]) AddCommands(map, branch["ACTIONS"]);
    }
}

void WaysIn::AddVerb(int map, std::string_view line) {
    const std::vector<std::string> words = Text::Split(line, ',');
    // Comes before the test for a second word, since this verb needs none.
    if (words[0] == "perform_abyssal_magic_maze_transfer") {
        for (const int room : BehindMaze) doors_.emplace(map, room);
    }
    if (words.size() < 2) return;
    const std::string& what = words[1];
    const auto addKeys = [this](const Json& table) {
        // The items are the keys of the table; what is stored under them doesn't matter here.
        for (const auto& [item, unused] : table.Members()) items_.emplace(item);
    };
    if (words[0] == "bgm") tunes_.insert(what);
    if (words[0] == "trade") AddTrade(what);
    // The products of a shop marked as a buyer don't count as something to be had.
    if (words[0] == "shop" && !shops_[what]["buyer"].Bool()) addKeys(shops_[what]["products"]);
    if (words[0] == "crafting") addKeys(crafters_[what]["products"]);
    if (words[0] == "rewardspopup") addKeys(quests_[what]["rewards"]);
    if (words[0] != "reward" && words[0] != "rewardfound" && words[0] != "find") return;
    items_.insert(what);
    if (what != "auto-mine-ore") return;
    // This one id brings every item of the shard category.
    for (const ItemBook::Item& item : allItems_.Items()) {
        if (item.category == "shard") items_.insert(item.id);
    }
}

void WaysIn::AddTrade(std::string_view id) {
    for (const Json& offer : trades_[id]["npc"]) {
        const std::vector<std::string> words = Text::Split(offer.Text(), ',');
        // Of the offers only those made of "item" and an id count here.
        if (words.size() > 1 && words[0] == "item") items_.insert(words[1]);
    }
}

std::vector<WaysIn::Stray> WaysIn::Missing(const std::set<int>& maps) const {
    std::vector<Stray> strays;
    FindItems(strays);
    FindSkills(strays);
    FindTunes(strays);
    FindMaps(maps, strays);
    return strays;
}

void WaysIn::FindItems(std::vector<Stray>& strays) const {
    for (const ItemBook::Item& item : allItems_.Items()) {
        if (!items_.contains(item.id) && !Begins(item.id, NeverInBag))
            strays.push_back(
                {"items/items.json", item.record.Line(), fmt::format("nobody can get the item {}", item.id)});
    }
}

// Learnt by a family, or used by somebody whom one meets.
void WaysIn::FindSkills(std::vector<Stray>& strays) const {
    const SkillBook book(source_);
    const SkillChooser chooser(book, source_.ReadJson("species/rules.json")["skills"]);
    // The skill that everybody falls back on counts from the start, even if no family or party
    // lists it.
    std::set<int> used{OwnSkill};
    for (const SpeciesFamily& family : allSpecies_.Families()) {
        for (const auto& [level, skill] : chooser.Choose(family)) used.insert(skill);
    }
    const auto addParty = [&used](const Json& party) {
        for (const Json& member : party) {
            for (const Json& skill : member["skills"]) used.insert(skill.Int());
        }
    };
    for (const Json& tamer : tamers_) {
        addParty(tamer["party"]);
        // The entries of a party may be members or whole parties, so it is read both ways, one
        // level deep.
        for (const Json& party : tamer["party"]) addParty(party);
    }
    for (const SkillBook::Skill& skill : book.Skills()) {
        if (!used.contains(skill.id))
            strays.push_back(
                {"skills/skills.json", skill.record.Line(), fmt::format("nobody has the skill {}", skill.id)});
    }
}

void WaysIn::FindTunes(std::vector<Stray>& strays) const {
    constexpr std::string_view Folder = "music/", Ending = ".txt";
    for (const std::string& file : source_.List("music", std::string(Ending))) {
        // "music/rudo/victory.txt" loses 6 characters in front and 4 at the end, which leaves
        // "rudo/victory", the form in which tunes_ is searched.
        const std::string tune = file.substr(Folder.size(), file.size() - Folder.size() - Ending.size());
        if (!tunes_.contains(tune) && !Begins(tune, OwnTunes))
            strays.push_back({file, 0, "nobody ever hears this tune"});
    }
}

void WaysIn::FindMaps(const std::set<int>& maps, std::vector<Stray>& strays) const {
    std::set<int> reached{Maps::NewGame.map, Maps::AfterEpilogue.map};
    // Goes through the doors until a round adds no map, because their order need not follow the
    // way. If the door from 7 to 4 is looked at before the one from 2 to 7, map 4 is reached only
    // in the next round. A map is added just once, so doors that lead in a circle don't keep it
    // going.
    for (bool hasGrown = true; hasGrown;) {
        hasGrown = false;
        for (const auto& [from, to] : doors_) hasGrown |= reached.contains(from) && reached.insert(to).second;
    }
    // Only the maps handed in are judged, though doors may lead to others as well.
    for (const int map : maps) {
        if (!reached.contains(map))
            strays.push_back({fmt::format("maps/{}/map.txt", map), 0, "no way leads to this map"});
    }
}
