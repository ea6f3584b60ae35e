/*
 * Builds a tiny set of game files in memory and loads the game's tables from it. The constructor
 * fills a map from file name to text with usual contents, which Set and SetTexts may replace;
 * Mount hands the map over as packs, and Load mounts it and then starts the tables one after
 * another. The game's state is global, so the destructor clears it for the next test, and two of
 * these worlds must not live at once.
 */
#include "tests/world/SmallWorld.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <thread>

#include "engine/core/Background.h"
#include "engine/core/Stopwatch.h"
#include "engine/core/Time.h"
#include "game/core/AssetDepot.h"
#include "game/core/Configuration.h"
#include "game/core/DatabaseLanguages.h"
#include "game/core/GameStrings.h"
#include "game/core/MemoryArchive.h"
#include "game/core/ServiceResources.h"
#include "game/core/StringFolders.h"
#include "game/data/DatabaseAvatars.h"
#include "game/data/DatabaseCrafters.h"
#include "game/data/DatabaseElements.h"
#include "game/data/DatabaseItems.h"
#include "game/data/DatabaseJournal.h"
#include "game/data/DatabaseMaps.h"
#include "game/data/DatabaseMonsters.h"
#include "game/data/DatabaseNameboxes.h"
#include "game/data/DatabasePostprocessing.h"
#include "game/data/DatabaseRarity.h"
#include "game/data/DatabaseResolutions.h"
#include "game/data/DatabaseShops.h"
#include "game/data/DatabaseSkills.h"
#include "game/save/SaveData.h"
#include "game/save/tables/DatabaseDifficulty.h"
#include "game/save/tables/DatabaseDistribution.h"
#include "game/save/tables/DatabasePets.h"
#include "game/save/tables/DatabaseQuests.h"
#include "game/save/tables/DatabaseTamers.h"
#include "game/save/tables/DatabaseTrades.h"
#include "game/save/tables/DatabaseWarpstones.h"

namespace {

// Measured on the stopwatch, not in game time: 20 seconds.
constexpr int64_t LongestLoad = 20'000;  // milliseconds

// The functions Object and Species are called here while globals are still being set up. They may
// do so because they work from their arguments alone; they must not come to depend on another
// global.
const std::map<std::string, std::string> UsualTables = {
    {"languages", R"({"english": {"strings": "en"}})"},
    {"elements", R"({"normal": {}, "fire": {"matchups": {"water": 0.5}}, "water": {"matchups": {"fire": 2}}})"},
    {"rarity", R"({"1": {}, "2": {}, "3": {}, "4": {}, "5": {}, "6": {}, "7": {}})"},
    {"skills", R"({
        "1": {"element": "fire", "damage_target": true, "cost": 5},
        "2": {"element": "fire", "cost": 3},
        "3": {"element": "water", "damage_target": true},
        "4": {"element": "water"},
        "45": {"element": "normal", "damage_target": true},
        "82": {"element": "normal"},
        "115": {"element": "normal", "damage_target": true}})"},
    {"items", R"({
        "potion": {"category": "consumable", "serialization": 1001, "effectvalues": [100]},
        "ether": {"category": "consumable", "serialization": 1002, "effectvalues": [50]},
        "revive": {"category": "consumable", "serialization": 1003},
        "core-vitality-1": {"category": "core", "serialization": 3001, "effectvalues": [10]},
        "shard-fire": {"category": "shard", "serialization": 4001},
        "food-cheese": {"category": "food", "serialization": 5001},
        "food-perfect": {"category": "food", "serialization": 5002},
        "pet-kit": {"category": "key", "serialization": 6001}})"},
    {"monsters", SmallWorld::Object({
                     SmallWorld::Species("zirezu", R"("skill_tree": {"1": 45})"),
                     SmallWorld::Species("ember", R"("element": "fire", "evolves_at": 16, "evolves_to": 3,
                                                     "skill_tree": {"1": 1, "8": 2, "20": 3})"),
                     SmallWorld::Species("blaze", R"("element": "fire")"),
                 })},
    {"quests", "{}"},
    {"warpstones", "{}"},
    {"maps", "{}"},
    {"checkpoints", "{}"},
    {"resolution", "[]"},
    {"journal", "{}"},
    {"shops", "{}"},
    {"trades", "{}"},
    {"avatars", "[]"},
    {"pets", "[]"},
    {"tamers", "{}"},
    {"tamers-seeds", "{}"},
    {"crafters", "{}"},
    {"difficulty", "{}"},
    {"distribution", "{}"},
    {"postprocessing", R"({"default": {"tint_red": 1, "tint_green": 1, "tint_blue": 1}})"},
};

}  // namespace

