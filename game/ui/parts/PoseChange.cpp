#include "game/ui/parts/PoseChange.h"

#include <utility>
#include <vector>

#include "engine/scene/Canvas.h"
#include "game/ui/parts/ScreenEdge.h"

namespace {

std::vector<Object*> ObjectsOf(PoseChange::Panels panels) {
    std::vector<Object*> objects;
    for (const PoseChange::Panel& panel : panels) {
        if (panel.object != nullptr) objects.push_back(panel.object);
    }
    return objects;
}

}  // namespace

PoseChange& PoseChange::StateMove(const UITransformStateStorage& pose, Panels panels, double seconds, double at) {
    for (Object* panel : ObjectsOf(panels)) Insert(at, Tween::Move(*panel, pose.GetAnchoredPosition(*panel), seconds));
    return *this;
}

PoseChange& PoseChange::Arrive(const UITransformStateStorage& pose, Panels panels, double seconds, double at) {
    const double unseen = seconds * 0.4;  // by then two thirds of the way are done
    for (Object* panel : ObjectsOf(panels)) {
        Group& whole = panel->GetOrAdd<Group>();
        whole.SetAlpha(0);
        Insert(at + unseen, Tween::Fade(whole, 1, seconds - unseen));
    }
    return StateMove(pose, panels, seconds, at);
}

PoseChange& PoseChange::SlideBy(Vec2 way, Panels panels, double seconds, double at) {
    for (Object* panel : ObjectsOf(panels)) Insert(at, Tween::MoveBy(*panel, way, seconds));
    return *this;
}

PoseChange& PoseChange::SlideAway(Vec2 edge, Panels panels, double seconds, double at) {
    for (Object* panel : ObjectsOf(panels)) {
        Group& whole = panel->GetOrAdd<Group>();
        Insert(at, Tween::Move(*panel, ScreenEdge::Beyond(*panel, edge), seconds));
        Insert(at, Tween::Fade(whole, 0, seconds / 2));
        CallAt(at + seconds, [group = Ref<Group>(&whole)] {
            if (group) group->SetAlpha(1);
        });
    }
    return *this;
}

PoseChange& PoseChange::DeactivateAt(double at, Panels panels) {
    for (Object* panel : ObjectsOf(panels)) {
        CallAt(at, [panel = Ref<Object>(panel)] {
            if (panel) panel->SetActive(false);
        });
    }
    return *this;
}

void PoseChange::Put(const UITransformStateStorage& pose, Panels panels, Activation activation) {
    pose.RestoreTargets(ObjectsOf(panels), activation);
}

void PoseChange::Activate(Panels panels) {
    for (Object* panel : ObjectsOf(panels)) panel->SetActive(true);
}

void PoseChange::Deactivate(Panels panels) {
    for (Object* panel : ObjectsOf(panels)) panel->SetActive(false);
}

void PoseChange::Appear(Object& panel, double seconds, double delay) {
    Group& whole = panel.GetOrAdd<Group>();
    if (!panel.IsActive() || !Tween::IsRunning(whole)) whole.SetAlpha(0);
    Tween::Kill(whole);
    whole.SetBlocksTouches(true);
    panel.SetActive(true);
    Tween::Fade(whole, 1, seconds).SetDelay(delay);
}

void PoseChange::Leave(Object& panel, double seconds, std::function<void()> then) {
    Group& whole = panel.GetOrAdd<Group>();
    Tween::Kill(whole);
    whole.SetBlocksTouches(false);
    // Slowly at first, so that it still covers what lies behind while another panel appears in its place.
    Tween::Fade(whole, 0, seconds).SetEase(Ease::InQuad).OnEnd([&panel, &whole, then = std::move(then)] {
        panel.SetActive(false);
        whole.SetAlpha(1);
        whole.SetBlocksTouches(true);
        if (then) then();
    });
}

void PoseChange::Discard(Object& panel, double seconds) {
    Leave(panel, seconds, [&panel] { panel.Destroy(); });
}

void PoseChange::Show(Object& panel, bool isShown) {
    if (isShown != IsShown(panel)) isShown ? Appear(panel) : Leave(panel);
}

bool PoseChange::IsShown(const Object& panel) {
    const Group* whole = panel.Get<Group>();
    return panel.IsActive() && (whole == nullptr || whole->BlocksTouches());
}

void PoseChange::Dim(Object& panel, float alpha) {
    Tween::Fade(panel.GetOrAdd<Group>(), alpha, Briefly);
}
