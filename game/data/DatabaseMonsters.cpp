/*
 * Loads all species over several frames and answers lookups by name or number. The file is
 * fetched, its records are built in the background, and then the steps in Initialize link them;
 * their order matters, since evolution targets need the filled table, lines need the targets, and
 * teachers and tiers need the lines. All of it lives in `species`, whose records own the entries
 * while the lists hold bare pointers. A new load therefore ends the life of every entry handed out
 * before.
 */
#include "game/data/DatabaseMonsters.h"

#include <algorithm>
#include <deque>
#include <unordered_map>

#include "engine/core/Background.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "game/core/AssetDepot.h"
#include "game/core/Configuration.h"
#include "game/data/RecordPictures.h"
#include "game/data/SpeciesLoader.h"

namespace {

using Entry = DatabaseMonsters::Entry;
using List = DatabaseMonsters::List;

constexpr size_t LongestLine = 4;
constexpr size_t PreviewsAFrame = 10;

constexpr std::string_view ModernTyrants[] = {"sterrin", "cinderhorn", "frosmere", "junglow",    "bouldorn",
                                              "zephral", "quarrim",    "umbrin",   "protozurov", "durez"};
constexpr std::string_view PrimordialTyrants[] = {"cindra", "maruva", "verdona", "terrok", "galeth", "radiel"};
constexpr std::string_view GreaterDrakes[] = {"skywyrne", "embrake",   "facetra",  "boscage", "billowyrm",
                                              "tyrwyrm",  "sparkwyrm", "enigmare", "voidrake"};

// All that the table holds.
struct Species {
    SpeciesLoader::Records records;
    // Each evolutionLine is a span over one of these lists. A deque doesn't move its elements as
    // it grows, so the spans stay valid.
    std::deque<List> lines;
    // The keys are views of the entries' own names, so a name must not change while its entry is
    // in here.
    std::unordered_map<std::string_view, const Entry*> byName;  // the first one of each name
    List all;
    List tiers[3];
    List modernTyrants;
    List primordialTyrants;
    List greaterDrakes;
} species;

// What a load waits for.
struct SpeciesLoad {
    TextAsset monstersFile;
    SpeciesLoader::Records records;
    bool hasFile = false;
    bool loopComplete = false;
};

void Take(SpeciesLoader::Records records) {
    species.records = std::move(records);
    for (const auto& entry : species.records) {
        species.all.push_back(entry.get());
        species.byName.try_emplace(entry->name, entry.get());
    }
}

void FindEvolutionTargets() {
    for (const auto& entry : species.records) {
        Entry::Evolution& evolution = entry->evolution;
        // Without a level or a target number, the target stays null, and that ends the line in
        // FormLines.
        if (evolution.level < 1 || evolution.targetID < 1) continue;
        evolution.target = DatabaseMonsters::GetEntry(evolution.targetID);
        if (evolution.target == nullptr) {
            Log::Error("Cannot find evolution target for ID : {} coming from {}", evolution.targetID, entry->name);
        }
    }
}

// A species belongs to the first line that reaches it.
void FormLines() {
    for (const auto& first : species.records) {
        if (!first->evolutionLine.empty()) continue;
        List& line = species.lines.emplace_back();
        for (const Entry* stage = first.get(); stage != nullptr; stage = stage->evolution.target) {
            // evolutionLine is set only after the walk, so the line itself has to be searched too;
            // otherwise 1 to 2 and back to 1 would put species 1 in twice.
            const bool isTaken = !stage->evolutionLine.empty() || std::ranges::find(line, stage) != line.end();
            if (isTaken || line.size() == LongestLine) break;
            line.push_back(stage);
        }
        // The lists hold const pointers, so the writable entry is fetched by its number, which is
        // its place plus 1. `line` must not change from here on, as the spans point into it.
        for (const Entry* stage : line) species.records[static_cast<size_t>(stage->uniqueID - 1)]->evolutionLine = line;
    }
}

// Only reports; a species with a gap in its data stays in the table.
void Check() {
    for (const Entry* entry : species.all) {
        if (entry->GetTeacher() == nullptr) Log::Error("Monster {} has no skilltree!", entry->name);
        if (entry->GetFavoriteFoods().empty() && !entry->IsUnique()) {
            Log::Error("Non-Unique Monster {} has ZERO favorite foods!", entry->name);
        }
        entry->GetDistributionWeight();
    }
}

// An unknown name is logged and left out, so a group can be shorter than its list of names.
template <size_t Count>
void Specify(List& group, const std::string_view (&names)[Count]) {
    for (const std::string_view name : names) {
        const Entry* entry = DatabaseMonsters::GetEntry(name);
        if (entry == nullptr) {
            Log::Error("Error specifying entry: {}", name);
        } else {
            group.push_back(entry);
        }
    }
}

void Group() {
    Specify(species.modernTyrants, ModernTyrants);
    Specify(species.primordialTyrants, PrimordialTyrants);
    Specify(species.greaterDrakes, GreaterDrakes);
    for (const Entry* entry : species.all) {
        const int32_t tier = entry->GetTierNumber();
        // Tier 1 goes to index 0. The fourth tier has no list.
        if (tier <= 3) species.tiers[tier - 1].push_back(entry);
    }
}

Routine PreloadPreviews() {
    for (size_t i = 0; i < species.all.size(); ++i) {
        const std::string& name = species.all[i]->name;
        if (!RecordPictures::link->speciesPreview(name)) Log::Error("NO PREVIEW: {}", name);
        // Spreads the work over frames: with 25 species it pauses after the 10th and the 20th.
        if ((i + 1) % PreviewsAFrame == 0) co_await NextFrame();
    }
}

}  // namespace

