#pragma once

#include "game/core/Configuration.h"

// Settings that differ between kinds of devices.
namespace PlatformGroup {

template <class T>
struct Choices {
    T standalone, mobile, ps4, xboxOne, switchConsole;
};

// The one for the present edition; `otherwise` for an edition that nobody knows.
template <class T>
T Choose(std::type_identity_t<T> otherwise, const Choices<T>& choices) {
    const std::string& platform = Configuration::PLATFORM;
    if (platform == "standalone-win" || platform == "standalone-osx") return choices.standalone;
    if (Configuration::IsGameplayPlatformMobile()) return choices.mobile;
    if (platform == "console-ps4") return choices.ps4;
    if (platform == "console-xbox-one") return choices.xboxOne;
    if (platform == "console-switch") return choices.switchConsole;
    return otherwise;
}

}  // namespace PlatformGroup
