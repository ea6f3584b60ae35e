/*
 * Plays the scene in which one creature turns into its next shape, from the fade-in to the
 * completion call. Show() fills both bodies, starts sound and energy layers and sets a timer;
 * while it runs, Update() lets the player ask to stop. Unless that is confirmed, Reveal() evolves
 * the unit, swaps the bodies behind a flash and presents name and stats. Cancelling, a refused
 * evolution and the final press all meet in Exit(), which fades out and hands control back.
 * CURRENT_MODE decides which input counts, so steps that must not be interrupted set it to Busy
 * first.
 */
#include "game/battle/results/UIPostBattleEvolution.h"

#include "engine/core/Text.h"
#include "game/battle/results/ResultScreens.h"
#include "game/battle/rules/PostBattle.h"
#include "game/battle/scene/BattleAssets.h"
#include "game/core/Configuration.h"
#include "game/core/GameStrings.h"
#include "game/foundation/assets/Cache.h"
#include "game/foundation/audio/AudioManager.h"
#include "game/foundation/audio/SFX.h"
#include "game/save/SaveData.h"
#include "game/ui/parts/PoseChange.h"
#include "game/ui/parts/ScreenInput.h"
#include "game/ui/screen/ServiceMobile.h"
#include "game/ui/UIUtilities.h"

namespace {

constexpr int BannerLine = 1, CancelQuestion = 9, LastChanceQuestion = 10;
constexpr int DialogOrder = 600;
constexpr float EvolvingBodyScale = 24 * 2.2f;
// The last fit in Struggle() starts at 6.0 and lasts 1.5 seconds, so it ends exactly here; change
// one and the other has to follow.
constexpr double SecondsUntilReveal = 7.5;
constexpr double FadeSeconds = 2;
constexpr float CircleSpeed = 0.02f, ExplosionSpeed = 0.045f;
constexpr const char* EnergyTrack = "old/evolution-energy";
constexpr const char* BuildupTrack = "brol/evolution-buildup";
constexpr const char* FanfareTrack = "brol/evolution-fanfare";

// "absorb" becomes "_rudo_new_evolution_absorb". Play() and the read-aheads both build their paths
// from this, so what was fetched is what gets played.
std::string FramesOf(std::string_view layer) {
    return fmt::format("_rudo_new_evolution_{}", layer);
}

// `options` is a copy, so forcing the native size here leaves the caller's settings alone.
void Play(AnimatedImage& layer, std::string_view name, AnimatedImage::Options options) {
    const std::string frames = FramesOf(name);
    options.alwaysSetNativeSize = true;
    layer.Owner().SetActive(true);
    layer.Execute(Cache::GetGFXFrames(frames, "gfx/" + frames), options);
}

// Sets the source up without starting it, which lets the fanfare wait for Burst() while the other
// two begin at once.
void Prepare(AudioSource& source, const std::shared_ptr<Sound>& clip, float volume) {
    source.SetSound(clip);
    source.SetVolume(volume);
}

}  // namespace

void UIPostBattleEvolution::Declare(Fields<UIPostBattleEvolution>& fields) {
    fields("header", &UIPostBattleEvolution::header);
    fields("headerLabel", &UIPostBattleEvolution::headerLabel);
    fields("bodyOLD", &UIPostBattleEvolution::bodyOLD);
    fields("bodyNEW", &UIPostBattleEvolution::bodyNEW);
    fields("statsBox", &UIPostBattleEvolution::statsBox);
    fields("state_showing", &UIPostBattleEvolution::state_showing);
    fields("state_hidden", &UIPostBattleEvolution::state_hidden);
    fields("fader", &UIPostBattleEvolution::fader);
    fields("flash", &UIPostBattleEvolution::flash);
    fields("sourceEnergy", &UIPostBattleEvolution::sourceEnergy);
    fields("sourceBuildup", &UIPostBattleEvolution::sourceBuildup);
    fields("sourceFanfare", &UIPostBattleEvolution::sourceFanfare);
    fields("animation_energy", &UIPostBattleEvolution::animation_energy);
    fields("animation_explosion", &UIPostBattleEvolution::animation_explosion);
    fields("animation_circle_front", &UIPostBattleEvolution::animation_circle_front);
    fields("animation_circle_back", &UIPostBattleEvolution::animation_circle_back);
    for (const char* child : {"body-old", "body-new", "stats", "flash", "fader"})
        fields.Child(fmt::format("Canvas/{}", child));
}

