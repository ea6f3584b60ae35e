/*
 * Plays short sounds on a fixed pool of sources, made at the first use and taken in turn.
 * AudioManager supplies the player's volume and the balance against the listener, and calls
 * KeepBalance when the listener changes, so that sounds under way are adjusted too.
 */
#include "game/foundation/audio/SFX.h"

#include <utility>

#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "game/foundation/assets/Cache.h"
#include "game/foundation/audio/AudioManager.h"

namespace {

constexpr int SourceCount = 15;

}  // namespace

Ref<SFX> SFX::singleton;

void SFX::Initialize() {
    if (singleton) return;
    Object& object = Object::Create("SFX");
    object.Keep();
    SFX& pool = object.Add<SFX>();
    for (int i = 0; i < SourceCount; ++i) pool.sources_.push_back(&object.Add<AudioSource>());
    singleton = &pool;
}

void SFX::Play(std::string_view fileName, bool common, bool grunt) {
    Initialize();
    SFX& pool = *singleton;
    // Goes round from the last source to the first. The turn moves on even if no sound is played.
    pool.lastSourceIndex_ = (pool.lastSourceIndex_ + 1) % pool.sources_.size();
    AudioSource& source = *pool.sources_[pool.lastSourceIndex_];
    const std::shared_ptr<Sound> sound = Cache::GetSFXClip(fileName, common, grunt);
    source.SetVolume(AudioManager::GetMaxSFXVolume());
    // The null check has to come first, since the sound's own name decides whether it has already
    // begun in this frame.
    if (sound != nullptr && pool.IsFirstInFrame(sound->Name())) source.PlayOnce(sound, AudioManager::GetSFXBalance());
}

// Five cards that turn up together would be heard as one crack, five times as loud.
bool SFX::IsFirstInFrame(const std::string& sound) {
    // Stores the present frame and compares the one before it; a difference means a new frame, and
    // the names are forgotten. A name inserted twice in one frame yields false.
    if (std::exchange(frame_, Time::Frame()) != Time::Frame()) begun_.clear();
    return begun_.insert(sound).second;
}

void SFX::KeepBalance() {
    if (!singleton) return;
    for (AudioSource* source : singleton->sources_) source->SetOnceVolume(AudioManager::GetSFXBalance());
}

void SFX::PlayGrunt(const DatabaseMonsters::Entry& species) {
    if (!species.gruntFile.empty()) return Play(species.gruntFile, true, true);
    Log::Error("Empty grunt file name for monster: {}", species.name);
}
