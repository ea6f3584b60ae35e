/*
 * Joins a scene component to its playbacks: one for the main sound, made when first needed and
 * then reused, and a pool for the short ones mixed in. Sound, loop flag and volume are kept here
 * even while nothing plays, and handed to the playback when it starts; onNext brings sound and
 * loop flag up to date when a following piece takes over. Looping music can outlive its component
 * through AudioDevice, which holds it for a component created with the same sound before the next
 * step.
 */
#include "engine/audio/AudioSource.h"

#include <algorithm>

#include "engine/audio/AudioDevice.h"

void AudioSource::Declare(Fields<AudioSource>& fields) {
    fields("sound", &AudioSource::sound_);
    fields("loop", &AudioSource::loops_);
    fields("volume", &AudioSource::volume_);
    fields("playsAtStart", &AudioSource::playsAtStart_);
}

void AudioSource::SetSound(std::shared_ptr<Sound> sound) {
    if (playback_ != nullptr) playback_->Stop();
    sound_ = std::move(sound);
    // What was to follow belonged to the former sound.
    next_ = {};
}

void AudioSource::SetNext(std::shared_ptr<Sound> sound, bool loops) {
    next_ = {std::move(sound), loops};
    if (playback_ != nullptr) playback_->SetNext(next_);
}

void AudioSource::SetLoop(bool loops) {
    loops_ = loops;
    if (playback_ != nullptr) playback_->SetLoop(loops);
}

void AudioSource::SetVolume(float volume) {
    volume_ = volume;
    if (playback_ != nullptr) playback_->SetGain(Heard(1));
    for (const Once& once : once_) once.playback->SetGain(Heard(once.volume));
}

float AudioSource::Heard(float volume) const {
    // The source's own volume is clamped before it is multiplied: 1.5 with a factor of 0.5 gives
    // 0.5 and not 0.75.
    return std::clamp(std::clamp(volume_, 0.0f, 1.0f) * volume, 0.0f, 1.0f);
}

void AudioSource::Use(std::unique_ptr<Playback> playback) {
    playback_ = std::move(playback);
    // The callback holds this, so a playback that is given away must lose it; AudioDevice::Leave
    // clears it.
    playback_->onNext = [this](const Playback::Piece& piece) {
        sound_ = piece.sound;
        loops_ = piece.loops;
        next_ = {};
    };
    playback_->SetGain(Heard(1));
}

void AudioSource::Play() {
    if (sound_ == nullptr || IsDestroyed()) return;
    if (playback_ == nullptr) Use(std::make_unique<Playback>());
    playback_->SetGain(Heard(1));
    playback_->Start({sound_, loops_}, Playback::Beginning::Soft);
    // Start clears what follows, so the next piece has to be set afterwards.
    if (next_.sound != nullptr) playback_->SetNext(next_);
}

void AudioSource::Stop() {
    if (playback_ != nullptr) playback_->Stop();
    once_.clear();
}

void AudioSource::Pause() {
    if (playback_ != nullptr) playback_->Pause();
    for (const Once& once : once_) once.playback->Pause();
}

void AudioSource::Resume() {
    if (playback_ != nullptr) playback_->Resume();
    for (const Once& once : once_) once.playback->Resume();
}

bool AudioSource::IsPlaying() const {
    return playback_ != nullptr && playback_->GetState() == Playback::State::Playing;
}

double AudioSource::Position() const {
    return playback_ != nullptr ? playback_->Position() : 0;
}

void AudioSource::SetPosition(double seconds) {
    if (playback_ != nullptr) playback_->SetPosition(seconds);
}

void AudioSource::PlayOnce(const std::shared_ptr<Sound>& sound, float volume) {
    if (sound == nullptr || IsDestroyed()) return;
    const auto ended = [](const Once& once) { return once.playback->GetState() == Playback::State::Idle; };
    // A playback that has ended is used again, so the list grows only when all the others are
    // still busy.
    auto free = std::ranges::find_if(once_, ended);
    if (free == once_.end()) free = once_.insert(free, {std::make_unique<Playback>(), volume});
    free->volume = volume;
    free->playback->SetGain(Heard(volume));
    free->playback->Start({sound, false});
}

void AudioSource::SetOnceVolume(float volume) {
    for (Once& once : once_) {
        once.volume = volume;
        once.playback->SetGain(Heard(volume));
    }
}

void AudioSource::SetListenerVolume(float volume) {
    AudioDevice::SetVolume(volume);
}
float AudioSource::ListenerVolume() {
    return AudioDevice::Volume();
}

// A scene that begins with the music of the last one goes on with it.
void AudioSource::Created() {
    if (!playsAtStart_) return;
    std::unique_ptr<Playback> same = loops_ && sound_ != nullptr ? AudioDevice::TakeOver(*sound_) : nullptr;
    same != nullptr ? Use(std::move(same)) : Play();
}

// Music that has been faded out is over.
void AudioSource::Disabled() {
    // Moving playback_ away leaves it null, so Stop below reaches only the short ones and the
    // music is not broken off.
    if (IsPlaying() && loops_ && volume_ > 0) AudioDevice::Leave(std::move(playback_));
    Stop();
}
void AudioSource::Destroyed() {
    Stop();
}
