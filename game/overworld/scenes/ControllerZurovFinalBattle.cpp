/*
 * Runs the stage of the last battle: fires, drifting scenery and lightning that loop in the
 * background, and single effects that the story lines call for. Initialize starts the loops behind
 * a white screen, and a later fade uncovers them. Flash and the steps that exchange pictures work
 * together through whitening_: a change asked for during a flash waits until the screen is white.
 * The loops and the star's flight share one id, by which Kill stops them.
 */
#include "game/overworld/scenes/ControllerZurovFinalBattle.h"

#include "engine/core/Random.h"
#include "engine/interface/AnimatedImage.h"
#include "game/effects/QuickFX.h"

namespace {

using FinalBattleScene = ControllerZurovFinalBattle;
using Line = const VerbLine&;

constexpr const char* FinalBattleId = "zurov_final_battle";
constexpr float SecondsPerFlame = 0.03f;
constexpr double DriftSeconds = 21, DriftRests = 0.5;
// One strike takes 0.03 + 0.03 + 0.17 + 0.03 + 0.03 = 0.29 seconds.
constexpr double Flicker[] = {0.03, 0.03, 0.17, 0.03, 0.03};  // on, off, on, off, on
constexpr float SecondsBetweenBolts = 0.4f;

// The offset belongs to the scale below: 23500 at scale 60 amounts to about 392 at scale 1. Change
// one and the other has to follow.
constexpr Vec2 InsideTheStar{23500, -23000}, StarAtLast{-80, 150};
constexpr float ScaleInsideTheStar = 60, Point = 0.01f;
constexpr double StarSeconds = 45;

void Burn(Image& display, const std::vector<SpritePtr>& frames) {
    // The player of the frames gets a copy of its own, shared by pointer, so it doesn't depend on
    // the scene's vector.
    display.Owner().GetOrAdd<AnimatedImage>().Execute(std::make_shared<const std::vector<SpritePtr>>(frames),
                                                      {.speed = SecondsPerFlame});
}

void Drift(Object& layer, float targetX) {
    Sequence(layer)
        .SetId(FinalBattleId)
        .SetEase(Ease::Linear)
        .Append(Tween::MoveX(layer, targetX, DriftSeconds))
        .Wait(DriftRests)
        .Append(Tween::MoveX(layer, layer.Rect().Position().x, DriftSeconds))
        .Wait(DriftRests)
        .SetLoops(-1);
}

void Strike(Image& bolt, float later) {
    Random& luck = Random::Presentation();
    Sequence sequence(bolt);
    // The waits are drawn once, while the sequence is built, so a bolt keeps its own rhythm in
    // each round. The first wait is part of the loop too: a bolt with later = 0 comes round every
    // 2 to 3.8 seconds or so.
    sequence.SetId(FinalBattleId).Wait(luck.Float(0.2f, 1) + later);
    bool isOn = true;
    for (const double seconds : Flicker) {
        // isOn is captured by value, as each call needs the state of its own moment. The bolt is
        // captured by reference and has to outlive the sequence.
        sequence.Call([&bolt, isOn] { bolt.SetEnabled(isOn); }).Wait(seconds);
        isOn = !isOn;
    }
    // The flicker ends with the bolt on, so it has to be put out here before the long pause.
    sequence.Call([&bolt] { bolt.SetEnabled(false); }).Wait(luck.Float(1.5f, 2.5f)).SetLoops(-1);
}

}  // namespace

