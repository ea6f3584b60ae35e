#pragma once

#include <cstdint>

#include "engine/core/Ref.h"

class Object;
class Slider;
class UIMenuSettings;

// The panel of one of the two volumes: a slider with ten steps, and a button at each of its ends for thumbs. Every step
// can be heard at once.
class SettingsVolume {
  public:
    enum class Kind { Sounds, Music };
    SettingsVolume(UIMenuSettings& tab, Kind kind) : tab_(tab), kind_(kind) {}

    void Initialize();
    void Open();
    void Update();

  private:
    int32_t& Volume() const;  // of the present game
    Object& Panel() const;
    Object& Box() const;
    Slider& Bar() const;
    void Change(int32_t step);
    void Show() const;
    void Refresh() const;  // what is heard
    void Close();

    UIMenuSettings& tab_;
    Kind kind_;
};
