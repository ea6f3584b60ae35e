#pragma once

#include "engine/scene/Image.h"
#include "engine/tween/Tween.h"

// The first scene where no packs have to be fetched: shows the logo while the next scene loads behind it.
class ManagerSplash : public Registered<ManagerSplash> {
  public:
    static void Declare(Fields<ManagerSplash>& fields);

    void Created() override;
    void Started() override;
    void Update() override;

  private:
    void ShowLogo();

    Ref<Image> background_;
    Ref<Image> logo_;
    SpritePtr sprite_quib_;      // the maker's, on phones
    SpritePtr sprite_combined_;  // all who took part, elsewhere
    bool doneWithBaseInitialization_ = false;
    bool splashFinished_ = false;
    float timerBeforeForcingTransition_ = 0;
};
