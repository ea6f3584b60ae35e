/*
 * Slides a window in and out for its subclasses and keeps currentState, which they read to know
 * whether input may pass. SlideIn goes from Moving to Ready at its end, and SlideOut stays at
 * Moving and switches the owner off. Both kill the slide before, so a window follows one motion at
 * a time.
 */
#include "game/battle/menus/SideWindow.h"

#include "engine/scene/Canvas.h"
#include "game/core/Configuration.h"
#include "game/ui/parts/ScreenEdge.h"
#include "game/ui/screen/ServiceMobile.h"

namespace {

constexpr float RightX = 560;
constexpr double PauseOutOfSight = 0.1;
// Of the way in its time. Rows of light cards would flash as they pass.
constexpr double UnseenPart = 0.4;

}  // namespace

// Phones move the right-hand place with their shape.
Vec2 SideWindow::PlaceOf(const Motion& motion) {
    if (motion.side == Side::Left) return motion.placeOnTheLeft;
    const ServiceMobile::ResolutionProfile* profile = ServiceMobile::PhoneProfile();
    // The height comes from the left place, and a phone's profile may add its offset to both
    // coordinates.
    return Vec2{RightX, motion.placeOnTheLeft.y} + (profile != nullptr ? profile->battleSideWindowsOffset : Vec2{});
}

Vec2 SideWindow::OutOfSight(Object& window, const Motion& motion) {
    const float edge = motion.side == Side::Left ? -1 : 1;
    return {ScreenEdge::Beyond(window, {edge, 0}).x, PlaceOf(motion).y};
}

void SideWindow::SlideIn(Object& window, const Motion& motion, float delay, float afterwards, Action done) {
    currentState = Moving;
    Owner().SetActive(true);
    // Placed outside at once, also when it was still sliding out, so each entrance covers the
    // whole way.
    window.Rect().SetPosition(OutOfSight(window, motion));
    slide_.Kill();
    const double start = delay + PauseOutOfSight, unseen = motion.seconds * UnseenPart;
    Group& whole = Owner().GetOrAdd<Group>();
    whole.SetAlpha(0);
    // With 0.55 seconds and no delay the move runs from 0.1 to 0.65, and the fade starts at 0.1 +
    // 0.22 = 0.32. OutCubic has covered about 78 percent of the way by then, so the window becomes
    // visible when it is nearly in place.
    slide_ = Sequence(*this)
                 .Insert(start, Tween::Move(window, PlaceOf(motion), motion.seconds).SetEase(Ease::OutCubic))
                 .Insert(start + unseen, Tween::Fade(whole, 1, motion.seconds - unseen))
                 .CallAt(start + motion.seconds + afterwards, [this, done = std::move(done)] {
                     // Ready comes before `done`, so a status set there finds a window that takes
                     // input.
                     currentState = Ready;
                     if (done) done();
                 });
}

// Out of sight it is switched off, so that it costs nothing.
void SideWindow::SlideOut(Object& window, const Motion& motion, Action done) {
    currentState = Moving;
    slide_.Kill();
    slide_ = Sequence(*this)
                 .Append(Tween::Move(window, OutOfSight(window, motion), motion.seconds))
                 .Join(Tween::Fade(Owner().GetOrAdd<Group>(), 0, motion.seconds * UnseenPart))
                 .Wait(PauseOutOfSight)
                 .Call([this, done = std::move(done)] {
                     // For a slide of 0.4 seconds this comes at 0.5, while the fade is over at
                     // 0.16.
                     Owner().SetActive(false);
                     if (done) done();
                 });
}
