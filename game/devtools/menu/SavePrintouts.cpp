/*
 * Turns parts of a save into short bracketed texts for a developer to read. Both encounter
 * functions run the game's own wild encounter computation once for each block. The one for weights
 * then reads the table that this computation shares with its callers, so the order of call and
 * reading matters.
 */
#include "game/devtools/menu/SavePrintouts.h"

#include <fmt/format.h>

#include "engine/core/Text.h"
#include "game/save/SaveData.h"

namespace {

// Blocks are numbered from 0, so the loops below ask for 0 to 4.
constexpr int32_t Blocks = 5;

}  // namespace

std::string SavePrintouts::Encounters(const SaveData& save, Uniques uniques) {
    std::string text;
    for (int32_t block = 0; block < Blocks; ++block) {
        // A block without an encounter gives null and is left out, so the numbers in the text can
        // have gaps.
        if (const auto* species = Algorithms::ComputeWildEncounter(save, block, uniques == Uniques::Allowed))
            text += fmt::format("[{} -> {}] ", block, Text::LowerAscii(species->name));
    }
    return text;
}

SavePrintouts::Texts SavePrintouts::EncounterWeights(const SaveData& save, Uniques uniques) {
    Texts texts;
    // A reference, not a copy: the loop must see what the table holds after each computation.
    const auto& weights = Algorithms::lastWildEncounterComputationWeights;
    for (int32_t block = 0; block < Blocks; ++block) {
        // The computation stands first in the condition, so that the table is looked at only after
        // it has run for this block. A block with no species or no weights adds no text.
        if (!Algorithms::ComputeWildEncounter(save, block, uniques == Uniques::Allowed) || weights.empty()) continue;
        std::string& text = texts.emplace_back(fmt::format("Block {}: ", block));
        for (const auto& [species, weight] : weights)
            text += fmt::format("[{} / {}] ", Text::LowerAscii(species->name), weight);
    }
    return texts;
}

std::string SavePrintouts::Lures(SaveData& save) {
    std::string text;
    for (const auto& [species, timer] : save.luring.GetLureTimers())
        text += fmt::format("[{} = {}] ", Text::LowerAscii(species->name), timer.value);
    return text;
}