// --- The build-up

void UIPostBattleEvolution::Show(UnitPtr unit, Action completion) {
    unit_ = std::move(unit);
    completionCallback = std::move(completion);
    FitPhone();
    StartMusic();
    StartEnergy();

    // Taken before anything evolves, so this is the old species: it is the one reported and shown
    // first, and its evolution target fills the hidden second body.
    const DatabaseMonsters::Entry* species = unit_->GetData();
    SaveData::current->ReportCapturedLumoran(species);
    ResultScreens::LoadBody(*bodyOLD, species, unit_->IsCosmic(), EvolvingBodyScale);
    ResultScreens::LoadBody(*bodyNEW, species ? species->evolution.target : nullptr, unit_->IsCosmic(),
                            EvolvingBodyScale);
    bodyOLD->Owner().SetActive(true);
    bodyNEW->Owner().SetActive(false);

    CURRENT_MODE = BuildingUp;
    ScreenInput::ShowBackButton(ResultScreens::BackButtonSeconds);
    fader->FadeIn(FadeSeconds);
    // Kept in a member because a confirmed cancel has to kill it; otherwise Reveal() would still
    // evolve the creature.
    sequenceEvolution = Tween::After(*this, SecondsUntilReveal, [this] { Reveal(); });
    Struggle();
}

// It crouches, and trembles harder and harder until it bursts out of its old shape.
void UIPostBattleEvolution::Struggle() {
    struct Fit {
        double at, seconds;
        float strength, hops;
    };
    // In order of time and without overlap: the first fit runs from 2.2 to 2.6, the next starts at
    // 3.3. The first entry also sets when the crouch begins, so it has to stay the earliest.
    constexpr Fit Fits[] = {
        {2.2, 0.4, 5, 9}, {3.3, 0.5, 7, 10}, {4.3, 0.6, 9, 12}, {5.2, 0.7, 12, 14}, {6.0, 1.5, 16, 18}};
    Object& body = bodyOLD->Owner();
    // Remembered before any tween touches it, as CalmDown() returns the body to this scale.
    restingScale_ = body.Rect().Scale();
    Sequence struggle(*this);
    // 7.5 - 2.2 = 5.3 seconds, so the crouch is deepest just as the reveal is due. InQuad starts
    // it slowly: halfway through, a quarter of the way is done.
    const double seconds = SecondsUntilReveal - Fits[0].at;
    const Vec2 crouched = restingScale_ * Vec2{1.07f, 0.86f};
    struggle.Insert(Fits[0].at, Tween::Scale(body, crouched, seconds).SetEase(Ease::InQuad));
    for (const Fit& fit : Fits) {
        struggle.Insert(fit.at, Tween::Shake(body, fit.seconds, {.strength = fit.strength, .vibrato = fit.hops}));
    }
    struggle_ = struggle;
}

// Kills the struggle first, or the crouch would go on pulling at the same scale that the last
// tween brings back to rest.
void UIPostBattleEvolution::CalmDown() {
    struggle_.Kill();
    StopEnergy();
    Tween::Scale(bodyOLD->Owner(), restingScale_, 0.3).SetEase(Ease::OutBack);
}

// All but the card and the covers grows to fill the screen.
void UIPostBattleEvolution::FitPhone() {
    // Without a phone profile the canvas keeps its layout. Within a profile, an override or scale
    // of zero or less likewise means no change.
    const auto* profile = ServiceMobile::PhoneProfile();
    if (profile == nullptr) return;
    Object& canvas = *Owner().Find("Canvas");
    if (profile->evolutionSceneMonsterYOverride > 0) {
        canvas.Find("body-old")->Rect().SetY(profile->evolutionSceneMonsterYOverride);
        canvas.Find("body-new")->Rect().SetY(profile->evolutionSceneMonsterYOverride);
    }
    const std::vector<Object*> unscaled{canvas.Find("stats"), canvas.Find("flash"), canvas.Find("fader")};
    Object& container = Utilities::MoveAllChildrenIntoContainer(canvas, unscaled);
    // Each goes to the end in turn, which leaves the order stats, flash, fader after the new
    // container. The fader comes last so that it can cover the rest.
    for (Object* object : unscaled) object->MoveLast();
    if (profile->evolutionSceneScale > 0) container.Rect().SetScale(profile->evolutionSceneScale);
}

