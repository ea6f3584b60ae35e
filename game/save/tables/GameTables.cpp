/*
 * Registers the loading of the game's tables as start-up steps and loads nothing itself. Tables
 * that load in one go are rows of a constant array, added in a loop; those that need several
 * frames go through a small adapter that starts their routine and hands it the callback for when
 * it is done. The calls run from top to bottom, so the place of a row or call is also its place in
 * the registration.
 */
#include "game/save/tables/GameTables.h"

#include <fmt/format.h>

#include "game/core/DatabaseLanguages.h"
#include "game/core/Startup.h"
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
#include "game/save/tables/DatabaseDifficulty.h"
#include "game/save/tables/DatabaseDistribution.h"
#include "game/save/tables/DatabasePets.h"
#include "game/save/tables/DatabaseQuests.h"
#include "game/save/tables/DatabaseRewardsCollection.h"
#include "game/save/tables/DatabaseTamers.h"
#include "game/save/tables/DatabaseTrades.h"
#include "game/save/tables/DatabaseWarpstones.h"

void GameTables::AddToStartup() {
    using Step = Startup::Step;
    // Inside this function the name hides the Table template that the database headers use.
    struct Table {
        Step step;
        const char* message;
        // A plain function pointer, so Initialize has to be a static function without arguments or
        // result; a loader that takes a callback goes through add below.
        void (*load)();
    };
    static constexpr Table Tables[] = {
        {Step::Languages, "DatabaseLanguages", DatabaseLanguages::Initialize},
        {Step::Quests, "DatabaseQuests", DatabaseQuests::Initialize},
        {Step::Skills, "DatabaseSkills", DatabaseSkills::Initialize},
        {Step::Warpstones, "DatabaseWarpstones", DatabaseWarpstones::Initialize},
        {Step::Maps, "DatabaseMaps", DatabaseMaps::Initialize},
        {Step::Resolutions, "DatabaseResolutions", DatabaseResolutions::Initialize},
        {Step::Elements, "DatabaseElements", DatabaseElements::Initialize},
        {Step::Rarity, "DatabaseRarity", DatabaseRarity::Initialize},
        {Step::Items, "DatabaseItems", DatabaseItems::Initialize},
        {Step::Journal, "DatabaseJournal", DatabaseJournal::Initialize},
        {Step::Shops, "DatabaseShops", DatabaseShops::Initialize},
        {Step::Trades, "DatabaseTrades", DatabaseTrades::Initialize},
        {Step::Avatars, "DatabaseAvatars", DatabaseAvatars::Initialize},
        {Step::Pets, "DatabasePets", DatabasePets::Initialize},
        {Step::Crafters, "DatabaseCrafters", DatabaseCrafters::Initialize},
        {Step::Difficulty, "DatabaseDifficulty", DatabaseDifficulty::Initialize},
        {Step::Postprocessing, "DatabasePostprocessing", DatabasePostprocessing::Initialize},
        {Step::Nameboxes, "DatabaseNameboxes", DatabaseNameboxes::Initialize},
        {Step::CollectionRewards, "DatabaseRewardsCollection", DatabaseRewardsCollection::Initialize},
    };
    for (const Table& table : Tables) Startup::Add(table.step, table.message, table.load);

    // These load over several frames.
    const auto add = [](Step step, const char* message, Routine (*load)(std::function<void()>)) {
        // The pointer is captured by value because the step runs after add has returned, when a
        // reference to its parameter would be dangling.
        Startup::AddWaiting(step, message, [load](const Startup::Done& done) { Routines::Start(load(done)); });
    };
    add(Step::Monsters, "", DatabaseMonsters::Initialize);
    // The size is read inside the lambda, so it is counted when the step runs and not while the
    // steps are being registered.
    Startup::Add(Step::Monsters, "", [] {
        Startup::PingStopwatch(fmt::format("DatabaseMonsters : {} monsters loaded", DatabaseMonsters::data.size()));
    });
    // Tamers name species, skills and items, and the special locations name species, so both come
    // after the tables in which these names are looked up.
    add(Step::Distribution, "DatabaseDistribution", DatabaseDistribution::Initialize);
    add(Step::Tamers, "DatabaseTamers", DatabaseTamers::Initialize);
}
