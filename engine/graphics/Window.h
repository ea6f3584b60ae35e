#pragma once

#include <string>

#include "engine/core/Vec2.h"
#include "engine/graphics/Bitmap.h"

union SDL_Event;

// The program's one window with its drawing context. On a machine without a display it is an invisible one, drawn by
// software; everything else is the same there.
class Window {
  public:
    // In the mode and size that Screen says, or as much smaller as the display needs. Gives the reason when there can
    // be no picture, otherwise nothing.
    enum class Size { Exact, FitsDisplay };
    static std::string Open(const std::string& title, Size wanted = Size::Exact);
    static bool IsOpen();
    static void Close();
    static void Present();
    // Whether the system has thrown away what was presented since the last time this was asked.
    static bool TakeLostPicture();
    static void SetIcon(const Bitmap& icon);
    // In a box of the system's, until somebody closes it. Needs no open window.
    static void ShowProblem(const std::string& title, const std::string& text);

    // Whether somebody can see it. Known before it is open.
    static bool HasDisplay();
    static bool IsMinimized();
    static void PretendMinimized(bool minimized);  // for scripted runs, which may have no window at all
    // Or it asks for attention, where the system leaves that to the player.
    static void ComeToFront();
    // Pictures a second that the display shows; 0 when unknown.
    static double RefreshRate();

    // Size and closing. True when the event was one of these.
    static bool Take(const SDL_Event& event);
    // From the window's own points, y down, as events give them, to pixels.
    static Vec2 ToPixels(float x, float y);
    static Bounds ToPoints(const Bounds& pixels);

  private:
    friend class Screen;
    static void ApplySize(int width, int height);
    static void ApplyFullscreen(bool fullscreen);
};
