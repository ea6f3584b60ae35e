/*
 * Slides the window with the party's cards into and out of the battle and keeps a mark on one
 * card. Show starts the slide and fills the cards right after it, but gives the widget control
 * only when the window has arrived.
 */
#include "game/battle/menus/TeamControllerBattle.h"

#include "game/ui/UICancellationOverlayMobile.h"

namespace {

constexpr Vec2 TeamPlace{-300, 414};

}  // namespace

void TeamControllerBattle::Declare(Fields<TeamControllerBattle>& fields) {
    fields("teamWindow", &TeamControllerBattle::teamWindow);
    fields("fightingMark", &TeamControllerBattle::fightingMark);
    fields("ui_team", &TeamControllerBattle::ui_team);
}

void TeamControllerBattle::Show(const Party& party, Side from, float delay, float seconds, Action done,
                                int32_t desiredCursorIndex) {
    // A wish outside the party falls back to the first card: with three units, both 3 and -1
    // become 0.
    const bool isInside = desiredCursorIndex >= 0 && desiredCursorIndex < static_cast<int32_t>(party.units.size());
    const int32_t first = isInside ? desiredCursorIndex : 0;
    SlideIn(*teamWindow, {from, TeamPlace, seconds}, delay, 0, [this, first, done = std::move(done)] {
        ui_team->ActivateControl();
        ui_team->SetCursorIndex(first);
        if (done) done();
    });
    ui_team->Refresh(party, first);
}

void TeamControllerBattle::MarkFighting(int32_t index) {
    // An index of -1 or beyond the last slot hides the mark, so the lookup below stays inside the
    // vector.
    const bool isShown = index >= 0 && index < static_cast<int32_t>(ui_team->slots.size());
    fightingMark->SetActive(isShown);
    if (isShown) fightingMark->Rect().SetPosition(ui_team->slots[static_cast<size_t>(index)]->Rect().Position());
}

void TeamControllerBattle::Hide(Side to, float seconds, Action done) {
    SlideOut(*teamWindow, {to, TeamPlace, seconds}, std::move(done));
    UICancellationOverlayMobile::Hide(0.1f);
}
