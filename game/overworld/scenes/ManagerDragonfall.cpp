/*
 * Shows the star coming down over the trees. Once the pictures are ready the scene slides into
 * place, and two seconds later the star begins to twinkle. The hit line may come at any time after
 * that: it cuts the twinkling short, throws the star down and sets off the explosion.
 */
#include "game/overworld/scenes/ManagerDragonfall.h"

namespace {

constexpr const char* DragonfallId = "dragonfall";
constexpr const char* BlinkId = "dragonfall_star_blink";
constexpr double StarAppearsAt = 2, BlinkSeconds = 0.03;
constexpr int Blinks = 15;
constexpr Vec2 Impact{175, -140};
constexpr float Unseen = 0.001f;  // with none at all it would not be drawn, and its pictures would not come

}  // namespace

void ManagerDragonfall::Declare(Fields<ManagerDragonfall>& fields) {
    fields("containerRT", &ManagerDragonfall::containerRT);
    fields("explosionRT", &ManagerDragonfall::explosionRT);
    fields("star", &ManagerDragonfall::star);
    fields("trees", &ManagerDragonfall::trees).Count(3, 3);
    fields("canvasGroup", &ManagerDragonfall::canvasGroup);
}

void ManagerDragonfall::Perform(const VerbLine& line) {
    if (line.Text(1) == "hit") Hit();
    if (line.Text(1) == "kill") Kill();
}

void ManagerDragonfall::Created() {
    // The starting places for Appear, which brings all three to y = 0. The first tree has no
    // movement and stays where it is.
    containerRT->Rect().SetPosition({0, 1000});
    trees[1]->Rect().SetPosition({0, -60});
    trees[2]->Rect().SetPosition({0, -120});
}

void ManagerDragonfall::Started() {
    StoryScene::Started();
    // A scene that was killed before it started must not appear any more.
    if (IsKilled()) return;
    canvasGroup->SetAlpha(Unseen);
    WhenPainted([this] { Appear(); });
}

void ManagerDragonfall::Appear() {
    Tween::Fade(*canvasGroup, 1, 0.5);
    Sequence sequence(*this);
    sequence.SetId(DragonfallId).SetSnapping();
    sequence.Insert(0, Tween::MoveY(*containerRT, 0, 0.4))
        .Insert(0, Tween::MoveY(*trees[1], 0, 0.6))
        .Insert(0, Tween::MoveY(*trees[2], 0, 0.8))
        .CallAt(StarAppearsAt, [this] { Twinkle(); });
}

void ManagerDragonfall::Twinkle() {
    if (explosionRT->IsActive()) return;  // it has come down already
    star->SetActive(true);
    Tween::Scale(*star, 0.8f, 2).SetId(DragonfallId);
    Tween::RotateBy(*star, -360, 35).SetId(DragonfallId);
    Sequence blink(*this);
    blink.SetId(BlinkId);
    // The blinking lasts 15 * 2 * 0.03 = 0.9 seconds, and each pair ends with the star shown.
    for (int i = 0; i < Blinks; ++i) {
        for (const bool isShown : {false, true}) blink.Call([=, this] { star->SetActive(isShown); }).Wait(BlinkSeconds);
    }
}

void ManagerDragonfall::Hit() {
    // The blinking is finished with its calls, not just dropped: the last one shows the star,
    // which could otherwise fall unseen if it was dark at that moment.
    Tween::Kill(BlinkId, TweenEnd::FinishAndCall);
    Tween::Move(*star, Impact, 0.08).SetSnapping().SetId(DragonfallId).OnEnd([this] { Explode(); });
}

void ManagerDragonfall::Explode() {
    star->SetActive(false);
    explosionRT->SetActive(true);
    // The blast shoots up in 0.03 seconds, then goes on growing slowly for ten.
    Sequence(*this)
        .SetId(DragonfallId)
        .Append(Tween::ScaleY(*explosionRT, 1, 0.03))
        .Append(Tween::ScaleY(*explosionRT, 1.3f, 10));
    Tween::Shake(*containerRT, 1.5, {.strength = 100}).SetSnapping().SetId(DragonfallId);
}

void ManagerDragonfall::Kill() {
    Tween::Kill(BlinkId);
    Tween::Kill(DragonfallId);
    // Started after the kills above and without their id. It takes 1.5 of the 4 seconds set below,
    // so the pictures are dark before that time is up.
    Tween::Fade(*canvasGroup, 0, 1.5).OnEnd([this] { pictures->SetActive(false); });
    secondsUntilGone_ = 4;
    StoryScene::Kill();
}
