#pragma once

#include <functional>
#include <initializer_list>

#include "engine/tween/Tween.h"
#include "game/ui/parts/UITransformStateStorage.h"

// How screens and their panels come and go. Nothing that can be seen is switched on or off in one frame, and what
// appears is filled before.
//
// - What stays where it is appears, leaves, or is discarded. Screens over the map do so by themselves: MapScreens.
// - What comes from beyond the screen's edge slides, in a sequence between stored poses, as below.
// - Dialogs have a motion of their own, see ScreenDialogs, and so has a curtain over everything, see FaderLayer.
//
//     state_hidden->RestoreAllTargets();
//     PoseChange(*this).StateMove(*state_showing, {list, card}, 0.4f).StateMove(*state_showing, {title}, 0.3f, 0.1)
//         .CallAt(0.45, [this] { CURRENT_MODE = HOME; });
class PoseChange : public Sequence {
  public:
    using Sequence::Sequence;

    // An object, or a component that stands for its object.
    struct Panel {
        Panel(Object& panel) : object(&panel) {}
        Panel(const Ref<Object>& panel) : object(panel.Get()) {}
        template <class T>
        Panel(const Ref<T>& widget) : object(widget ? &widget->Owner() : nullptr) {}
        Object* object;
    };
    using Panels = std::initializer_list<Panel>;

    // To where the pose has them, or by a way. Each takes `seconds`, beginning at the time `at`. Missing panels are
    // passed over.
    PoseChange& StateMove(const UITransformStateStorage& pose, Panels panels, double seconds, double at = 0);
    // The same from beyond the screen, becoming visible near the end of the way. For panels with light and dark parts,
    // which would flash as they pass.
    PoseChange& Arrive(const UITransformStateStorage& pose, Panels panels, double seconds, double at = 0);
    PoseChange& SlideBy(Vec2 way, Panels panels, double seconds, double at = 0);
    // From where they stand now to beyond an edge of the screen, as ScreenEdge has them; they fade on the way.
    PoseChange& SlideAway(Vec2 edge, Panels panels, double seconds, double at = 0);
    PoseChange& DeactivateAt(double at, Panels panels);

    // At once.
    using Activation = UITransformStateStorage::Activation;
    static void Put(const UITransformStateStorage& pose, Panels panels, Activation activation = Activation::Activate);
    static void Activate(Panels panels);
    static void Deactivate(Panels panels);

    // Fades in where it stands, also when it was just leaving.
    static constexpr double Briefly = 0.15;
    static void Appear(Object& panel, double seconds = Briefly, double delay = 0);
    // Fades out and is switched off, before `then` is called. Touches go through it meanwhile, as if it were gone.
    static void Leave(Object& panel, double seconds = Briefly, std::function<void()> then = nullptr);
    // The same for good: it is destroyed. Nobody should hold on to it.
    static void Discard(Object& panel, double seconds = Briefly);
    // One or the other, for a panel that is told again and again whether it is there. One that still leaves isn't.
    static void Show(Object& panel, bool isShown);
    static bool IsShown(const Object& panel);
    // Pale while the player is busy beside it; whole again with an alpha of 1.
    static void Dim(Object& panel, float alpha);
};
