/*
 * Turns a box into a creature and its level. ComputeLumoboxReward makes sure the kind has odds,
 * then lets a Draw settle the rarity first and a species of that rarity second. Free boxes take
 * both numbers from the device's seed and a nonce kept in the save; the others take them from the
 * secure generator. Gold and cosmic boxes with a recipient also steer away from species that are
 * already owned.
 */
#include <algorithm>
#include <numeric>
#include <span>

#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "engine/core/Random.h"
#include "game/save/Algorithms.h"
#include "game/save/FreeBoxSeeds.h"
#include "game/save/SaveData.h"

namespace {

using Type = Algorithms::LumoboxType;
using List = DatabaseMonsters::List;

struct Odds {
    int32_t rarity;
    double weight;
};
constexpr Odds _oddsSilver[] = {{1, 40}, {2, 30}, {3, 10}, {4, 9}, {5, 6}, {6, 4.6}, {7, 0.4}};
constexpr Odds _oddsGold[] = {{3, 40}, {4, 30}, {5, 20}, {6, 9.3}, {7, 0.7}};
// Shares the silver table, so a change to those weights changes cosmic boxes too. Unlike silver
// ones, cosmic boxes avoid owned species.
constexpr auto& _oddsCosmic = _oddsSilver;

// Empty for an unknown kind.
std::span<const Odds> OddsOf(Type type) {
    if (type == Type::GOLD) return _oddsGold;
    if (type == Type::SILVER) return _oddsSilver;
    if (type == Type::COSMIC) return _oddsCosmic;
    return {};
}

// From 0 to just below 1, and nobody can foresee it.
double SecureFraction() {
    uint64_t value = 0;
    Random::Secure({reinterpret_cast<uint8_t*>(&value), sizeof value});
    // Dropping 11 bits leaves 53, as many as a double holds exactly, so the largest result is 1 -
    // 2^-53 and can't round up to 1.
    return static_cast<double>(value >> 11) * 0x1p-53;
}

// A free box holds the same creature whenever it is opened on a device: each draw follows from the device's seed and
// its own number alone.
int32_t NumberedDraw(int32_t seed, int32_t number, int32_t end) {
    // The sum is formed unsigned because it is meant to wrap around; overflow in signed numbers
    // would be undefined.
    constexpr uint32_t Distance = 0x9e3779b9;
    return Random(static_cast<int32_t>(static_cast<uint32_t>(seed) + static_cast<uint32_t>(number) * Distance))
        .Int(0, end);
}

// One box on its way from the odds to a creature.
class Draw {
  public:
    Draw(Type type, SaveData* recipient, bool isPurchased, const SpeciesSet* additionalOwned)
        : type_(type), odds_(OddsOf(type)), isFree_(recipient != nullptr && !isPurchased) {
        if (isFree_) {
            seed_ = FreeBoxSeeds::GetFreeLumoBoxRNGSeed(type);
            // Read before it is counted up: this box keeps the old nonce, and the next free one of
            // its kind gets another. The nonce is spent even when no species is found later.
            nonce_ = recipient->GetFreeLumoBoxRNGNonce(type);
            recipient->IncreaseFreeLumoBoxRNGNonce(type);
            Log::Info("[ALGORITHMS] ODDS TABLE: Free LumoBox ({}) with seed {} and nonce {}", static_cast<int>(type),
                      seed_, nonce_);
        }
        // Without a recipient, or for silver, avoided_ stays empty and additionalOwned plays no
        // part.
        if (recipient == nullptr || type == Type::SILVER) return;
        avoided_ = recipient->ComputeCurrentlyOwnedLumoran(type == Type::COSMIC);
        if (additionalOwned) avoided_.insert(additionalOwned->begin(), additionalOwned->end());
    }

    const DatabaseMonsters::Entry* Species() {
        const double all = std::accumulate(odds_.begin(), odds_.end(), 0.0,
                                           [](double sum, const Odds& odds) { return sum + odds.weight; });
        // A free box with nonce n owns the numbers 2n and 2n + 1, for rarity and species: nonce 3
        // uses 6 and 7, nonce 4 uses 8 and 9, so no draw is shared.
        const double odd = isFree_ ? NumberedDraw(seed_, 2 * nonce_, Numbers::Truncate(all)) : SecureFraction() * all;
        const int32_t rarity = RarityAt(odd);
        const List pool = FindPool(rarity);
        // The index counts through the pool in the order of the database. Reordering or adding
        // species therefore changes what a given seed and nonce lead to.
        if (!pool.empty()) return pool[DrawIndex(static_cast<int32_t>(pool.size()))];
        Log::Error("[ALGORITHMS] Could not produce LumoBox reward for rarity index {} at odd {} from 0 to {}!", rarity,
                   odd, all);
        return nullptr;
    }

