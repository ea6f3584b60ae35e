#pragma once

#include <vector>

#include "game/overworld/scenes/StoryScene.h"

// The roll at the end of the story: who took part, and what the game is made of.
class UICredits : public Registered<UICredits, StoryScene> {
  public:
    static void Declare(Fields<UICredits>& fields);

    void Perform(const VerbLine& line) override;
    // Rolls quickly, and lets the script go on after some seconds while it keeps rolling.
    void ShowPartial(float seconds);
    // Rolls slowly, and holds the script to its end.
    void ShowFull();
    void Kill() override;

    void Started() override;
    void Update() override;

    Ref<Object> container;
    Ref<Object> parade;  // of all species, in rows that exist only while they are near the screen
    std::vector<Ref<Image>> maleImages;
    std::vector<SpritePtr> femaleSprites;  // take their places for a girl

  private:
    void Roll(double seconds, double holdSeconds);
    void AddParadeRow();

    size_t paradeRows_ = 0;
};
