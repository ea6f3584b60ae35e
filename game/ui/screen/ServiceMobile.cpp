/*
 * Notices changes of a phone's screen and finds the scaling profile nearest to its shape. Update
 * compares a snapshot of the display with the last one and moves ResolutionChangeCode on when they
 * differ; users such as ScreenSafeAreaContainer compare that code with a copy of their own. The
 * profile lookups are static and need no instance, and the viewport mode falls back to
 * UseScreenSize without one.
 */
#include "game/ui/screen/ServiceMobile.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/graphics/Screen.h"
#include "game/core/Configuration.h"

namespace {

constexpr float SecondsBetweenLooks = 0.5f;
constexpr int32_t LastChangeCode = 1'000'000;

// Everything that counts as a change of the screen.
struct Display {
    Vec2 resolution;
    Vec2 size;
    Bounds safeArea;
    bool isLandscape = false;
    int mode = -1;  // unlike any real one
    bool operator==(const Display&) const = default;

    static Display Now() {
        return {Screen::DisplaySize(), Screen::Size(), Screen::SafeArea(), Screen::IsLandscape(),
                static_cast<int>(ServiceMobile::ViewportCalculationMode())};
    }
};

// Its mode of -1 equals no real snapshot, so the first look counts as a change.
Display lastKnown;

}  // namespace

Ref<ServiceMobile> ServiceMobile::instance;

void ServiceMobile::Initialize() {
    // A second call does nothing while the instance lives.
    if (!instance && Configuration::IsGameplayPlatformMobile()) Object::Create("Service_Mobile").Add<ServiceMobile>();
}

void ServiceMobile::Created() {
    instance = this;
    Owner().Keep();
}

void ServiceMobile::Update() {
    resolutionChangeTimer += Time::Delta();
    if (resolutionChangeTimer < SecondsBetweenLooks) return;
    resolutionChangeTimer = 0;
    const Display now = Display::Now();
    if (now == lastKnown) return;
    lastKnown = now;
    // After 1,000,000 the code goes back to 0 rather than turning negative, so the -1 that
    // ScreenSafeAreaContainer starts with stays free to mean that nothing was seen yet.
    if (++ResolutionChangeCode > LastChangeCode) ResolutionChangeCode = 0;
}

ServiceMobile::ViewportSizeCalculationMode ServiceMobile::ViewportCalculationMode() {
    return instance ? instance->viewportCalculationMode : ViewportSizeCalculationMode::UseScreenSize;
}

const ServiceMobile::ResolutionProfile* ServiceMobile::ComputeCurrentResolutionProfile() {
    const Vec2 screen = Screen::Size();
    const double ratio = static_cast<double>(screen.x) / static_cast<double>(screen.y);
    const auto& profiles = AspectRatioToMapScale();
    // The distance has no limit, so the nearest profile wins however far off it is: for a ratio of
    // 2.0, one at 2.17 would beat one at 1.78.
    const auto nearest = std::ranges::min_element(
        profiles, {}, [ratio](const auto& profile) { return std::abs(ratio - profile.first); });
    // Happens only with an empty table.
    if (nearest == profiles.end()) return nullptr;
    // Rows of lists ask for it at every fill, so only a change is worth a line.
    static double best = 0;
    if (std::exchange(best, nearest->first) != nearest->first) Log::Info("best: {}", best);
    return &nearest->second;
}

const ServiceMobile::ResolutionProfile* ServiceMobile::PhoneProfile() {
    return Configuration::IsGameplayPlatformMobile() ? ComputeCurrentResolutionProfile() : nullptr;
}

float ServiceMobile::GetScaleFactorForMaps() {
    Log::Info("SCREEN SIZE: {} / {}", Screen::Size().x, Screen::Size().y);
    const ResolutionProfile* profile = ComputeCurrentResolutionProfile();
    return profile ? profile->mapScale : 1;
}

bool ServiceMobile::ResolutionProfile::HasTag(std::string_view tag) const {
    return std::ranges::find(tags, tag) != tags.end();
}

float ServiceMobile::ResolutionProfile::VirtualizedMapScale() const {
    // Makes up for the screen's real width: with a baseWidth of 1920, a mapScale of 1.5 becomes
    // 1.2 on a screen 2400 wide.
    return static_cast<float>(baseWidth / static_cast<double>(Screen::Size().x) * static_cast<double>(mapScale));
}

float ServiceMobile::ResolutionProfile::VirtualizedPictureScale() const {
    return static_cast<float>(baseWidth / static_cast<double>(Screen::Size().x) * static_cast<double>(pictureScale));
}