// The explosion is left out here, since it isn't needed at the start: StartEnergy() fetches it
// while the build-up runs. Without species data the frames and tracks are still queued, just no
// bodies.
void UIPostBattleEvolution::Prefetch(const Unit& unit, ReadAhead& into) {
    for (const char* layer : {"absorb", "circle_front", "circle_back"}) into.FetchFrames("gfx/" + FramesOf(layer));
    for (const char* track : {EnergyTrack, BuildupTrack, FanfareTrack}) into.FetchSound(fmt::format("bgm/{}", track));
    const DatabaseMonsters::Entry* species = unit.GetData();
    if (species == nullptr) return;
    for (const auto* shape : {species, species->evolution.target}) {
        BattleAssets::FetchCreature(shape, unit.IsCosmic(), BattleSide::Enemy, into);
    }
}

void UIPostBattleEvolution::PreloadClips() {
    const auto load = [](std::shared_ptr<Sound>& clip, std::string_view track) {
        // The clips are static and shared by all instances of the screen. One that is already
        // there is kept, so calling this again from StartMusic() costs nothing after an early
        // preload.
        if (clip == nullptr) clip = AssetDepot::RetrieveBGM(track);
    };
    load(cachedEvolutionBGMClipEnergy, EnergyTrack);
    load(cachedEvolutionBGMClipBuildup, BuildupTrack);
    load(cachedEvolutionBGMClipFanfare, FanfareTrack);
}

void UIPostBattleEvolution::StartMusic() {
    AudioManager::TryPauseMapBGM();
    PreloadClips();
    // Without a save there are no volume settings to follow, so both fall back to 1. The factors
    // below apply on top: a music volume of 0.6 gives the build-up 0.9, an effects volume of 0.6
    // gives the energy 0.3.
    const float effects = SaveData::current ? AudioManager::GetMaxSFXVolume() : 1;
    const float music = SaveData::current ? AudioManager::GetMaxBGMVolume() : 1;
    Prepare(*sourceEnergy, cachedEvolutionBGMClipEnergy, effects * 0.5f);
    Prepare(*sourceBuildup, cachedEvolutionBGMClipBuildup, music * 1.5f);
    Prepare(*sourceFanfare, cachedEvolutionBGMClipFanfare, effects);
    sourceEnergy->Play();
    sourceBuildup->Play();
}

void UIPostBattleEvolution::StartEnergy() {
    const bool isPhone = Configuration::IsGameplayPlatformMobile();
    if (isPhone) animation_energy->Rect().SetScale(1);
    // Read during the build-up, so that the frames can be ready when the flash asks for them.
    explosion_.FetchFrames("gfx/" + FramesOf("explosion"));
    Play(*animation_energy, "absorb", {.speed = isPhone ? 0.035f : 0.05f});
    Play(*animation_circle_front, "circle_front", {.speed = CircleSpeed});
    Play(*animation_circle_back, "circle_back", {.speed = CircleSpeed});
}

void UIPostBattleEvolution::StopEnergy() {
    // The explosion isn't among these: Burst() starts it right after this call.
    PoseChange::Deactivate({animation_energy, animation_circle_front, animation_circle_back});
}

// --- The player's input

void UIPostBattleEvolution::Update() {
    if (CURRENT_MODE == BuildingUp) {
        // An open dialog gets the input first, so the press that answers it can't also open a new
        // question.
        if (!dialogs_.UpdateControl() && ScreenInput::Back()) AskToCancel();
    } else if (CURRENT_MODE == Revealed && ScreenInput::GoesOn(ScreenInput::Finger::Down)) {
        SFX::PlayGenericSelect();
        Exit();
    }
}

// The build-up doesn't wait for the answer.
void UIPostBattleEvolution::AskToCancel() {
    ScreenInput::HideBackButton();
    // Runs as soon as yes is chosen, while Exit() comes as the second step. Stopping the timer
    // right away keeps Reveal() from firing between the two, and Busy keeps Update() from asking
    // again.
    const auto cancel = [this] {
        sequenceEvolution.Kill();
        CalmDown();
        CURRENT_MODE = Busy;
    };
    const ScreenDialogs::Reply yes{.atOnce = cancel, .then = [this] { Exit(); }};
    const ScreenDialogs::Reply no{.then = [] { ScreenInput::ShowBackButton(ResultScreens::BackButtonSeconds); }};
    // At or above the level cap, say level 20 with a cap of 20, the player gets the stronger
    // warning instead of the plain question.
    const bool isLastChance = SaveData::current && unit_->level >= SaveData::current->GetLevelCap();
    const std::string question =
        GameStrings::Get("ui-patch-4/evolution", isLastChance ? LastChanceQuestion : CancelQuestion);
    dialogs_.sortingOrder = DialogOrder;
    if (isLastChance) return dialogs_.Warn(question, yes, no);
    dialogs_.Ask(question, yes, no, ScreenDialogs::Choice::No);
}

