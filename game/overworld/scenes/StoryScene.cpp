/*
 * Gives the story's scenes a common beginning and end: a fader hides the pictures until they have
 * arrived, uncovers or covers them, and at last gives way to the map. Uncover waits by way of
 * WhenPainted, whose single routine is shared, so a later Uncover, Cover or Kill cancels a wait
 * that is still running. Kill marks the scene as ended at once but leaves its object for a while,
 * which is the time that Dissolve needs.
 */
#include "game/overworld/scenes/StoryScene.h"

#include "engine/graphics/PicturesArrive.h"
#include "engine/tween/Tween.h"
#include "game/core/Configuration.h"

namespace {

constexpr double LongestWaitForPictures = 1;
constexpr double DissolveAfter = 0.4, DissolveSeconds = 1.5;
constexpr Vec2 Painted{2600, 1460};  // enough for all screens from 4:3 to 21:9

}  // namespace

void StoryScene::Declare(Fields<StoryScene>& fields) {
    fields("pictures", &StoryScene::pictures);
    fields("fader", &StoryScene::fader).Optional();
}

// Where a window is larger than the pictures it is dark around them, and shows nothing of the map.
void StoryScene::Started() {
    const Vec2 screen = Owner().Rect().Size();
    if (screen.x <= Painted.x && screen.y <= Painted.y) return;
    dark_ = &Object::Create("dark", pictures->Parent());
    // Takes the place of the pictures among their siblings, which puts it behind them.
    dark_->MoveTo(pictures->Index());
    dark_->Rect().Fill();
    dark_->Add<Image>().SetColor(Black);
}

// The map may go on from here, while the object stays for secondsUntilGone_ so that a fade can
// end.
void StoryScene::Kill() {
    isKilled_ = true;
    painting_.Stop();
    blockingEventProgress = false;
    Tween::DestroyAfter(Owner(), secondsUntilGone_);
}

void StoryScene::ComeOutOfTheDark(double seconds) {
    if (fader && fader->GetColor().a == 0) Uncover(Black, seconds);
}

void StoryScene::WhenPainted(std::function<void()> call) {
    painting_.Stop();
    painting_ = Start([call = std::move(call)]() -> Routine {
        co_await NextFrame();  // until then nobody has asked for them
        // Waits a second at most, so a picture that is late can't hold up the scene.
        co_await PicturesArrive(LongestWaitForPictures);
        call();
    });
}

void StoryScene::Uncover(const Color& color, double seconds, std::function<void()> ended) {
    fader->Cover(color);
    WhenPainted([this, color, seconds, ended = std::move(ended)] { fader->FadeIn(seconds, color, ended); });
}

Tween StoryScene::Cover(const Color& color, double seconds) {
    // Otherwise an Uncover that still waits for pictures would open the scene again during this
    // fade.
    painting_.Stop();
    return fader->FadeOut(seconds, color);
}

void StoryScene::Dissolve() {
    constexpr float Covering = 0.98f;  // a script's wait may end a frame before the fade
    const Color color = fader->GetColor();
    if (color.a < Covering) return fader->Stop();
    // Hidden while the colour covers them, so the fade shows the map. Delay and fade take 1.9
    // seconds together, just within the 2 that Kill leaves by default.
    pictures->SetActive(false);
    if (dark_) dark_->SetActive(false);
    fader->FadeIn(DissolveSeconds, color).SetDelay(DissolveAfter).SetEase(Ease::InOutSine);
}

// A missing profile, or a scale of 0 or less in it, leaves the scale as it is.
float StoryScene::ScaleOnPhones(float ServiceMobile::ResolutionProfile::*scale) {
    const auto* profile = ServiceMobile::PhoneProfile();
    if (profile != nullptr && profile->*scale > 0) pictures->Rect().SetScale(profile->*scale);
    return pictures->Rect().Scale().x;
}

// Never shrinks them: 3900 by 1460 gives 1.5 for the width and 1 for the height, so the scale is
// 1.5.
void StoryScene::FillWindow() {
    const Vec2 screen = Owner().Rect().Size();
    pictures->Rect().SetScale(std::max({1.0f, screen.x / Painted.x, screen.y / Painted.y}));
}

Tween StoryScene::Tremble(Object& target, float strength, float vibrato) {
    return Tween::Shake(target, 1, {.strength = strength, .vibrato = vibrato, .fadesOut = false}).SetLoops(-1);
}
