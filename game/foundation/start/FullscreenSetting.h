#pragma once

#include "engine/core/Settings.h"
#include "engine/graphics/Screen.h"

// Whoever leaves a desktop edition in full screen finds it so next time.
class FullscreenSetting {
  public:
    // At once: a session that ends takes the game along without a word.
    static void Remember() {
        Settings::SetInt(Key, Screen::IsFullscreen() ? 1 : 0);
        Settings::Save();
    }
    static void Restore() { Screen::SetFullscreen(Settings::GetInt(Key) == 1); }

  private:
    static constexpr const char* Key = "FULLSCREEN";
};
