#pragma once

#include <string>

#include "engine/core/Vec2.h"

// The window and the device it is on. Sizes are pixels, points have their origin at the lower left. Without a window
// everything answers as for one of the size that was last asked for.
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
    static std::string SystemLanguage();          // "en", "es_MX", or several: "ca_ES:es"
    static int SystemMemoryMegabytes();           // 0 when unknown
    static std::string OperatingSystem();
    static std::string DeviceId();
    static void Quit();  // after this frame
    static bool IsQuitting();

    // A device to answer for in place of the real one, so that phones can be tried on a desktop and scripted runs are
    // the same everywhere. Empty values leave the real one's.
    struct Device {
        std::string language;
        std::string id;
        std::string operatingSystem;
        int memoryMegabytes = 0;
        bool opensUrls = true;
    };
    static void Pretend(Device device);
    // How far the safe area stays away from the edges.
    struct Insets {
        float left = 0, bottom = 0, right = 0, top = 0;
    };
    static void SetInsets(const Insets& insets);

  private:
    friend class Window;
    static void SizeChanged(int width, int height);
};
