/*
 * Runs the title scene from the dark at its start to the change to the saved games. Started sets
 * off a fade that waits for the pictures and, one second later, Open, which starts the glide of
 * the layers and the landing of the logo. Three seconds after that the prompt blinks and Update
 * begins to take button presses. Leave then fades picture and music and loads the next scene. Two
 * flags keep this order: allowedPressAnything_ opens the input, and leavingScene_ closes it after
 * the first press.
 */
#include "game/frontend/ManagerTitle.h"

#include <algorithm>
#include <utility>

#include "engine/graphics/PicturesArrive.h"
#include "engine/scene/World.h"
#include "engine/tween/Tween.h"
#include "game/core/Configuration.h"
#include "game/core/GameStrings.h"
#include "game/foundation/audio/AudioManager.h"
#include "game/foundation/audio/SFX.h"
#include "game/foundation/input/ManagerInput.h"
#include "game/foundation/start/DeveloperTools.h"
#include "game/ui/screen/ServiceMobile.h"
#include "game/ui/UIPrefabLoader.h"

namespace {

constexpr const char* Template = "ui-title";
constexpr const char* Background = "MasterWindow/Scaling/BG";
constexpr const char* Animation = "animation";
constexpr float MusicVolume = 0.5f;
constexpr float LayerScale = 0.42f;  // layers are laid out that much larger than they end up
constexpr float LogoScale = 0.265f;
constexpr float LogoScaleBefore = 3;
constexpr double SecondsUntilOpening = 1;
constexpr double LongestWaitForPictures = 0.7;
constexpr double SecondsUntilPress = 3;  // from the opening on
constexpr double LeavingSeconds = 2;

// A story brings the language in which it is told. In front of the next one stands the device's own again.
void SpeakDeviceLanguage() {
    const GameStrings::Language* own = GameStrings::GuessSystemLanguage();
    const GameStrings::Language* present = GameStrings::GetCurrentLanguage();
    // Without a guess for the device or a present language, nothing changes; nor does it when both
    // ids agree, which saves setting the same language up again.
    if (own != nullptr && present != nullptr && own->id != present->id) GameStrings::SetupLanguage(own, nullptr, true);
}

}  // namespace

void ManagerTitle::Declare(Fields<ManagerTitle>& fields) {
    fields("A", &ManagerTitle::A);
    fields("B", &ManagerTitle::B);
    fields("C", &ManagerTitle::C);
    fields("D", &ManagerTitle::D);
    fields("E", &ManagerTitle::E);
    fields("F", &ManagerTitle::F);
    fields("L1", &ManagerTitle::L1);
    fields("L2", &ManagerTitle::L2);
    fields("L3", &ManagerTitle::L3);
    fields("L4", &ManagerTitle::L4);
    fields("L5", &ManagerTitle::L5);
    fields("L6", &ManagerTitle::L6);
    fields("myaudioSource", &ManagerTitle::myaudioSource);
    fields("loopClip", &ManagerTitle::loopClip);
    fields("shine", &ManagerTitle::shine);
    fields("flash", &ManagerTitle::flash);
    fields("logo", &ManagerTitle::logo);
    fields("logo_white", &ManagerTitle::logo_white);
    fields("legal", &ManagerTitle::legal);
    fields("tap", &ManagerTitle::tap);
    fields("sub", &ManagerTitle::sub);
    fields("mat", &ManagerTitle::mat);
    fields.Child(Background);
}

void ManagerTitle::Created() {
    SpeakDeviceLanguage();
    AudioManager::StopBGS();
    AudioSource::SetListenerVolume(Configuration::MASTER_VOLUME_TITLE);
}

void ManagerTitle::Started() {
    myaudioSource->SetVolume(MusicVolume);
    myaudioSource->SetNext(loopClip, true);
    FitBackground();
    flash->Cover();
    Start(Unveil());
    if (Configuration::DEBUG_USE_DIFFICULTY_BAR) DeveloperTools::link->openDebugBar();
    Tween::After(*this, SecondsUntilOpening, [this] { Open(); });
}

// The opening comes at its time and ends this fade, however long the pictures take.
Routine ManagerTitle::Unveil() {
    // The end of the fade is fixed before any waiting, so that waiting shortens the fade instead
    // of delaying its end. If the pictures take 0.4 seconds, about 0.6 remain for it; after the
    // longest wait of 0.7, about 0.3.
    const double opening = Time::Now() + SecondsUntilOpening;
    co_await NextFrame();
    co_await PicturesArrive(LongestWaitForPictures);
    flash->FadeIn(opening - Time::Now());
}

void ManagerTitle::FitBackground() {
    const auto* profile = ServiceMobile::PhoneProfile();
    Object* background = Owner().Find(Background);
    // Without a phone profile or a background object its scale stays as laid out, but the layers
    // are still fitted to the window.
    if (profile && background) background->Rect().SetScale(profile->titleBackgroundScale);
    FillWindow();
}

