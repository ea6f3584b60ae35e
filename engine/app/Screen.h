#pragma once

#include <string>

#include "Vec2.h"

// The window and the device it is on. Sizes are pixels, points have their origin at the lower left.
class Screen {
  public:
    static Vec2 Size();
    static Vec2 DisplaySize();
    // What no notch or rounded corner covers.
    static Bounds SafeArea();
    static bool IsLandscape();
    static bool IsFullscreen();
    static void SetFullscreen(bool fullscreen);
    static void RequestSize(int width, int height);

    // Grows whenever size or safe area change.
    static int ChangeNumber();

    static void OpenUrl(const std::string& url);  // nothing for an empty address
    static std::string SystemLanguage();          // "en", "es", "ja" ...
    static int SystemMemoryMegabytes();           // 0 when unknown
    static std::string OperatingSystem();
    static std::string DeviceId();
    static void Quit();  // after this frame
};
