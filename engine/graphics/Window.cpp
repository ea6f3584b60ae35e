#include "engine/graphics/Window.h"

#include <fmt/format.h>
#include <SDL2/SDL.h>

#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <utility>

#include "engine/core/Log.h"
#include "engine/graphics/Screen.h"

namespace {

SDL_Window* window = nullptr;
SDL_GLContext context = nullptr;
bool isMinimizedByScript = false;
bool hasLostPicture = false;
int returnsLeft = 0;  // attempts to reach a display that this program has just left

std::string Fail(const char* what) {
    std::string reason = fmt::format("{}: {}", what, SDL_GetError());
    Window::Close();
    return reason;
}

// The display that somebody looks at; none on a machine without one.
const char* NameOfDisplay() {
    for (const char* variable : {"WAYLAND_DISPLAY", "DISPLAY"}) {
        const char* name = std::getenv(variable);
        if (name != nullptr && *name != 0) return name;
    }
    return nullptr;
}

// When the display doesn't answer, SDL draws for nobody rather than fail.
bool StartVideo() {
    if (!Window::HasDisplay()) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    while (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) {
        if (returnsLeft-- <= 0) return false;
        SDL_Delay(50);
    }
    returnsLeft = 0;
    const bool isMeant = SDL_GetHint(SDL_HINT_VIDEODRIVER) != nullptr;
    if (isMeant || std::strcmp(SDL_GetCurrentVideoDriver(), "offscreen") != 0) return true;
    SDL_SetError("The display %s doesn't answer", NameOfDisplay());
    return false;
}

// Some displays need another way to draw, which a variable asks for. Whether it was not tried before; then the window
// can be opened once more. A display that nobody else uses begins anew when its only program leaves, and is away
// meanwhile.
bool LeaveToTryWith(const char* variable) {
    if (std::getenv(variable) != nullptr) return false;
    const std::string driver = SDL_GetCurrentVideoDriver();
    Window::Close();
    SDL_SetHint(SDL_HINT_VIDEODRIVER, driver.c_str());
    returnsLeft = 100;
    return setenv(variable, "1", 0) == 0;
}

// Displays with very small pixels count several of them as one point.
float PixelsPerPoint() {
    int width = 0;
    if (window != nullptr) SDL_GetWindowSize(window, &width, nullptr);
    return width > 0 ? Screen::Size().x / static_cast<float>(width) : 1;
}

// Leaves room for the desktop's own bars.
Vec2 ShrinkToDisplay(Vec2 size) {
    SDL_Rect free;
    if (SDL_GetDisplayUsableBounds(0, &free) != 0) return size;
    const Vec2 room = Vec2{static_cast<float>(free.w), static_cast<float>(free.h)} * 0.92f;
    return size * std::min({1.0f, room.x / size.x, room.y / size.y});
}

void ReadSize(int& width, int& height) {
    SDL_GL_GetDrawableSize(window, &width, &height);
}

}  // namespace

bool Window::HasDisplay() {
    static const bool has = NameOfDisplay() != nullptr;
    return has;
}

bool Window::IsOpen() {
    return window != nullptr;
}

std::string Window::Open(const std::string& title, Size wanted) {
    if (window != nullptr) return "";
    // A finger is not also a mouse, nor the mouse also a finger: Input joins them in its own way.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    if (!StartVideo()) return Fail("There is no way to show a picture");

    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    SDL_GL_SetAttribute(SDL_GL_DOUBLEBUFFER, 1);
    const Vec2 size = wanted == Size::Exact || !HasDisplay() ? Screen::Size() : ShrinkToDisplay(Screen::Size());
    Uint32 flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
    if (Screen::IsFullscreen()) flags |= SDL_WINDOW_FULLSCREEN_DESKTOP;
    window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, static_cast<int>(size.x),
                              static_cast<int>(size.y), flags);
    // Servers of far-away displays may know EGL, but no GLX.
    if (window == nullptr && LeaveToTryWith(SDL_HINT_VIDEO_X11_FORCE_EGL)) return Open(title, wanted);
    if (window == nullptr) return Fail("The window could not be opened");
    context = SDL_GL_CreateContext(window);
    // The processor draws in place of an old graphics card.
    if (context == nullptr && LeaveToTryWith("LIBGL_ALWAYS_SOFTWARE")) return Open(title, wanted);
    if (context == nullptr) return Fail("There is no OpenGL ES 3 to draw with");
    SDL_GL_SetSwapInterval(HasDisplay() ? 1 : 0);
    SDL_StopTextInput();  // until a text field has the focus, keys belong to the game

    int width = 0, height = 0;
    ReadSize(width, height);
    Screen::SizeChanged(width, height);
    return "";
}

void Window::Close() {
    if (context != nullptr) SDL_GL_DeleteContext(context);
    if (window != nullptr) SDL_DestroyWindow(window);
    context = nullptr;
    window = nullptr;
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void Window::Present() {
    if (window != nullptr) SDL_GL_SwapWindow(window);
}

void Window::SetIcon(const Bitmap& icon) {
    if (window == nullptr || !icon) return;
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(const_cast<uint32_t*>(icon.pixels.data()), icon.width,
                                                              icon.height, 32, icon.width * 4, SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(window, surface);
    SDL_FreeSurface(surface);
}

void Window::ShowProblem(const std::string& title, const std::string& text) {
    if (HasDisplay()) SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, title.c_str(), text.c_str(), window);
}

bool Window::IsMinimized() {
    if (isMinimizedByScript) return true;
    return window != nullptr && (SDL_GetWindowFlags(window) & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN)) != 0;
}

void Window::PretendMinimized(bool minimized) {
    isMinimizedByScript = minimized;
}

void Window::ComeToFront() {
    Log::Info("[Window] Somebody looks for this window");
    if (window == nullptr) return;
    if (IsMinimized()) SDL_RestoreWindow(window);
    SDL_RaiseWindow(window);
    SDL_FlashWindow(window, SDL_FLASH_UNTIL_FOCUSED);
}

double Window::RefreshRate() {
    SDL_DisplayMode mode;
    if (window == nullptr || !HasDisplay() || SDL_GetWindowDisplayMode(window, &mode) != 0) return 0;
    return mode.refresh_rate;
}

bool Window::TakeLostPicture() {
    return std::exchange(hasLostPicture, false);
}

bool Window::Take(const SDL_Event& event) {
    if (event.type == SDL_QUIT) {
        Screen::Quit();
        return true;
    }
    if (event.type != SDL_WINDOWEVENT) return false;
    if (event.window.event == SDL_WINDOWEVENT_EXPOSED || event.window.event == SDL_WINDOWEVENT_RESTORED)
        hasLostPicture = true;
    if (event.window.event != SDL_WINDOWEVENT_SIZE_CHANGED) return false;
    hasLostPicture = true;
    int width = 0, height = 0;
    ReadSize(width, height);
    Screen::SizeChanged(width, height);
    return true;
}

Vec2 Window::ToPixels(float x, float y) {
    const float density = PixelsPerPoint();
    return {x * density, Screen::Size().y - y * density};
}

Bounds Window::ToPoints(const Bounds& pixels) {
    const float density = PixelsPerPoint();
    const float height = Screen::Size().y;
    return {Vec2{pixels.min.x, height - pixels.max.y} / density, Vec2{pixels.max.x, height - pixels.min.y} / density};
}

void Window::ApplySize(int width, int height) {
    SDL_SetWindowSize(window, width, height);
}

void Window::ApplyFullscreen(bool fullscreen) {
    if (window != nullptr) SDL_SetWindowFullscreen(window, fullscreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
}
