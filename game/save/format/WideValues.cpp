/*
 * Finds hp, sta and exp values that reach 32767 and files their full size under keys among the
 * story's variables. Collect and Restore share one walk over the party and then the boxes, and a
 * creature is known just by its place in that walk. The order therefore has to be the same when a
 * game is read as when it was written.
 */
#include "game/save/format/WideValues.h"

#include <fmt/format.h>

#include "game/save/SaveData.h"

namespace {

constexpr std::string_view Prefix = "unit-value-";
constexpr std::pair<std::string_view, int32_t Unit::*> Fields[] = {
    {"hp", &Unit::hp}, {"sta", &Unit::sta}, {"exp", &Unit::exp}};

// Calls back for every value that fills its two bytes, or more, with the key that stands for it.
template <class Visit>
void ForEachFull(const SaveData& save, Visit visit) {
    int32_t number = 0;
    const auto look = [&](const std::vector<UnitPtr>& units) {
        for (const UnitPtr& unit : units) {
            if (unit == nullptr) continue;
            ++number;
            for (const auto& [name, field] : Fields) {
                int32_t& value = (*unit).*field;
                // Equal counts too, because Restore meets the capped 32767: a third creature with
                // exp 40000 is collected as unit-value-3-exp and gets 40000 back.
                if (value >= INT16_MAX) visit(fmt::format("{}{}-{}", Prefix, number, name), value);
            }
        }
    };
    look(save.OwnParty().units);
    for (const StorageSystem::BoxPtr& box : save.storage.boxes) look(box->units);
}

}  // namespace

WideValues::Variables WideValues::Collect(const SaveData& save) {
    Variables variables;
    ForEachFull(save, [&variables](const std::string& key, int32_t value) {
        if (value > INT16_MAX) variables.emplace(key, value);
    });
    return variables;
}

void WideValues::Restore(SaveData& save) {
    ForEachFull(save, [&save](const std::string& key, int32_t& value) {
        if (const int32_t wide = save.GetVariable(key); wide > value) value = wide;
    });
    // Erased after the walk, which still reads these rows.
    std::erase_if(save.variables, [](const auto& row) { return row.first.starts_with(Prefix); });
}
