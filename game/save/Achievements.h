#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <set>
#include <string>
#include <string_view>

#include "game/save/PartOfGame.h"

class BinaryReader;
class BinaryWriter;

// The player's achievements: counters that some of them need, those whose condition was met just now, and those that
// are recorded. All conditions are about the game to which they belong.
class Achievements : public PartOfGame {
  public:
    Achievements() = default;
    explicit Achievements(BinaryReader& reader);
    void ToBinary(BinaryWriter& writer) const;

    std::map<std::string, int32_t, std::less<>> variables;
    std::set<int32_t> recordedTrophyUnlocks;
    std::map<int32_t, bool> unlockQueueMap;  // forced or not

    auto& GetVariables() { return variables; }
    int32_t GetVariable(std::string_view name) const;
    int32_t IncrementVariable(std::string_view name, int32_t increment);  // returns the new value
    const std::set<int32_t>& GetRecordedUnlocks() const { return recordedTrophyUnlocks; }
    bool IsAchievementRecorded(int32_t id) const;
    bool NeedToCheck(int32_t id) const { return !IsAchievementRecorded(id); }
    bool GetSwitch(int32_t id) const;

    // The queue is taken in by the next flush.
    void QueueUnlock(int32_t id, bool forced);
    void QueueUnlockIfCoditionIsMet(int32_t id, bool condition, bool forced);
    void FlushUnlockQueue();

    void CheckForAllAchievements();
    void CheckForAchievementsRelatedToEvents();
    void CheckForAchievementsRelatedToBeatingTeamers();
    void CheckForAchievementsRelatedToMonsters();
    void CheckForAchievementsRelatedToVariables();

    // Recorded in the custom game mode only.
    void ExecuteAchievementUnlock(int32_t id, bool forced);
    void ExecuteAchievementLock(int32_t) {}
    void RecordAchievementIDAsUnlocked(int32_t id);
};
