#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "game/data/DatabaseItems.h"

class SaveData;

// What the player gets for having owned so many species.
class DatabaseRewardsCollection {
  public:
    struct Reward {
        int32_t switchID = 0;  // on once it was claimed
        int32_t requiredOwnedMonsters = 0;
        int32_t coins = 0;
        int32_t silverBoxesToReceive = 0;
        int32_t goldenBoxesToReceive = 0;
        int32_t cosmicBoxesToReceive = 0;
        bool isChoiceBetweenCosmicDurezAndCosmicProtozurov = false;
        std::vector<std::pair<const DatabaseItems::Entry*, int32_t>> items;
        std::pair<std::string, int32_t> localization;  // file and line of its title

        bool IsRedeemed(const SaveData* save) const;
        bool CanRedeem(const SaveData* save) const;
        // False, and nothing happens, when it can't be claimed.
        bool ExecuteRedemption(SaveData* save) const;
        bool ShouldOpenLumoBoxesAfterRedemption() const;
    };
    static const std::vector<Reward>& rewards;
    static inline int32_t knownTotalLumoran = 0;  // what the last one asks for

    static void Initialize();
};