// --- The new shape

void UIPostBattleEvolution::Reveal() {
    CURRENT_MODE = Busy;
    // The timer ran on under the question, so it may still be open. It has to go, or a late yes
    // would cancel an evolution that has already happened.
    dialogs_.Dismiss(0.1f);
    // Read before Evolve() changes the unit, as the banner needs the former name.
    const std::string oldName = ResultScreens::NameOf(*unit_);
    // If the unit doesn't evolve, the scene leaves without flash or banner, and the completion
    // still runs.
    if (!PostBattle::Evolve(*unit_, *SaveData::current)) return Exit();
    Burst();
    Present(oldName);
}

void UIPostBattleEvolution::Burst() {
    // Nobody sees the new shape before the light hides both.
    const auto change = [this] {
        StopEnergy();
        bodyOLD->Owner().SetActive(false);
        bodyNEW->Owner().SetActive(true);
        // The explosion's object is destroyed when it ends, so one screen can burst just once.
        Play(*animation_explosion, "explosion", {.speed = ExplosionSpeed, .destroyObjectOnEnd = true});
    };
    ResultScreens::Cover(*flash, {1, 1, 1, 0});
    // The flash starts as transparent white, is opaque after 0.03 seconds, and `change` runs at
    // that point, before the light fades over 0.4 seconds.
    Sequence(*this).Append(Tween::Fade(*flash, 1, 0.03)).Call(change).Append(Tween::Fade(*flash, 0, 0.4));
    sourceEnergy->Stop();
    sourceBuildup->Stop();
    sourceFanfare->Play();
    SFX::Play("spawn");
}

void UIPostBattleEvolution::Present(const std::string& oldName) {
    statsBox->Populate(*unit_);
    // The unit has evolved by now, so its base data gives the new name. The old name goes in last,
    // which means that nothing inside it is mistaken for the other placeholder.
    const std::string banner = Text::Replace(GameStrings::Get("ui/post-evolution", BannerLine), "[NEW_LUMORAN]",
                                             Text::Upper(unit_->GetLocalizedDisplayNameFromBaseData()));
    headerLabel->SetText(Text::Replace(banner, "[OLD_LUMORAN]", oldName));
    // Both are put in the hidden pose first, so that the moves below have somewhere to slide in
    // from.
    PoseChange::Put(*state_hidden, {header, statsBox});
    PoseChange(*this)
        .StateMove(*state_showing, {header}, 1, 1)
        .StateMove(*state_showing, {statsBox}, 1, 1.3)
        .Insert(0, Tween::JumpBy(bodyNEW->Owner(), {}, 120, 2, 1.3))
        .CallAt(1.5, [this] { SFX::PlayGrunt(*unit_->GetData()); })
        .CallAt(2.5, [this] {
            // From here on Update() accepts the press that leaves. Until 2.5 seconds have passed
            // the mode is still Busy, so an impatient press can't skip the presentation.
            ScreenInput::HideBackButton(ResultScreens::BackButtonSeconds);
            CURRENT_MODE = Revealed;
        });
}

void UIPostBattleEvolution::Exit() {
    // Set first, so that a second press during the fade can't start another exit.
    CURRENT_MODE = Busy;
    ScreenInput::HideBackButton(ResultScreens::BackButtonSeconds);
    Sequence leaving(*this);
    leaving.Append(fader->FadeOut(FadeSeconds)).Join(Tween::Fade(*sourceFanfare, 0, FadeSeconds));
    leaving.Wait(0.2).Call([this] {
        CURRENT_MODE = Finished;
        // The bodies are released before the callback, because its owner may destroy this screen
        // in it.
        ResultScreens::ReleaseBody(*bodyOLD);
        ResultScreens::ReleaseBody(*bodyNEW);
        // Moved into a local and emptied in the member before the call, so it runs at most once
        // and stays valid even if the screen is destroyed meanwhile.
        if (const Action completion = std::exchange(completionCallback, nullptr)) completion();
    });
}
