#pragma once

class SaveData;

// Whoever has won a story, or has played one by rules of his own, may choose the rules of a new one. His saved games
// tell of it. Where none can be kept, it is remembered until the game is closed.
class OwnRules {
  public:
    static bool AreEarnedIn(const SaveData& save);
    // As the player leaves a story.
    static void Remember(const SaveData& save);
    static bool AreRemembered();
};