// Emptying `species` assigns to its members but doesn't move them, so these references stay good
// through every load.
const List& DatabaseMonsters::data = species.all;
const List& DatabaseMonsters::cachedTier1Entries = species.tiers[0];
const List& DatabaseMonsters::cachedTier2Entries = species.tiers[1];
const List& DatabaseMonsters::cachedTier3Entries = species.tiers[2];
const List& DatabaseMonsters::specifiedModernTyrants = species.modernTyrants;
const List& DatabaseMonsters::specifiedPrimordialTyrants = species.primordialTyrants;
const List& DatabaseMonsters::specifiedGreaterDrakes = species.greaterDrakes;

Routine DatabaseMonsters::Initialize(std::function<void()> callback) {
    // From here until Take, lookups find nothing.
    species = {};
    // Shared with the callbacks, so it lasts as long as one of them still needs it.
    const auto load = std::make_shared<SpeciesLoad>();
    AssetDepot::RetrieveMetadataFileAsync("monsters", [load](TextAsset file) {
        load->monstersFile = std::move(file);
        load->hasFile = true;
    });
    co_await Until([&load] { return load->hasFile; });

    const TextAsset grunts = AssetDepot::RetrieveMetadataFile("grunts");
    // Build writes to `load` and not to `species`, which stays untouched until loopComplete says
    // that the records can be moved.
    Background::Run([load, grunts] { load->records = SpeciesLoader::Build(load->monstersFile, grunts); },
                    [load] { load->loopComplete = true; });
    co_await Until([&load] { return load->loopComplete; });

    Take(std::move(load->records));
    FindEvolutionTargets();
    FormLines();
    Check();
    if (Configuration::PRELOAD_MONSTER_PREVIEWS_ON_INITIALIZATION) co_await PreloadPreviews();
    Group();
    co_await NextFrame();
    if (callback) callback();
}

const Entry* DatabaseMonsters::GetEntry(std::string_view name) {
    auto found = species.byName.find(name);
    // "Durez" misses as written and is then found as "durez". This second try counts on lowercase
    // names in the table.
    if (found == species.byName.end()) found = species.byName.find(Text::LowerAscii(name));
    return found == species.byName.end() ? nullptr : found->second;
}

const Entry* DatabaseMonsters::GetEntry(int32_t uniqueID) {
    // The test against 1 comes first, so a negative number never reaches the cast, where it would
    // become huge.
    const bool isKnown = uniqueID >= 1 && static_cast<size_t>(uniqueID) <= species.all.size();
    return isKnown ? species.all[static_cast<size_t>(uniqueID - 1)] : nullptr;
}
