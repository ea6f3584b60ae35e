/*
 * Adds moves, fades and calls to a sequence at given times, for several panels at once. The
 * chaining methods return the sequence and only schedule, except that Arrive makes its panels
 * transparent right away. Put, Activate and Deactivate bypass the sequence and take effect
 * immediately.
 */
#include "game/ui/parts/PoseChange.h"

#include <vector>

#include "engine/scene/Canvas.h"
#include "game/ui/parts/ScreenEdge.h"

namespace {

// Drops the null targets, so that the methods below can dereference what they get.
std::vector<Object*> ObjectsOf(PoseChange::Targets panels) {
    std::vector<Object*> objects;
    for (const PoseChange::Target& panel : panels) {
        if (panel.object != nullptr) objects.push_back(panel.object);
    }
    return objects;
}

}  // namespace

PoseChange& PoseChange::StateMove(const UITransformStateStorage& pose, Targets panels, double seconds, double at) {
    for (Object* panel : ObjectsOf(panels)) Insert(at, Tween::Move(*panel, pose.GetAnchoredPosition(*panel), seconds));
    return *this;
}

PoseChange& PoseChange::Arrive(const UITransformStateStorage& pose, Targets panels, double seconds, double at) {
    // With 0.5 seconds, the fade starts 0.2 after `at` and takes 0.3, so it ends together with the
    // move.
    const double unseen = seconds * 0.4;  // by then two thirds of the way are done
    for (Object* panel : ObjectsOf(panels)) {
        Group& whole = panel->GetOrAdd<Group>();
        // Set during the call and not at `at`, so a delayed panel is already unseen while it
        // waits.
        whole.SetAlpha(0);
        Insert(at + unseen, Tween::Fade(whole, 1, seconds - unseen));
    }
    return StateMove(pose, panels, seconds, at);
}

PoseChange& PoseChange::SlideBy(Vec2 way, Targets panels, double seconds, double at) {
    for (Object* panel : ObjectsOf(panels)) Insert(at, Tween::MoveBy(*panel, way, seconds));
    return *this;
}

PoseChange& PoseChange::SlideAway(Vec2 edge, Targets panels, double seconds, double at) {
    for (Object* panel : ObjectsOf(panels)) {
        Group& whole = panel->GetOrAdd<Group>();
        // The goal is worked out now, from where the panel and its parent stand while the sequence
        // is built.
        Insert(at, Tween::Move(*panel, ScreenEdge::Beyond(*panel, edge), seconds));
        Insert(at, Tween::Fade(whole, 0, seconds / 2));
        // The fade is over halfway, and the alpha returns to 1 only when the move has ended. The
        // Ref is checked because the group may be gone by then.
        CallAt(at + seconds, [group = Ref<Group>(&whole)] {
            if (group) group->SetAlpha(1);
        });
    }
    return *this;
}

PoseChange& PoseChange::DeactivateAt(double at, Targets panels) {
    for (Object* panel : ObjectsOf(panels)) {
        CallAt(at, [panel = Ref<Object>(panel)] {
            if (panel) panel->SetActive(false);
        });
    }
    return *this;
}

void PoseChange::Put(const UITransformStateStorage& pose, Targets panels, Activation activation) {
    pose.RestoreTargets(ObjectsOf(panels), activation);
}

void PoseChange::Activate(Targets panels) {
    for (Object* panel : ObjectsOf(panels)) panel->SetActive(true);
}

void PoseChange::Deactivate(Targets panels) {
    for (Object* panel : ObjectsOf(panels)) panel->SetActive(false);
}
