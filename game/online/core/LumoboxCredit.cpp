/*
 * Credits bought boxes in two passes: the first draws a reward and creates a unit for each box,
 * the second gives the units to the save. The checks that can refuse the purchase all come before
 * the first unit is given, so no failure leaves it half credited.
 */
#include "game/online/core/LumoboxCredit.h"

#include "engine/core/Log.h"
#include "game/save/UnitGift.h"

bool LumoboxCredit::CreditLumoboxPurchase(SaveData* recipientData, const std::vector<Algorithms::LumoboxType>& types) {
    if (recipientData == nullptr) {
        Log::Error("[ServiceMobile] LumoBox Credit has no recipient data!");
        return false;
    }
    SpeciesSet drawn;
    std::vector<std::pair<LumoboxOpening, UnitPtr>> boxes;
    for (const Algorithms::LumoboxType type : types) {
        // The draw also gets the species that earlier boxes of this purchase have yielded.
        const auto reward = Algorithms::ComputeLumoboxReward(type, recipientData, true, &drawn);
        if (!reward || reward->monster == nullptr) {
            Log::Error("[ServiceMobile] LumoBox Credit has null Reward or null Reward Monster.");
            return false;
        }
        boxes.emplace_back(LumoboxOpening{type, *reward},
                           Unit::Create(reward->monster->name, reward->level, reward->cosmic, recipientData));
        drawn.insert(reward->monster);
    }
    if (boxes.empty()) {
        Log::Error("[ServiceMobile] LumoBox Credit has empty entry queue!");
        return false;
    }
    for (auto& [opening, unit] : boxes) {
        recipientData->ReportCapturedLumoran(opening.reward.monster);
        // Only `Give` tells where the unit has gone, so the opening is queued after it.
        opening.joinsParty = UnitGift::Give(*recipientData, unit) == UnitGift::Home::Party;
        if (recipientData->temp_isAcceptingLumoBoxOpeningAnimationEnqueues)
            recipientData->temp_queuedLumoboxOpenings.push(opening);
    }
    return true;
}
