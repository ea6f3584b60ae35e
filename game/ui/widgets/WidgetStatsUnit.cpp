/*
 * Writes five stats and the rarity into labels. A unit is shown with its current values and the
 * bonus from its cores, a species with its bare base values. Either way, as with SetAll, all six
 * labels are written, so nothing of the previous creature stays.
 */
#include "game/ui/widgets/WidgetStatsUnit.h"

#include <fmt/format.h>

#include "engine/core/Numbers.h"

namespace {

std::string Number(int32_t value) {
    return std::to_string(value);
}
std::string Number(float value) {
    return Numbers::ToText(value);
}

// Total and bonus must have the same type, which also picks the Number overload. A total of 40
// with a bonus of 5 reads 40 (+5), the 5 in yellow; a bonus of zero is written too.
template <class Value>
std::string WithBonus(Value total, Value bonus) {
    return fmt::format("{} (+<color=#ffff00>{}</color>)", Number(total), Number(bonus));
}

}  // namespace

void WidgetStatsUnit::Declare(Fields<WidgetStatsUnit>& fields) {
    fields("valueHP", &WidgetStatsUnit::valueHP);
    fields("valueSTA", &WidgetStatsUnit::valueSTA);
    fields("valueATK", &WidgetStatsUnit::valueATK);
    fields("valueDEF", &WidgetStatsUnit::valueDEF);
    fields("valueSPD", &WidgetStatsUnit::valueSPD);
    fields("valueRarity", &WidgetStatsUnit::valueRarity);
}

void WidgetStatsUnit::Populate(Unit& unit) {
    const CoreUsage::StatChanges bonus = unit.GetCoreStatChanges();
    valueHP->SetText(WithBonus(unit.GetMaxHP(), bonus.HP));
    valueSTA->SetText(WithBonus(unit.GetMaxSTA(), bonus.STA));
    valueATK->SetText(WithBonus(unit.GetATK(), bonus.ATK));
    valueDEF->SetText(WithBonus(unit.GetDEF(), bonus.DEF));
    valueSPD->SetText(WithBonus(unit.GetSPD(), bonus.SPD));
    ShowRarity(unit.GetData());
}

void WidgetStatsUnit::Populate(const DatabaseMonsters::Entry& species) {
    valueHP->SetText(Number(species.baseHP));
    valueSTA->SetText(Number(species.baseSTA));
    valueATK->SetText(Number(species.baseATK));
    valueDEF->SetText(Number(species.baseDEF));
    valueSPD->SetText(Number(species.baseSPD));
    ShowRarity(&species);
}

void WidgetStatsUnit::ShowRarity(const DatabaseMonsters::Entry* species) {
    // A missing species or rarity empties the label.
    const DatabaseRarity::Entry* rarity = species ? species->GetRarityData() : nullptr;
    valueRarity->SetText(rarity ? rarity->GetLocalizedName() : "");
}

void WidgetStatsUnit::SetAll(std::string_view text) {
    for (const Ref<Label>& label : {valueHP, valueSTA, valueATK, valueDEF, valueSPD, valueRarity}) {
        label->SetText(text);
    }
}
