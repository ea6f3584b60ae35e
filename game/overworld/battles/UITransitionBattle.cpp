/*
 * Covers the map with two shutters before a battle and later draws them apart. Execute stores the
 * callback, picks the wild or the versus variant and starts timelines that run side by side: a
 * flash, one for each shutter and a main one, which turns the screen black and then calls Finish.
 * Finish kills those timelines and hands control back through the callback. Open comes after that
 * and moves the same pair of shutters, so it relies on the isVersusScene that Execute has left
 * behind.
 */
#include "game/overworld/battles/UITransitionBattle.h"

#include <utility>

#include "game/core/Configuration.h"
#include "game/ui/parts/Panel.h"
#include "game/ui/screen/ServiceMobile.h"

namespace {

constexpr float OutOfSight = 2000;
constexpr float Rebound = 1000;
// Where the shutters meet.
constexpr float WildShut = 960, VersusLeftShut = -366, VersusRightShut = 310;
constexpr double BannerSeconds = 1.5;
// The sum of the three moves in SlamShutter, 0.1 + 0.3 + 0.2. Slam times the black by it, so they
// must change together.
constexpr double SlamSeconds = 0.6;
constexpr double BlinkSeconds = 0.06;
constexpr float BannerRecoil = 200, LetterRecoil = 100;

// It closes, bounces back and closes again. `side` is -1 on the left and 1 on the right.
Tween SlamShutter(Object& shutter, double delay, float shut, float side) {
    // The start is counted from where the shutter stands now, while `shut` is a fixed place. In a
    // wild battle the left one closes at 960, springs back to 960 - 1000 = -40 and closes at 960
    // again.
    shutter.Rect().SetX(shutter.Rect().Position().x + side * OutOfSight);
    shutter.SetActive(true);
    return Sequence(shutter)
        .Wait(delay)
        .Append(Tween::Move(shutter, {shut, 0}, 0.1))
        .Append(Tween::Move(shutter, {shut + side * Rebound, 0}, 0.3))
        .Append(Tween::Move(shutter, {shut, 0}, 0.2));
}

void SlideBanner(Object& half, Vec2 place, float side) {
    Sequence(half)
        .Append(Tween::Move(half, place, 0.2))
        .Append(Tween::MoveX(half, place.x + side * BannerRecoil, 0.15))
        .Append(Tween::MoveX(half, place.x, 0.1));
}

void SlideLetter(Object& letter, Vec2 place, float side) {
    // The two MoveBy steps cancel out, so the letter ends on its place. It is done after 0.25 +
    // 0.2 + 0.1 + 0.1 = 0.65 seconds, before the shutters start at BannerSeconds.
    Sequence(letter)
        .Wait(0.25)
        .Append(Tween::Move(letter, place, 0.2))
        .Append(Tween::MoveBy(letter, {side * LetterRecoil, 0}, 0.1))
        .Append(Tween::MoveBy(letter, {-side * LetterRecoil, 0}, 0.1));
}

}  // namespace

void UITransitionBattle::Declare(Fields<UITransitionBattle>& fields) {
    fields("leftVersusRT", &UITransitionBattle::leftVersusRT);
    fields("rightVersusRT", &UITransitionBattle::rightVersusRT);
    fields("versusLeftRT", &UITransitionBattle::versusLeftRT);
    fields("versusRightRT", &UITransitionBattle::versusRightRT);
    fields("stateVersusShowing", &UITransitionBattle::stateVersusShowing);
    fields("stateVersusHidden", &UITransitionBattle::stateVersusHidden);
    fields("canvasChallenge", &UITransitionBattle::canvasChallenge);
    fields("scalingChallenge", &UITransitionBattle::scalingChallenge).Optional();
    fields("scalingShutters", &UITransitionBattle::scalingShutters).Optional();
    fields("leftRT", &UITransitionBattle::leftRT);
    fields("rightRT", &UITransitionBattle::rightRT);
    fields("versusShutterLeftRT", &UITransitionBattle::versusShutterLeftRT);
    fields("versusShutterRightRT", &UITransitionBattle::versusShutterRightRT);
    fields("blink", &UITransitionBattle::blink);
    fields("black", &UITransitionBattle::black);
}

