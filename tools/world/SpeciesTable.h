#pragma once

class ContentSource;

// Turns the families, the rules of species/rules.json and their texts into the tables "monsters" and "grunts" and the
// string files with names and descriptions.
namespace SpeciesTable {

void Make(ContentSource& source);

}  // namespace SpeciesTable
