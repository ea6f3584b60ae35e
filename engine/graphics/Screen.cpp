/*
 * Answers questions about the window and the device out of one shared state. SizeChanged and
 * SetInsets alter the measures and raise the change number, by which others notice that they must
 * lay out or draw anew. What Pretend has set goes before the real device's answers, value by
 * value.
 */
#include "engine/graphics/Screen.h"

#include <SDL2/SDL.h>

#include <cstdio>
#include <cstdlib>
#include <initializer_list>

#include "engine/core/Digest.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/graphics/Window.h"

namespace {

struct State {
    int width = 1920;
    int height = 1080;
    Screen::Insets insets;
    int changes = 0;
    bool fullscreen = false;
    bool quitting = false;
    Screen::Device device;
};
State state;

std::string FirstLine(const char* path) {
    const auto text = Files::Read(path);
    // Without a line break find gives npos, and substr then takes the whole text. A file that
    // can't be read gives "".
    return text ? std::string(Text::Trim(std::string_view(*text).substr(0, text->find('\n')))) : "";
}

// Of the environment's variables, the first one that says something.
std::string FirstSet(std::initializer_list<const char*> names) {
    for (const char* name : names) {
        const char* value = std::getenv(name);
        if (value != nullptr && *value != 0) return value;
    }
    return "";
}

}  // namespace

Vec2 Screen::Size() {
    return {static_cast<float>(state.width), static_cast<float>(state.height)};
}

Vec2 Screen::DisplaySize() {
    SDL_DisplayMode mode;
    // Without a display, an open window or an answer from SDL, the window's size stands in.
    if (!Window::HasDisplay() || !Window::IsOpen() || SDL_GetDesktopDisplayMode(0, &mode) != 0) return Size();
    return {static_cast<float>(mode.w), static_cast<float>(mode.h)};
}

Bounds Screen::SafeArea() {
    const Insets& away = state.insets;
    // With 1920 x 1080 and insets of 90 at the left and 40 at the top, the area goes from (90, 0)
    // to (1920, 1040).
    return {{away.left, away.bottom}, Size() - Vec2{away.right, away.top}};
}

bool Screen::IsLandscape() {
    return state.width >= state.height;
}

bool Screen::IsFullscreen() {
    return state.fullscreen;
}

void Screen::SetFullscreen(bool fullscreen) {
    if (state.fullscreen == fullscreen) return;
    state.fullscreen = fullscreen;
    Window::ApplyFullscreen(fullscreen);
}

void Screen::RequestSize(int width, int height) {
    if (width <= 0 || height <= 0) return;
    // An open window is only asked for the size; SizeChanged is what takes a new one into the
    // state.
    if (Window::IsOpen())
        Window::ApplySize(width, height);
    else
        SizeChanged(width, height);
}

int Screen::ChangeNumber() {
    return state.changes;
}

void Screen::SizeChanged(int width, int height) {
    // The same size again must not raise the number, since a raised number has the renderer draw
    // everything anew.
    if (width <= 0 || height <= 0 || (width == state.width && height == state.height)) return;
    state.width = width;
    state.height = height;
    ++state.changes;
}

void Screen::SetInsets(const Insets& insets) {
    state.insets = insets;
    ++state.changes;
}

void Screen::Pretend(Device device) {
    state.device = std::move(device);
}

void Screen::OpenUrl(const std::string& url) {
    if (url.empty()) return;
    if (!url.starts_with("https://")) return Log::Error("[Screen] Only https addresses are opened, not {}", url);
    Log::Info("[Screen] Opening {}", url);
    // With opensUrls off, the log line above is all that happens.
    if (state.device.opensUrls && SDL_OpenURL(url.c_str()) != 0)
        Log::Warning("[Screen] The address could not be opened: {}", SDL_GetError());
}

std::string Screen::SystemLanguage() {
    if (!state.device.language.empty()) return state.device.language;
    std::string locale = FirstSet({"LC_ALL", "LC_MESSAGES", "LANG"});
    // Cuts off encoding and variant, so that "C.UTF-8" also counts as "C" below.
    locale = locale.substr(0, locale.find_first_of(".@"));
    if (locale.empty() || locale == "C" || locale == "POSIX") return "en";  // LANGUAGE doesn't count for programs then
    const std::string languages = FirstSet({"LANGUAGE"});
    // The locale goes first, then the list of wishes: "ca_ES" and "es:en" give "ca_ES:es:en".
    return languages.empty() ? locale : languages + ":" + locale;
}

int Screen::SystemMemoryMegabytes() {
    return state.device.memoryMegabytes > 0 ? state.device.memoryMegabytes : SDL_GetSystemRAM();
}

std::string Screen::OperatingSystem() {
    if (!state.device.operatingSystem.empty()) return state.device.operatingSystem;
    const auto release = Files::Read("/etc/os-release");
    // Takes what follows the 12 characters of the key, without the quotation marks. If the file or
    // the line is missing, SDL names the platform.
    for (const std::string& line : Text::Split(release.value_or(""), '\n'))
        if (line.starts_with("PRETTY_NAME=")) return Text::Replace(line.substr(12), "\"", "");
    return SDL_GetPlatform();
}

std::string Screen::DeviceId() {
    if (!state.device.id.empty()) return state.device.id;
    const std::string machine = FirstLine("/etc/machine-id");
    if (machine.empty()) return "";
    // The machine's own id is a secret of the system: only a sum of it leaves this place.
    std::string id;
    // Two digits for each of the 16 bytes, 32 in all. Another text in front of the machine's id
    // would give every device a new one.
    for (const uint8_t byte : Digest::Md5("lumoran " + machine)) id += fmt::format("{:02x}", byte);
    return id;
}

void Screen::Quit() {
    // Only a flag, which IsQuitting passes on.
    state.quitting = true;
}

bool Screen::IsQuitting() {
    return state.quitting;
}
