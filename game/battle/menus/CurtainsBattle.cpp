/*
 * Moves the panels between x = 0, where they are seen, and a hidden x on their own side. Every
 * slide runs under one id, so a new call can stop the one before. Show first resets all panels and
 * then brings in the ones it is given, while HideAllCurtains slides all of them out and resets
 * them at the end.
 */
#include "game/battle/menus/CurtainsBattle.h"

#include "engine/tween/Tween.h"

namespace {

constexpr const char* CurtainsId = "curtains-battle-enter";
constexpr double SecondsUntilDone = 0.15;

}  // namespace

void CurtainsBattle::Declare(Fields<CurtainsBattle>& fields) {
    fields("skillsRIGHT", &CurtainsBattle::skillsRIGHT);
    fields("captureLEFT", &CurtainsBattle::captureLEFT);
    fields("captureRIGHT", &CurtainsBattle::captureRIGHT);
    fields("itemsLEFT", &CurtainsBattle::itemsLEFT);
    fields("itemsRIGHT", &CurtainsBattle::itemsRIGHT);
    fields("teamLEFT", &CurtainsBattle::teamLEFT);
    fields("hiddenDistance", &CurtainsBattle::hiddenDistance);
}

std::array<CurtainsBattle::Panel, 6> CurtainsBattle::Panels() const {
    // With 1000 the right panels hide at x = 1000 and the left ones at -1000.
    const auto right = static_cast<float>(hiddenDistance);
    return {{{skillsRIGHT.Get(), right},
             {captureRIGHT.Get(), right},
             {itemsRIGHT.Get(), right},
             {captureLEFT.Get(), -right},
             {itemsLEFT.Get(), -right},
             {teamLEFT.Get(), -right}}};
}

void CurtainsBattle::Reset(const Panel& panel) {
    panel.object->Rect().SetX(panel.hiddenX);
    panel.object->SetActive(false);
}

void CurtainsBattle::ResetAllCurtains() {
    Tween::Kill(CurtainsId);
    for (const Panel& panel : Panels()) Reset(panel);
}

void CurtainsBattle::Show(std::initializer_list<Ref<Object>> panels, float seconds, Action done) {
    // Kills a running slide too, so its end can't switch off panels that are shown now.
    ResetAllCurtains();
    Sequence slide(*this);
    slide.SetId(CurtainsId).SetEase(Ease::Linear);
    for (const Ref<Object>& panel : panels) {
        panel->SetActive(true);
        slide.Insert(0, Tween::MoveX(*panel, 0, seconds));
    }
    if (done) slide.CallAt(seconds + SecondsUntilDone, std::move(done));
}

void CurtainsBattle::HideAllCurtains(float seconds, Action done) {
    Tween::Kill(CurtainsId);
    Sequence slide(*this);
    slide.SetId(CurtainsId).SetEase(Ease::Linear);
    for (const Panel& panel : Panels()) slide.Insert(0, Tween::MoveX(*panel.object, panel.hiddenX, seconds));
    // For a slide of 0.3 seconds this comes at 0.45. The panels are switched off before `done`
    // runs, so it may show others at once.
    slide.CallAt(seconds + SecondsUntilDone, [this, done = std::move(done)] {
        for (const Panel& panel : Panels()) Reset(panel);
        if (done) done();
    });
}
