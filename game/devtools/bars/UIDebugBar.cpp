/*
 * Writes a line about encounter levels from the present save and the difficulty tables. Update
 * waits five seconds between lines, and Describe builds the text from the save alone, so it also
 * works without a bar.
 */
#include "game/devtools/bars/UIDebugBar.h"

#include <fmt/format.h>

#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "game/core/Markup.h"
#include "game/save/SaveData.h"
#include "game/save/tables/DatabaseDifficulty.h"

namespace {

constexpr float SecondsBetweenLines = 5;
constexpr int32_t CountedLevels = 3;

}  // namespace

void UIDebugBar::Declare(Fields<UIDebugBar>& fields) {
    fields("bar", &UIDebugBar::bar);
    fields("label", &UIDebugBar::label);
}

void UIDebugBar::Created() {
    // A second bar removes itself and leaves the first as the instance.
    if (instance) return Owner().Destroy();
    instance = this;
    Owner().Keep();
}

void UIDebugBar::Update() {
    timer_ += Time::Delta();
    if (timer_ < SecondsBetweenLines) return;
    timer_ = 0;
    // Escaped so that nothing in the line is read as markup.
    label->SetText(SaveData::current ? Markup::Escape(Describe(*SaveData::current)) : "");
}

std::string UIDebugBar::Describe(const SaveData& save) {
    using Difficulty = DatabaseDifficulty;
    const int32_t weight = Difficulty::GetActiveWeight(save);
    // If the weight were 10, the minimum 3 and the amplitude 4, the range would be 13 to 17.
    const int32_t low = weight + Difficulty::baseMinimumLevel, high = low + Difficulty::baseAmplitude;
    const int32_t level = save.GetAverageOfSpecificTopLevelsInParty(CountedLevels);
    std::vector<std::string> harmonies;
    for (const UnitPtr& unit : save.party.units) {
        if (harmonies.size() < Party::MostUnits) harmonies.push_back(std::to_string(unit->GetHarmony()));
    }
    // The second range moves each end by its own bonus for the player's level, the lowest for the
    // lower end and the highest for the upper, so its width can differ from the first.
    return fmt::format(
        "Min.Level ({}) + Global Weight ({}) -> encounters: [{},{}] / Player Level ({}) ---> expecting [{},{}] /  "
        "Harmonies: [{}]",
        Difficulty::baseMinimumLevel, weight, low, high, level,
        low + Difficulty::GetBonusForOpponent(low, level, save, Difficulty::Bonus::Lowest),
        high + Difficulty::GetBonusForOpponent(high, level, save, Difficulty::Bonus::Highest),
        Text::Join(harmonies, ","));
}
