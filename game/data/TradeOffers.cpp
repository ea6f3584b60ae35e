/*
 * Carries out both sides of a trade for coins, diamonds, items and monsters. Whoever runs a trade
 * asks first whether the player can meet the offer; for coins, diamonds and items the taking
 * methods don't compare amounts again, so that order matters. Every payment or gift goes to the
 * present save, and without one nothing is taken or given.
 */
#include "TradeOffers.h"

#include "GameStrings.h"
#include "SaveData.h"
#include "Unit.h"
#include "UnitGift.h"

namespace {

using Entry = DatabaseTrades::Entry;

constexpr std::string_view Texts = "ui-patch-1/trade";
constexpr int CoinsLine = 9;
constexpr int DiamondsLine = 10;

// Turns the present save into a plain pointer, null when there is none, so that a method can test
// it and use it in one expression.
SaveData* Save() {
    return SaveData::current == nullptr ? nullptr : &*SaveData::current;
}

}  // namespace

bool Entry::OfferCoins::DoesPlayerFulfill() const {
    return Save() && Save()->wallet.coins >= amountOffered;
}

void Entry::OfferCoins::TakeFromPlayer() const {
    if (Save()) Save()->wallet.SpendCoins(amountOffered);
}

void Entry::OfferCoins::GiveToPlayer() const {
    if (Save()) Save()->wallet.ReceiveCoins(amountOffered, true);
}

std::string Entry::OfferCoins::GetTitle() const {
    return GameStrings::Get(Texts, CoinsLine);
}

bool Entry::OfferDiamonds::DoesPlayerFulfill() const {
    return Save() && Save()->wallet.diamonds >= amountOffered;
}

void Entry::OfferDiamonds::TakeFromPlayer() const {
    if (Save()) Save()->wallet.SpendDiamonds(amountOffered);
}

void Entry::OfferDiamonds::GiveToPlayer() const {
    if (Save()) Save()->wallet.ReceiveDiamonds(amountOffered);
}

std::string Entry::OfferDiamonds::GetTitle() const {
    return GameStrings::Get(Texts, DiamondsLine);
}

bool Entry::OfferItem::DoesPlayerFulfill() const {
    return Save() && Save()->inventory.GetQuantity(itemInfo->id) >= amountOffered;
}

void Entry::OfferItem::TakeFromPlayer() const {
    if (Save()) Save()->inventory.Consume(itemInfo->id, amountOffered);
}

void Entry::OfferItem::GiveToPlayer() const {
    if (Save()) Save()->inventory.AddItem(itemInfo->id, amountOffered);
}

std::string Entry::OfferItem::GetTitle() const {
    return itemInfo->GetLocalizedName();
}

// A unit that was found proves that there is a save, so the erase needs no test of its own. It
// compares pointers: only this unit leaves the party, even if another has the same species and
// level.
void Entry::OfferMonster::TakeFromPlayer() const {
    const std::shared_ptr<Unit> unit = FindUnitToOfferFromPlayerParty();
    if (unit == nullptr) return;
    unit->RemoveAllCores(true);
    std::erase(Save()->party.units, unit);
}

void Entry::OfferMonster::GiveToPlayer() const {
    if (!Save() || monsterInfo == nullptr) return;
    const std::shared_ptr<Unit> unit = Unit::Create(monsterInfo->name, levelOffered, false);
    UnitGift::Give(*Save(), unit);
    Save()->ReportCapturedLumoran(monsterInfo);
}

std::string Entry::OfferMonster::GetTitle() const {
    return monsterInfo == nullptr ? "???" : fmt::format("{} (Lv. {})", monsterInfo->name, levelOffered);
}

std::shared_ptr<Unit> Entry::OfferMonster::FindUnitToOfferFromPlayerParty() const {
    return Save() ? FindUnitToOffer(Save()->party.units) : nullptr;
}

// Picks the lowest level that still meets the offer, so the player keeps the stronger ones. With
// levelOffered 10 and wanted units of levels 8, 14, 12 and 12, the 8 is passed over, 14 is held
// first, the first 12 replaces it, and the second doesn't, as it isn't lower.
std::shared_ptr<Unit> Entry::OfferMonster::FindUnitToOffer(const std::vector<std::shared_ptr<Unit>>& party) const {
    std::shared_ptr<Unit> weakest;
    if (monsterInfo == nullptr) return weakest;
    for (const std::shared_ptr<Unit>& unit : party) {
        const bool isWanted = unit->GetData() == monsterInfo && unit->level >= levelOffered;
        if (isWanted && (weakest == nullptr || unit->level < weakest->level)) weakest = unit;
    }
    return weakest;
}
