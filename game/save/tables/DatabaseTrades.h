#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "game/core/Table.h"
#include "game/data/DatabaseItems.h"
#include "game/data/DatabaseMonsters.h"

class SaveData;
class Unit;

// What people swap with the player. Both sides of a trade are lists of offers.
class DatabaseTrades {
  public:
    class Entry {
      public:
        // One thing that changes hands.
        class Offer {
          public:
            virtual ~Offer() = default;
            virtual bool DoesPlayerFulfill(const SaveData& save) const = 0;
            virtual void TakeFromPlayer(SaveData& save) const = 0;
            virtual void GiveToPlayer(SaveData& save) const = 0;
            virtual std::string GetTitle() const = 0;
            virtual int32_t GetAmountOffered() const = 0;
        };
        class OfferCoins;
        class OfferDiamonds;
        class OfferItem;
        class OfferMonster;
        using Offers = std::vector<std::unique_ptr<const Offer>>;

        std::string id;
        Offers playerOffers;
        Offers npcOffers;
        bool hasUnreadableOffers = false;  // left out of the lists, so the trade must not be made
        std::string npcBody;
        std::string npcDirection = "down";
        bool npcCyclicAnimation = false;
        bool autoTriggerTraderSwitch = false;  // the number in the id is a switch, turned on by the trade
    };
    static const Table<std::string, Entry>& data;

    static void Initialize();
    static const Entry* GetEntry(std::string_view tradeID);  // capitals don't matter
};
