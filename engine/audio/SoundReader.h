#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/audio/Sound.h"
#include "engine/audio/SoundFile.h"

struct _SDL_AudioStream;

// Reads one sound from any place in it, piece by piece, as stereo samples of a wanted rate.
class SoundReader {
  public:
    SoundReader(std::shared_ptr<Sound> sound, int rate, double fromSeconds = 0);
    ~SoundReader();
    SoundReader(const SoundReader&) = delete;
    SoundReader& operator=(const SoundReader&) = delete;

    const std::shared_ptr<Sound>& GetSound() const { return sound_; }
    static int RateOf(const Sound& sound) { return sound.rate_; }

    // Appends up to `frames` pairs of samples; fewer only at the end.
    int Read(std::vector<int16_t>& into, int frames);

  private:
    int ReadOwnRate(std::vector<int16_t>& into, int frames);
    int Convert(std::vector<int16_t>& into, int frames);

    std::shared_ptr<Sound> sound_;
    std::unique_ptr<SoundFile> file_;  // of a long sound
    int64_t at_ = 0;                   // in the sound's own frames
    _SDL_AudioStream* converter_ = nullptr;
    double ratio_ = 1;
    double owed_ = 0;  // converted frames that have not been given out
    bool hasEnded_ = false;
    std::vector<int16_t> unconverted_;
};
