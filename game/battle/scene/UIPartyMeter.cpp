/*
 * Turns the size of a party and its number of living members into a row of icons.
 */
#include "game/battle/scene/UIPartyMeter.h"

#include <algorithm>

void UIPartyMeter::Declare(Fields<UIPartyMeter>& fields) {
    // The same least and greatest count asks for exactly one icon per possible member.
    fields("icons", &UIPartyMeter::icons).Count(Party::MostUnits, Party::MostUnits);
    fields("LivingSprite", &UIPartyMeter::LivingSprite);
    fields("DeadSprite", &UIPartyMeter::DeadSprite);
    fields("EmptySprite", &UIPartyMeter::EmptySprite);
}

void UIPartyMeter::Refresh(const Party& party) {
    const auto living = std::ranges::count_if(party.units, [](const UnitPtr& unit) { return unit->hp > 0; });
    Refresh(static_cast<int32_t>(party.units.size()), static_cast<int32_t>(living));
}

// With a size of 4 and 2 living, places 0 and 1 show the living sprite, 2 and 3 the dead one, and
// the rest the empty one at half strength.
void UIPartyMeter::Refresh(int32_t size, int32_t living) {
    int32_t place = 0;
    for (const Ref<Image>& icon : icons) {
        icon->SetSprite(place >= size ? EmptySprite : place < living ? LivingSprite : DeadSprite);
        icon->SetAlpha(place >= size ? 0.5f : 1);
        ++place;
    }
}

void UIPartyMeter::SetShown(bool isShown) {
    for (const Ref<Image>& icon : icons) icon->Owner().SetActive(isShown);
}
