#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "game/core/Table.h"
#include "game/data/SwitchGate.h"

class SaveData;

// Every quest. A quest keeps nothing: how far it has come is read from the switches of a save.
class DatabaseQuests {
  public:
    class Entry {
      public:
        struct Objective : SwitchGate {
            const Entry* questData = nullptr;
            int32_t lineNumber = 0;

            std::string GetLocalizedText() const;
        };
        struct Reward {
            std::string key;  // "coins", "diamonds", "tokens" or an item
            int32_t amount = 0;

            void GiveToPlayer(SaveData& save) const;
            bool IsMoney() const;
            std::string GetLocalizedTitle() const;
        };

        int32_t questID = 0;
        std::string fileReference;  // of its texts
        std::vector<Objective> objectives;
        std::vector<Reward> rewards;
        int32_t reputation = 0;
        std::string body;
        std::string direction = "down";
        bool cyclic = false;

        std::string GetLocalizedTitle() const;
        std::string GetLocalizedSummary() const;
        std::string GetCodeText() const;  // its number as players see it

        // The last one whose switches hold; none before the quest has begun.
        const Objective* GetCurrentObjective(const SaveData& save) const;
        bool HasBegun(const SaveData& save) const { return GetCurrentObjective(save) != nullptr; }
        bool IsCompleted(const SaveData& save) const;
        void GiveRewardsToPlayer(SaveData& save) const;
    };
    static const Table<int32_t, Entry>& data;

    static void Initialize();

    static const Entry* GetEntry(int32_t questID);
    static bool Exists(int32_t questID);
    static const Table<int32_t, Entry>& GetAllEntries() { return data; }
    static std::vector<int32_t> GetIDs();

    // How the table is filled. None when there is such a quest already.
    static Entry* CreateQuest(int32_t questID, std::string_view fileReference);
    static void AddObjective(int32_t questID, const Entry& quest, int32_t lineNumber, SwitchGate gate);
    static void AddReward(int32_t questID, std::string_view key, int32_t amount);
};
