#include "StoryScene.h"

#include "Configuration.h"

namespace {

constexpr double DissolveAfter = 0.4, DissolveSeconds = 1.5;

}  // namespace

void StoryScene::Declare(Fields<StoryScene>& fields) {
    fields("pictures", &StoryScene::pictures);
    fields("fader", &StoryScene::fader).Optional();
}

void StoryScene::Kill() {
    isKilled_ = true;
    blockingEventProgress = false;
    Owner().DestroyAfter(secondsUntilGone_);
}

Tween StoryScene::Uncover(const Color& color, double seconds) {
    Tween::Kill(*fader);
    fader->SetEnabled(true);
    fader->SetColor(color);
    return Tween::Fade(*fader, 0, seconds);
}

Tween StoryScene::Cover(const Color& color, double seconds) {
    Tween::Kill(*fader);
    fader->SetEnabled(true);
    fader->SetColor(color.WithAlpha(0));
    return Tween::Fade(*fader, 1, seconds);
}

void StoryScene::Dissolve() {
    constexpr float Covering = 0.98f;  // a script's wait may end a frame before the fade
    Tween::Kill(*fader);
    if (fader->GetColor().a < Covering) return;
    pictures->SetActive(false);
    Tween::Fade(*fader, 0, DissolveSeconds).SetDelay(DissolveAfter).SetEase(Ease::InOutSine);
}

float StoryScene::ScaleOnPhones(float ServiceMobile::ResolutionProfile::*scale) {
    const auto* profile = ServiceMobile::PhoneProfile();
    if (profile != nullptr && profile->*scale > 0) pictures->Rect().SetScale(profile->*scale);
    return pictures->Rect().Scale().x;
}

Tween StoryScene::Tremble(Object& target, float strength, float vibrato) {
    return Tween::Shake(target, 1, {.strength = strength, .vibrato = vibrato, .fadesOut = false}).SetLoops(-1);
}
