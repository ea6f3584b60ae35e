#pragma once

#include <memory>
#include <vector>

#include "engine/audio/Playback.h"
#include "engine/audio/Sound.h"
#include "engine/scene/Component.h"
#include "engine/scene/Fields.h"

// Plays one sound, looping or not, and any number of short ones mixed in. Works the same without a sound device.
class AudioSource : public Registered<AudioSource> {
  public:
    static void Declare(Fields<AudioSource>& fields);

    void SetSound(std::shared_ptr<Sound> sound);  // stops the present one; short ones mixed in go on
    const std::shared_ptr<Sound>& GetSound() const { return sound_; }
    // Begins at the very sample at which the present sound ends, and becomes the present one. A sound that loops ends
    // with its present pass.
    void SetNext(std::shared_ptr<Sound> sound, bool loops);
    void SetLoop(bool loops);
    // 0..1; what lies outside is clamped when heard. Counts for the short ones too.
    void SetVolume(float volume);
    float GetVolume() const { return volume_; }

    void Play();  // from the beginning
    // These three count for the short ones too.
    void Stop();
    void Pause();
    void Resume();
    bool IsPlaying() const;                                                // false when paused or ended
    double Position() const;                                               // seconds
    void SetPosition(double seconds);                                      // of a sound that plays or is paused
    void PlayOnce(const std::shared_ptr<Sound>& sound, float volume = 1);  // times the source's own
    void SetOnceVolume(float volume);                                      // of the short ones that play now

    // Multiplies everything that is heard.
    static void SetListenerVolume(float volume);
    static float ListenerVolume();

    void Created() override;
    void Disabled() override;
    void Destroyed() override;

  private:
    struct Once {
        std::unique_ptr<Playback> playback;
        float volume;
    };
    float Heard(float volume) const;
    void Use(std::unique_ptr<Playback> playback);

    std::shared_ptr<Sound> sound_;
    bool loops_ = false;
    bool playsAtStart_ = false;
    float volume_ = 1;
    Playback::Piece next_;
    std::unique_ptr<Playback> playback_;  // from the first Play on
    std::vector<Once> once_;
};