  private:
    int32_t RarityAt(double odd) const {
        double sum = 0;
        for (const Odds& odds : odds_) {
            // Weights are added up until they reach the draw. For gold, 85 passes 40 and 70 and
            // stops at 90, which is rarity 5; exactly 70 still gives rarity 4.
            if ((sum += odds.weight) >= odd) return odds.rarity;
        }
        return odds_.back().rarity;
    }

    int32_t DrawIndex(int32_t count) const {
        if (!isFree_) return Algorithms::GenerateSecureRandomInteger(count);
        Log::Info("[ALGORITHMS] SELECTION: Free LumoBox ({}) with seed {} and nonce {}", static_cast<int>(type_), seed_,
                  nonce_ + 1);
        return NumberedDraw(seed_, 2 * nonce_ + 1, count);
    }

    // New ones of the drawn rarity. When the player has them all, new ones of the first rarity that still has some; and
    // when there is nothing new at all, anyone of the drawn rarity.
    List FindPool(int32_t drawnRarity) const {
        std::vector<int32_t> left;
        for (const Odds& odds : odds_) left.push_back(odds.rarity);
        int32_t rarity = drawnRarity;
        List pool = OfRarity(rarity, true);
        while (pool.empty()) {
            // Each round strikes one rarity off, so the loop ends. A gold draw of 5 with nothing
            // new leaves 3, 4, 6 and 7, and goes on with 3.
            std::erase(left, rarity);
            if (left.empty()) {
                Log::Info(
                    "Player already owns every monster in the rarity index {} and there are no fallback indices left! "
                    "Will use original index {} pool.",
                    rarity, drawnRarity);
                return OfRarity(drawnRarity, false);
            }
            Log::Info("Player already owns every monster in the rarity index {}. Falling back to index {}.", rarity,
                      left.front());
            rarity = left.front();
            pool = OfRarity(rarity, true);
        }
        return pool;
    }

    List OfRarity(int32_t rarity, bool onlyNew) const {
        List pool;
        std::ranges::copy_if(DatabaseMonsters::data, std::back_inserter(pool), [&](const auto* species) {
            return species->rarityIndex == rarity && !(onlyNew && avoided_.contains(species));
        });
        return pool;
    }

    Type type_;
    std::span<const Odds> odds_;
    bool isFree_;
    int32_t seed_ = 0;
    int32_t nonce_ = 0;
    SpeciesSet avoided_;
};

// As strong as the party, but no weakling and not above the cap.
int32_t RewardLevel(const SaveData* game) {
    constexpr int32_t LowestLevel = 5;
    // The lower bound is applied last and wins over the cap. Average 30 with cap 20 gives 20,
    // average 3 gives 5.
    return game ? std::max(std::min(game->GetAverageLevelInParty(), game->GetLevelCap()), LowestLevel) : LowestLevel;
}

}  // namespace

std::optional<Algorithms::LumoboxReward> Algorithms::ComputeLumoboxReward(LumoboxType type, SaveData* recipient,
                                                                          bool isPurchasedBox,
                                                                          const SpeciesSet* additionalOwned) {
    // Has to come before the Draw: its constructor would spend a nonce, and RarityAt needs at
    // least one row of odds.
    if (OddsOf(type).empty()) {
        Log::Error("[ALGORITHMS] No LumoBox odds table for box type: {}!", static_cast<int>(type));
        return std::nullopt;
    }
    const DatabaseMonsters::Entry* species = Draw(type, recipient, isPurchasedBox, additionalOwned).Species();
    if (species == nullptr) return std::nullopt;
    return LumoboxReward{species, RewardLevel(recipient ? recipient : PlayedGame()), type == LumoboxType::COSMIC};
}

int32_t Algorithms::GenerateSecureRandomInteger(int32_t end) {
    uint8_t bytes[4];
    Random::Secure(bytes);
    // Two bytes make a value from 0 to 65535, never negative, so the remainder lies from 0 to end
    // - 1. With 272 and an end of 100 that is 72.
    const int32_t value = bytes[0] | bytes[1] << 8;
    return end > 0 ? value % end : value;
}
