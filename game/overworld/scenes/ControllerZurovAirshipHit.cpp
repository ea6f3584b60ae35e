/*
 * Plays the fall of the airship as one prepared movement. Initialize starts everything at once:
 * the white fade, the legs of the fall, the late drift of the background and two trembles. From
 * then on it runs without further lines until fade-out or kill.
 */
#include "game/overworld/scenes/ControllerZurovAirshipHit.h"

namespace {

using AirshipHitScene = ControllerZurovAirshipHit;

// One stretch of the fall. Place, scale and angle are where the ship is at its end; it starts from
// wherever the leg before left it.
struct Leg {
    double seconds;
    Vec2 place;
    float scale;
    float degrees;
};
// The legs take 3 + 4.5 + 7 + 7 = 21.5 seconds. The angles are targets, not additions: the second
// leg turns the ship by 4 degrees, from 28 to 32.
constexpr Leg Fall[] = {
    {3, {-734, -547}, 2, 28}, {4.5, {-248, -246}, 1.3f, 32}, {7, {-325, -168}, 0.5f, 38}, {7, {-100, -70}, 0.35f, 41}};

constexpr Vec2 BackgroundAtLast{-40, -170};
// The drift ends at 5 + 15 = 20 seconds, shortly before the fall does.
constexpr double BackgroundWaits = 5, BackgroundSeconds = 15;

}  // namespace

void ControllerZurovAirshipHit::Declare(Fields<AirshipHitScene>& fields) {
    fields("airship", &AirshipHitScene::airship);
    fields("shake", &AirshipHitScene::shake);
    fields("background", &AirshipHitScene::background);
    fields("backgroundShake", &AirshipHitScene::backgroundShake);
}

void ControllerZurovAirshipHit::Perform(const VerbLine& line) {
    static constexpr Step<AirshipHitScene> Steps[] = {
        {"initialize", 0, [](AirshipHitScene& scene, const VerbLine&) { scene.Initialize(); }},
        {"fade-in", 0, [](AirshipHitScene& scene, const VerbLine&) { scene.FadeIn(); }},
        {"fade-out", 0, [](AirshipHitScene& scene, const VerbLine&) { scene.FadeOut(); }},
        {"kill", 0, [](AirshipHitScene& scene, const VerbLine&) { scene.Kill(); }},
    };
    RunStep(*this, Steps, line);
}

void ControllerZurovAirshipHit::Initialize() {
    ScaleOnPhones(&ServiceMobile::ResolutionProfile::zurovAirshipHitScale);
    FadeIn();
    Tween::Move(*background, BackgroundAtLast, BackgroundSeconds).SetDelay(BackgroundWaits).SetId(*this);
    Sequence fall(*this);
    fall.SetEase(Ease::Linear).SetId(*this);
    for (const Leg& leg : Fall) {
        // Append starts a new leg after the last one; the two joined tweens run beside the move
        // for the same time.
        fall.Append(Tween::Move(*airship, leg.place, leg.seconds))
            .Join(Tween::Scale(*airship, leg.scale, leg.seconds))
            .Join(Tween::Rotate(*airship, leg.degrees, leg.seconds));
    }
    Tremble(*shake, 15, 20).SetId(*this);
    Tremble(*backgroundShake, 5, 5).SetId(*this);
}

void ControllerZurovAirshipHit::Kill() {
    Tween::Kill(*this);
    Dissolve();
    StoryScene::Kill();
}
