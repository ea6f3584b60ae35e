#pragma once

class ContentSource;

// Looks at whether everything exists that the creatures' recipes name: bodies and their places, traits, pieces,
// markings and outlines. Drawing would find it too, but much later, and doesn't know the line.
class CreatureNames {
  public:
    static void Check(ContentSource& source);
};
