/*
 * Fills a card by looking up children by name and writing to the component on each. Declare lists
 * the same names that Populate looks up, so a renamed child has to change in both.
 */
#include "game/ui/widgets/PartyUnitSlot.h"

#include <fmt/format.h>

#include "engine/core/Text.h"
#include "engine/text/Label.h"
#include "game/ui/widgets/GenericBar.h"
#include "game/ui/widgets/IconDisplay.h"

namespace {

constexpr float ElementSize = 64;
constexpr Color Green{0, 1, 0, 1};

}  // namespace

void PartyUnitSlot::Declare(Fields<PartyUnitSlot>& fields) {
    for (const char* child : {"nickname", "level", "hp", "stamina", "element", "hpbar"}) fields.Child(child);
}

void PartyUnitSlot::Populate(Unit& unit) {
    Owner().SetActive(true);
    const auto write = [this](const char* child, const std::string& text) {
        Owner().Find(child)->Get<Label>()->SetText(text);
    };
    write("nickname", Text::Upper(unit.GetNickname()));
    write("level", std::to_string(unit.level));
    write("hp", fmt::format("{}/{}", unit.GetHP(), unit.GetRawMaxHP()));
    write("stamina", fmt::format("{}/{}", unit.sta, unit.GetRawMaxSTA()));
    const DatabaseMonsters::Entry* species = unit.GetData();
    // A creature without species data, or a species without an element, ends in a null icon, which
    // switches the image off.
    const DatabaseElements::Entry* element = species ? species->GetElementData() : nullptr;
    IconDisplay::Show(*Owner().Find("element")->Get<Image>(), element ? element->GetIcon() : nullptr, ElementSize);
    // A duration of 0 sets the bar at once.
    Owner().Find("hpbar")->Get<GenericBar>()->Refresh(unit.GetHP(), unit.GetRawMaxHP(), Green, 0);
}
