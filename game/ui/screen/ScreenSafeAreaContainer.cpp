/*
 * Insets an object from the unsafe borders of a phone screen and, on one console platform, scales
 * it by a safe area ratio. Created applies the set-up; Update then polls two change codes, one
 * from ManagerScreenArea for scale and mask and one from ServiceMobile for the margins, and
 * repeats the part whose code has moved on. The margins come from ComputeMargins, which turns
 * screen pixels into canvas units.
 */
#include "game/ui/screen/ScreenSafeAreaContainer.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/graphics/Screen.h"
#include "game/core/Configuration.h"
#include "game/ui/screen/ManagerScreenArea.h"
#include "game/ui/screen/ServiceMobile.h"

namespace {

constexpr float SmallestTelevisionScale = 0.85f;

constexpr std::pair<std::string_view, bool ScreenSafeAreaContainer::*> Edges[] = {
    {"left", &ScreenSafeAreaContainer::adaptLeftMobileSafeArea},
    {"right", &ScreenSafeAreaContainer::adaptRightMobileSafeArea},
    {"top", &ScreenSafeAreaContainer::adaptTopMobileSafeArea},
    {"bottom", &ScreenSafeAreaContainer::adaptBottomMobileSafeArea},
};

}  // namespace

void ScreenSafeAreaContainer::Declare(Fields<ScreenSafeAreaContainer>& fields) {
    fields("autoSetupTransformOnStartup", &ScreenSafeAreaContainer::autoSetupTransformOnStartup);
    fields("useMask", &ScreenSafeAreaContainer::useMask);
    fields("adaptToMobileSafeArea", &ScreenSafeAreaContainer::adaptToMobileSafeArea);
    fields("readjustOnMobileResolutionChange", &ScreenSafeAreaContainer::readjustOnMobileResolutionChange);
    fields("adaptLeftMobileSafeArea", &ScreenSafeAreaContainer::adaptLeftMobileSafeArea);
    fields("adaptRightMobileSafeArea", &ScreenSafeAreaContainer::adaptRightMobileSafeArea);
    fields("adaptTopMobileSafeArea", &ScreenSafeAreaContainer::adaptTopMobileSafeArea);
    fields("adaptBottomMobileSafeArea", &ScreenSafeAreaContainer::adaptBottomMobileSafeArea);
}

void ScreenSafeAreaContainer::Add(Object& object, const Json& edges) {
    auto& container = object.Add<ScreenSafeAreaContainer>();
    container.adaptToMobileSafeArea = true;
    container.readjustOnMobileResolutionChange = true;
    // A plain true turns on all four edges. A list or false clears them first, and the loop below
    // turns on the named ones, so ["left", "right"] leaves top and bottom with a margin of 0.
    for (const auto& [name, field] : Edges) container.*field = edges.GetKind() == Json::Kind::Bool && edges.Bool();
    for (const Json& edge : edges) {
        const auto known = std::ranges::find(Edges, edge.Text(), [](const auto& entry) { return entry.first; });
        if (known == std::end(Edges)) {
            Log::Error("[ScreenSafeAreaContainer] {} has no edge {}", object.Name(), edge.Text());
        } else {
            container.*known->second = true;
        }
    }
}

void ScreenSafeAreaContainer::Created() {
    // The order matters: SetupRectTransform resets the scale to 1 and would undo the console's
    // scale if it ran second.
    if (autoSetupTransformOnStartup) SetupRectTransform();
    RefreshSafeAreaScaling();
}