// The highest and the widest windows see further than the evening is painted. Only the heroes keep their size.
void ManagerTitle::FillWindow() {
    const std::shared_ptr<SkeletonData>& sky = L1->GetData();
    const Vec2 screen = Owner().Rect().Size(), painted = sky ? sky->Size() : screen;
    // The larger ratio of window to painting wins, and 1 is the least: a window of 2400 by 1000
    // over a painting of 2000 by 1200 gives 1.2. Without data for the sky, the painting counts as
    // large as the window.
    const float before = std::exchange(zoom_, std::max({1.0f, screen.x / painted.x, screen.y / painted.y}));
    if (zoom_ == before) return;
    for (const Ref<SkeletonGraphic>& layer : {L1, L2, L3, L4, L6})
        layer->Rect().SetScale(layer->Rect().Scale() * (zoom_ / before));
}

void ManagerTitle::Open() {
    for (const Ref<Label>& label : {legal, tap, sub}) label->SetAlpha(0);
    for (const Ref<Image>& image : {logo, logo_white}) image->SetAlpha(0);
    Move(L5);
    // L5 is already playing but stands still at time scale 0, until PlayIntro sets it to 1
    // together with the start of the others.
    L5->timeScale = 0;
    Start(PlayIntro());
    // Counted from here, so a press is taken about four seconds after the scene has started. The
    // prompt and the flag come together, so that it doesn't invite a press that would be ignored.
    Tween::After(*this, SecondsUntilPress, [this] {
        BlinkTap();
        allowedPressAnything_ = true;
    });
}

Routine ManagerTitle::PlayIntro() {
    const std::pair<Object*, double> layers[] = {{A.Get(), 0.5}, {B.Get(), 0.6}, {C.Get(), 0.7},
                                                 {D.Get(), 1},   {E.Get(), 1},   {F.Get(), 1}};
    // All six set out together for the same scale, and the far ones arrive first: A after 0.5
    // seconds, D, E and F after 1, just as the wait below ends.
    for (const auto& [layer, seconds] : layers) Tween::Scale(*layer, LayerScale, seconds);
    co_await Seconds(1);

    // Runs beside the steps below without holding them up: 2 seconds of delay, then 2 of fading
    // in.
    Tween::Fade(*sub, 1, 2).SetDelay(2);
    LandLogo();
    for (const Ref<SkeletonGraphic>& layer : {L1, L2, L3, L4, L6}) Move(layer);
    L5->timeScale = 1;
    myaudioSource->PlayOnce(shine);
    co_await Seconds(0.7);

    legal->SetAlpha(1);
    co_await Seconds(6);
    // Reached 7.7 seconds after the opening (1 + 0.7 + 6), long after the logo has landed.
    logo->SetLook(mat->GetLook());
}

// Its letters are larger than the screen at first. Seen there, they would flash six times in a quarter of a second, so
// it becomes visible as it lands.
void ManagerTitle::LandLogo() {
    constexpr double Landing = 0.3, Unseen = 0.2;
    logo->Rect().SetScale(LogoScaleBefore);
    // The fade is inserted at 0.2 seconds, beside the scaling, and ends with it at 0.3. A Call
    // doesn't hold up the sequence, so each is followed by a Wait as long as the fade it starts.
    // Without these waits, the white flash would go up and down at once, and logo_white would
    // light up in the middle of it.
    Sequence(*this)
        .Append(Tween::Scale(logo->Owner(), LogoScale, Landing))
        .Insert(Unseen, Tween::Fade(*logo, 1, Landing - Unseen))
        .Call([this] { flash->FadeOut(0.2, FaderLayer::White); })
        .Wait(0.2)
        .Call([this] { flash->FadeIn(0.5, FaderLayer::White); })
        .Wait(0.5)
        .Append(Tween::Fade(*logo_white, 1, 0.15))
        .Append(Tween::Fade(*logo_white, 0, 0.25));
}

void ManagerTitle::Move(const Ref<SkeletonGraphic>& layer) const {
    layer->Play(Animation, true);
}

void ManagerTitle::BlinkTap() {
    // Repeats without end: shown for 2 seconds, hidden for half a second.
    Sequence(*this)
        .Call([this] { tap->SetAlpha(1); })
        .Wait(2)
        .Call([this] { tap->SetAlpha(0); })
        .Wait(0.5)
        .SetLoops(-1);
}

void ManagerTitle::Update() {
    FillWindow();
    // SetNext has already lined up loopClip behind the first piece. Should the source be silent
    // all the same, the loop is started here by hand.
    if (!myaudioSource->IsPlaying()) {
        myaudioSource->SetSound(loopClip);
        myaudioSource->SetLoop(true);
        myaudioSource->Play();
    }
    if (leavingScene_ || !allowedPressAnything_ || !ManagerInput::ANY_BUTTON_JUST_PRESSED()) return;
    SFX::PlayGenericMenuOpen();
    Leave();
}

void ManagerTitle::Leave() {
    UIPrefabLoader::RemovePrefabFromCache(Template);
    // The way out takes 2.2 seconds, in which Update keeps running. The flag is set before it
    // begins, so that another press can't start a second one.
    leavingScene_ = true;
    Tween::Fade(*myaudioSource, 0, LeavingSeconds);
    Sequence(*this).Append(flash->FadeOut(LeavingSeconds)).Wait(0.2).Call([] { World::Load("SceneData"); });
}