void ControllerZurovFinalBattle::Declare(Fields<FinalBattleScene>& fields) {
    fields("mainCanvas", &FinalBattleScene::mainCanvas);
    fields("frontFireFrames", &FinalBattleScene::frontFireFrames);
    fields("backFireFrames", &FinalBattleScene::backFireFrames);
    fields("frontFireDisplay1", &FinalBattleScene::frontFireDisplay1);
    fields("frontFireDisplay2", &FinalBattleScene::frontFireDisplay2);
    fields("backFireDisplay", &FinalBattleScene::backFireDisplay);
    fields("star", &FinalBattleScene::star);
    fields("gfxBottom", &FinalBattleScene::gfxBottom);
    fields("gfxTop", &FinalBattleScene::gfxTop);
    fields("fighters", &FinalBattleScene::fighters);
    fields("circles", &FinalBattleScene::circles);
    fields("durez", &FinalBattleScene::durez);
    fields("vezizev", &FinalBattleScene::vezizev);
    fields("everythingRT", &FinalBattleScene::everythingRT);
    fields("mountainsRT", &FinalBattleScene::mountainsRT);
    fields("landRT", &FinalBattleScene::landRT);
    fields("clouds1RT", &FinalBattleScene::clouds1RT);
    fields("clouds2RT", &FinalBattleScene::clouds2RT);
    fields("shakeRT", &FinalBattleScene::shakeRT);
    fields("thunders", &FinalBattleScene::thunders);
    fields("mountainsTargetX", &FinalBattleScene::mountainsTargetX);
    fields("landTargetX", &FinalBattleScene::landTargetX);
    fields("clouds1TargetX", &FinalBattleScene::clouds1TargetX);
    fields("clouds2TargetX", &FinalBattleScene::clouds2TargetX);
}

void ControllerZurovFinalBattle::Perform(const VerbLine& line) {
    static constexpr Step<FinalBattleScene> Steps[] = {
        {"initialize", 0, [](FinalBattleScene& s, Line) { s.Initialize(); }},
        {"fade-in", 1, [](FinalBattleScene& s, Line l) { s.FadeIn(Number(l, 2)); }},
        {"fade-out", 1, [](FinalBattleScene& s, Line l) { s.FadeOut(Number(l, 2)); }},
        {"star-fade-in", 1, [](FinalBattleScene& s, Line l) { s.FadeInStar(Number(l, 2)); }},
        {"zoomout", 1, [](FinalBattleScene& s, Line l) { s.ZoomOut(Number(l, 2)); }},
        {"shake", 3, [](FinalBattleScene& s, Line l) { s.Shake(Number(l, 2), Number(l, 3), Number(l, 4)); }},
        {"gfx", 7,
         [](FinalBattleScene& s, Line l) {
             // Any word but "bottom" puts the effect on the top layer.
             s.PlayGFX(l.Text(2), {Number(l, 3), Number(l, 4)}, {Number(l, 5), Number(l, 6)},
                       l.Text(7) == "bottom" ? Layer::Bottom : Layer::Top, Number(l, 8));
         }},
        {"show-fighters", 0, [](FinalBattleScene& s, Line) { s.ShowFighters(); }},
        {"flash", 0, [](FinalBattleScene& s, Line) { s.Flash(); }},
        {"show-durez", 0, [](FinalBattleScene& s, Line) { s.ShowDurez(true); }},
        {"show-vezizev", 0, [](FinalBattleScene& s, Line) { s.ShowDurez(false); }},
        {"activate", 0, [](FinalBattleScene& s, Line) { s.Owner().SetActive(true); }},
        {"deactivate", 0, [](FinalBattleScene& s, Line) { s.Owner().SetActive(false); }},
        {"kill", 0, [](FinalBattleScene& s, Line) { s.Kill(); }},
    };
    RunStep(*this, Steps, line);
}

void ControllerZurovFinalBattle::Initialize() {
    // The screen is white from the start, so the scene stays hidden until fade-in or star-fade-in
    // uncovers it.
    fader->Cover(White);
    ScaleOnPhones(&ServiceMobile::ResolutionProfile::zurovBattleSceneScale);
    Burn(*frontFireDisplay1, frontFireFrames);
    Burn(*frontFireDisplay2, frontFireFrames);
    Burn(*backFireDisplay, backFireFrames);
    Drift(*mountainsRT, mountainsTargetX);
    Drift(*landRT, landTargetX);
    Drift(*clouds1RT, clouds1TargetX);
    Drift(*clouds2RT, clouds2TargetX);
    // The bolts are staggered by their number: the fourth waits 0.2 to 1 second plus 3 * 0.4 =
    // 1.2.
    for (size_t i = 0; i < thunders.size(); ++i) Strike(*thunders[i], SecondsBetweenBolts * static_cast<float>(i));
}

