/*
 * Runs lasting music and ambience on separate sources of one kept object; calls that start or stop
 * a track do nothing while that object is missing. The map's music is the base: the fanfare and
 * the guests pause it and let it resume when they stop. A change of music also sets the listener's
 * volume for the new track, after which sounds and ambience are balanced against it. Fades of the
 * map's music are tweens found by their IDs, and a short sequence begins an introduction.
 */
#include "game/foundation/audio/AudioManager.h"

#include <algorithm>

#include "engine/core/Text.h"
#include "game/core/Configuration.h"
#include "game/core/Player.h"
#include "game/foundation/assets/AssetDepotArt.h"
#include "game/foundation/audio/SFX.h"

namespace {

constexpr std::string_view IntroEnd = "-intro";
constexpr std::string_view FadeIn = "audio_fade_in_map_bgm";
constexpr std::string_view FadeOut = "audio_fade_out_map_bgm";
constexpr std::string_view VictoryIntro = "rudo/victory-intro";
constexpr std::string_view Victory = "rudo/victory";
constexpr float QuietestListener = 0.1f;
constexpr float ReturnSeconds = 0.5f;

// "rudo/victory-intro" becomes "rudo/victory"; a name without the ending comes back unchanged.
std::string WithoutIntro(const std::string& name) {
    return name.ends_with(IntroEnd) ? name.substr(0, name.size() - IntroEnd.size()) : name;
}

void Begin(AudioSource& source, std::shared_ptr<Sound> sound, float volume) {
    source.Stop();
    source.SetSound(std::move(sound));
    // Set each time, because an introduction on the same source switches looping off.
    source.SetLoop(true);
    source.SetVolume(volume);
    source.Play();
}

// The sound is taken away too, since the map's methods read a source without one as "no music".
void Silence(AudioSource& source) {
    source.Stop();
    source.SetSound(nullptr);
}

}  // namespace

Ref<AudioManager> AudioManager::SINGLETON;
// A guest names its source and its flag by pointers to members, so that StartGuest and StopGuest
// can serve both tracks.
const AudioManager::Guest AudioManager::PremiumShop{&AudioManager::sourcePremiumShop,
                                                    &AudioManager::isPlayingPremiumShop, "rudo/shop"};
const AudioManager::Guest AudioManager::LumoBox{&AudioManager::sourceLumoBox, &AudioManager::isPlayingLumoBox,
                                                "rudo/evolution-loop"};

void AudioManager::Created() {
    // A second manager destroys its own object and leaves the first one, with its music, in place.
    if (SINGLETON) return Owner().Destroy();
    SINGLETON = this;
    Owner().Keep();
    for (AudioSource** source :
         {&sourceMapBGM, &sourceMapBGS, &sourceBattleBGM, &sourceVictoryFanfare, &sourcePremiumShop, &sourceLumoBox}) {
        *source = &Owner().Add<AudioSource>();
        (*source)->SetLoop(true);
    }
}

float AudioManager::GetMaxBGMVolume() {
    const std::optional<Player> player = Player::Current();
    // The player's choice counts in tenths, so 7 gives 0.7. Without a current player the volume is
    // full.
    return player ? static_cast<float>(player->volumeBGM) / 10 : 1;
}

float AudioManager::GetMaxSFXVolume() {
    const std::optional<Player> player = Player::Current();
    return player ? static_cast<float>(player->volumeSFX) / 10 : 1;
}

float AudioManager::GetSFXBalance() {
    // Undoes the listener's volume for whatever isn't music. If the general volume were 0.5 and
    // the listener stood at 0.25, sounds would be played at twice their volume. The lower bound
    // prevents a division by zero and limits the boost.
    return Configuration::MASTER_VOLUME_GENERAL / std::max(AudioSource::ListenerVolume(), QuietestListener);
}

void AudioManager::ApplyMasterVolumeForSoundtrack(std::string_view soundtrack) {
    const auto found = Configuration::AUDIO_MAP_ADJUSTMENTS.find(soundtrack);
    const bool isKnown = found != Configuration::AUDIO_MAP_ADJUSTMENTS.end();
    // Has to come before the two calls below, as both work out the balance from the listener's new
    // volume.
    AudioSource::SetListenerVolume(isKnown ? found->second : Configuration::MASTER_VOLUME_GENERAL);
    SFX::KeepBalance();
    RefreshVolumeBGS();
}

