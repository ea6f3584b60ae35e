/*
 * Shows a notice that grows in, waits for the player and shrinks away before running the callback
 * given to Show. Show starts the growth, a timer that opens the way for input, and Unveil, which
 * lifts the cover independently of them. Update then turns the player's input into Dismiss.
 */
#include "game/frontend/UINoticeSave.h"

#include "engine/graphics/PicturesArrive.h"
#include "engine/tween/Tween.h"
#include "game/foundation/assets/ServiceSpineJSONPreloader.h"
#include "game/foundation/audio/SFX.h"
#include "game/ui/parts/ScreenInput.h"

namespace {

constexpr const char* Motion = "notice-save";
constexpr double LongestWaitUnderCover = 0.4;  // then the box appears
constexpr double UnveilingSeconds = 0.25;
constexpr float ReadingSeconds = 1;  // in which creatures' bodies may be read ahead, while the player reads

// Out of nothing, a little too large, and back.
void Grow(Object& part, double delay) {
    Sequence(part).SetId(Motion).Wait(delay).Append(Tween::Scale(part, 1.1f, 0.25)).Append(Tween::Scale(part, 1, 0.15));
}

}  // namespace

void UINoticeSave::Declare(Fields<UINoticeSave>& fields) {
    fields("boxRT", &UINoticeSave::boxRT);
    fields("buttonRT", &UINoticeSave::buttonRT);
    fields("cover", &UINoticeSave::cover);
}

void UINoticeSave::Show(std::function<void()> closed) {
    closeCallback_ = std::move(closed);
    closeAllowed_ = false;
    closing_ = false;
    boxRT->Rect().SetScale(0);
    buttonRT->Rect().SetScale(0);
    Grow(*boxRT, 0.5);
    Grow(*buttonRT, 0.65);
    // The button starts at 0.65 and grows for 0.25 and 0.15 seconds, so it is finished at 1.05,
    // just when input begins to count.
    Tween::After(*this, 1.05, [this] {
        closeAllowed_ = true;
        ServiceSpineJSONPreloader::ProvideTimeSlice(ReadingSeconds);
    }).SetId(Motion);
    ServiceSpineJSONPreloader::AllowedTimeForThreads = 0;
    Start(Unveil());
}

Routine UINoticeSave::Unveil() {
    co_await NextFrame();
    co_await PicturesArrive(LongestWaitUnderCover);
    cover->FadeIn(UnveilingSeconds);
}

void UINoticeSave::Update() {
    if (closing_ || !closeAllowed_) return;
    if (ScreenInput::GoesOn(ScreenInput::Finger::Down)) Dismiss();
}

void UINoticeSave::Dismiss() {
    if (std::exchange(closing_, true)) return;
    // Dismiss is public and may come before the growth is over. What still runs under this id
    // would otherwise work against the shrinking below, which doesn't carry the id.
    Tween::Kill(Motion);
    cover->FadeOut(0.4).SetDelay(0.2);  // the title comes out of the dark
    // Button, box and pause take 0.2 seconds each, so the callback runs after 0.6, when the
    // cover's delay of 0.2 and fade of 0.4 are over too.
    Sequence(*this).Append(Tween::Scale(*buttonRT, 0, 0.2)).Append(Tween::Scale(*boxRT, 0, 0.2)).Wait(0.2).Call([this] {
        if (closeCallback_) closeCallback_();
    });
    SFX::PlayGenericSelect();
    ServiceSpineJSONPreloader::AllowedTimeForThreads = 0;
}
