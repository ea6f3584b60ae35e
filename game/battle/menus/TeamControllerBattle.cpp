#include "TeamControllerBattle.h"

#include "UICancellationOverlayMobile.h"

namespace {

constexpr Vec2 LeftPlace{-300, 414};

}  // namespace

void TeamControllerBattle::Declare(Fields<TeamControllerBattle>& fields) {
    fields("teamWindow", &TeamControllerBattle::teamWindow);
    fields("ui_team", &TeamControllerBattle::ui_team);
}

void TeamControllerBattle::Show(const Party& party, Side from, float delay, float seconds, Action done,
                                int32_t desiredCursorIndex) {
    SlideIn(*teamWindow, {from, LeftPlace, seconds}, delay, 0, [this, done = std::move(done)] {
        ui_team->ActivateControl();
        if (done) done();
    });
    const bool isInside = desiredCursorIndex >= 0 && desiredCursorIndex < static_cast<int32_t>(party.units.size());
    ui_team->Refresh(party, isInside ? desiredCursorIndex : 0);
}

void TeamControllerBattle::Hide(Side to, float seconds, Action done) {
    SlideOut(*teamWindow, {to, LeftPlace, seconds}, std::move(done));
    UICancellationOverlayMobile::Hide(0.1f);
}
