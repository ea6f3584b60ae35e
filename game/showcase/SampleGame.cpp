/*
 * Builds a full game state from fixed values and puts it into SaveData::current. Begin makes a new
 * save; FillStorage works on the current one, so it needs Begin or another game before it. Both
 * read the game's tables, which have to be loaded by then.
 */
#include "game/showcase/SampleGame.h"

#include <algorithm>

#include "game/save/SaveData.h"

namespace {

// A species, its level, and how it fares.
struct Companion {
    const char* species;
    int32_t level;
    // A share of the creature's own maximum: 1 is unhurt, 0 has fallen.
    float health;
    bool isCosmic;
    const char* illness;
};
constexpr Companion Companions[] = {
    {"zirezu", 34, 1, false, ""},  {"zebraze", 31, 0.45f, true, "burn"},   {"wolvarn", 28, 0.2f, false, ""},
    {"woolloom", 7, 0, false, ""}, {"wormwatt", 52, 0.8f, false, "sleep"},
};
constexpr int32_t PlentyOf = 12;

UnitPtr Make(const Companion& companion) {
    const UnitPtr unit = Unit::Create(companion.species, companion.level, companion.isCosmic);
    const DatabaseSkills::List skills = unit->GetData()->GetAllPossibleSkills(companion.level, nullptr);
    // The list is refilled from the start of the possible skills at this level, up to the most a
    // creature can have.
    unit->skills.clear();
    for (size_t i = 0; i < skills.size() && i < Unit::MostSkills; ++i) unit->skills.push_back(skills[i]->id);
    // Cut down to a whole number, so 0.45 of 101 HP gives 45.
    unit->hp = static_cast<int32_t>(static_cast<float>(unit->GetMaxHP()) * companion.health);
    unit->exp = unit->nextEXP / 3;
    if (companion.illness[0] != 0) {
        unit->battleStatus.ApplyEffect(std::make_shared<BattleStatus::Effect>(companion.illness, -1));
    }
    return unit;
}

void GiveCores(Unit& unit) {
    const DatabaseItems::List cores = DatabaseItems::GetEntriesForCategory("core");
    for (int32_t slot = 0; slot < 3 && slot < static_cast<int32_t>(cores.size()); ++slot) {
        // Spreads the choice over the whole category instead of taking neighbours: of 10 cores,
        // slots 0, 1 and 2 get those at 0, 3 and 6.
        unit.EquipCore(cores[static_cast<size_t>(slot) * cores.size() / 3], slot);
    }
}

}  // namespace

void SampleGame::Begin() {
    auto save = std::make_shared<SaveData>(1);
    // Set before any creature is made, so this save is already the current one while the party is
    // put together.
    SaveData::current = save;
    save->playerName = "Ada";
    save->wallet.coins = 12480;
    save->playtimeSeconds = 38'000;
    for (const Companion& companion : Companions) save->party.units.push_back(Make(companion));
    GiveCores(*save->party.units.front());
    for (const auto& [id, item] : DatabaseItems::data) save->inventory.AddItem(id, PlentyOf);
    for (const DatabaseMonsters::Entry* species : DatabaseMonsters::data) {
        // The remainder gives all three states in the records: 0 stays unseen, 1 is seen and
        // captured, 2 is only seen. Number 7 is captured, 8 seen, 9 unknown.
        if (species->uniqueID % 3 != 0) save->ReportSeenLumoran(species);
        if (species->uniqueID % 3 == 1) save->ReportCapturedLumoran(species);
    }
    auto& places = save->storage.boxes.front()->units;
    // Only every second place is filled, which leaves gaps in the box. Places 0 to 8 take the five
    // companions in order, and place 10 starts over with the first.
    for (size_t i = 0; i < places.size(); i += 2) places[i] = Make(Companions[i / 2 % std::size(Companions)]);
    save->SetSwitches(true, {1, 6, 41, 74, 103});
}

void SampleGame::FillStorage(int count) {
    SaveData& save = *SaveData::current;
    // Empties every box first, so the creatures of an earlier call don't stay among the new ones.
    for (const StorageSystem::BoxPtr& box : save.storage.boxes) std::ranges::fill(box->units, nullptr);
    const DatabaseMonsters::List& species = DatabaseMonsters::data;
    for (int i = 0; i < count; ++i) {
        // The product is reduced before 1 is added, which keeps levels from 1 to the cap. With a
        // cap of 100, for example, they would run 1, 38, 75, 12.
        const int32_t level = 1 + i * 37 % SaveData::UsualLevelCap;  // in no order
        // Starts over when there are more creatures than species; with fewer, only the first
        // species of the table appear.
        const std::string& name = species[static_cast<size_t>(i) % species.size()]->name;
        save.storage.DepositAnywhere(Unit::Create(name, level, false), true);
    }
}
