/*
 * Plays a dive or a rise by moving a tall background for 120 seconds and a boat across it for 45.
 * Perform maps the script's words to these moves, to the fades of StoryScene and to Kill.
 */
#include "game/overworld/scenes/SubmarineController.h"

namespace {

using SubmarineScene = SubmarineController;

constexpr const char* SubmarineId = "submarine";
constexpr float Depth = 3840, PastTheMiddle = 200;
constexpr double SeaSeconds = 120, BoatSeconds = 45;

void Dive(Object& object, float y, double seconds) {
    Tween::MoveY(object, y, seconds).SetSnapping().SetId(SubmarineId);
}

}  // namespace

void SubmarineController::Declare(Fields<SubmarineScene>& fields) {
    fields("bg", &SubmarineScene::bg);
    fields("subDown", &SubmarineScene::subDown);
    fields("subUp", &SubmarineScene::subUp);
}

void SubmarineController::Perform(const VerbLine& line) {
    static constexpr Step<SubmarineScene> Steps[] = {
        {"godown", 0, [](SubmarineScene& scene, const VerbLine&) { scene.GoDown(); }},
        {"goup", 0, [](SubmarineScene& scene, const VerbLine&) { scene.GoUp(); }},
        {"fadein", 0, [](SubmarineScene& scene, const VerbLine&) { scene.FadeIn(); }},
        {"fadeout", 0, [](SubmarineScene& scene, const VerbLine&) { scene.FadeOut(); }},
        {"destroy", 0, [](SubmarineScene& scene, const VerbLine&) { scene.Kill(); }},
    };
    // The word "create", by which MapScenes opens the scene, is not among the steps, so that line
    // passes without effect.
    RunStep(*this, Steps, line);
}

void SubmarineController::GoDown() {
    subDown->SetActive(true);
    Dive(*bg, Depth, SeaSeconds);
    Dive(*subDown, -PastTheMiddle, BoatSeconds);
}

void SubmarineController::GoUp() {
    subUp->SetActive(true);
    // Set back by the whole depth before the tween starts: from 0 it jumps to 3840, and then heads
    // for -3840.
    bg->Rect().SetY(bg->Rect().Position().y + Depth);
    Dive(*bg, -Depth, SeaSeconds);
    Dive(*subUp, PastTheMiddle, BoatSeconds);
}

// The base marks the scene as killed and stops a waiting Uncover. The object is then destroyed
// here, without the base's delay.
void SubmarineController::Kill() {
    StoryScene::Kill();
    Owner().Destroy();
}
