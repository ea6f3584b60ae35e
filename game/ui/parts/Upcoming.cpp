/*
 * Turns items, species and creatures into the asset paths that their widgets will need, and queues
 * these in the ReadAhead it is given. The larger views build on the smaller ones: PartyCards goes
 * through Preview, and both forms of Details go through Icon. The paths have to match those the
 * widgets load, or the work is done for nothing.
 */
#include "game/ui/parts/Upcoming.h"

#include <fmt/format.h>

#include "game/save/SaveData.h"

void Upcoming::Icon(const DatabaseItems::Entry* item, ReadAhead& into) {
    if (item == nullptr) return;
    into.FetchPicture("icons-items/" + item->id);
    if (item->IsCore()) into.FetchPicture("ui/aura");
}

void Upcoming::Preview(const DatabaseMonsters::Entry* species, ReadAhead& into) {
    if (species == nullptr) return;
    into.FetchPicture("previews/" + species->name);
    // Fetches the element's picture in two forms, the plain name and the one ending in
    // "-circular".
    for (const char* variant : {"", "-circular"}) into.FetchPicture("icons-elements/" + species->element + variant);
}

void Upcoming::PartyCards(ReadAhead& into) {
    for (const UnitPtr& unit : SaveData::current->party.units) Preview(unit->GetData(), into);
}

void Upcoming::Details(const DatabaseMonsters::Entry* species, ReadAhead& into) {
    if (species == nullptr) return;
    into.FetchSkeletons("monsters-front/" + species->name);
    for (const DatabaseItems::Entry* food : species->GetFavoriteFoods()) Icon(food, into);
}

void Upcoming::Details(const Unit& unit, ReadAhead& into) {
    // Cosmic creatures have their own folder, "monsters-front-cosmic/".
    into.FetchSkeletons(fmt::format("monsters-front{}/{}", unit.IsCosmic() ? "-cosmic" : "", unit.name));
    for (const int32_t skill : unit.skills) into.FetchPicture(fmt::format("icons-skills/{}", skill));
    for (const DatabaseItems::Entry* core : unit.cores) Icon(core, into);
}
