#include "game/foundation/audio/SFX.h"

#include "engine/core/Log.h"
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
    pool.lastSourceIndex_ = (pool.lastSourceIndex_ + 1) % pool.sources_.size();
    AudioSource& source = *pool.sources_[pool.lastSourceIndex_];
    const std::shared_ptr<Sound> sound = Cache::GetSFXClip(fileName, common, grunt);
    source.SetVolume(AudioManager::GetMaxSFXVolume());
    if (sound != nullptr) source.PlayOnce(sound, AudioManager::GetSFXBalance());
}

void SFX::KeepBalance() {
    if (!singleton) return;
    for (AudioSource* source : singleton->sources_) source->SetOnceVolume(AudioManager::GetSFXBalance());
}

void SFX::PlayGrunt(const DatabaseMonsters::Entry& species) {
    if (!species.gruntFile.empty()) return Play(species.gruntFile, true, true);
    Log::Error("Empty grunt file name for monster: {}", species.name);
}
