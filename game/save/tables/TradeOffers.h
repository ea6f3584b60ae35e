#pragma once

#include "game/save/tables/DatabaseTrades.h"

// The four kinds of things that change hands in a trade.

class DatabaseTrades::Entry::OfferCoins : public Offer {
  public:
    explicit OfferCoins(int32_t amount) : amountOffered(amount) {}
    int32_t amountOffered;

    bool DoesPlayerFulfill(const SaveData& save) const override;
    void TakeFromPlayer(SaveData& save) const override;
    void GiveToPlayer(SaveData& save) const override;
    std::string GetTitle() const override;
    int32_t GetAmountOffered() const override { return amountOffered; }
};

class DatabaseTrades::Entry::OfferDiamonds : public Offer {
  public:
    explicit OfferDiamonds(int32_t amount) : amountOffered(amount) {}
    int32_t amountOffered;

    bool DoesPlayerFulfill(const SaveData& save) const override;
    void TakeFromPlayer(SaveData& save) const override;
    void GiveToPlayer(SaveData& save) const override;
    std::string GetTitle() const override;
    int32_t GetAmountOffered() const override { return amountOffered; }
};

class DatabaseTrades::Entry::OfferItem : public Offer {
  public:
    OfferItem(const DatabaseItems::Entry& item, int32_t amount) : itemInfo(&item), amountOffered(amount) {}
    const DatabaseItems::Entry* itemInfo;
    int32_t amountOffered;

    bool DoesPlayerFulfill(const SaveData& save) const override;
    void TakeFromPlayer(SaveData& save) const override;
    void GiveToPlayer(SaveData& save) const override;
    std::string GetTitle() const override;
    int32_t GetAmountOffered() const override { return amountOffered; }
};

class DatabaseTrades::Entry::OfferMonster : public Offer {
  public:
    OfferMonster(const DatabaseMonsters::Entry* species, int32_t level) : monsterInfo(species), levelOffered(level) {}
    const DatabaseMonsters::Entry* monsterInfo;  // none for an unknown species: nobody can fulfil that
    int32_t levelOffered;                        // the least that is asked, or what is given

    bool DoesPlayerFulfill(const SaveData& save) const override;
    void TakeFromPlayer(SaveData& save) const override;
    void GiveToPlayer(SaveData& save) const override;
    std::string GetTitle() const override;
    int32_t GetAmountOffered() const override { return 1; }
    // The same for what is asked of the player, with whoever will do as well: "Pippo / Grubbo (Lv. 7)".
    std::string GetWish(const SaveData& save) const;
    // "Pippo (Lv. 7)"
    static std::string WithLevel(std::string_view name, int32_t level);
    // The weakest one of the party that will do. Nobody takes somebody who has fallen for good.
    std::shared_ptr<Unit> FindUnitToOfferFromPlayerParty(const std::vector<std::shared_ptr<Unit>>& party,
                                                         const SaveData& save) const;
};
