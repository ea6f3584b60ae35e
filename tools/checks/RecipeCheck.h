#pragma once

class ContentSource;

// Looks through the recipes of creatures for slips of the pen before anything is drawn: colours that are none, names
// that nobody else spells so, and sizes that are far from those of all others.
class RecipeCheck {
  public:
    static void Run(ContentSource& source);
};
