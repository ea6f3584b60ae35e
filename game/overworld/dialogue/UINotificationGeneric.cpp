/*
 * Slides a line of text in from 800 units to the left, then leaves it there or, after a wait,
 * moves it out at the top and destroys its object.
 */
#include "game/overworld/dialogue/UINotificationGeneric.h"

#include "engine/tween/Tween.h"

namespace {

constexpr double SlideSeconds = 0.3, SecondsUntilGone = 2;
constexpr float FromTheLeft = 800, ToTheTop = 600;

}  // namespace

void UINotificationGeneric::Declare(Fields<UINotificationGeneric>& fields) {
    fields("window", &UINotificationGeneric::window);
    fields("label", &UINotificationGeneric::label);
}

void UINotificationGeneric::Show(std::string_view message, float duration, Stays stays) {
    label->SetText(message);
    // Read before the window is moved aside: this is where it comes to rest.
    const Vec2 place = window->Rect().Position();
    window->Rect().SetPosition(place - Vec2{FromTheLeft, 0});
    Sequence slide(*this);
    slide.Append(Tween::Move(*window, place, SlideSeconds));
    if (stays == Stays::ForGood) return;
    slide.Wait(duration).Append(Tween::Move(*window, place + Vec2{0, ToTheTop}, SlideSeconds)).Call([this] {
        Tween::DestroyAfter(Owner(), SecondsUntilGone);
    });
}