// As loud as the map's music wants it while that is heard.
void AudioManager::ApplyMasterVolume() const {
    ApplyMasterVolumeForSoundtrack(sourceMapBGM->IsPlaying() ? filenameMapBGM : "");
}

// ---- The map's music

// Between a request for an introduction and its end.
bool AudioManager::IsIntroUnderWay(std::string_view name) const {
    // A running sequence means that the introduction hasn't begun; a sound other than the body
    // means that it is still playing. Once the source has moved on to the body, neither holds, and
    // the name is treated like that of any running track.
    return scheduledBodyClip != nullptr && !filenameMapBGM.empty() && name == filenameMapBGM + std::string(IntroEnd) &&
           (sequenceMapBGM.IsRunning() || sourceMapBGM->GetSound() != scheduledBodyClip);
}

void AudioManager::PlayMapBGM(std::string_view bgmFileName, bool forced) {
    AudioManager* manager = Singleton();
    if (manager == nullptr) return;
    // Lower case first, so that the "-intro" ending, "null" and the stored name compare regardless
    // of how the caller writes them.
    const std::string name = Text::LowerAscii(bgmFileName);
    // Must come before the kill below, which would call off an introduction that has been
    // requested but not begun. Even a forced request leaves it alone.
    if (manager->IsIntroUnderWay(name)) return;
    manager->sequenceMapBGM.Kill();
    const std::string id = WithoutIntro(name);
    // A battle's theme that has gone on into the story makes room.
    if (!id.empty() && manager->isPlayingBattleTheme) StopBattleTheme();
    if (id == "null") {
        StopMapBGM();
        return;
    }
    if (!id.empty()) {
        // Compared without the ending, so asking for "x-intro" while "x" is on carries on with the
        // body and doesn't play the introduction again.
        const bool isSame = manager->sourceMapBGM->GetSound() != nullptr && id == manager->filenameMapBGM;
        if (isSame) {
            manager->GoOnWithMapMusic(forced);
        } else {
            manager->ChangeMapMusic(name, id);
        }
    }
    manager->filenameMapBGM = id;
    ApplyMasterVolumeForSoundtrack(id);
}

void AudioManager::GoOnWithMapMusic(bool forced) {
    const float wanted = GetMaxBGMVolume();
    if (forced) {
        sourceMapBGM->SetPosition(0);
    } else if (!sourceMapBGM->IsPlaying()) {
        // Resume continues music that was paused; if that doesn't set it going, Play starts it.
        sourceMapBGM->Resume();
        if (!sourceMapBGM->IsPlaying()) sourceMapBGM->Play();
    } else if (sourceMapBGM->GetVolume() < wanted) {
        // Returns here because SetMapVolume below would end the fade at once.
        return FadeMap(FadeIn, wanted, ReturnSeconds);  // it has gone on unheard
    }
    SetMapVolume(wanted);
}

void AudioManager::ChangeMapMusic(const std::string& name, const std::string& id) {
    // The old track goes first, so a new one that can't be found leaves silence and not the wrong
    // music.
    Silence(*sourceMapBGM);
    scheduledBodyClip = nullptr;
    SetMapVolume(GetMaxBGMVolume());
    SoundPtr body = AssetDepot::RetrieveBGM(id);
    if (name == id) {
        if (body != nullptr) Begin(*sourceMapBGM, std::move(body), GetMaxBGMVolume());
        return;
    }
    SoundPtr intro = AssetDepot::RetrieveBGM(name);
    if (intro == nullptr || body == nullptr) return;
    // Set before the sequence exists, since IsIntroUnderWay recognises a pending introduction by
    // it.
    scheduledBodyClip = body;
    // Goes through the sequence so that killing sequenceMapBGM can still call it off. The captured
    // pointers keep both sounds alive until then.
    sequenceMapBGM = Sequence(*this).Call([this, intro, body] { BeginIntro(intro, body); });
}

void AudioManager::BeginIntro(SoundPtr intro, SoundPtr body) {
    sourceMapBGM->SetSound(std::move(intro));
    // A looping introduction would never reach the body that is queued next.
    sourceMapBGM->SetLoop(false);
    sourceMapBGM->SetNext(std::move(body), true);
    sourceMapBGM->Play();
}

void AudioManager::StopMapBGM() {
    AudioManager* manager = Singleton();
    if (manager == nullptr) return;
    Silence(*manager->sourceMapBGM);
    manager->sequenceMapBGM.Kill();
    manager->scheduledBodyClip = nullptr;
    manager->filenameMapBGM.clear();
    ApplyMasterVolumeForSoundtrack("");
}

