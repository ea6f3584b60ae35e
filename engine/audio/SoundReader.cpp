/*
 * Gives out a sound's frames from a chosen start: from the decoded samples of a short sound, or
 * through a decoder of its own for a long one. When the wanted rate differs, they pass through an
 * SDL audio stream first. Holding the Sound keeps its samples alive while they are read.
 */
#include "engine/audio/SoundReader.h"

#include <SDL2/SDL.h>

#include <algorithm>
#include <cmath>

namespace {

constexpr int FrameBytes = 2 * sizeof(int16_t);
constexpr size_t ConverterKeeps = 8192;

}  // namespace

SoundReader::SoundReader(std::shared_ptr<Sound> sound, int rate, double fromSeconds) : sound_(std::move(sound)) {
    // Rounds to the nearest frame: 0.5 seconds at 44100 gives 22050. A start past the end becomes
    // the end.
    at_ = std::clamp<int64_t>(static_cast<int64_t>(fromSeconds * sound_->rate_ + 0.5), 0, sound_->frames_);
    if (sound_->samples_.empty()) {
        std::string reason;
        file_ = SoundFile::Open(sound_->bytes_, reason);
        if (file_ != nullptr && at_ > 0) file_->Seek(at_);
    }
    if (rate == sound_->rate_) return;
    ratio_ = static_cast<double>(rate) / sound_->rate_;
    converter_ = SDL_NewAudioStream(AUDIO_S16SYS, 2, sound_->rate_, AUDIO_S16SYS, 2, rate);
}

SoundReader::~SoundReader() {
    if (converter_ != nullptr) SDL_FreeAudioStream(converter_);
}

int SoundReader::Read(std::vector<int16_t>& into, int frames) {
    return converter_ != nullptr ? Convert(into, frames) : ReadOwnRate(into, frames);
}

int SoundReader::ReadOwnRate(std::vector<int16_t>& into, int frames) {
    int got = 0;
    if (file_ != nullptr) {
        got = file_->Read(into, frames);
    } else {
        got = static_cast<int>(std::min<int64_t>(frames, static_cast<int64_t>(sound_->samples_.size() / 2) - at_));
        const auto from = sound_->samples_.begin() + static_cast<ptrdiff_t>(at_ * 2);
        into.insert(into.end(), from, from + static_cast<ptrdiff_t>(got) * 2);
    }
    at_ += got;
    return got;
}

// The converter keeps the last samples to itself until others follow: silence does, and is not given out.
int SoundReader::Convert(std::vector<int16_t>& into, int frames) {
    while (!hasEnded_ && SDL_AudioStreamAvailable(converter_) < frames * FrameBytes) {
        unconverted_.clear();
        const int got = ReadOwnRate(unconverted_, frames);
        // Counts only what real input is worth at the new rate: 1000 frames from 22050 to 44100
        // add 2000. The silence added below is left out.
        owed_ += got * ratio_;
        hasEnded_ = got < frames;
        if (hasEnded_) unconverted_.resize(unconverted_.size() + ConverterKeeps * 2);
        SDL_AudioStreamPut(converter_, unconverted_.data(), static_cast<int>(unconverted_.size() * sizeof(int16_t)));
    }
    // Holds the silence back: with 300 frames owed and 1024 wanted, 300 are given.
    frames = std::min(frames, static_cast<int>(std::lround(owed_)));
    const size_t before = into.size();
    into.resize(before + static_cast<size_t>(frames) * 2);
    const int got = std::max(0, SDL_AudioStreamGet(converter_, into.data() + before, frames * FrameBytes)) / FrameBytes;
    into.resize(before + static_cast<size_t>(got) * 2);
    owed_ -= got;
    return got;
}
