#include "DistributionMachine.h"

#include <map>

#include "Algorithms.h"
#include "Configuration.h"
#include "Random.h"
#include "SaveData.h"
#include "Time.h"

namespace {

constexpr int32_t FirstBlock = 1, LastBlock = 8;
constexpr int MostTries = 10;
constexpr float ShortestStay = 3, LongestStay = 7;

}  // namespace

void DistributionMachine::Reset(std::span<const Ref<Grass>> grasses) {
    blocks_.clear();
    std::map<int32_t, size_t> known;
    for (const Ref<Grass>& grass : grasses) {
        if (grass->blockID < FirstBlock || grass->blockID > LastBlock) continue;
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
    timer_ = Random::Rules().Float(ShortestStay, LongestStay);
}

void DistributionMachine::ClearAllEncounters() {
    for (const auto& block : blocks_) {
        for (const Ref<Grass>& grass : block) {
            if (!grass->IsAtRest()) grass->RemoveWildEncounter();
        }
    }
}

void DistributionMachine::AssignEncountersRandomly() {
    ResetTimer();
    ClearAllEncounters();
    if (Configuration::DEBUG_POSTPROCESSING_MODE) return;
    const SaveData& save = *SaveData::current;
    for (const auto& block : blocks_) {
        for (int attempt = 0; attempt < MostTries; ++attempt) {
            Grass& grass = *block[Random::Rules().Int(0, static_cast<int32_t>(block.size()))];
            const auto* species = Algorithms::ComputeWildEncounter(save, grass.blockID, true);
            if (species != nullptr && grass.AssignWildEncounter(species->name)) break;
        }
    }
}
