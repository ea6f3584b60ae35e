#pragma once

#include <initializer_list>

#include "engine/tween/Tween.h"
#include "game/ui/parts/UITransformStateStorage.h"

// A sequence in which panels slide between the stored poses of their screen. Those that stay where they are come and go
// by Panel.
//
//     state_hidden->RestoreAllTargets();
//     PoseChange(*this).StateMove(*state_showing, {list, card}, 0.4f).StateMove(*state_showing, {title}, 0.3f, 0.1)
//         .CallAt(0.45, [this] { CURRENT_MODE = HOME; });
class PoseChange : public Sequence {
  public:
    using Sequence::Sequence;

    // An object, or a component that stands for its object.
    struct Target {
        Target(Object& panel) : object(&panel) {}
        Target(const Ref<Object>& panel) : object(panel.Get()) {}
        template <class T>
        Target(const Ref<T>& widget) : object(widget ? &widget->Owner() : nullptr) {}
        Object* object;
    };
    using Targets = std::initializer_list<Target>;

    // To where the pose has them, or by a way. Each takes `seconds`, beginning at the time `at`. Missing panels are
    // passed over.
    PoseChange& StateMove(const UITransformStateStorage& pose, Targets panels, double seconds, double at = 0);
    // The same from beyond the screen, becoming visible near the end of the way. For panels with light and dark parts,
    // which would flash as they pass.
    PoseChange& Arrive(const UITransformStateStorage& pose, Targets panels, double seconds, double at = 0);
    PoseChange& SlideBy(Vec2 way, Targets panels, double seconds, double at = 0);
    // From where they stand now to beyond an edge of the screen, as ScreenEdge has them; they fade on the way.
    PoseChange& SlideAway(Vec2 edge, Targets panels, double seconds, double at = 0);
    PoseChange& DeactivateAt(double at, Targets panels);

    // At once, while nobody sees them.
    using Activation = UITransformStateStorage::Activation;
    static void Put(const UITransformStateStorage& pose, Targets panels, Activation activation = Activation::Activate);
    static void Activate(Targets panels);
    static void Deactivate(Targets panels);
};
