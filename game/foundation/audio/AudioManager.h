#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/audio/AudioSource.h"
#include "engine/scene/Object.h"
#include "engine/tween/Tween.h"

// Plays everything that goes on and on: the map's music and ambience, the music of battles, of the victory, of the shop
// and of boxes being opened. Music is named by a folder, "/" and a track; one that begins with an introduction goes by
// the introduction's name, which ends in "-intro". Loud and quiet tracks are made equal by the listener's volume.
class AudioManager : public Registered<AudioManager> {
  public:
    // "null" stops the music, an empty name leaves it as it is. The music that plays goes on, unless it is `forced` to
    // begin anew.
    static void PlayMapBGM(std::string_view bgmFileName, bool forced = false);
    static void StopMapBGM();
    static void FadeInMapBGM(std::string_view bgmFileName, float duration);
    static void FadeInMapBGM(float duration);
    static void FadeOutBGM(float duration);  // it goes on unheard
    static void TryPauseMapBGM();
    static void TryResumeMapBGM();
    static void RefreshVolumeBGM();  // after the player has changed it

    static void PlayBGS(std::string_view filename);
    static void StopBGS();
    static void RefreshVolumeBGS();

    static void StartBattleTheme(std::string_view file);
    static void StopBattleTheme();
    static void StartVictoryFanfare();
    static void StopVictoryFanfare();
    static void StartPremiumShopBGM();
    static void StopPremiumShopBGM();
    static void StartLumoBoxBGM();
    static void StopLumoBoxBGM();
    // Silence, but for ambience, shop and boxes.
    static void Reset();

    static float GetMaxBGMVolume();  // 0..1, as the player has chosen
    static float GetMaxSFXVolume();
    // By how much sounds and ambience have to be louder or softer, so that they are the same whatever music plays.
    static float GetSFXBalance();
    static void ApplyMasterVolumeForSoundtrack(std::string_view soundtrack);

    static AudioManager* Singleton() { return SINGLETON.Get(); }
    const AudioSource& MapBGM() const { return *sourceMapBGM; }
    const AudioSource& BattleBGM() const { return *sourceBattleBGM; }

    void Created() override;

  private:
    using SoundPtr = std::shared_ptr<Sound>;
    // A track of its own, for which the map's music pauses.
    struct Guest {
        AudioSource* AudioManager::*source;
        bool AudioManager::*isPlaying;
        std::string_view track;
    };
    static const Guest PremiumShop;
    static const Guest LumoBox;
    static void StartGuest(const Guest& guest);
    static void StopGuest(const Guest& guest);

    void ApplyMasterVolume() const;
    bool IsIntroUnderWay(std::string_view name) const;
    void GoOnWithMapMusic(bool forced);
    void ChangeMapMusic(const std::string& name, const std::string& id);
    void BeginIntro(SoundPtr intro, SoundPtr body);
    void FadeMap(std::string_view tweenID, float to, float duration);
    // Whoever sets the map's volume ends every fade, so that none goes on underneath.
    void SetMapVolume(float volume);

    static Ref<AudioManager> SINGLETON;
    AudioSource* sourceMapBGM = nullptr;
    AudioSource* sourceMapBGS = nullptr;
    AudioSource* sourceBattleBGM = nullptr;
    AudioSource* sourceVictoryFanfare = nullptr;
    AudioSource* sourcePremiumShop = nullptr;
    AudioSource* sourceLumoBox = nullptr;
    std::string filenameMapBGM;  // without "-intro"; empty when there is none
    Tween sequenceMapBGM;        // begins an introduction
    SoundPtr scheduledBodyClip;  // set from the request for an introduction until its end
    bool wasMapBGMRunning = false;
    bool isPlayingBattleTheme = false;
    bool isPlayingVictoryFanfare = false;
    bool isPlayingPremiumShop = false;
    bool isPlayingLumoBox = false;
};
