/*
 * Watches the screen's size and derives from it the padding along each edge. Update polls on a
 * timer; when the size has changed, ComputeSafeArea stores the new padding, draws a new update
 * code and resizes the debug bars. Others read the result through the static getters, and can
 * compare the code with the last one they saw to learn whether to lay out again.
 */
#include "game/ui/screen/ManagerScreenArea.h"

#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/graphics/Screen.h"
#include "game/core/Configuration.h"

Ref<ManagerScreenArea> ManagerScreenArea::instance;

void ManagerScreenArea::Declare(Fields<ManagerScreenArea>& fields) {
    fields("canvas", &ManagerScreenArea::canvas);
    fields("leftRT", &ManagerScreenArea::leftRT);
    fields("rightRT", &ManagerScreenArea::rightRT);
    fields("bottomRT", &ManagerScreenArea::bottomRT);
    fields("topRT", &ManagerScreenArea::topRT);
}

void ManagerScreenArea::Created() {
    // A later copy gives way to the first, which keeps its measurements across scenes.
    if (instance) return Owner().Destroy();
    instance = this;
    Owner().Keep();
    RefreshSafeAreaDebugger();
}

void ManagerScreenArea::Update() {
    // The timer starts at 0, so the first Update checks at once and later ones wait for the
    // interval.
    checkTimer_ -= Time::Delta();
    if (checkTimer_ > 0) return;
    checkTimer_ = Configuration::SAFE_AREA_CONTAINER_CHECK_TIMER_INTERVAL;
    if (DidSafeAreaChange()) ComputeSafeArea();
}

ManagerScreenArea::SafeAreaDetails ManagerScreenArea::GetSafeAreaDetails() {
    return instance ? instance->currentSafeAreaDetails_ : SafeAreaDetails{};
}

int32_t ManagerScreenArea::GetSafeAreaUpdateCode() {
    return instance ? instance->safeAreaUpdateCode_ : 0;
}

bool ManagerScreenArea::DidSafeAreaChange() const {
    return Screen::Size() != lastKnownScreen_;
}

void ManagerScreenArea::ComputeSafeArea() {
    lastKnownScreen_ = Screen::Size();
    SafeAreaDetails& details = currentSafeAreaDetails_;
    // Back to no padding first, so that platforms other than the one below end with zeros.
    details = {};
    if (Configuration::PLATFORM == "console-ps4") {
        // The hidden part is shared by two opposite edges, hence the half. A ratio of 0.9 on a
        // width of 1920 would give 96 on each side; the present ratio of 1 gives 0.
        const Vec2 hidden = lastKnownScreen_ * ((1 - GetPS4SafeAreaRatio()) * 0.5f);
        details.leftPadding = details.rightPadding = static_cast<int32_t>(hidden.x);
        details.topPadding = details.bottomPadding = static_cast<int32_t>(hidden.y);
    }
    // Seven digits, so it is never the 0 that stands for the time before the first computation.
    safeAreaUpdateCode_ = Random::Presentation().Int(1'000'000, 9'999'999);
    RefreshSafeAreaDebugger();
}

void ManagerScreenArea::RefreshSafeAreaDebugger() {
    canvas->Owner().SetActive(Configuration::DEBUG_DISPLAY_SAFE_AREA_MARGINS);
    const SafeAreaDetails& details = currentSafeAreaDetails_;
    leftRT->Rect().SetWidth(static_cast<float>(details.leftPadding));
    rightRT->Rect().SetWidth(static_cast<float>(details.rightPadding));
    topRT->Rect().SetHeight(static_cast<float>(details.topPadding));
    bottomRT->Rect().SetHeight(static_cast<float>(details.bottomPadding));
}
