#pragma once

#include <cstdint>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/audio/AudioSource.h"
#include "engine/scene/Object.h"
#include "game/data/DatabaseMonsters.h"

// Plays short sounds: those of the interface, cries of creatures, and whatever effects and events ask for. Fifteen
// sources take turns, so that sounds overlap freely and none ever waits.
class SFX : public Component {
  public:
    // Made when the first sound is played, if nobody did so before.
    static void Initialize();

    // Neither `common` nor `grunt`: a skill's. A missing sound is silence, and what several ask for in one frame is
    // heard once.
    static void Play(std::string_view fileName, bool common = true, bool grunt = false);
    static void PlayGrunt(const DatabaseMonsters::Entry& species);
    // After a change of the listener's volume: what sounds is as loud as before.
    static void KeepBalance();

    static void PlayGenericOK() {}
    static void PlayGenericItemFound() { Play("find-item"); }
    static void PlayGenericSelect() { Play("p1-ui-select"); }
    static void PlayGenericMenuOpen() { Play("p1-ui-menu-open"); }
    static void PlayGenericMenuClose() { Play("p1-ui-menu-close"); }
    static void PlayGenericCursorMove() { Play("p1-ui-cursor"); }
    static void PlayGenericBack() { Play("p1-ui-buzzer"); }
    static void PlayGenericTransitionEnterBattle() { Play("p1-transition-battle-enter"); }

  private:
    bool IsFirstInFrame(const std::string& sound);

    static Ref<SFX> singleton;
    std::vector<AudioSource*> sources_;
    size_t lastSourceIndex_ = 0;
    int64_t frame_ = 0;
    std::set<std::string> begun_;  // in that frame
};