void AudioManager::SetMapVolume(float volume) {
    Tween::Kill(FadeIn);
    Tween::Kill(FadeOut);
    sourceMapBGM->SetVolume(volume);
}

void AudioManager::FadeMap(std::string_view tweenID, float to, float duration) {
    Tween::Kill(FadeIn);
    Tween::Kill(FadeOut);
    // The ID lets RefreshVolumeBGM find the fade again, and tell which way it goes.
    Tween::Fade(*sourceMapBGM, to, duration).SetId(tweenID);
}

void AudioManager::FadeInMapBGM(std::string_view bgmFileName, float duration) {
    // Comes first, because it sets the volume itself and would undo the drop to 0 below.
    PlayMapBGM(bgmFileName, false);
    AudioManager* manager = Singleton();
    if (manager == nullptr || manager->sourceMapBGM->GetSound() == nullptr) return;
    manager->SetMapVolume(0);
    manager->FadeMap(FadeIn, GetMaxBGMVolume(), duration);
}

void AudioManager::FadeInMapBGM(float duration) {
    AudioManager* manager = Singleton();
    if (manager == nullptr || manager->sourceMapBGM->GetSound() == nullptr) return;
    manager->SetMapVolume(0);
    manager->FadeMap(FadeIn, GetMaxBGMVolume(), duration);
    ApplyMasterVolumeForSoundtrack(manager->filenameMapBGM);
}

void AudioManager::FadeOutBGM(float duration) {
    AudioManager* manager = Singleton();
    // The sound stays on the source, so a later PlayMapBGM for the same track finds it too quiet
    // and raises it within ReturnSeconds.
    if (manager != nullptr && manager->sourceMapBGM->GetSound() != nullptr) manager->FadeMap(FadeOut, 0, duration);
}

void AudioManager::RefreshVolumeBGM() {
    AudioManager* manager = Singleton();
    if (manager == nullptr) return;
    const float wanted = GetMaxBGMVolume();
    const float present = manager->sourceMapBGM->GetVolume();
    // A rising fade is aimed at the new volume over the time it has left: at 0.3 with 2 s to go, a
    // new 0.8 is reached in 2 s. A new 0.2 lies below the present volume, so the last branch sets
    // it at once and ends the fade.
    if (Tween::IsRunning(FadeIn) && wanted > present) {
        manager->FadeMap(FadeIn, wanted, static_cast<float>(Tween::TimeLeft(FadeIn)));
    } else if (!Tween::IsRunning(FadeIn) && Tween::IsRunning(FadeOut)) {
        // Already no louder than the new choice, so the fade to silence runs on.
        if (wanted >= present) return manager->sourceMapBGM->SetVolume(present);
        // Read before SetMapVolume, which kills the fade. At 0.6 with 1 s left, a new 0.4 takes
        // effect at once and then falls to 0 within that second.
        const auto left = static_cast<float>(Tween::TimeLeft(FadeOut));
        manager->SetMapVolume(wanted);
        manager->FadeMap(FadeOut, 0, left);
    } else {
        manager->SetMapVolume(wanted);
    }
}

void AudioManager::TryPauseMapBGM() {
    AudioManager* manager = Singleton();
    if (manager == nullptr || !manager->sourceMapBGM->IsPlaying()) return;
    // Marks only music that was really playing, so that TryResumeMapBGM doesn't wake what was
    // silent before. A second pause returns above and leaves the mark as it is.
    manager->wasMapBGMRunning = true;
    manager->sourceMapBGM->Pause();
    ApplyMasterVolumeForSoundtrack("");
}

void AudioManager::TryResumeMapBGM() {
    AudioManager* manager = Singleton();
    if (manager == nullptr || !std::exchange(manager->wasMapBGMRunning, false)) return;
    // The music may have been stopped during the pause. The mark is used up by then in any case.
    if (manager->sourceMapBGM->GetSound() == nullptr) return;
    manager->sourceMapBGM->Resume();
    ApplyMasterVolumeForSoundtrack(manager->filenameMapBGM);
}

// ---- Ambience

void AudioManager::PlayBGS(std::string_view filename) {
    AudioManager* manager = Singleton();
    if (manager == nullptr) return;
    // Stops first, so a blank name, "null" or a sound that can't be found ends in silence.
    StopBGS();
    if (Text::IsBlank(filename) || filename == "null") return;
    if (SoundPtr sound = AssetDepot::RetrieveBGM(filename)) {
        Begin(*manager->sourceMapBGS, std::move(sound), GetMaxSFXVolume() * GetSFXBalance());
    }
}

