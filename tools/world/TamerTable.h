#pragma once

class ContentSource;

// Turns tamers/tamers.json into the tables "tamers" and "tamers-seeds". A tamer's seed follows from the name, so it
// stays the same as long as the tamer does.
namespace TamerTable {

void Make(ContentSource& source);

}  // namespace TamerTable