// The view has tweens of its own: a flash on the way must not leave it hanging in the sky.
void ControllerZurovFinalBattle::FadeInStar(float duration) {
    FadeIn(duration);
    // Place and scale are set first, because the tweens start from them. Both take the same time,
    // so the view comes to rest at its origin just as it reaches scale 1.
    everythingRT->Rect().SetPosition(InsideTheStar);
    everythingRT->Rect().SetScale(ScaleInsideTheStar);
    Tween::Move(*everythingRT, {}, duration).SetId(FinalBattleId);
    Tween::Scale(*everythingRT, 1, duration).SetId(FinalBattleId);
    star->Owner().SetActive(true);
    // The star keeps a time of its own, whatever the duration of the view: it goes on sinking and
    // shrinking after a shorter one has ended.
    Tween::Move(star->Owner(), StarAtLast, StarSeconds).SetId(FinalBattleId);
    Tween::Scale(star->Owner(), Point, StarSeconds).SetId(FinalBattleId);
}

void ControllerZurovFinalBattle::ZoomOut(float duration) {
    ChangeInWhite([this, duration] {
        // What is left at last is a speck in the middle of the sun.
        Tween::Scale(*everythingRT, Point, duration).OnEnd([this] { everythingRT->SetActive(false); });
        circles->SetActive(true);
    });
}

void ControllerZurovFinalBattle::Flash() {
    constexpr double In = 0.06, Out = 0.1;
    // Only the way into white is kept in whitening_, not the fade back, so its end is the moment
    // when the screen is fully covered.
    whitening_ = Cover(White, In).OnEnd([this] { fader->FadeIn(Out, White); });
}

void ControllerZurovFinalBattle::ChangeInWhite(std::function<void()> change) {
    // With no flash on its way into white there is nothing to wait for. Otherwise the change waits
    // for the rest of it: 0.02 seconds into the 0.06, it comes 0.04 later. So a line that wants to
    // hide its change must flash first.
    if (!whitening_.IsRunning()) return change();
    Tween::After(*this, whitening_.Duration() - whitening_.Elapsed(), std::move(change));
}

void ControllerZurovFinalBattle::Shake(float duration, float strength, float vibrato) {
    // The shaking keeps its full strength until it stops.
    Tween::Shake(*shakeRT, duration, {.strength = strength, .vibrato = vibrato, .fadesOut = false});
}

void ControllerZurovFinalBattle::ShowDurez(bool isShown) {
    // Both are switched in one call, so that no moment shows the two of them together or neither.
    ChangeInWhite([this, isShown] {
        durez->SetActive(isShown);
        vezizev->SetActive(!isShown);
    });
}

void ControllerZurovFinalBattle::PlayGFX(const std::string& name, Vec2 place, Vec2 scale, Layer layer, float delay) {
    // The values are captured by copy, since with a delay the effect plays after this method has
    // returned. A name that yields no effect is passed over.
    const auto play = [name, place, scale, parent = layer == Layer::Bottom ? gfxBottom : gfxTop] {
        if (const auto effect = QuickFX::Play(name, *parent, place.x, place.y)) effect->Rect().SetScale(scale);
    };
    if (delay <= 0) return play();
    Tween::After(*this, delay, play);
}

void ControllerZurovFinalBattle::Kill() {
    // The drifts and bolts loop without end, so they are stopped here by their common id.
    Tween::Kill(FinalBattleId);
    Dissolve();
    StoryScene::Kill();
}
