/*
 * Moves two panels by the same step and puts the one that has left at the bottom back on top of
 * the other.
 */
#include "game/overworld/scenes/SpecialElevatorScroll.h"

#include "engine/core/Time.h"
#include "engine/scene/Object.h"

namespace {

constexpr float PanelHeight = 750;

}  // namespace

void SpecialElevatorScroll::Declare(Fields<SpecialElevatorScroll>& fields) {
    fields("container", &SpecialElevatorScroll::container);
    // Exactly two, because Update finds the other panel as 1 - i.
    fields("rts", &SpecialElevatorScroll::rts).Count(2, 2);
    fields("move", &SpecialElevatorScroll::move);
}

void SpecialElevatorScroll::Update() {
    const Vec2 step = move * static_cast<float>(Time::TargetTicks());
    for (const Ref<Object>& panel : rts) panel->Rect().SetPosition(panel->Rect().Position() + step);
    for (size_t i = 0; i < rts.size(); ++i) {
        Rectangle& panel = rts[i]->Rect();
        // Measured from the other panel, so no gap opens: at 750 and 0, the first goes to -750.
        if (panel.Position().y >= PanelHeight) panel.SetPosition({0, rts[1 - i]->Rect().Position().y - PanelHeight});
    }
}
