/*
 * Keeps the homes of rare species as ranges of map numbers and offers them in two forms. Build
 * looks the names up in the monster table and fills the lists and the tables from species to maps;
 * IndexByMap turns those tables round and therefore has to run after it. VisitorsOf goes straight
 * to the constant ranges and returns names with their switches, so it depends on neither. A name
 * that the monster table does not know is logged and left out by Build, but VisitorsOf still
 * returns it.
 */
#include "game/save/tables/SpecialLocations.h"

#include <algorithm>
#include <span>

#include "engine/core/Log.h"
#include "game/core/Switches.h"

namespace {

using Species = SpecialLocations::Species;
using MapList = std::vector<int32_t>;

// Maps from the first to the last.
struct Range {
    // Not explicit on purpose of use: a bare number in the lists below becomes a range of one map.
    // Both ends of a range belong to it.
    Range(int32_t only) : first(only), last(only) {}
    Range(int32_t first, int32_t last) : first(first), last(last) {}
    int32_t first;
    int32_t last;
};
using Ranges = std::vector<Range>;

struct Home {
    std::string_view species;
    Ranges maps;
};

// Lands that several of them share.
const Ranges Meadows = {{7, 15}, 18,  19,         {29, 33}, 61,  173,        174,
                        176,     177, {240, 257}, 336,      337, {344, 349}, {375, 378}};
const Ranges Embers = {{68, 92}, 325, 326, {355, 363}};
const Ranges Skies = {{101, 116}, 328};
const Ranges Sands = {{179, 205}, 333};
const Ranges Snows = {{35, 40}, {132, 172}, {277, 281}, {329, 331}, {370, 374}};
const Ranges Rocks = {{62, 65}, {214, 232}, 235, 236, 262, 263, 268, 335, 384};
const Ranges Jungle = {{240, 257}, 336, 337};
const Ranges Barrows = {16, {41, 60}, 324, {350, 353}};

// The lists copy the shared lands when the program starts, and objects of one file are initialised
// in the order of their definition, so the lands have to stay above.
const Home Tyrants[] = {
    {"cinderhorn", Embers},
    {"zephral", Skies},
    {"quarrim", Sands},
    {"frosmere", Snows},
    {"bouldorn", Rocks},
    {"junglow", Jungle},
    {"sterrin", {7, 9, 10, {287, 299}}},
    {"umbrin", {16, {41, 60}, 323, 324}},
};
// Mind the braces: {496, 498} means the two maps 496 and 498 without 497, while {{510, 513}} is
// one range of four maps.
const Home Abyssals[] = {
    {"pyrrovane", {481, 482}}, {"magmarel", {484}},       {"aurelyn", {506}},
    {"nimbralis", {487}},      {"nihilune", {493}},       {"decayon", {496, 498}},
    {"prismel", {520}},        {"scaldur", {{510, 513}}}, {"noxalynx", {527}},
};
const Home Extincts[] = {
    {"nibblux", Meadows},
    {"petalisk", Meadows},
    {"frostgrump", {132, {149, 161}, {166, 172}, {329, 331}, {370, 374}}},
    {"squallop", {{101, 116}, 328, {364, 369}}},
    {"ruffelle", {16, {41, 60}, {101, 116}, 323, 324, 328, {350, 354}, {364, 369}}},
    {"gloombit", {16, {41, 60}, 323, 324, {350, 353}}},
};
const Home PrimordialTyrants[] = {
    {"cindra", Embers}, {"galeth", Skies}, {"radiel", Sands}, {"maruva", Snows}, {"terrok", Rocks}, {"verdona", Jungle},
};
const Home GreaterDrakes[] = {
    {"skywyrne", Meadows},       {"embrake", Embers},   {"tyrwyrm", Skies},
    {"facetra", Snows},          {"billowyrm", Rocks},  {"boscage", Jungle},
    {"sparkwyrm", {{287, 299}}}, {"enigmare", Barrows}, {"voidrake", Barrows},
};

const Ranges Surface = {{1, 476}};
// Begins right after Surface ends, so a map belongs to one of the two at most and cannot have
// visitors of both kinds.
const Ranges Abyss = {{477, 529}};
const Home Mirawing = {"mirawing", {{240, 243}, 249, 250, 255}};
const std::vector<std::string_view> Wardens = {"velthis", "titan"};
const std::vector<std::string_view> AbyssalWardens = {"miasmord", "gorbun", "corvash", "maledra"};
const std::vector<std::string_view> ChaosSiblings = {"voltessa", "maelora", "anima", "agita"};

// Writes the ranges out as single maps: {{240, 243}, 249} becomes 240, 241, 242, 243, 249.
// Overlapping ranges would list a map twice.
MapList All(const Ranges& ranges) {
    MapList maps;
    for (const Range& range : ranges) {
        for (int32_t map = range.first; map <= range.last; ++map) maps.push_back(map);
    }
    return maps;
}

// Logs an unknown name and returns null, which Settle and Gather skip, so one wrong name costs
// only its own entry.
const DatabaseMonsters::Entry* Find(std::string_view name) {
    const DatabaseMonsters::Entry* species = DatabaseMonsters::GetEntry(name);
    if (species == nullptr) Log::Error("[DatabaseDistribution] There is no species {} for its place in the wild", name);
    return species;
}

template <size_t Count>
SpecialLocations::MapsBySpecies Settle(const Home (&homes)[Count]) {
    SpecialLocations::MapsBySpecies settled;
    for (const Home& home : homes) {
        if (const auto* species = Find(home.species)) settled.Add(species, All(home.maps));
    }
    return settled;
}

Species Gather(const std::vector<std::string_view>& names) {
    Species species;
    for (const std::string_view name : names) {
        if (const auto* found = Find(name)) species.push_back(found);
    }
    return species;
}

SpecialLocations::SpeciesByMap Invert(const SpecialLocations::MapsBySpecies& homes) {
    SpecialLocations::SpeciesByMap byMap;
    for (const auto& [species, maps] : homes) {
        for (const int32_t map : maps) {
            // The row has to exist before Find can return it. Several species can share a map, as
            // nibblux and petalisk do on all the Meadows, so a row that is there already must keep
            // its list.
            byMap.Add(map);
            byMap.Find(map)->push_back(species);
        }
    }
    return byMap;
}

}  // namespace