void ScreenSafeAreaContainer::Update() {
    checkTimer_ -= Time::Delta();
    // The timer starts at 0, so the first frame compares the codes at once.
    if (checkTimer_ <= 0) {
        checkTimer_ = Configuration::SAFE_AREA_CONTAINER_CHECK_TIMER_INTERVAL;
        if (lastKnownSafeAreaUpdateCode_ != ManagerScreenArea::GetSafeAreaUpdateCode()) RefreshSafeAreaScaling();
    }
    // mobileUpdateCode_ starts at -1 while the service's code counts from 0 upwards, so on a phone
    // a container that readjusts sets itself up in its first Update, even when
    // autoSetupTransformOnStartup is off.
    if (!readjustOnMobileResolutionChange || mobileUpdateCode_ == ServiceMobile::ResolutionChangeCode) return;
    mobileUpdateCode_ = ServiceMobile::ResolutionChangeCode;
    if (Configuration::IsGameplayPlatformMobile()) SetupRectTransform();
}

// The offsets count from the anchors, which stay as they are here; SetupAnchors is what stretches
// them over the parent.
void ScreenSafeAreaContainer::SetupRectTransform() {
    Rectangle& rect = Rect();
    const Bounds margins = ComputeMargins();
    rect.SetPivot({0.5f, 0.5f});
    rect.SetRotation(0);
    rect.SetPosition({});
    rect.SetOffsetMin(margins.min);
    // Margins are distances inwards, so the upper right one is negated: 60 units become an offset
    // of -60.
    rect.SetOffsetMax(-margins.max);
    rect.SetScale(1);
    Owner().SetName("container-safe-area");
}

Vec2 ScreenSafeAreaContainer::ComputeGameViewportSize() {
    const bool usesDisplay =
        ServiceMobile::ViewportCalculationMode() == ServiceMobile::ViewportSizeCalculationMode::UseCurrentResolution;
    return usesDisplay ? Screen::DisplaySize() : Screen::Size();
}

// How far to stay away from the lower left and from the upper right. The screen counts pixels, layouts the units of
// their canvas.
Bounds ScreenSafeAreaContainer::ComputeMargins() const {
    if (!adaptToMobileSafeArea || !Configuration::IsGameplayPlatformMobile()) return {};
    const Bounds safe = Screen::SafeArea();
    const Vec2 viewport = ComputeGameViewportSize();
    const Canvas* canvas = Owner().GetCanvas();
    // With a scale factor of 1.5, a safe area that starts 90 pixels from the left gives a margin
    // of 60 units.
    const float unit = canvas != nullptr ? 1 / canvas->ScaleFactor() : 1;
    // The right and top margins are measured from the far side of the viewport: a width of 2400
    // with the safe area ending at 2310 leaves 90 pixels. The viewport therefore has to be counted
    // in the same pixels as the safe area.
    return {{adaptLeftMobileSafeArea ? std::max(safe.min.x, 0.0f) * unit : 0,
             adaptBottomMobileSafeArea ? std::max(safe.min.y, 0.0f) * unit : 0},
            {adaptRightMobileSafeArea ? std::abs(viewport.x - safe.max.x) * unit : 0,
             adaptTopMobileSafeArea ? std::abs(viewport.y - safe.max.y) * unit : 0}};
}

void ScreenSafeAreaContainer::RefreshSafeAreaScaling() {
    if (Configuration::PLATFORM == "console-ps4") {
        // A ratio of 0.8 is raised to 0.85, while 0.9 stays.
        Rect().SetScale(std::max(ManagerScreenArea::GetSafeAreaDetails().ps4_safeAreaRatio, SmallestTelevisionScale));
    }
    if (useMask) Owner().GetOrAdd<Mask>();
    // Also switches off a mask that the object already had when useMask is false.
    if (Mask* mask = Owner().Get<Mask>()) mask->SetEnabled(useMask);
    // Noted so that Update leaves scale and mask alone until the code changes again.
    lastKnownSafeAreaUpdateCode_ = ManagerScreenArea::GetSafeAreaUpdateCode();
}

void ScreenSafeAreaContainer::ReportScreenSize() {
    const Bounds safe = Screen::SafeArea();
    Log::Info("Screen Size: {}x{} with Safe Area: (x:{}, y:{}, width:{}, height:{})", Screen::DisplaySize().x,
              Screen::DisplaySize().y, safe.min.x, safe.min.y, safe.Size().x, safe.Size().y);
}
