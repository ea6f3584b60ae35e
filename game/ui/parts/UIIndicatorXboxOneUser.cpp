/*
 * Shows or hides one shared window, which is spawned when it is first asked for and then kept and
 * reused. Each showing makes the window grow from nothing; hiding takes effect at once.
 */
#include "game/ui/parts/UIIndicatorXboxOneUser.h"

#include "engine/tween/Tween.h"
#include "game/ui/UIPrefabLoader.h"

namespace {

constexpr const char* Id = "indicator_xbox_one_user";
constexpr float ShownScale = 0.8f;

}  // namespace

Ref<UIIndicatorXboxOneUser> UIIndicatorXboxOneUser::instance;

void UIIndicatorXboxOneUser::Declare(Fields<UIIndicatorXboxOneUser>& fields) {
    fields("window", &UIIndicatorXboxOneUser::window);
    fields("label", &UIIndicatorXboxOneUser::label);
}

void UIIndicatorXboxOneUser::SetVisible(bool visible) {
    // Hiding never spawns a window.
    if (!instance && visible) {
        instance = UIPrefabLoader::Spawn<UIIndicatorXboxOneUser>("ui-indicator-xbox-one-user");
        if (instance) instance->Owner().Keep();
    }
    if (!instance) return;
    instance->Owner().SetActive(visible);
    // A tween from an earlier showing must end first, or it would go on scaling the window
    // alongside the new one.
    Tween::Kill(Id);
    if (!visible) return;
    Object& window = *instance->window;
    window.Rect().SetScale(0);
    Tween::Scale(window, ShownScale, 0.25f).SetId(Id);
}
