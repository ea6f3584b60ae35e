/*
 * Gathers requests for achievement checks as flags and answers them together from the frame
 * update. A request restarts the timer: with requests at 0, 0.5 and 0.9 seconds, the look comes at
 * about 1.9.
 */
#include "game/foundation/ManagerAchievements.h"

#include "engine/core/Time.h"
#include "game/save/SaveData.h"

Ref<ManagerAchievements> ManagerAchievements::instance;

void ManagerAchievements::Created() {
    // While the first one is there, a later one does not replace it, and its Update does nothing.
    if (instance) return;
    instance = this;
    Owner().Keep();
}

void ManagerAchievements::Want(bool ManagerAchievements::*what) {
    if (!instance) return;
    instance->timer_ = 0;
    instance.Get()->*what = true;
}

void ManagerAchievements::Update() {
    if (instance != this) return;
    timer_ += Time::Delta();
    if (timer_ < 1) return;
    timer_ = 0;
    // Without a game the flags stay set, so the requests wait until there is one.
    if (SaveData::current == nullptr) return;
    Achievements& achievements = SaveData::current->achievements;
    if (wantToCheckMonsters_) achievements.CheckForAchievementsRelatedToMonsters();
    if (wantToCheckSwitches_) achievements.CheckForAchievementsRelatedToEvents();
    if (wantToCheckVariables_) achievements.CheckForAchievementsRelatedToVariables();
    wantToCheckSwitches_ = wantToCheckVariables_ = wantToCheckMonsters_ = false;
    achievements.FlushUnlockQueue();
}