SpecialLocations::Species SpecialLocations::wardens;
SpecialLocations::Species SpecialLocations::abyssalWardens;
SpecialLocations::Species SpecialLocations::chaosSiblings;
std::vector<int32_t> SpecialLocations::mirawingLocations;
SpecialLocations::Species SpecialLocations::cadiumDragonsDuringLoganQuest;
std::vector<int32_t> SpecialLocations::cadiumMapsWithDragonsDuringLoganQuest;
SpecialLocations::MapsBySpecies SpecialLocations::tyrantLocations;
SpecialLocations::MapsBySpecies SpecialLocations::abyssalLocations;
SpecialLocations::MapsBySpecies SpecialLocations::extinctLocations;
SpecialLocations::MapsBySpecies SpecialLocations::primordialTyrantLocations;
SpecialLocations::MapsBySpecies SpecialLocations::greaterDrakeLocations;
SpecialLocations::SpeciesByMap SpecialLocations::distributedTyrants;
SpecialLocations::SpeciesByMap SpecialLocations::distributedAbyssals;
SpecialLocations::SpeciesByMap SpecialLocations::distributedExtincts;
SpecialLocations::SpeciesByMap SpecialLocations::distributedPrimordialTyrants;
SpecialLocations::SpeciesByMap SpecialLocations::distributedGreaterDrakes;

// Needs the monster table, since every name is turned into a pointer to its entry here. The
// results are assigned and not appended, so a second run replaces the first.
void SpecialLocations::Build() {
    mirawing = DatabaseMonsters::GetEntry(Mirawing.species);
    if (mirawing == nullptr) Log::Error("[DatabaseDistribution] Mirawing entry is null!");
    mirawingLocations = All(Mirawing.maps);

    tyrantLocations = Settle(Tyrants);
    abyssalLocations = Settle(Abyssals);
    extinctLocations = Settle(Extincts);
    primordialTyrantLocations = Settle(PrimordialTyrants);
    greaterDrakeLocations = Settle(GreaterDrakes);

    cadiumDragonsDuringLoganQuest = Gather({"dynamole", "fluffrake", "tarragon", "gnarlot", "lurkelm", "eruptol"});
    // One range of 18 maps, the first part of the Sands.
    cadiumMapsWithDragonsDuringLoganQuest = All({{179, 196}});
    wardens = Gather(Wardens);
    abyssalWardens = Gather(AbyssalWardens);
    chaosSiblings = Gather(ChaosSiblings);
}

// Tests the map against every list and keeps their order. Map 250 yields mirawing, junglow,
// nibblux, petalisk, verdona, skywyrne, boscage, velthis and titan, each with the switches of its
// group. A map in no range gives an empty list.
std::vector<SpecialLocations::Visitor> SpecialLocations::VisitorsOf(int32_t mapID) {
    const auto holds = [mapID](const Ranges& ranges) {
        return std::ranges::any_of(ranges,
                                   [&](const Range& range) { return mapID >= range.first && mapID <= range.last; });
    };
    std::vector<Visitor> visitors;
    const auto addAtHome = [&](std::span<const Home> homes, const std::vector<int32_t>& switches) {
        for (const Home& home : homes) {
            if (holds(home.maps)) visitors.push_back({home.species, switches});
        }
    };
    // A single home passed as a span of one. Its empty list of switches means that it depends on
    // none.
    addAtHome({&Mirawing, 1}, {});
    addAtHome(Tyrants, {Switches::WildTyrants});
    addAtHome(Extincts, {Switches::WildExtincts});
    addAtHome(PrimordialTyrants, {Switches::StoryWon, Switches::LegendaryCopies});
    addAtHome(GreaterDrakes, {Switches::StoryWon, Switches::LegendaryCopies});
    addAtHome(Abyssals, {Switches::StoryWon, Switches::LegendaryCopies, Switches::WildAbyssalLegends});

    const auto addAllOver = [&](const Ranges& land, const std::vector<std::string_view>& names, int32_t since) {
        // The land is the same for all the names, so one test settles it for the whole group.
        if (!holds(land)) return;
        for (const std::string_view name : names) visitors.push_back({name, {since}});
    };
    addAllOver(Surface, Wardens, Switches::CadiumSaved);
    addAllOver(Abyss, AbyssalWardens, Switches::WildAbyssalLegends);
    addAllOver(Abyss, ChaosSiblings, Switches::WildChaosSiblings);
    return visitors;
}

// Reads what Build has filled; run before it, this would leave the five tables empty.
void SpecialLocations::IndexByMap() {
    distributedTyrants = Invert(tyrantLocations);
    distributedAbyssals = Invert(abyssalLocations);
    distributedExtincts = Invert(extinctLocations);
    distributedPrimordialTyrants = Invert(primordialTyrantLocations);
    distributedGreaterDrakes = Invert(greaterDrakeLocations);
}
