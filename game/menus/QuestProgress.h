#pragma once

#include "game/save/SaveData.h"
#include "game/save/tables/DatabaseQuests.h"

// How far a quest has come in the current game, in the order in which journals list them.
enum class QuestProgress { InProgress, Completed, NotBegun };

inline QuestProgress ProgressOf(const DatabaseQuests::Entry* quest) {
    if (!quest->HasBegun(*SaveData::current)) return QuestProgress::NotBegun;
    return quest->IsCompleted(*SaveData::current) ? QuestProgress::Completed : QuestProgress::InProgress;
}
