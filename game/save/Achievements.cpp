/*
 * Turns the state of a save into achievement ids and keeps those that are recorded. The checks
 * compare switches, tamers, creatures and counters with their goals and only put ids on a queue;
 * nothing is recorded until FlushUnlockQueue empties it through ExecuteAchievementUnlock. Most
 * conditions are read from the game this object belongs to, while the counters are its own.
 * Counters and recorded ids are saved, the queue is not, so what was still waiting has to be found
 * again by a later check.
 */
#include "game/save/Achievements.h"

#include <algorithm>
#include <array>

#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "game/core/BinaryReader.h"
#include "game/core/BinaryWriter.h"
#include "game/save/AchievementChecks.h"
#include "game/save/Amounts.h"
#include "game/save/SaveData.h"
#include "game/save/tables/DatabaseQuests.h"
#include "game/save/tables/DatabaseTamers.h"
#include "game/save/tables/DatabaseWarpstones.h"

namespace {

// The story switch of each achievement, from 1 on.
constexpr std::array<int32_t, 29> Milestones = {6,  12,  22,  77,  150, 318, 31,  56,  130, 190,
                                                75, 104, 144, 172, 196, 148, 174, 324, 351, 332,
                                                74, 103, 151, 166, 287, 218, 298, 325, 332};

// Counters and what they have to reach.
struct Counter {
    int32_t achievement;
    std::string_view name;
    int32_t goal;
};
// The names have to match those given to IncrementVariable letter for letter, because GetVariable
// reads an unknown name as 0 and the goal would then never be reached.
constexpr Counter Counters[] = {
    {34, "total_coins_accumulated", 100'000}, {38, "total_boulders_broken", 500}, {42, "total_meals_tossed", 100},
    {44, "total_shards_sold", 200},           {47, "total_coins_spent", 50'000},
};

// How many species one has to have owned.
constexpr std::pair<int32_t, size_t> Collections[] = {{49, 30}, {50, 60}, {51, 90}, {52, 150}};

// There is nothing to achieve in an empty list.
template <class List, class Test>
bool AreAll(const List& list, Test test) {
    // std::all_of is true for an empty range, so without the first test a table with no rows would
    // count as completed.
    return std::begin(list) != std::end(list) && std::all_of(std::begin(list), std::end(list), test);
}

bool HasOwnedAll(const SaveData& game, const DatabaseMonsters::List& group) {
    return AreAll(group, [&game](const auto* species) { return game.HasEverOwnedLumoran(species); });
}

bool IsWearingCoresEverywhere(const UnitPtr& unit) {
    // An empty place in the party counts as not wearing cores instead of being skipped.
    return unit != nullptr && unit->cores.size() >= Unit::MostCores;
}

}  // namespace

Achievements::Achievements(BinaryReader& reader) {
    const int32_t countOfVariables = reader.Count();
    for (int32_t i = 0; i < countOfVariables; ++i) {
        const std::string name = reader.Text();
        const int32_t value = reader.Int();
        // A bad row is reported and loading goes on. Of two rows with the same name the first one
        // stays, since emplace doesn't overwrite.
        if (name.empty() || !variables.emplace(name, value).second) {
            Log::Warning("Error deserializing Achievements: invalid or duplicate variable name: {}", name);
        }
    }
    const int32_t countOfUnlocks = reader.Count(sizeof(int32_t));
    for (int32_t i = 0; i < countOfUnlocks; ++i) {
        const int32_t id = reader.Int();
        if (!recordedTrophyUnlocks.insert(id).second) {
            Log::Warning("Error deserializing Achievements: duplicate recorded ID: {}", id);
        }
    }
    Log::Info("[ACHIEVEMENTS] Deserialized {} variables and {} records.", variables.size(),
              recordedTrophyUnlocks.size());
}

void Achievements::ToBinary(BinaryWriter& writer) const {
    // The count has to equal the number of rows written below, or the reader would take the
    // following data for variables. With three entries, one of them under the empty name, it is 2.
    writer.Count(variables.size() - variables.count(""));
    for (const auto& [name, value] : variables) {
        if (name.empty()) continue;
        writer.Text(name);
        writer.Int(value);
    }
    // The set is sorted, so everything from here on is 0 or more and negative ids are left out.
    // From {-2, 0, 5} come the count 2, then 0 and 5.
    const auto first = recordedTrophyUnlocks.lower_bound(0);
    writer.Count(std::distance(first, recordedTrophyUnlocks.end()));
    std::for_each(first, recordedTrophyUnlocks.end(), [&writer](int32_t id) { writer.Int(id); });
}

int32_t Achievements::GetVariable(std::string_view name) const {
    // Looking up with find keeps a query from adding a row, which operator[] would do.
    const auto found = variables.find(name);
    return found == variables.end() ? 0 : found->second;
}

int32_t Achievements::IncrementVariable(std::string_view name, int32_t increment) {
    if (name.empty()) {
        Log::Error("[ACHIEVEMENTS] Invalid variable name for increment: {} by amount: {}", name, increment);
        return 0;
    }
    // A new name starts at 0. The sum stops at the limits of int32_t: 2147483600 plus 100 gives
    // 2147483647, not a negative number.
    int32_t& value = variables[std::string(name)];
    value = Amounts::Add(value, increment);
    AchievementChecks::link->wantToCheckVariables();
    return value;
}

bool Achievements::GetSwitch(int32_t id) const {
    return game_ && game_->GetSwitch(id);
}

void Achievements::QueueUnlock(int32_t id, bool forced) {
    // There is one entry for each id, and once forced it stays so: queued as false, true and false
    // again, it ends as true.
    bool& isForced = unlockQueueMap[id];
    isForced = isForced || forced;
}

void Achievements::QueueUnlockIfCoditionIsMet(int32_t id, bool condition, bool forced) {
    if (condition) QueueUnlock(id, forced);
}

void Achievements::FlushUnlockQueue() {
    // The queue is emptied before the loop runs over its old content, so anything queued meanwhile
    // waits for the next flush and doesn't disturb the iteration.
    for (const auto& [id, isForced] : std::exchange(unlockQueueMap, {})) {
        // Ids are gone from the queue even when nothing gets recorded. Those whose condition still
        // holds return with the next check.
        if (isForced || NeedToCheck(id)) ExecuteAchievementUnlock(id, true);
    }
}

void Achievements::CheckForAllAchievements() {
    CheckForAchievementsRelatedToEvents();
    CheckForAchievementsRelatedToBeatingTeamers();
    CheckForAchievementsRelatedToMonsters();
    CheckForAchievementsRelatedToVariables();
}

void Achievements::CheckForAchievementsRelatedToEvents() {
    if (game_ == nullptr) return;
    for (size_t i = 0; i < Milestones.size(); ++i) {
        // The place in the list decides the id: switch 6 at index 0 belongs to achievement 1,
        // switch 332 at index 28 to achievement 29. Inserting a number in the middle would shift
        // all ids after it.
        QueueUnlockIfCoditionIsMet(static_cast<int32_t>(i) + 1, GetSwitch(Milestones[i]), false);
    }
    QueueUnlockIfCoditionIsMet(33, GetSwitch(575) && GetSwitch(629), false);
    QueueUnlockIfCoditionIsMet(
        35,
        AreAll(std::array{605, 606, 607, 608, 609, 610, 611, 612, 613}, [this](int32_t id) { return GetSwitch(id); }),
        false);

    // These dereference the game without asking, which the early return at the top allows.
    const auto isOpen = [this](const auto& row) { return row.second.IsUnlocked(*game_); };
    const auto isDone = [this](const auto& row) { return row.second.IsCompleted(*game_); };
    QueueUnlockIfCoditionIsMet(43, AreAll(DatabaseWarpstones::data, isOpen), false);
    QueueUnlockIfCoditionIsMet(45, AreAll(DatabaseQuests::data, isDone), false);
}

void Achievements::CheckForAchievementsRelatedToBeatingTeamers() {
    if (game_ == nullptr) return;
    // Thieves and this one are met only once, and count as if beaten again and again.
    constexpr int32_t SwitchOfTheUnrepeatable = 777;
    constexpr int32_t ManyTamers = 12;
    const auto tamers = DatabaseTamers::GetAllCommonTamers(true);
    // For `times` = 2 a thief still needs one defeat, while an ordinary tamer needs two.
    const auto countBeaten = [this, &tamers](int32_t times) {
        return std::ranges::count_if(tamers, [this, times](const DatabaseTamers::Entry* tamer) {
            return tamer->switchID == SwitchOfTheUnrepeatable ||
                   game_->beatenTamers.CheckDefeats(*tamer) >= (tamer->IsThief() ? 1 : times);
        });
    };
    // Signed, like the result of count_if. The tests for more than 0 below matter because with no
    // tamers 0 >= 0 would hold.
    const auto all = static_cast<std::ptrdiff_t>(tamers.size());
    QueueUnlockIfCoditionIsMet(30, countBeaten(1) >= ManyTamers, false);
    QueueUnlockIfCoditionIsMet(31, all > 0 && countBeaten(1) >= all, false);
    QueueUnlockIfCoditionIsMet(32, all > 0 && countBeaten(2) >= all, false);
}

void Achievements::CheckForAchievementsRelatedToMonsters() {
    if (game_ == nullptr) return;
    const std::vector<UnitPtr>& party = game_->party.units;
    const bool isPartyFull = party.size() >= Party::MostUnits;
    QueueUnlockIfCoditionIsMet(37, game_->GetHighestLevelInParty() >= SaveData::UsualLevelCap, false);
    // Both parts are needed: a party with free places doesn't qualify, even if each member wears
    // all its cores.
    QueueUnlockIfCoditionIsMet(40, isPartyFull && AreAll(party, IsWearingCoresEverywhere), false);
    QueueUnlockIfCoditionIsMet(48, isPartyFull, false);

    const size_t owned = game_->ownedMonsters.size();
    // The goals are tested independently, so 60 owned species queue both 49 and 50.
    for (const auto& [id, goal] : Collections) QueueUnlockIfCoditionIsMet(id, owned >= goal, false);
    const size_t species = DatabaseMonsters::data.size();
    // The goal grows with the species table. An empty table would otherwise be complete with
    // nothing owned.
    QueueUnlockIfCoditionIsMet(53, species > 0 && owned >= species, false);
    QueueUnlockIfCoditionIsMet(54, HasOwnedAll(*game_, DatabaseMonsters::specifiedModernTyrants), false);
    QueueUnlockIfCoditionIsMet(55, HasOwnedAll(*game_, DatabaseMonsters::specifiedPrimordialTyrants), false);
    QueueUnlockIfCoditionIsMet(56, HasOwnedAll(*game_, DatabaseMonsters::specifiedGreaterDrakes), false);
}

void Achievements::CheckForAchievementsRelatedToVariables() {
    // This works without a game, as the counters are kept here, but recording the result still
    // needs one.
    for (const Counter& counter : Counters) {
        QueueUnlockIfCoditionIsMet(counter.achievement, GetVariable(counter.name) >= counter.goal, false);
    }
}

void Achievements::ExecuteAchievementUnlock(int32_t id, bool forced) {
    // Forcing doesn't get past these conditions. An id that is already recorded ends here, so it
    // is logged only once.
    if (!game_ || !game_->custom.IsActive() || IsAchievementRecorded(id)) return;
    recordedTrophyUnlocks.insert(id);
    Log::Info("[ACHIEVEMENTS] Sent UNLOCK command for achievement ID {} (forced: {})", id, Numbers::ToText(forced));
}

void Achievements::RecordAchievementIDAsUnlocked(int32_t id) {
    // Unlike ExecuteAchievementUnlock, this records the id whatever the game mode is, and needs no
    // game.
    if (!recordedTrophyUnlocks.insert(id).second) return;
    Log::Info("[ACHIEVEMENTS] Concurrent achievement recorded for ID: {}", id);
}

bool Achievements::IsAchievementRecorded(int32_t id) const {
    return recordedTrophyUnlocks.contains(id);
}
