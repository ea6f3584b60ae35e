/*
 * Registers the loaders of the game's data tables with Startup, each under its step and with a
 * message. AddToStartup hands over functions and runs none of them itself. Loaders that finish
 * within one call stand in an array; those that run as routines go through AddWaiting and are
 * given a callback. SpeciesLoader looks up elements, rarities, items and skills while it builds
 * its records, so these tables have to be filled before the monsters are read.
 */
#include "GameTables.h"

#include <fmt/format.h>

#include "DatabaseAvatars.h"
#include "DatabaseCrafters.h"
#include "DatabaseDifficulty.h"
#include "DatabaseDistribution.h"
#include "DatabaseElements.h"
#include "DatabaseItems.h"
#include "DatabaseJournal.h"
#include "DatabaseLanguages.h"
#include "DatabaseMaps.h"
#include "DatabaseMonsters.h"
#include "DatabaseNameboxes.h"
#include "DatabasePets.h"
#include "DatabasePostprocessing.h"
#include "DatabaseQuests.h"
#include "DatabaseRarity.h"
#include "DatabaseResolutions.h"
#include "DatabaseRewardsCollection.h"
#include "DatabaseShops.h"
#include "DatabaseSkills.h"
#include "DatabaseTamers.h"
#include "DatabaseTrades.h"
#include "DatabaseWarpstones.h"
#include "Startup.h"

void GameTables::AddToStartup() {
    using Step = Startup::Step;
    struct Table {
        Step step;
        const char* message;
        // A plain function pointer, so that the array below can be constexpr; it takes an
        // Initialize without parameters or result.
        void (*load)();
    };
    static constexpr Table tables[] = {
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
    for (const Table& table : tables) Startup::Add(table.step, table.message, table.load);

    // These load over several frames.
    const auto add = [](Step step, const char* message, Routine (*load)(std::function<void()>)) {
        // The pointer is captured by value, because this lambda may run after AddToStartup has
        // returned. The loader takes its std::function by value too, so the routine doesn't depend
        // on the reference to done.
        Startup::AddWaiting(step, message, [load](const Startup::Done& done) { Routines::Start(load(done)); });
    };
    add(Step::Monsters, "", DatabaseMonsters::Initialize);
    Startup::Add(Step::Monsters, "", [] {
        // The size is read when this function runs; formatted outside the lambda, the message
        // would hold the count at registration.
        Startup::PingStopwatch(fmt::format("DatabaseMonsters : {} monsters loaded", DatabaseMonsters::data.size()));
    });
    // SpecialLocations, which the distribution fills, keeps pointers to species records, so the
    // monsters have to be there first.
    add(Step::Distribution, "DatabaseDistribution", DatabaseDistribution::Initialize);
    add(Step::Tamers, "DatabaseTamers", DatabaseTamers::Initialize);
}