void UITransitionBattle::Execute(std::optional<VersusProfile> versusProfile, Action covered) {
    finishCallback = std::move(covered);
    // Set before Slam, because LeftShutter and RightShutter choose their pair by it.
    isVersusScene = versusProfile.has_value();
    FitPhone();
    blink->SetColor({1, 1, 1, 0});
    Tween::Fade(*blink, 1, 0.7);
    if (!isVersusScene) {
        Blink(0, -1);
        return Slam(0, WildShut, WildShut);
    }
    ShowBanner();
    Blink(0.4, 2);
    Slam(BannerSeconds, VersusLeftShut, VersusRightShut);
}

void UITransitionBattle::FitPhone() {
    const auto* profile = ServiceMobile::PhoneProfile();
    for (const Ref<Object>& group : {scalingChallenge, scalingShutters}) {
        // Both groups are optional fields. Without a phone profile they keep the scale they have.
        if (profile != nullptr && group) group->Rect().SetScale(profile->battleTransitionScale);
    }
}

void UITransitionBattle::ShowBanner() {
    Panel::Appear(canvasChallenge->Owner());
    // The hidden layout comes first, so that the parts slide in from there to the places that the
    // showing layout holds.
    stateVersusHidden->RestoreAllTargets(UITransformStateStorage::Activation::Activate);
    SlideBanner(*leftVersusRT, stateVersusShowing->GetAnchoredPosition(*leftVersusRT), -1);
    SlideBanner(*rightVersusRT, stateVersusShowing->GetAnchoredPosition(*rightVersusRT), 1);
    SlideLetter(*versusLeftRT, stateVersusShowing->GetAnchoredPosition(*versusLeftRT), -1);
    SlideLetter(*versusRightRT, stateVersusShowing->GetAnchoredPosition(*versusRightRT), 1);
}

void UITransitionBattle::Blink(double delay, int times) {
    sequenceBlink = Sequence(*this)
                        .Call([this] { blink->Owner().SetActive(true); })
                        .Wait(BlinkSeconds)
                        .Call([this] { blink->Owner().SetActive(false); })
                        .Wait(BlinkSeconds)
                        .SetLoops(times)
                        .SetDelay(delay);
}

void UITransitionBattle::Slam(double delay, float leftShut, float rightShut) {
    sequenceShutterLeft = SlamShutter(LeftShutter(), delay, leftShut, -1);
    sequenceShutterRight = SlamShutter(RightShutter(), delay, rightShut, 1);
    // A wild battle goes black at 0.6 seconds and finishes at 0.7. After a banner it is 1.5 + 0.6
    // = 2.1 and 2.2.
    sequenceMain = Sequence(*this)
                       .CallAt(delay + SlamSeconds, [this] { black->Owner().SetActive(true); })
                       .CallAt(delay + SlamSeconds + 0.1, [this] { Finish(); });
}

void UITransitionBattle::Finish() {
    for (const Tween& sequence : {sequenceBlink, sequenceShutterLeft, sequenceShutterRight, sequenceMain}) {
        sequence.Kill();
    }
    // The callback is taken out before it runs, so a second Finish calls nothing, and a callback
    // that starts Execute again doesn't lose the new one.
    if (const Action covered = std::exchange(finishCallback, nullptr)) covered();
}

void UITransitionBattle::Open(Action opened) {
    canvasChallenge->Owner().SetActive(false);
    black->Owner().SetActive(false);
    blink->Owner().SetActive(false);
    Sequence opening(*this);
    // The shutters have stopped at 0.1 + 0.8 = 0.9 seconds, just before `opened` runs at 1.
    opening.Insert(0.1, Tween::MoveBy(LeftShutter(), {-OutOfSight, 0}, 0.8))
        .Insert(0.1, Tween::MoveBy(RightShutter(), {OutOfSight, 0}, 0.8));
    if (opened) opening.CallAt(1, std::move(opened));
}
