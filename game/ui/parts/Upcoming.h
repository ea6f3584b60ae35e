#pragma once

#include "game/data/DatabaseItems.h"
#include "game/data/DatabaseMonsters.h"
#include "game/foundation/assets/ReadAhead.h"

class Unit;

// Has workers decode what the widgets are about to show, so that the frame in which they do waits for nothing. What
// doesn't exist is passed over.
namespace Upcoming {

void Icon(const DatabaseItems::Entry* item, ReadAhead& into);
// As in a list or on a card: the small picture and the element.
void Preview(const DatabaseMonsters::Entry* species, ReadAhead& into);
void PartyCards(ReadAhead& into);
// As on the panel of a species, and on that of one creature, with its skills and cores.
void Details(const DatabaseMonsters::Entry* species, ReadAhead& into);
void Details(const Unit& unit, ReadAhead& into);

}  // namespace Upcoming
