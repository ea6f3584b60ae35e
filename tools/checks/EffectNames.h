#pragma once

class ContentSource;

// Reads all visual effects as the game does, and looks at whether the pictures and sounds exist that they name.
class EffectNames {
  public:
    static void Check(ContentSource& source);
};