void AudioManager::StopBGS() {
    if (const AudioManager* manager = Singleton()) Silence(*manager->sourceMapBGS);
}

void AudioManager::RefreshVolumeBGS() {
    if (const AudioManager* manager = Singleton())
        manager->sourceMapBGS->SetVolume(GetMaxSFXVolume() * GetSFXBalance());
}

// ---- Battles

void AudioManager::StartBattleTheme(std::string_view file) {
    AudioManager* manager = Singleton();
    if (manager == nullptr) return;
    // Tells PlayMapBGM to end the theme as soon as the map asks for music by name, or for "null".
    manager->isPlayingBattleTheme = true;
    Begin(*manager->sourceBattleBGM, AssetDepot::RetrieveBGM(file), GetMaxBGMVolume());
    ApplyMasterVolumeForSoundtrack(file);
}

void AudioManager::StopBattleTheme() {
    AudioManager* manager = Singleton();
    if (manager == nullptr) return;
    manager->isPlayingBattleTheme = false;
    Silence(*manager->sourceBattleBGM);
    // Once the theme is gone, the listener returns to the map's track if that is playing,
    // otherwise to the setting for no track.
    manager->ApplyMasterVolume();
}

void AudioManager::StartVictoryFanfare() {
    AudioManager* manager = Singleton();
    if (manager == nullptr) return;
    StopBattleTheme();
    TryPauseMapBGM();
    manager->isPlayingVictoryFanfare = true;
    SoundPtr intro = AssetDepot::RetrieveBGM(VictoryIntro);
    SoundPtr body = AssetDepot::RetrieveBGM(Victory);
    AudioSource& source = *manager->sourceVictoryFanfare;
    // Without an introduction the body loops from the start; with one, it is queued behind a
    // single pass of it.
    if (intro == nullptr) {
        Begin(source, std::move(body), GetMaxBGMVolume());
    } else {
        source.Stop();
        source.SetSound(std::move(intro));
        source.SetLoop(false);
        source.SetNext(std::move(body), true);
        source.SetVolume(GetMaxBGMVolume());
        source.Play();
    }
    // Comes last, as stopping the theme and pausing the map's music set the listener for something
    // else.
    ApplyMasterVolumeForSoundtrack(Victory);
}

void AudioManager::StopVictoryFanfare() {
    AudioManager* manager = Singleton();
    if (manager == nullptr) return;
    manager->isPlayingVictoryFanfare = false;
    Silence(*manager->sourceVictoryFanfare);
    // The map's music is normally still paused here, so this falls back to the setting for no
    // track; TryResumeMapBGM then sets the map's own, if there is music to resume.
    manager->ApplyMasterVolume();
    TryResumeMapBGM();
}

// ---- Shop and boxes

void AudioManager::StartGuest(const Guest& guest) {
    AudioManager* manager = Singleton();
    // A guest that is already playing isn't started over.
    if (manager == nullptr || std::exchange(manager->*guest.isPlaying, true)) return;
    TryPauseMapBGM();
    Begin(*(manager->*guest.source), AssetDepot::RetrieveBGM(guest.track), GetMaxBGMVolume());
    ApplyMasterVolumeForSoundtrack(guest.track);
}

void AudioManager::StopGuest(const Guest& guest) {
    AudioManager* manager = Singleton();
    if (manager == nullptr) return;
    manager->*guest.isPlaying = false;
    Silence(*(manager->*guest.source));
    manager->ApplyMasterVolume();
    TryResumeMapBGM();
}

void AudioManager::StartPremiumShopBGM() {
    StartGuest(PremiumShop);
}
void AudioManager::StopPremiumShopBGM() {
    StopGuest(PremiumShop);
}
void AudioManager::StartLumoBoxBGM() {
    StartGuest(LumoBox);
}
void AudioManager::StopLumoBoxBGM() {
    StopGuest(LumoBox);
}

void AudioManager::Reset() {
    AudioManager* manager = Singleton();
    if (manager == nullptr) return;
    // Cleared first, so that the resume at the end of StopVictoryFanfare has nothing to bring
    // back.
    manager->wasMapBGMRunning = false;
    StopMapBGM();
    StopBattleTheme();
    StopVictoryFanfare();
}