// The usual tables go through Set like those of a test, so a later Set of the same name simply
// takes their place.
SmallWorld::SmallWorld() {
    Configuration::PLATFORM = "mobile-android";
    for (const auto& [table, text] : UsualTables) Set(table, text);
    // Gives each text folder a file, even if it holds nothing. This works because SetTexts keeps
    // an empty file where Set would drop it.
    for (const std::string_view folder : StringFolders::Names()) SetTexts(std::string(folder) + "/empty", "");
}

// What is put back here outlives the object: a save, a platform or mounted files left behind would
// reach into the next test.
SmallWorld::~SmallWorld() {
    SaveData::current = nullptr;
    Configuration::PLATFORM = "mobile-android";
    ServiceResources::Unmount();
    AssetDepot::Reset();
}

SmallWorld& SmallWorld::Set(const std::string& table, std::string text) {
    // Stored first and then looked at, because the text has been moved from. An empty one is
    // erased, so that the table's file is missing rather than blank.
    files_["metadata/" + table + ".json"] = std::move(text);
    if (files_["metadata/" + table + ".json"].empty()) files_.erase("metadata/" + table + ".json");
    return *this;
}

SmallWorld& SmallWorld::SetTexts(const std::string& file, std::string lines) {
    // The folder "en" is the one that the usual table "languages" names for "english"; a test that
    // changes that entry will no longer find its texts here.
    files_["strings/en/" + file + ".txt"] = std::move(lines);
    return *this;
}

// Gives one member of a JSON object, name and all, without a comma after it. With `more` as
// "element": "fire" the record has "element" twice, fire first and normal after it, and relies on
// the first being taken. The comma after `more` is left out when it is empty, as the JSON would be
// broken otherwise.
std::string SmallWorld::Species(std::string_view name, std::string_view more) {
    return fmt::format(R"("{}": {{ {}{} "element": "normal", "rarity": 1, "hp": 60, "sta": 60, "atk": 60, "def": 60,
        "spd": 60, "foods": ["food-cheese"], "evolves_at": 0, "evolves_to": 0,
        "body": {{"back_x": 0, "back_y": 0, "front_x": 0, "front_y": 0, "back_scale": 1, "front_scale": 1}},
        "shadow": {{"back_x": 0, "back_y": 0, "front_x": 0, "front_y": 0, "back_scale_x": 1, "back_scale_y": 1,
                    "front_scale_x": 1, "front_scale_y": 1}}}})",
                       name, more, more.empty() ? "" : ",");
}

std::string SmallWorld::Object(std::initializer_list<std::string> members) {
    // Doubled braces stand for plain ones, so the members "a" and "b" become {a,b}, and no members
    // give {}.
    return fmt::format("{{{}}}", fmt::join(members, ","));
}

void SmallWorld::Mount() {
    ServiceResources::Mount(nullptr, MemoryArchive::Packs(files_));
    AssetDepot::Reset();
}

// Plays the part of the game's main loop until the routine ends or the time is up. Running out of
// time raises no error: the caller sees only the calls counted so far.
int SmallWorld::RunLoader(Routine (*load)(std::function<void()>)) {
    // Shared with the callback, because a loader that is cut off by the time limit may still hold
    // it after this function has returned.
    const auto calls = std::make_shared<int>(0);
    const RoutineHandle loading = Routines::Start(load([calls] { ++*calls; }));
    const Stopwatch stopwatch;
    while (loading.IsRunning() && stopwatch.Milliseconds() < LongestLoad) {
        // Lets other threads get on with their work, since this loop has nothing to wait on.
        std::this_thread::yield();
        // Each round counts as 0.025 of game time, however long it really took. Background results
        // are delivered before the step, so that a routine waiting for one can go on in the same
        // round.
        Time::Advance(0.025);
        Background::Deliver();
        Routines::Step();
    }
    return *calls;
}

void SmallWorld::Load() {
    Mount();
    // Languages come before the texts, which are loaded for one of them by its name.
    DatabaseLanguages::Initialize();
    GameStrings::LoadNow("english");
    DatabaseQuests::Initialize();
    DatabaseSkills::Initialize();
    DatabaseWarpstones::Initialize();
    DatabaseMaps::Initialize();
    DatabaseResolutions::Initialize();
    DatabaseElements::Initialize();
    DatabaseRarity::Initialize();
    DatabaseItems::Initialize();
    // This loader is a routine. RunLoader holds up the tables that follow until it has ended, or
    // its time is up; the count of calls is of no use here.
    RunLoader(DatabaseMonsters::Initialize);
    RunLoader(DatabaseDistribution::Initialize);
    DatabaseJournal::Initialize();
    DatabaseShops::Initialize();
    DatabaseTrades::Initialize();
    DatabaseAvatars::Initialize();
    DatabasePets::Initialize();
    RunLoader(DatabaseTamers::Initialize);
    DatabaseCrafters::Initialize();
    DatabaseDifficulty::Initialize();
    DatabasePostprocessing::Initialize();
    DatabaseNameboxes::Initialize();
}
