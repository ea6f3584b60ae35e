/*
 * Sorts a map's grass tiles by block and, whenever its timer runs out, empties them and tries to
 * seat one encounter in each block. Reset has to come first, for it brings both the blocks and the
 * question whether somebody stands on a tile. The rolls are made with the machine's own dice, lent
 * to the rules for as long as a round lasts.
 */
#include "game/overworld/DistributionMachine.h"

#include <map>
#include <utility>

#include "engine/core/Time.h"
#include "game/core/Configuration.h"
#include "game/save/Algorithms.h"
#include "game/save/SaveData.h"

namespace {

constexpr int32_t FirstBlock = 1, LastBlock = 8;
constexpr int MostTries = 10;
constexpr float ShortestStay = 3, LongestStay = 7;

// While one stands, the rules roll these dice instead of their own.
class OtherDice {
  public:
    explicit OtherDice(Random& dice) : dice_(dice) { std::swap(dice_, Random::Rules()); }
    ~OtherDice() { std::swap(dice_, Random::Rules()); }
    OtherDice(const OtherDice&) = delete;
    OtherDice& operator=(const OtherDice&) = delete;

  private:
    Random& dice_;
};

}  // namespace

void DistributionMachine::Reset(std::span<const Ref<Grass>> grasses, Standing isSomebodyAt) {
    isSomebodyAt_ = std::move(isSomebodyAt);
    blocks_.clear();
    std::map<int32_t, size_t> known;
    for (const Ref<Grass>& grass : grasses) {
        if (grass->blockID < FirstBlock || grass->blockID > LastBlock) continue;
        // Blocks that arrive as 5, 2, 5 get the indices 0, 1, 0, so that blocks_ has no gaps
        // whatever the numbers are.
        const auto [block, isNew] = known.try_emplace(grass->blockID, blocks_.size());
        if (isNew) blocks_.emplace_back();
        blocks_[block->second].push_back(grass);
    }
    ResetTimer();
}

void DistributionMachine::Update() {
    if (blocks_.empty()) return;
    timer_ -= Time::Delta();
    if (timer_ <= 0) AssignEncountersRandomly();
}

void DistributionMachine::ResetTimer() {
    timer_ = dice_.Float(ShortestStay, LongestStay);
}

void DistributionMachine::ClearAllEncounters() {
    for (const auto& block : blocks_) {
        for (const Ref<Grass>& grass : block) {
            // A tile at rest is passed over. One that was only stepped on is not at rest, and
            // stands up again here.
            if (!grass->IsAtRest()) grass->RemoveWildEncounter();
        }
    }
}

void DistributionMachine::AssignEncountersRandomly() {
    ResetTimer();
    // The timer has to be rolled before this line. Once swapped, dice_ holds the rules' dice, and
    // a roll for the next stay would advance those. Every return below swaps them back.
    const OtherDice inUse(dice_);
    ClearAllEncounters();
    if (Configuration::DEBUG_POSTPROCESSING_MODE) return;
    const SaveData& save = *SaveData::current;
    for (const auto& block : blocks_) {
        // An occupied tile, a missing species and a refused one each use up a try. After ten the
        // block stays empty until the next round.
        for (int attempt = 0; attempt < MostTries; ++attempt) {
            Grass& grass = *block[Random::Rules().Int(0, static_cast<int32_t>(block.size()))];
            if (isSomebodyAt_(grass.x, grass.y)) continue;
            const auto* species = Algorithms::ComputeWildEncounter(save, grass.blockID, true);
            if (species != nullptr && grass.AssignWildEncounter(species->name)) break;
        }
    }
}
