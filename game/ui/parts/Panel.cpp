/*
 * Fades panels in and out through the alpha of their Group, whose touch blocking also tells
 * IsShown whether an active panel is on its way out.
 */
#include "game/ui/parts/Panel.h"

#include <utility>

#include "engine/scene/Canvas.h"
#include "engine/tween/Tween.h"

void Panel::Appear(Object& panel, double seconds, double delay) {
    Group& whole = panel.GetOrAdd<Group>();
    // Asked before Kill, which ends the running tween. A panel caught while leaving at an alpha of
    // 0.6 goes on from there instead of jumping to 0.
    if (!panel.IsActive() || !Tween::IsRunning(whole)) whole.SetAlpha(0);
    Tween::Kill(whole);
    whole.SetBlocksTouches(true);
    panel.SetActive(true);
    Tween::Fade(whole, 1, seconds).SetDelay(delay);
}

void Panel::Leave(Object& panel, double seconds, std::function<void()> then) {
    Group& whole = panel.GetOrAdd<Group>();
    Tween::Kill(whole);
    whole.SetBlocksTouches(false);
    // Slowly at first, so that it still covers what lies behind while another panel appears in its place.
    Tween::Fade(whole, 0, seconds).SetEase(Ease::InQuad).OnEnd([&panel, &whole, then = std::move(then)] {
        panel.SetActive(false);
        // Made whole again while inactive, for a caller that only switches it on. `then` comes
        // last because Discard destroys the panel in it.
        whole.SetAlpha(1);
        whole.SetBlocksTouches(true);
        if (then) then();
    });
}

void Panel::Discard(Object& panel, double seconds) {
    Leave(panel, seconds, [&panel] { panel.Destroy(); });
}

void Panel::Show(Object& panel, bool isShown) {
    if (isShown != IsShown(panel)) isShown ? Appear(panel) : Leave(panel);
}

bool Panel::IsShown(const Object& panel) {
    const Group* whole = panel.Get<Group>();
    return panel.IsActive() && (whole == nullptr || whole->BlocksTouches());
}

void Panel::Dim(Object& panel, float alpha) {
    Tween::Fade(panel.GetOrAdd<Group>(), alpha, Briefly);
}
